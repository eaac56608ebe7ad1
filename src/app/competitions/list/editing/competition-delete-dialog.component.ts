/*
 * Asks whether a single battle should go, and deletes it when that is confirmed. What the dialog
 * says depends on whether the battle is in play, over or still to come, which is settled once,
 * when the dialog opens. While the deletion is on its way, `confirm.busy()` hides the close button
 * and disables cancelling, so that the dialog stays to report the result. BattleEditingService
 * takes the battle off the lists when it gets true.
 */
import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { isActive, isCompleted } from '#app/competitions/battle-rules';
import { CompetitionsDialogComponent } from '#app/competitions/dialogs/competitions-dialog.component';
import { saveAndClose } from '#app/competitions/dialogs/save-and-close';
import { unlessGone } from '#app/competitions/writing/unless-gone';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { serverClock } from '#app/core/state/server-clock';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import { InPlayWarningComponent } from './in-play-warning.component';

/** Deletes a battle that doesn't recur. Closes with true once it is deleted. */
@Component({
  selector: 'qlv-competition-delete-dialog',
  imports: [CompetitionsDialogComponent, DvButtonComponent, InPlayWarningComponent, TranslateHtmlPipe, TranslatePipe],
  template: `
    <qlv-competitions-dialog
      [title]="'competition.deleteBattle' | translate"
      [actions]="true"
      [hideCloseBtn]="confirm.busy()"
    >
      <div class="stack">
        <p>
          {{ 'competition.deletingBattle' | translate }}
          <strong>{{ battle.name }}</strong>
        </p>
        @if (inPlay) {
          <qlv-in-play-warning>{{ 'competition.battleInPlay' | translate }}</qlv-in-play-warning>
        }
        <p [innerHTML]="consequence | translateHtml"></p>
      </div>
      <b actions>{{ 'competition.battleWillBeDeleted' | translate }}</b>
      <div actions class="cluster">
        <dv-button
          variant="secondary"
          [text]="'competition.noCancel' | translate"
          [disabled]="confirm.busy()"
          (onClick)="dialog.close()"
        />
        <dv-button [text]="'competition.yesDelete' | translate" [loading]="confirm.busy()" (onClick)="confirm()" />
      </div>
    </qlv-competitions-dialog>
  `,
  styles: `
    strong {
      display: block;
      font-size: var(--text-xl);
      overflow-wrap: anywhere;
    }
    b[actions] {
      margin-inline-end: auto;
    }
  `,
})
export class CompetitionDeleteDialogComponent {
  protected readonly battle = inject<Competition>(MAT_DIALOG_DATA);
  /**
   * Closes with true after a deletion, or with nothing when cancelled; the caller tells the two
   * apart by that alone.
   */
  protected readonly dialog = inject<MatDialogRef<CompetitionDeleteDialogComponent, true>>(MatDialogRef);
  private readonly api = inject(CompetitionApi);

  /**
   * Initializers run from top to bottom, so `battle` has to stand above this field, and this one
   * above `consequence`.
   */
  protected readonly inPlay = isActive(this.battle, serverClock.now());
  /**
   * Being in play is checked first, and whatever is neither in play nor completed counts as
   * upcoming. A battle from 9 to 11 gives the text for ongoing ones at 10.
   */
  protected readonly consequence = this.inPlay
    ? 'competition.deleteOngoing'
    : isCompleted(this.battle, serverClock.now())
      ? 'competition.deleteCompleted'
      : 'competition.deleteUpcoming';

  /**
   * A battle that is gone already counts as deleted, so the dialog closes with true then too and
   * the list loses the stale entry.
   */
  protected readonly confirm = saveAndClose(() => unlessGone(this.api.deleteCompetition(this.battle.id)));
}
