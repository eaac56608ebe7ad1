import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, effect, inject, input, model, output, resource, signal, untracked } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFactory } from '#app/core/display/date-factory';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import { TimeApi } from '#app/core/net/endpoints/time.api';
import type { ViruGroup, ViruListEntry } from '#app/core/net/endpoints/tournament/viru-records';
import { ViruApi } from '#app/core/net/endpoints/tournament/viru.api';
import { Viru2Api } from '#app/core/net/endpoints/tournament/viru2.api';
import { AppStore } from '#app/core/state/app.store';
import { deviceZone } from '#app/events/event-times';
import { injectActor } from '#app/events/groups/actor';
import { groupsOf } from '#app/events/groups/groups-of';
import { MessageService } from '#app/kit/dialogs/message.service';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DatepickerComponent } from '#app/kit/fields/datepicker.component';
import { action } from '#app/kit/state/action';
import { despiteLostAnswer } from '#app/kit/state/despite-lost-answer';
import { Loaded } from '#app/kit/state/loaded.component';
import { hasSameContent } from '#app/kit/state/same-content';
import { guardUnsaved } from '#app/kit/state/unsaved-changes';
import { allChoices, untouchedValues } from '#app/kit/state/untouched-values';
import {
  applyLocks,
  buildForm,
  earliestStart,
  firstStart,
  hoursIn,
  MAX_DAILY_MINUTES,
  MAX_NAME_LENGTH,
  momentOf,
  requestOf,
  timesOf,
  type TournamentData,
  type TournamentForm,
  type TournamentValues,
  tournamentChoices,
} from './tournament-form';

/** Errors of the form: each with the field that has it and the key of its text. */
const reasons = [
  ['from_past_date', 'start', 'viruEdit.fromPastDate'],
  ['to_past_date', 'end', 'viruEdit.toPastDate'],
  ['before_start', 'end', 'viruEdit.beforeStart'],
] as const;

/**
 * Makes, changes or deletes a tournament between a group of schools. New `data` doesn't replace what the teacher has
 * typed.
 */
@Component({
  selector: 'qlv-viru-edit',
  imports: [
    DatepickerComponent,
    DvButtonComponent,
    Loaded,
    MatButton,
    MatCheckbox,
    MatInputModule,
    MatSelectModule,
    NgTemplateOutlet,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  templateUrl: './viru-edit.component.html',
  styles: `
    h3,
    p {
      margin: 0;
    }
    .auto-columns {
      --column-width: 220px;
    }
    .flat .paper {
      box-shadow: none;
    }
    .delete {
      --mat-button-text-label-text-color: var(--text-danger);
      justify-self: start;
    }
  `,
})
export class ViruEditComponent {
  private readonly actor = injectActor();
  private readonly api = inject(ViruApi);
  private readonly groupApi = inject(Viru2Api);
  private readonly confirmation = inject(ConfirmationService);
  private readonly message = inject(MessageService);
  private readonly store = inject(AppStore);
  private readonly timeApi = inject(TimeApi);

  readonly data = input.required<TournamentData>();
  /** The form, which is made once the groups and time zones are loaded. */
  readonly form = model<TournamentForm>();
  readonly flat = input(false);
  /** Adds a button that saves. Without it, the host calls `submit`. */
  readonly showSubmit = input(false);

  /** Shows the tournaments as they were changed. The form waits for it. */
  readonly refresh = input.required<() => Promise<void>>();

  // No host listens to the next two yet.
  readonly groupsFound = output<ViruGroup[]>();
  readonly finishedLoading = output<void>();

  /** Tells that the tournament was saved or, with true, that it was deleted. */
  readonly formSubmitted = output<true | undefined>();

  protected readonly limits = { name: MAX_NAME_LENGTH, minutes: MAX_DAILY_MINUTES };
  protected readonly deviceZone = deviceZone();
  protected readonly minDate = earliestStart();
  protected readonly choices = resource({
    loader: async () => {
      const [known, timezones] = await Promise.all([groupsOf(this.groupApi, this.actor), this.timeApi.timezones()]);
      // In another school's group, the own pupils score only once the invitation is accepted.
      const groups = known.filter(
        ({ id, ownedByThisOrg, statusOfThisOrg }) =>
          this.actor.isTrust || ownedByThisOrg || statusOfThisOrg === 'accepted' || id === this.data().viru_group,
      );
      return { groups, timezones };
    },
  });

  /** Counts the changes of the form, which has no signals of its own. */
  private readonly changes = signal(0);
  /** The form's value as it was opened or last saved. */
  private saved?: TournamentValues;
  protected readonly state = computed(() => {
    this.changes();
    const [form, data] = [this.form(), this.data()];
    if (!form) return null;
    const values = form.getRawValue();
    const times = timesOf(values, data);
    const start = momentOf(values.start);
    return {
      form,
      values,
      valid: form.valid,
      errorReasons: reasons.filter(([reason, field]) => form.hasError(reason, field)).map(([, , text]) => text),
      timesHaveChanged: !!data.id && form.dirty && (times.start !== data.start || times.end !== data.end),
      minEndDate: start.isAfter(DateFactory.new()) ? start.add(1, 'hour') : DateFactory.new(),
      ownHours: hoursIn(this.store.org?.tzLocation, values),
    };
  });

  readonly submit = action(
    async () => {
      const form = this.form();
      if (form && !this.data().id) this.moveStart(form);
      if (!form?.valid) return;
      const data = await this.takeLatest(form);
      const values = form.getRawValue();
      const request = requestOf(values, data);
      const { userId, orgId } = this.actor;
      await despiteLostAnswer<unknown>(
        () => answerOf(this.api.competitionEdit(userId, orgId, request)),
        async () => (await this.groupApi.competitionList(orgId, false)).find((entry) => this.isSaved(entry, request)),
      );
      this.saved = values;
      form.markAsPristine();
      await this.refresh()();
      this.message.success({ key: 'viruEdit.saved' });
      this.formSubmitted.emit(undefined);
    },
    { inline: true },
  );
  protected readonly remove = action(async () => {
    await answerOf(this.api.competitionDelete(this.actor.userId, this.actor.orgId, Number(this.data().id)));
    // Nothing typed there can be saved any more, so the form may go even if the list can't be loaded anew.
    this.saved = this.form()?.getRawValue();
    await this.refresh()();
    this.formSubmitted.emit(true);
  });

  constructor() {
    guardUnsaved(() => !hasSameContent(this.form()?.getRawValue(), this.saved), this.submit, this.remove);
    effect(() => {
      if (!this.choices.hasValue()) return;
      const { groups, timezones } = this.choices.value();
      untracked(() => {
        this.groupsFound.emit(groups);
        const form = buildForm(this.data(), groups, timezones, this.minDate);
        this.saved = form.getRawValue();
        this.form.set(form);
        this.finishedLoading.emit();
      });
    });
    effect((onCleanup) => {
      const events = this.form()?.events.subscribe(() => this.changes.update((count) => count + 1));
      onCleanup(() => events?.unsubscribe());
    });
    effect(() => {
      const [form, data, saving] = [this.form(), this.data(), this.submit.busy()];
      // The tournament may begin while the form is open.
      void data.status;
      if (form) untracked(() => (saving ? form.disable() : applyLocks(form, data)));
    });
  }

  /** The start of a new tournament moves on with the clock as long as nobody chooses another. */
  private moveStart(form: TournamentForm): void {
    if (!this.saved || form.getRawValue().start !== this.saved.start) return;
    const start = firstStart(earliestStart());
    form.patchValue({ start });
    this.saved = { ...this.saved, start };
  }

  /**
   * A save sends the whole tournament, so the form first takes on what a colleague has changed meanwhile.
   * @returns the tournament as it is now
   */
  private async takeLatest(form: TournamentForm): Promise<TournamentData> {
    const { id } = this.data();
    const present = id && (await this.groupApi.competitionList(this.actor.orgId, false)).find((one) => one.id === id);
    if (!present || !this.saved || !this.choices.hasValue()) return this.data();
    const latest = this.valuesOf(present);
    const values = { saved: this.saved, own: form.getRawValue(), latest };
    const change = untouchedValues(values, allChoices(latest, tournamentChoices));
    form.patchValue(change);
    this.saved = { ...this.saved, ...change };
    return present;
  }

  /** Whether the tournament is what the request was to make of it. A new one is found without an id. */
  private isSaved(entry: ViruListEntry, request: ReturnType<typeof requestOf>): boolean {
    if ('id' in request) return hasSameContent(requestOf(this.valuesOf(entry), entry), request);
    return entry.name === request.name && entry.start === request.start && entry.end === request.end;
  }

  private valuesOf(data: TournamentData): TournamentValues {
    const { groups, timezones } = this.choices.value()!;
    return buildForm(data, groups, timezones, this.minDate).getRawValue();
  }

  protected async deleteViru(): Promise<void> {
    const sure = await this.confirmation.ask({
      title: { key: 'viruEdit.deleteTitle' },
      message: { key: 'viruEdit.deleteMessage' },
      action: { key: 'COMMON.delete' },
    });
    if (sure) await this.remove();
  }
}
