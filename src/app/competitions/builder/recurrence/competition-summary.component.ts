/*
 * Compares two values of a battle's form in a dialog, drawing both from one template loop over
 * `columns` so that the same rules stand in the same order. Confirming calls no service here: the
 * inner edit component reports whether the whole series is meant, and the dialog closes with that
 * answer for its opener to act on.
 */
import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import type { CompetitionFormValue } from '#app/competitions/builder/competition-form';
import { CompetitionValueEditComponent } from '#app/competitions/dialogs/competition-value-edit.component';
import { GroupFormatter } from '#app/competitions/group-formatter';

/**
 * Both are complete form values. Whether the battle counts as recurring is taken from `current`
 * alone, through its `recurringPeriod`.
 */
export interface Changes {
  previous: CompetitionFormValue;
  current: CompetitionFormValue;
}

/**
 * Shows a battle's old and new rules side by side, and asks whether the change is for this battle or for its whole
 * series.
 */
@Component({
  selector: 'qlv-competition-summary',
  imports: [CompetitionValueEditComponent, TranslatePipe],
  template: `
    <qlv-competition-value-edit
      saveText="COMMON.apply"
      [title]="'battleEdit.summary.title' | translate"
      [recurring]="!!data.current.recurringPeriod"
      [copiesRules]="true"
      (onSave)="dialog.close({ changeAll: $event })"
    >
      @let no = 'battleEdit.summary.no' | translate;
      <div class="columns">
        @for (column of columns; track column.title) {
          @let value = column.value;
          <section>
            <h3>{{ column.title | translate }}</h3>
            <dl>
              <dt>{{ 'battleEdit.summary.participants' | translate }}</dt>
              @for (group of value.groups; track $index) {
                <dd>{{ groupFormatter.getGroupDisplayName(group) }}</dd>
              }
              <dt>{{ 'battleEdit.restrictedPlayTimes' | translate }}</dt>
              <dd class="from-to">{{ value.restrictedTimes ? hoursOf(value) : no }}</dd>
              <dt>{{ 'battleEdit.limitDailyScoreContributions' | translate }}</dt>
              @let minutes = value.dailyLimitMinutes;
              <dd>{{ minutes ? ('competition.minutes' | translate: { minutes }) : no }}</dd>
              <dt>{{ 'battleEdit.hideLeaderboards' | translate }}:</dt>
              <dd>{{ value.hideResults ? ('COMMON.yes' | translate) : no }}</dd>
            </dl>
          </section>
        }
      </div>
    </qlv-competition-value-edit>
  `,
  styles: `
    .columns {
      display: grid;
      grid-template-columns: 1fr 1fr;
      gap: var(--space-3);
    }
    section {
      padding: var(--space-3);
      border: 1px solid var(--line);
      border-radius: var(--radius-md);
      overflow-wrap: anywhere;
    }
    section:last-child {
      border-color: var(--mark);
    }
    dl,
    dd {
      margin: 0;
    }
    dt {
      margin-block-start: var(--space-3);
      color: var(--text-dim);
      font-size: var(--text-sm);
    }
  `,
})
export class CompetitionSummaryComponent {
  protected readonly data = inject<Changes>(MAT_DIALOG_DATA);
  /**
   * Saving closes with an object whatever the answer is, so `changeAll: false` can be told from a
   * plain dismissal, which gives undefined.
   */
  protected readonly dialog = inject<MatDialogRef<unknown, { changeAll?: boolean }>>(MatDialogRef);
  protected readonly groupFormatter = inject(GroupFormatter);

  /**
   * The order matters: the first column is the old value, and the styles highlight the last one as
   * the new value. The loop tracks columns by title, so the titles must differ.
   */
  protected readonly columns = [
    { title: 'battleEdit.summary.from', value: this.data.previous },
    { title: 'battleEdit.summary.to', value: this.data.current },
  ];

  /**
   * The template calls this only when `restrictedTimes` is set. Both times must exist by then, as
   * they are formatted without a null check. Times of 8:00 and 16:30 give "08:00 - 16:30".
   */
  protected hoursOf({ restrictedStartTime, restrictedEndTime }: CompetitionFormValue): string {
    return `${restrictedStartTime.format('HH:mm')} - ${restrictedEndTime.format('HH:mm')}`;
  }
}
