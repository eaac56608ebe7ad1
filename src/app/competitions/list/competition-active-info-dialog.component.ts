/*
 * Lists the rules of one battle, which the opener hands over as the dialog's data. Two paragraphs
 * depend on the record: the one on the daily limit is left out when the minutes are 0 or missing,
 * and the one on playing hours appears only with `restrictedTimes`. Start and end are formatted
 * once and put into both texts of that paragraph.
 */
import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { CompetitionsDialogComponent } from '#app/competitions/dialogs/competitions-dialog.component';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import { FromUnixPipe } from '#app/kit/pipes/from-unix.pipe';

/** The rules of a running battle. */
@Component({
  selector: 'qlv-competition-active-info-dialog',
  imports: [CompetitionsDialogComponent, FromUnixPipe, TranslatePipe],
  template: `
    <qlv-competitions-dialog [title]="'competition.howToPlay' | translate">
      <div class="stack">
        <b>{{ 'competition.howToPlay1' | translate }}</b>
        <b>{{ 'competition.howToPlay2' | translate }}</b>
        <p>
          <b>{{ 'competition.howToPlay3' | translate }}</b>
          {{ 'competition.howToPlay4' | translate }}
        </p>
        @if (battle.dailyLimitMinutes; as minutes) {
          <p>
            <b>{{ 'competition.howToPlay10' | translate: { minutes } }}</b>
            {{ 'competition.howToPlay9' | translate: { minutes } }}
          </p>
        }
        @if (battle.restrictedTimes) {
          @let start = battle.restrictedStartTs | fromUnix: 'HH:mm';
          @let end = battle.restrictedEndTs | fromUnix: 'HH:mm';
          <p>
            <b>{{ 'competition.howToPlay7' | translate: { start, end } }}</b>
            {{ 'competition.howToPlay8' | translate: { start, end } }}
          </p>
        }
      </div>
    </qlv-competitions-dialog>
  `,
  styles: `
    b {
      display: block;
    }
  `,
})
export class CompetitionActiveInfoDialogComponent {
  /**
   * Whoever opens the dialog must pass the record as `data`. It is a plain value, not a signal, so
   * a record that replaces it in the list doesn't show here.
   */
  protected readonly battle = inject<Competition>(MAT_DIALOG_DATA);
}
