import type { ComponentType } from '@angular/cdk/portal';
import { inject, Service } from '@angular/core';
import { type MatDialogConfig } from '@angular/material/dialog';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { CompetitionDraftComponent, type DraftQuestion } from '#app/competitions/dialogs/competition-draft.component';
import {
  type CompetitionQuestion,
  CompetitionsConfirmDialogComponent,
} from '#app/competitions/dialogs/competitions-confirm-dialog.component';
import { asMarkup } from '#app/core/display/wording';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import type { CompetitionForm } from './competition-form';
import {
  CompetitionDatesPickerComponent,
  type DatesToEdit,
  type EditedDates,
} from './dates/competition-dates-picker.component';
import {
  CompetitionRecurringPeriodEditComponent,
  type ChosenFrequency,
  type RecurrenceToEdit,
  type SavedBattle,
} from './recurrence/competition-recurring-period-edit.component';
import {
  CompetitionStopRecurringDialogComponent,
  type SeriesToStop,
} from './recurrence/competition-stop-recurring-dialog.component';
import { type Changes, CompetitionSummaryComponent } from './recurrence/competition-summary.component';

/** Asks the builder's questions. A dialog that is dismissed gives undefined. */
@Service()
export class BuilderDialogsService {
  private readonly dialog = inject(DialogService);
  private readonly translate = inject(TranslateService);

  continueDraft(name = ''): Promise<boolean | undefined> {
    return this.aboutDraft({
      title: 'competitionBuilder.unfinishedBattle',
      message: asMarkup(this.translate, { key: 'competitionBuilder.draftText', params: { name } }),
      yesText: 'competitionBuilder.continueEditing',
      noText: 'competitionBuilder.stopEditing',
    });
  }

  /** Asks before the builder is left. False means that the draft is to be discarded. */
  stayWithDraft(): Promise<boolean | undefined> {
    return this.aboutDraft({
      title: 'competitionBuilder.unsavedChanges',
      message: this.translate.instant('competitionBuilder.exitText'),
      yesText: 'competitionBuilder.continueEditingNo',
      noText: 'competitionBuilder.discardBattle',
    });
  }

  saveUnsaved(name: string): Promise<true | undefined> {
    const data: CompetitionQuestion = {
      titleKey: 'competition.unsavedChangesTitle',
      messageKey: 'competition.unsavedChanges2',
      messageParams: { name: name || this.translate.instant('BATTLES.battle') },
      yesTextKey: 'competition.saveChanges',
      noTextKey: 'competition.continue',
    };
    return this.ask(CompetitionsConfirmDialogComponent, { data });
  }

  editDates(data: DatesToEdit): Promise<EditedDates | undefined> {
    return this.ask(CompetitionDatesPickerComponent, { data, width: '780px' });
  }

  confirmChanges(data: Changes): Promise<{ changeAll?: boolean } | undefined> {
    return this.ask(CompetitionSummaryComponent, { data, width: '680px' });
  }

  /** Ends a series, and gives the number of battles that were deleted. */
  stopRecurring(data: SeriesToStop): Promise<number | undefined> {
    return this.ask(CompetitionStopRecurringDialogComponent, { data });
  }

  /**
   * Asks how often the battle recurs and writes that into the form. Gives the number of battles that this adds, or
   * undefined when nothing was chosen.
   * @param saved of a battle that exists: its series is saved before the dialog closes
   */
  async openRecurringDialog(form: CompetitionForm, saved?: SavedBattle): Promise<number | undefined> {
    const data: RecurrenceToEdit = { ...form.getRawValue(), saved };
    const frequency = await this.ask<ChosenFrequency>(CompetitionRecurringPeriodEditComponent, { data });
    if (frequency) form.patchValue(frequency);
    else if (!data.recurringPeriod || !data.recurringUntilTs) form.controls.recurring.setValue(false);
    return frequency?.added;
  }

  private aboutDraft(data: DraftQuestion): Promise<boolean | undefined> {
    // The dialog would focus its first button, which gives the draft up: a stray Enter must not press that.
    return this.ask(CompetitionDraftComponent, { data, autoFocus: 'dv-button:last-child button' });
  }

  private ask<Answer>(dialog: ComponentType<unknown>, config: MatDialogConfig): Promise<Answer | undefined> {
    const size = { width: '540px', maxWidth: '96vw', maxHeight: 'calc(96 * var(--dvh))' };
    return firstValueFrom(this.dialog.open<unknown, unknown, Answer>(dialog, { ...size, ...config }).afterClosed());
  }
}
