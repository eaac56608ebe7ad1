import { computed, signal } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import { DateFactory } from '#app/core/display/date-factory';
import type { TimezoneRecord } from '#app/core/net/endpoints/timezone-record';
import type { ViruEmailSettings } from '#app/core/net/endpoints/tournament/viru-builder-records';
import { type ViruCertificateLink, ViruState } from '#app/core/net/endpoints/tournament/viru-records';
import { dateFormat } from '#app/events/event-times';
import { hasSameContent } from '#app/kit/state/same-content';
import { allChoices, untouchedValues } from '#app/kit/state/untouched-values';
import type { LanguageSet, LinkName } from './event-files';
import {
  type BuilderEvent,
  eventChoices,
  type EventForm,
  type EventFormValue,
  eventToSave,
  findTimezone,
  initForm,
} from './event-form';
import { countOrgIds, EventLocations, type LocationLists } from './event-locations';

/** What the form offers to choose from. A part that could not be loaded is missing. */
export interface EditorChoices {
  zones?: TimezoneRecord[];
  lists?: LocationLists;
  emailSettings?: ViruEmailSettings;
}

/**
 * The two invitations, for schools with a subscription and for those whose subscription has expired. Each has its
 * controls in the form and its default texts.
 */
export const emailKinds = {
  existing: { title: 'emailTitleExistingOrg', body: 'emailBodyExistingOrg', tmpl: 'active' },
  expired: { title: 'emailTitleExpiredOrg', body: 'emailBodyExpiredOrg', tmpl: 'expired' },
} as const;
export type EmailKind = keyof typeof emailKinds;

/**
 * One event while it is edited. It holds the form, locks its fields and saves it. All sections of the screen share it.
 */
export class EventEditor {
  /** Counts the changes of the form, which has no signals of its own. */
  private readonly revision = signal(0);
  private readonly sending = signal(false);
  private readonly offered = signal<EditorChoices>({});
  /** The event as it was loaded or last saved. */
  private readonly record = signal<BuilderEvent>({ id: null, state: ViruState.Dev });
  /** The form's value as it was opened or last saved. */
  private saved: EventFormValue;

  readonly form: EventForm;
  readonly locations: EventLocations;
  readonly stored = this.record.asReadonly();
  readonly choices = this.offered.asReadonly();
  readonly saving = this.sending.asReadonly();
  /** Set when the choice of organisations differs from the saved one. */
  readonly hasUnsavedChanges = signal(false);

  readonly value = this.ofForm(() => this.form.getRawValue());
  readonly endsTooEarly = this.ofForm(() => {
    const { start, end } = this.form.getRawValue();
    return !!start && !!end && !DateFactory.new(end, dateFormat).isAfter(DateFactory.new(start, dateFormat));
  });
  readonly valid = this.ofForm(() => this.form.valid && !this.endsTooEarly());
  /** Names the sections that must be completed before the event can be saved. */
  readonly incomplete = this.ofForm(() => {
    const { name, slug, ...others } = this.form.controls;
    const wrong = (controls: AbstractControl[]) => controls.some(({ invalid }) => invalid);
    return [wrong([name, slug]) && 'Names', (wrong(Object.values(others)) || this.endsTooEarly()) && 'Dates']
      .filter(Boolean)
      .join(' and ');
  });
  /** The letters to parents and the press release mention these rules, but aren't changed along with them. */
  readonly rulesChanged = this.ofForm(() => {
    const { dailyLimitMinutes, dailyLimitSetting, minClassSize } = this.form.controls;
    return dailyLimitMinutes.dirty || dailyLimitSetting.dirty || minClassSize.dirty;
  });
  readonly orgCount = computed(() => this.locations.count() + countOrgIds(this.value().orgIds));

  /** @param countOf counts the organisations around a custom location */
  constructor(viru: BuilderEvent, countOf: (location: string) => Promise<number | null>) {
    this.record.set(viru);
    this.form = initForm(viru);
    this.saved = this.form.getRawValue();
    this.locations = new EventLocations(viru.competitionSubType ?? [], countOf);
    this.lock();
    this.form.valueChanges.subscribe(() => this.lock());
    const { competitionType, orgIds } = this.form.controls;
    competitionType.valueChanges.subscribe(() => this.hasUnsavedChanges.set(true));
    // New ids only come on top of the chosen places. Taking out all of them counts as another choice.
    orgIds.valueChanges.subscribe((text) => text || this.hasUnsavedChanges.set(true));
  }

  /**
   * Gives the form what it offers to choose from. This is called again when parts that were missing have been loaded.
   */
  offer(choices: EditorChoices): void {
    this.offered.set(choices);
    this.locations.lists.set(choices.lists);
    const value = this.value();
    if (!value.timezoneFull) this.fillIn({ timezoneFull: findTimezone(this.stored(), choices.zones ?? []) });
    if (Object.values(emailKinds).every(({ title, body }) => !value[title] && !value[body])) {
      this.fillIn({ ...this.defaultEmail('existing'), ...this.defaultEmail('expired') });
    }
  }

  /** Whether anything differs from what was opened or last saved. */
  isChanged(): boolean {
    return this.hasUnsavedChanges() || !hasSameContent(this.form.getRawValue(), this.saved);
  }

  loadDefaultEmailTmpl(kind: EmailKind): void {
    this.form.patchValue(this.defaultEmail(kind));
  }

  /** @param index the place of the language in the list */
  changeSet(index: number, change: Partial<LanguageSet>): void {
    const { posters } = this.form.controls;
    posters.setValue(posters.value.with(index, { ...posters.value[index], ...change }));
  }

  changeLink(index: number, link: LinkName, change: Partial<ViruCertificateLink>): void {
    this.changeSet(index, { [link]: { ...this.value().posters[index][link], ...change } });
  }

  /**
   * Saves the whole event. The form takes on a new state only when the service has accepted it.
   * @param latestOf gives the event as it is now, since a colleague may have changed it meanwhile
   */
  async save(
    send: (event: ReturnType<typeof eventToSave>) => Promise<unknown>,
    { state, latestOf }: { state?: ViruState; latestOf?: () => Promise<BuilderEvent | undefined> } = {},
  ): Promise<void> {
    this.sending.set(true);
    this.lock();
    try {
      const latest = await latestOf?.();
      if (latest) this.takeLatest(latest);
      // What changes while the event is being sent, such as a letter that the service has written, isn't saved yet.
      const sentForm = this.form.getRawValue();
      const value = { ...sentForm, timezoneFull: this.zoneToSave() };
      const places = this.locations.getSelectedSubType();
      const event = eventToSave({ ...this.stored(), state: state ?? this.stored().state }, value, places);
      await send(event);
      const { population, start, end, timezoneOffset, tzLocation, competitionSubType } = event;
      const sent = { population, start, end, timezoneOffset, tzLocation, competitionSubType, state: event.state };
      this.record.update((stored) => ({ ...stored, ...sent }));
      this.saved = sentForm;
      this.hasUnsavedChanges.set(false);
    } finally {
      this.sending.set(false);
      this.lock();
    }
  }

  /** Takes on what a colleague has changed, except where the same was changed here. */
  private takeLatest(latest: BuilderEvent): void {
    // A second editor gives the latest event as values of the form. It needs no counts.
    const fresh = new EventEditor(latest, () => Promise.resolve(0));
    fresh.offer(this.choices());
    const values = { saved: this.saved, own: this.form.getRawValue(), latest: fresh.form.getRawValue() };
    const change = untouchedValues(values, allChoices(values.own, eventChoices));
    // The names of an event that has opened can't be changed any more.
    if (latest.state !== ViruState.Dev) {
      const { name, slug, population } = values.latest;
      Object.assign(change, { name, slug, population });
    }
    const places = latest.competitionSubType ?? [];
    if (this.hasUnsavedChanges()) delete change.competitionType;
    else if (!hasSameContent(places, this.stored().competitionSubType)) this.locations.take(places);
    this.record.set(latest);
    this.fillIn(change);
  }

  /** Changes the form by what isn't a choice of its user. */
  private fillIn(change: Partial<EventFormValue>): void {
    this.form.patchValue(change, { emitEvent: false });
    this.saved = { ...this.saved, ...change };
    this.lock();
  }

  private defaultEmail(kind: EmailKind): Partial<EventFormValue> {
    const { title, body, tmpl } = emailKinds[kind];
    const texts = this.choices().emailSettings?.tmpl[tmpl];
    return texts ? { [title]: texts.title, [body]: texts.body } : {};
  }

  /**
   * One entry in the list of time zones stands for several. As long as nobody chooses another entry, the event keeps
   * its own zone.
   */
  private zoneToSave(): TimezoneRecord | null {
    const [zone, { tzLocation }] = [this.value().timezoneFull, this.stored()];
    const isUntouched = zone === findTimezone(this.stored(), this.choices().zones ?? []);
    return isUntouched && tzLocation && zone?.utc.includes(tzLocation) ? { ...zone, value: tzLocation } : zone;
  }

  /** Disables the fields that can't be changed at present. They aren't checked, but are saved all the same. */
  private lock(): void {
    const value = this.form.getRawValue();
    const locked: (keyof typeof value)[] = [];
    if (this.stored().state !== ViruState.Dev) locked.push('name', 'slug', 'population');
    if (!value.restrictedTimes) locked.push('startTime', 'endTime');
    if (!value.dailyLimitSetting) locked.push('dailyLimitMinutes');
    if (!value.showPrizesSlide) locked.push('prizeSlideText', 'prize1Text', 'prize2Text', 'prize3Text');
    for (const [name, control] of Object.entries<AbstractControl>(this.form.controls)) {
      const off = this.saving() || locked.includes(name as keyof typeof value);
      if (off !== control.disabled) control[off ? 'disable' : 'enable']({ emitEvent: false });
    }
    this.revision.update((count) => count + 1);
  }

  private ofForm<T>(read: () => T) {
    return computed(() => {
      this.revision();
      return read();
    });
  }
}
