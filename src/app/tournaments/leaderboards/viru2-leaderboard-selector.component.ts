/*
 * Draws a button for each entry of a list and reports the clicked entry to the host. It keeps no
 * selection of its own: the host passes in the active kind, and the pressed look moves only when
 * the host answers a click with a new one. From 1024px on, the buttons stand in a column instead
 * of a row.
 */
import { Component, input, output } from '@angular/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import type { Viru2LeaderboardKind } from './leaderboard-kinds';

/** A button for each kind of leaderboard. */
@Component({
  selector: 'qlv-viru2-leaderboard-selector',
  imports: [DvIconComponent],
  template: `
    @for (kind of leaderboards(); track kind.id) {
      <button
        type="button"
        [attr.aria-label]="kind.name"
        [attr.aria-pressed]="kind.id === activeLeaderboard().id"
        (click)="leaderboardChanged.emit(kind)"
      >
        <dv-icon [fontIcon]="kind.icon" [size]="22" />
        <span>{{ kind.name }}</span>
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      justify-content: center;
      gap: 2px;
    }
    button {
      display: flex;
      flex: 1 1 auto;
      align-items: center;
      justify-content: center;
      gap: var(--space-1);
      min-inline-size: 0;
      min-block-size: var(--touch);
      padding: 0;
      border: 0;
      border-radius: var(--radius-md);
      background: none;
      color: inherit;
      font-size: var(--text-sm);
      cursor: pointer;

      &:hover {
        background: var(--surface-soft);
      }
      &[aria-pressed='true'] {
        background: var(--surface-strong);
        box-shadow: inset 0 0 0 2px var(--mark);
        font-weight: 700;
      }
    }
    // Three kinds have the same symbol, so their names are shown even on phones, in small letters.
    @media (width < 768px) {
      button {
        flex-direction: column;
        gap: 0;
        font-size: 10px;
      }
    }
    @media (width >= 1024px) {
      :host {
        flex-direction: column;
        gap: 0;
      }
      button {
        justify-content: start;
        gap: var(--space-3);
        padding-inline: var(--space-3);
        font-size: var(--text-md);
      }
    }
  `,
})
export class Viru2LeaderboardSelectorComponent {
  /**
   * The ids must be unique, because the loop tracks the buttons by them.
   */
  readonly leaderboards = input.required<readonly Viru2LeaderboardKind[]>();
  /**
   * Compared by id, so a copy of an entry marks its button too. If no id matches, no button looks
   * pressed.
   */
  readonly activeLeaderboard = input.required<Viru2LeaderboardKind>();
  /**
   * Emits the whole entry, even if its button is already pressed.
   */
  readonly leaderboardChanged = output<Viru2LeaderboardKind>();
}
