/*
 * Asks how much of a series to delete, shows how many battles that is, and deletes them once the
 * teacher confirms. Picking an option sets `command`, which lets `series` fetch the battles.
 * `count` is derived from both, and it drives the texts as well as whether the delete button can
 * be pressed. `remove` then sends the deletion that matches the option and hands the same count to
 * whoever opened the dialog.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import type { CompetitionFormValue } from '#app/competitions/builder/competition-form';
import { CompetitionsDialogComponent } from '#app/competitions/dialogs/competitions-dialog.component';
import { saveAndClose } from '#app/competitions/dialogs/save-and-close';
import { CompetitionService } from '#app/competitions/writing/competition.service';
import { listedSeries } from '#app/competitions/writing/listed-series';
import { calculateBattleCount } from '#app/competitions/writing/recurrence';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvRadioGroupComponent } from '#app/kit/dv/inputs/dv-radio-group.component';

/**
 * The whole object goes to the service with the deletion. `parentStartTs` isn't read in this
 * dialog; it only travels along with the rest.
 */
export type SeriesToStop = CompetitionFormValue & { id: number; parentStartTs?: number | null };

/** Ends a series with this battle or before it. Closes with the number of deleted battles. */
@Component({
  selector: 'qlv-competition-stop-recurring-dialog',
  imports: [CompetitionsDialogComponent, DvButtonComponent, DvIconComponent, DvRadioGroupComponent, TranslatePipe],
  template: `
    <qlv-competitions-dialog
      [title]="'competition.stopRecurring' | translate"
      [actions]="true"
      [hideCloseBtn]="remove.busy()"
    >
      @let question = 'competition.deleteRecurring' | translate;
      <p>{{ question }}</p>
      <dv-radio-group
        direction="column"
        [ariaLabel]="question"
        [options]="[
          { value: 'upcoming', label: ('competition.followingBattles' | translate) },
          { value: 'all', label: ('competition.allUpcoming' | translate) },
        ]"
        [(value)]="command"
      />
      <div class="stack" aria-live="polite">
        @if (command() === 'all') {
          <p class="warning text-danger">
            <dv-icon svgIcon="exclamation-mark-red" />{{ 'competition.currentBattleWarning' | translate }}
          </p>
        }
        @if (count(); as count) {
          @let text = count === 1 ? 'competition.deleteSingleBold' : 'competition.deleteAll';
          <p [innerHTML]="text | translate: { count }"></p>
        } @else if (count() === 0) {
          <p>{{ 'competition.noUpcomingBattles' | translate }}</p>
        }
      </div>
      <strong actions class="count">
        @if (count(); as count) {
          {{ 'deleteRecurringBattle.battlesWillBeDeleted' | translate: { count } }}
        }
      </strong>
      <dv-button
        actions
        variant="secondary"
        [text]="'COMMON.cancel' | translate"
        [disabled]="remove.busy()"
        (onClick)="dialog.close()"
      />
      <dv-button
        actions
        [text]="'competition.yesDelete' | translate"
        [disabled]="count() === undefined"
        [loading]="remove.busy() || series.isLoading()"
        (onClick)="remove()"
      />
    </qlv-competitions-dialog>
  `,
  styles: `
    .warning {
      display: flex;
      align-items: center;
      gap: var(--space-2);
    }
    dv-radio-group {
      display: block;
      margin-block: var(--space-2);
    }
    .count {
      flex: 1 1 220px;
    }
  `,
})
export class CompetitionStopRecurringDialogComponent {
  private readonly data = inject<SeriesToStop>(MAT_DIALOG_DATA);
  /**
   * The number is the count of deleted battles. Cancelling closes without a value, so the opener
   * gets undefined and can tell that nothing was deleted, even from a count of 0.
   */
  protected readonly dialog = inject<MatDialogRef<unknown, number>>(MatDialogRef);
  private readonly competitionService = inject(CompetitionService);

  protected readonly command = signal<string | undefined>(undefined);
  /**
   * In milliseconds, so that it compares directly with the `startTs` of the listed battles.
   */
  private readonly start = Number(this.data.startTs);
  /**
   * The condition turns true with the first choice. Both options are counted from the same list,
   * so switching between them needs no other one.
   */
  protected readonly series = listedSeries(this.data.id, this.start, () => !!this.command());
  /**
   * The number of battles to delete. Undefined before a choice and while they are being counted; if counting fails, the
   * series' dates give it.
   */
  protected readonly count = computed(() => {
    const { endTs, recurringPeriod, recurringUntilTs } = this.data;
    // Undefined keeps the delete button disabled. It must stay distinct from 0, for which the
    // template says that there are no upcoming battles.
    if (!this.command() || this.series.isLoading()) return undefined;
    // Counts only battles that start strictly later, so this one is never among them. The fallback
    // works from the series' dates and includes this battle, hence the 1 taken off: 5 battles by
    // the dates give 4 later ones.
    const later = this.series.hasValue()
      ? this.series.value().filter(({ startTs }) => startTs > this.start).length
      : calculateBattleCount(this.start, Number(endTs), recurringPeriod, recurringUntilTs) - 1;
    // The option 'all' deletes this battle too. With 4 later battles, 'upcoming' gives 4 and 'all'
    // gives 5.
    return later + (this.command() === 'all' ? 1 : 0);
  });

  /**
   * The second branch stands for 'upcoming': while nothing is chosen, `count` is undefined and the
   * button that calls this is disabled.
   */
  protected readonly remove = saveAndClose(
    () =>
      this.command() === 'all'
        ? this.competitionService.deleteCurrentAndUpcoming(this.data.id, this.data)
        : this.competitionService.deleteAllUpcoming(this.data.id, this.data),
    () => this.count(),
  );
}
