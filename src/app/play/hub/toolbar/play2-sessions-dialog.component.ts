/*
 * Explains a session's progress in a dialog, from numbers that the opener hands over as dialog
 * data. The store decides the wording about who set the session and whether a due date is shown,
 * while the data decides between games and minutes. All of this is worked out once, when the
 * dialog is created, so progress made while it is open doesn't appear.
 */
import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';

export interface SessionsDialogData {
  /** Whether the session counts whole games, and not minutes. */
  inGames: boolean;
  /**
   * Counted in games or in minutes, as `inGames` says; `complete` has the same unit.
   */
  total: number;
  /**
   * May be higher than `total`, which still counts as done.
   */
  complete: number;
  /** The date as it is to be shown. */
  endDate: string;
}

/** Says who has set a session, how much it asks for, and what is left. */
@Component({
  imports: [DialogComponent, TranslatePipe],
  template: `
    <qlv-dialog [title]="'COMMON.sessions' | translate" icon="headphones" [actions]="false">
      <p>{{ setter | translate }}</p>
      <dl>
        @if (!isHome) {
          <dt>{{ 'PLAY.preview.dueByDate' | translate }}</dt>
          <dd>{{ data.endDate }}</dd>
        }
        <dt>{{ (data.inGames ? 'PLAY.preview.gamesToPlay' : 'PLAY.preview.minutesToPlay') | translate }}</dt>
        <dd>{{ amount | translate: { minutes: data.total, games: data.total } }}</dd>
        <dt>{{ 'PLAY.preview.amountCompleted' | translate }}</dt>
        <dd>{{ amount | translate: { minutes: data.complete, games: data.complete } }}</dd>
      </dl>
      @if (left > 0) {
        <p class="left">
          {{
            (data.inGames ? 'PLAY.preview.moreGames' : 'PLAY.preview.moreMinutes')
              | translate: { minutes: left, games: left }
          }}
        </p>
      } @else {
        <p class="done">{{ 'PLAY.preview.gamesCompleted' | translate }}</p>
      }
    </qlv-dialog>
  `,
  styles: `
    dl {
      display: grid;
      grid-template-columns: min(12rem, 50%) 1fr;
      gap: var(--space-2) var(--space-3);
      margin-block: var(--space-5);
    }
    dd {
      margin: 0;
      font-family: var(--font-display);
      font-weight: 700;
    }
    .left,
    .done {
      padding: var(--space-3) var(--space-4);
      border-radius: var(--radius-md);
      font-weight: 700;
      text-align: center;
    }
    .left {
      background: var(--danger);
      color: var(--on-danger);
    }
    .done {
      background: var(--success);
      color: var(--on-success);
    }
  `,
})
export class Play2SessionsDialogComponent {
  private readonly store = inject(AppStore);
  protected readonly data = inject<SessionsDialogData>(MAT_DIALOG_DATA);

  /**
   * Hides the due date for families and tutors. The badge sends an empty text for a session
   * without an end.
   */
  protected readonly isHome = this.store.isFamily || this.store.isTutor;
  /**
   * The template passes the same number as `minutes` and as `games`, so either text finds its
   * placeholder filled.
   */
  protected readonly amount = this.data.inGames ? 'PLAY.preview.games' : 'PLAY.preview.minutes';
  protected readonly setter = this.store.isFamily
    ? 'PLAY.preview.parentHasSetupSessions'
    : this.store.isTutor
      ? 'PLAY.preview.tutorHasSetupSessions'
      : 'PLAY.preview.teacherHasSetupSessions';
  /**
   * 5 asked for and 3 done leave 2, shown as still to do. With 7 done it is -2, and the template
   * shows the finished text for anything not above 0.
   */
  protected readonly left = this.data.total - this.data.complete;
}
