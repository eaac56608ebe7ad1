import { computed, signal } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import { DateFactory } from '#app/core/display/date-factory';
import type { TimezoneRecord } from '#app/core/net/endpoints/timezone-record';
import type { ViruEmailSettings } from '#app/core/net/endpoints/tournament/viru-builder-records';
import { type ViruCertificateLink, ViruState } from '#app/core/net/endpoints/tournament/viru-records';
import { dateFormat } from '#app/events/event-times';
import type { LanguageSet, LinkName } from './event-files';
import { type BuilderEvent, type EventForm, eventToSave, findTimezone, initForm } from './event-form';
import { countOrgIds, EventLocations, type LocationLists } from './event-locations';

/** What the form offers to choose from; a missing one could not be loaded. */
export interface EditorChoices {
  zones?: TimezoneRecord[];
  lists?: LocationLists;
  emailSettings?: ViruEmailSettings;
}

/** The two invitations: their controls, and the default texts that they take. */
export const emailKinds = {
  existing: { title: 'emailTitleExistingOrg', body: 'emailBodyExistingOrg', tmpl: 'active' },
  expired: { title: 'emailTitleExpiredOrg', body: 'emailBodyExpiredOrg', tmpl: 'expired' },
} as const;
export type EmailKind = keyof typeof emailKinds;

/** One event while it is edited: the form, its locks and its save. The sections of the screen share it. */
export class EventEditor {
  /** Counts the form's changes, so that signals can follow them. */
  private readonly revision = signal(0);
  private readonly sending = signal(false);
  private readonly offered = signal<EditorChoices>({});
  /** The event as the service has it, as far as this form knows. */
  private readonly record = signal<BuilderEvent>({ id: null, state: ViruState.Dev });

  readonly form: EventForm;
  readonly locations: EventLocations;
  readonly stored = this.record.asReadonly();
  readonly choices = this.offered.asReadonly();
  readonly saving = this.sending.asReadonly();
  /** The choice of organisations is no longer the saved one. */
  readonly hasUnsavedChanges = signal(false);

  readonly value = this.ofForm(() => this.form.getRawValue());
  readonly endsTooEarly = this.ofForm(() => {
    const { start, end } = this.form.getRawValue();
    return !!start && !!end && !DateFactory.new(end, dateFormat).isAfter(DateFactory.new(start, dateFormat));
  });
  readonly valid = this.ofForm(() => this.form.valid && !this.endsTooEarly());
  /** The sections that keep the form from being saved. */
  readonly incomplete = this.ofForm(() => {
    const { name, slug, ...others } = this.form.controls;
    const wrong = (controls: AbstractControl[]) => controls.some(({ invalid }) => invalid);
    return [wrong([name, slug]) && 'Names', (wrong(Object.values(others)) || this.endsTooEarly()) && 'Dates']
      .filter(Boolean)
      .join(' and ');
  });
  /** The letters state these rules, and don't follow them by themselves. */
  readonly rulesChanged = this.ofForm(() => {
    const { dailyLimitMinutes, dailyLimitSetting, minClassSize } = this.form.controls;
    return dailyLimitMinutes.dirty || dailyLimitSetting.dirty || minClassSize.dirty;
  });
  readonly orgCount = computed(() => this.locations.count() + countOrgIds(this.value().orgIds));

  /** @param countOf asks how many organisations lie in the range of a custom location */
  constructor(viru: BuilderEvent, countOf: (location: string) => Promise<number>) {
    this.record.set(viru);
    this.form = initForm(viru);
    this.locations = new EventLocations(viru.competitionSubType ?? [], countOf);
    this.lock();
    this.form.valueChanges.subscribe(() => this.lock());
    const { competitionType, orgIds } = this.form.controls;
    competitionType.valueChanges.subscribe(() => this.hasUnsavedChanges.set(true));
    orgIds.valueChanges.subscribe((text) => text || this.hasUnsavedChanges.set(true));
  }

  /** May come again, with what was missing before. */
  offer(choices: EditorChoices): void {
    this.offered.set(choices);
    this.locations.lists.set(choices.lists);
    const value = this.value();
    if (!value.timezoneFull) this.form.patchValue({ timezoneFull: findTimezone(this.stored(), choices.zones ?? []) });
    if (Object.values(emailKinds).every(({ title, body }) => !value[title] && !value[body])) {
      this.loadDefaultEmailTmpl('existing');
      this.loadDefaultEmailTmpl('expired');
    }
  }

  loadDefaultEmailTmpl(kind: EmailKind): void {
    const { title, body, tmpl } = emailKinds[kind];
    const texts = this.choices().emailSettings?.tmpl[tmpl];
    if (texts) this.form.patchValue({ [title]: texts.title, [body]: texts.body });
  }

  /** @param index of a language set */
  changeSet(index: number, change: Partial<LanguageSet>): void {
    const { posters } = this.form.controls;
    posters.setValue(posters.value.with(index, { ...posters.value[index], ...change }));
  }

  changeLink(index: number, link: LinkName, change: Partial<ViruCertificateLink>): void {
    this.changeSet(index, { [link]: { ...this.value().posters[index][link], ...change } });
  }

  /** Sends the whole event with the given state, which counts only once the service has taken it. */
  async save(state: number, send: (event: ReturnType<typeof eventToSave>) => Promise<unknown>): Promise<void> {
    const value = { ...this.value(), timezoneFull: this.zoneToSave() };
    const event = eventToSave({ ...this.stored(), state }, value, this.locations.getSelectedSubType());
    this.sending.set(true);
    this.lock();
    try {
      await send(event);
      const { population, start, end, timezoneOffset, tzLocation } = event;
      this.record.update((stored) => ({ ...stored, state, population, start, end, timezoneOffset, tzLocation }));
      this.hasUnsavedChanges.set(false);
    } finally {
      this.sending.set(false);
      this.lock();
    }
  }

  /** An entry of the list stands for several zones: while nobody chooses another entry, the stored zone stays. */
  private zoneToSave(): TimezoneRecord | null {
    const [zone, { tzLocation }] = [this.value().timezoneFull, this.stored()];
    const isUntouched = zone === findTimezone(this.stored(), this.choices().zones ?? []);
    return isUntouched && tzLocation && zone?.utc.includes(tzLocation) ? { ...zone, value: tzLocation } : zone;
  }

  /** A locked control is not validated, and is saved all the same. */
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
