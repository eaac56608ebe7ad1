import {
  Component,
  computed,
  DestroyRef,
  DOCUMENT,
  effect,
  ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  untracked,
} from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { isCompleted, isFuture } from '#app/competitions/battle-rules';
import { BuilderDialogsService } from '#app/competitions/builder/builder-dialogs.service';
import {
  type CompetitionForm,
  type CompetitionFormValue,
  competitionForm,
  handleDailyLimitChange,
  resetRecurringSettings,
} from '#app/competitions/builder/competition-form';
import { DvTimepickerComponent } from '#app/competitions/builder/dates/dv-timepicker.component';
import { TimepickerService } from '#app/competitions/builder/dates/timepicker.service';
import { fixedSides } from '#app/competitions/builder/groups/battle-sides';
import { CompetitionGroupsComponent } from '#app/competitions/builder/groups/competition-groups.component';
import { saving } from '#app/competitions/builder/saving';
import { BattleClock } from '#app/competitions/list/battle-clock';
import { transformFormValue } from '#app/competitions/writing/competition-payload';
import { CompetitionService } from '#app/competitions/writing/competition.service';
import { lastDayAfterMove } from '#app/competitions/writing/recurrence';
import { RecurringChangesService } from '#app/competitions/writing/recurring-changes.service';
import { SnackbarService } from '#app/competitions/writing/snackbar.service';
import { DateFactory } from '#app/core/display/date-factory';
import { DatePipe } from '#app/core/display/date.pipe';
import { NoticesService } from '#app/core/display/notices.service';
import {
  type Competition,
  type CompetitionGroup,
  type CompetitionPayload,
  RecurringPeriod,
} from '#app/core/net/endpoints/competition/competition-records';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { AppStore } from '#app/core/state/app.store';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { DvCheckboxComponent } from '#app/kit/dv/inputs/dv-checkbox.component';
import { DvNumberInputComponent } from '#app/kit/dv/inputs/dv-number-input.component';
import { rawValueOf } from '#app/kit/state/raw-value-of';
import { guardUnsaved } from '#app/kit/state/unsaved-changes';
import { type Choice, untouchedValues } from '#app/kit/state/untouched-values';

/**
 * Two values with the same text are the same to the teacher. `hasGendersAssigned` is left out: the form sets it by
 * itself.
 */
const normalizeValue = (value: CompetitionFormValue) => JSON.stringify({ ...value, hasGendersAssigned: null });

/** What a colleague may have changed meanwhile. */
const choices: readonly Choice<CompetitionFormValue>[] = [
  ['name'],
  ['iconName'],
  ['hideResults'],
  ['startTs', 'endTs'],
  ['restrictedTimes', 'restrictedStartTime', 'restrictedEndTime'],
  ['dailyLimitEnabled', 'dailyLimitMinutes'],
  ['recurring', 'recurringPeriod', 'recurringUntilTs'],
  ['battle_type', 'groups'],
  ['originalStartTs', 'originalEndTs', 'startDate', 'endDate', 'recurringParentId'],
];

/**
 * The form for a battle that exists, or for its series. What can be changed depends on whether the battle has begun or
 * ended.
 */
@Component({
  selector: 'qlv-competition-edit',
  imports: [
    CompetitionGroupsComponent,
    DatePipe,
    DvButtonComponent,
    DvCheckboxComponent,
    DvIconButtonComponent,
    DvNumberInputComponent,
    DvTimepickerComponent,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  templateUrl: './competition-edit.component.html',
  styleUrl: './competition-edit.component.scss',
  // On the builder's own page there is no list of battles, which would provide the clock.
  providers: [BattleClock],
})
export class CompetitionEditComponent {
  private readonly api = inject(CompetitionApi);
  private readonly competitionService = inject(CompetitionService);
  private readonly dialogs = inject(BuilderDialogsService);
  private readonly notices = inject(NoticesService);
  private readonly recurringChangesService = inject(RecurringChangesService);
  private readonly snackbarService = inject(SnackbarService);
  private readonly store = inject(AppStore);
  private readonly timepicker = inject(TimepickerService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly now = inject(BattleClock).now;

  readonly form = input.required<CompetitionForm>();
  readonly competition = input.required<Competition>();
  readonly groups = input<CompetitionGroup[]>();
  /** Tells what was saved of a recurring battle; nothing comes along after a change of the series itself. */
  readonly formSubmitted = output<CompetitionPayload | undefined>();

  protected readonly value = rawValueOf(this.form);
  /** The form's value as it was last saved. Whatever differs from it is an unsaved change. */
  private readonly initialRawValue = linkedSignal(() => this.form().getRawValue());
  private readonly normalized = computed(() => normalizeValue(this.value()));
  protected readonly hasFormChanges = computed(() => this.normalized() !== normalizeValue(this.initialRawValue()));
  /** While this is true, a click outside the form asks about unsaved changes. It asks once after each change. */
  private readonly showBackdrop = linkedSignal({
    source: this.normalized,
    computation: () => this.hasFormChanges(),
  });

  /**
   * A battle whose dates were changed here may have begun or ended by the saved dates, which `competition` doesn't have
   * yet.
   */
  protected readonly savedBattle = computed(() => {
    const { startTs, endTs } = this.initialRawValue();
    return { ...this.competition(), startTs: Number(startTs), endTs: Number(endTs) };
  });
  protected readonly hasStarted = computed(() => !isFuture(this.savedBattle(), this.now()));
  protected readonly isCompleted = computed(() => isCompleted(this.savedBattle(), this.now()));

  protected readonly handleDailyLimitChange = handleDailyLimitChange;
  protected readonly recurrenceTexts = {
    [RecurringPeriod.Day]: 'battleEdit.dailyUntil',
    [RecurringPeriod.Week]: 'battleEdit.weeklyUntil',
    [RecurringPeriod.Month]: 'battleEdit.monthlyUntil',
  };

  /**
   * Saves the whole form, and tells the host what was saved.
   * @param request the call that saves it
   */
  protected readonly save = saving(async (request: (id: number, payload: CompetitionPayload) => Promise<unknown>) => {
    await this.takeLatest();
    const value = this.form().getRawValue();
    const payload = transformFormValue(value);
    await request(this.competition().id, payload);
    this.initialRawValue.set(value);
    this.report(payload);
    if (value.recurring) this.leave(payload);
  });

  constructor() {
    // Whoever was asked at a press outside the form, and goes on without saving, isn't asked again.
    guardUnsaved(this.showBackdrop, this.save);

    effect(() => {
      const latest = this.competition();
      untracked(() => this.save.busy() || this.takeOn(latest));
    });

    effect(() => {
      const groups = this.groups();
      if (groups) untracked(() => this.takeGroups(groups));
    });

    effect(() => {
      if (this.hasStarted()) untracked(() => this.takeBackLocked());
    });

    // The form lies in a tab, so no element of its own could cover the rest of the window: it listens to the whole
    // document.
    const document = inject(DOCUMENT);
    const catchPress = (event: Event) => this.handleBackdropClick(event);
    for (const type of ['click', 'keydown']) {
      document.addEventListener(type, catchPress, { capture: true });
      this.destroyRef.onDestroy(() => document.removeEventListener(type, catchPress, { capture: true }));
    }
  }

  protected async submit(): Promise<void> {
    if (this.save.busy() || this.refuses()) return;
    const [previous, current] = [this.initialRawValue(), this.form().getRawValue()];
    if (current.recurring) return this.confirmChanges(previous, current);
    await this.save(async (id) => {
      await this.competitionService.updateRecurringCompetiton(id, this.form().getRawValue());
      this.snackbarService.showMessage('competition.changesSaved');
    });
  }

  private async confirmChanges(previous: CompetitionFormValue, current: CompetitionFormValue): Promise<void> {
    const answer = await this.dialogs.confirmChanges({ previous, current });
    if (!answer) return;
    await this.save(async (id, payload) => {
      await (answer.changeAll
        ? this.api.updateAllRecurring(id, payload)
        : this.api.updateRecurringInstance(id, payload));
      this.recurringChangesService.handleRecurringChanges(previous, current);
    });
  }

  /** Asks for new dates and saves them at once, together with every other change in the form. */
  protected async editDates(): Promise<void> {
    if (this.refuses()) return;
    const before = this.form().getRawValue();
    const { recurring } = before;
    const [startDate, endDate] = [before.startTs, before.endTs].map((time) => DateFactory.new(time).toDate());
    const dates = await this.dialogs.editDates({ startDate, endDate, recurring });
    if (!dates) return;

    // If an earlier save has failed, the form holds dates that the service has never seen.
    const { startTs, endTs } = this.initialRawValue();
    const deletedCompetition = transformFormValue({ ...before, startTs, endTs });
    this.form().patchValue({ startTs: DateFactory.new(dates.startDate), endTs: DateFactory.new(dates.endDate) });
    const { recurringPeriod, recurringUntilTs } = before;
    if (dates.changeAll && recurringUntilTs) {
      const lastDay = lastDayAfterMove(before.startTs!, dates.startDate, recurringPeriod, recurringUntilTs);
      this.form().patchValue({ recurringUntilTs: lastDay });
    }
    await this.save(async (id, newCompetition) => {
      if (!recurring) await this.api.updateRecurringInstance(id, newCompetition);
      else if (dates.changeAll) await this.api.updateAllRecurring(id, newCompetition);
      else await this.competitionService.replaceRecurringInstance(id, newCompetition, deletedCompetition);
      this.snackbarService.showMessage('competition.changesSaved');
    });
  }

  /**
   * Opens a dialog when the teacher ticks or unticks the box. The form also sets it by itself, and then nothing opens.
   */
  protected async recurringTicked(isOn: boolean): Promise<void> {
    const { recurringPeriod, recurringUntilTs } = this.form().getRawValue();
    if (isOn && !recurringPeriod && !recurringUntilTs) await this.openRecurringDialog();
    if (!isOn && recurringPeriod && recurringUntilTs) await this.openStopRecurringDialog();
  }

  protected async openRecurringDialog(): Promise<void> {
    const form = this.form();
    // The dialog saves the whole form with the series, so nothing in it may be wrong.
    const problem = this.problem();
    if (problem) {
      await this.tell(problem);
      const { recurringPeriod, recurringUntilTs } = form.getRawValue();
      form.controls.recurring.setValue(!!(recurringPeriod || recurringUntilTs));
      return;
    }
    const latest = () => this.takeLatest().then(() => form.getRawValue());
    const added = await this.dialogs.openRecurringDialog(form, { id: this.competition().id, latest });
    if (added === undefined) return;
    this.recurringChangesService.tell(added);
    this.initialRawValue.set(form.getRawValue());
    this.report(transformFormValue(form.getRawValue()));
    this.leave();
  }

  private async openStopRecurringDialog(): Promise<void> {
    const form = this.form();
    const value = form.getRawValue();
    const { id, parentStartTs } = this.competition();
    const deleted = await this.dialogs.stopRecurring({ ...value, id, parentStartTs });
    if (deleted === undefined) {
      form.controls.recurring.setValue(true);
      return;
    }
    if (deleted) this.recurringChangesService.tell(-deleted);
    resetRecurringSettings(form);
    // The service has deleted battles of the series, but has saved none of the form's other changes.
    this.initialRawValue.update((saved) => ({
      ...saved,
      recurring: false,
      recurringPeriod: null,
      recurringUntilTs: null,
    }));
    this.competitionService.changed.next();
    this.leave();
  }

  /** Tells the list what was saved. The teacher may have turned to another tab, and this form may be gone. */
  private report(saved: CompetitionPayload): void {
    const battle = this.competition();
    const groups = battle.groups ?? this.groups();
    this.competitionService.changed.next({ battle: { ...battle, groups }, saved });
  }

  private leave(saved?: CompetitionPayload): void {
    if (!this.destroyRef.destroyed) this.formSubmitted.emit(saved);
  }

  /**
   * Catches the press of a control outside the form. The key that presses a button or link also makes a click; a tab
   * makes none.
   */
  private handleBackdropClick(event: Event): void {
    const target = event.target as Element;
    const isBeside = !this.host.contains(target) && !target.closest('.cdk-overlay-container');
    const isPress =
      event.type === 'click' ||
      (!!target.closest('[role=tab]') && ['Enter', ' '].includes((event as KeyboardEvent).key));
    // A click that a script makes isn't the user's: it only hands over a downloaded file.
    if (!this.showBackdrop() || !isPress || !event.isTrusted || !isBeside || this.save.busy()) return;
    event.preventDefault();
    event.stopPropagation();
    this.showBackdrop.set(false);
    void this.saveIfAsked();
  }

  private async saveIfAsked(): Promise<void> {
    if (!(await this.dialogs.saveUnsaved(this.value().name))) return;
    await this.submit();
    // Whoever wanted it saved doesn't give it up when that fails.
    this.showBackdrop.set(this.hasFormChanges());
  }

  /** A save sends the whole battle. What a colleague has changed since it was listed must not be undone by that. */
  private async takeLatest(): Promise<void> {
    const latest = await this.api.latest(this.competition());
    if (latest !== this.competition()) this.takeOn(latest);
  }

  /** Takes on a later record of the battle, except where the teacher has changed the same. */
  private takeOn(latest: Competition): void {
    const [saved, own] = [this.initialRawValue(), this.form().getRawValue()];
    const record = { ...latest, groups: latest.groups ?? saved.groups };
    const present = competitionForm(record, Number(this.store.org?.id), this.timepicker).getRawValue();
    const change = untouchedValues({ saved, own, latest: present }, choices);
    this.form().patchValue(change);
    this.initialRawValue.set({ ...saved, ...change });
  }

  /** Once a battle has begun, some fields can't be changed any more: they go back to what was saved last. */
  private takeBackLocked(): void {
    const { startTs, restrictedTimes, restrictedStartTime, restrictedEndTime, ...saved } = this.initialRawValue();
    const { dailyLimitEnabled, dailyLimitMinutes, recurring, recurringPeriod, recurringUntilTs } = saved;
    this.form().patchValue({
      startTs,
      restrictedTimes,
      restrictedStartTime,
      restrictedEndTime,
      dailyLimitEnabled,
      dailyLimitMinutes,
      recurring,
      recurringPeriod,
      recurringUntilTs,
    });
  }

  /** Puts the sides into the form as soon as they are loaded, unless the teacher has changed them by then. */
  private takeGroups(loaded: CompetitionGroup[]): void {
    const saved = this.initialRawValue();
    const groups = fixedSides(saved.battle_type) ?? loaded;
    const control = this.form().controls.groups;
    if (JSON.stringify(control.value) === JSON.stringify(saved.groups)) control.setValue(groups);
    this.initialRawValue.set({ ...saved, groups });
  }

  /** Key of the text that says what is wrong with the form, or null. */
  protected problem(): string | null {
    const { groups, dailyLimitMinutes } = this.form().controls;
    if (groups.invalid) return 'competitionBuilder.twoGroups';
    return dailyLimitMinutes.invalid ? 'competitionBuilder.minutesRange' : null;
  }

  private refuses(): boolean {
    const problem = this.problem() ?? (this.form().controls.recurring.invalid ? 'competition.datesTooltip' : null);
    if (problem) void this.tell(problem);
    return !!problem;
  }

  private tell(key: string): Promise<void> {
    return this.notices.alert({ title: { key: 'competitionBuilder.notSaved' }, message: { key } });
  }
}
