/*
 * Runs the making of a battle on a form that the parent supplies. The form's value feeds
 * `completed`, and its changes feed the draft, which is kept from the first change of step on.
 * `submit` creates the battle, shows a message and emits `created`. `loading` covers the request
 * and the time after a success, and no draft is written meanwhile. A failure is either shown on
 * this page or, if the teacher has left, turned into a question.
 */
import { Component, computed, DestroyRef, effect, inject, input, output, signal } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatStepperModule } from '@angular/material/stepper';
import { TranslatePipe } from '@ngx-translate/core';
import { auditTime } from 'rxjs';
import { longestBattleName } from '#app/competitions/battle-name';
import {
  type CompetitionForm,
  type CompetitionFormValue,
  handleDailyLimitChange,
} from '#app/competitions/builder/competition-form';
import { DvTimepickerComponent } from '#app/competitions/builder/dates/dv-timepicker.component';
import { getGroupsTooltip } from '#app/competitions/builder/groups/battle-sides';
import { CompetitionGroupsComponent } from '#app/competitions/builder/groups/competition-groups.component';
import { saving } from '#app/competitions/builder/saving';
import { BattleIconGridComponent } from '#app/competitions/dialogs/battle-icon-grid.component';
import { CompetitionDraftService } from '#app/competitions/writing/competition-draft.service';
import { transformFormValue } from '#app/competitions/writing/competition-payload';
import { CompetitionService } from '#app/competitions/writing/competition.service';
import { RecurringChangesService } from '#app/competitions/writing/recurring-changes.service';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import { errorToText } from '#app/core/net/clients/error-to-text';
import type { Competition, CompetitionPayload } from '#app/core/net/endpoints/competition/competition-records';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvNumberInputComponent } from '#app/kit/dv/inputs/dv-number-input.component';
import { DvSlideToggleComponent } from '#app/kit/dv/inputs/dv-slide-toggle.component';
import { DvTextInputComponent } from '#app/kit/dv/inputs/dv-text-input.component';
import { DvAlertComponent } from '#app/kit/dv/notices/dv-alert.component';
import { UnknownOutcomeError } from '#app/kit/state/despite-lost-answer';
import { rawValueOf } from '#app/kit/state/raw-value-of';
import { BuilderStepComponent } from './builder-step.component';
import { DatesStepComponent } from './dates-step.component';

/**
 * Makes a new battle in five steps. Once the teacher has moved from one step to another, every change is kept as a
 * draft.
 */
@Component({
  selector: 'qlv-competition-stepper',
  imports: [
    BattleIconGridComponent,
    BuilderStepComponent,
    CompetitionGroupsComponent,
    DatesStepComponent,
    DvAlertComponent,
    DvIconComponent,
    DvNumberInputComponent,
    DvSlideToggleComponent,
    DvTextInputComponent,
    DvTimepickerComponent,
    MatStepperModule,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  templateUrl: './competition-stepper.component.html',
  styleUrl: './competition-stepper.component.scss',
})
export class CompetitionStepperComponent {
  private readonly competitionService = inject(CompetitionService);
  private readonly competitionDraftService = inject(CompetitionDraftService);
  private readonly recurringChangesService = inject(RecurringChangesService);
  private readonly confirmation = inject(ConfirmationService);
  private readonly destroyRef = inject(DestroyRef);

  readonly form = input.required<CompetitionForm>();
  readonly competition = input.required<CompetitionPayload>();
  readonly created = output<Competition>();

  protected readonly value = rawValueOf(this.form);
  /** Whether each of the five steps is complete. */
  protected readonly completed = computed(() => {
    // Reading the value signal is what makes this recompute. The `valid` flags below are plain
    // properties of the controls and wouldn't trigger it.
    const { recurring, recurringPeriod, recurringUntilTs } = this.value();
    const { name, iconName, groups, startTs, endTs, dailyLimitMinutes } = this.form().controls;
    // A single battle needs only two valid times. A recurring one also needs its period and its
    // last day: with a daily period but no `recurringUntilTs`, the step stays incomplete.
    const hasDates = startTs.valid && endTs.valid && (!recurring || !!(recurringPeriod && recurringUntilTs));
    return [name.valid, iconName.valid, groups.valid, hasDates, dailyLimitMinutes.valid];
  });
  protected readonly longestName = longestBattleName;
  protected readonly getGroupsTooltip = getGroupsTooltip;
  protected readonly handleDailyLimitChange = handleDailyLimitChange;

  /**
   * The host takes a moment to leave this page after the battle is made. The button stays disabled, or a second press
   * would make a twin.
   */
  private readonly isCreated = signal(false);
  /**
   * `submit` is declared further down, which works because a computed runs only when it is first
   * read.
   */
  protected readonly loading = computed(() => this.submit.busy() || this.isCreated());
  protected readonly submit = saving(async () => {
    // One snapshot serves both the request and the message, so edits made in between can't make
    // them differ. The raw value includes disabled controls.
    const value = this.form().getRawValue();
    const battle = await this.create(value);
    // Null means that the battle wasn't made and the teacher, by then on another page, needs no
    // further notice.
    if (!battle) return;
    // Set before `submit` stops being busy, so `loading` has no gap in which a second press would
    // get through. It is never reset.
    this.isCreated.set(true);
    this.recurringChangesService.showCreationMessage(transformFormValue(value));
    // An output throws when it emits after its component is destroyed. The message above is shown
    // even then, as the battle does exist.
    if (!this.destroyRef.destroyed) this.created.emit(battle);
  });

  constructor() {
    // The subscription below runs from the start, so it is this switch that keeps changes in the
    // first step from becoming a draft.
    this.competitionDraftService.saveChanges(false);
    // A required input can't be read yet in the constructor; the effect runs once it is set, and
    // again if the parent passes another form.
    effect((onCleanup) => {
      // One press on a day changes the form several times; the draft is saved once.
      const changing = this.form()
        .valueChanges.pipe(auditTime(0))
        .subscribe(() => this.saveDraft());
      // Also runs when the component is destroyed, so only the current form is ever listened to.
      onCleanup(() => changing.unsubscribe());
    });
  }

  /**
   * Makes the battle. If that fails after the teacher has gone on to another page, a question there offers to try
   * again.
   */
  private create(value: CompetitionFormValue): Promise<Competition | null> {
    // Evaluated at the moment of failure, as the teacher may leave while the request runs. An
    // `UnknownOutcomeError` is excluded: it leads to no question and reaches the caller as a
    // failure.
    const asksInstead = (failure: unknown) => this.destroyRef.destroyed && !(failure instanceof UnknownOutcomeError);
    // While the page is still open this gives false without asking, and the failure is shown here
    // instead.
    const triesAgain = async (failure: unknown) =>
      asksInstead(failure) &&
      this.confirmation.ask({
        title: { key: 'failure.title' },
        message: { key: 'competitionBuilder.notCreated', params: { name: value.name } },
        action: { key: 'COMMON.tryAgain' },
      });
    return this.competitionService.createCompetition(value, triesAgain).catch((failure: unknown) => {
      // The teacher has already answered the question on the other page, so a second notice would
      // be too much.
      if (asksInstead(failure)) return null;
      // Passed on so that `saving` can show the reason when the service refuses the battle.
      throw failure;
    });
  }

  protected stepperSelectedIndexChange(): void {
    // Must come before saving, or this first draft would still meet the switched-off state. Saving
    // right away matters because changing the step need not change the form.
    this.competitionDraftService.saveChanges(true);
    this.saveDraft();
  }

  private saveDraft(): void {
    // A draft written during or after creation could outlast the battle it was meant for.
    if (this.loading()) return;
    // A lost draft doesn't stop the teacher's work, so a failure is only logged.
    this.competitionDraftService
      .saveDraft(transformFormValue(this.form().getRawValue()))
      .catch((failure) => console.warn('The draft was not saved:', errorToText(failure)));
  }
}
