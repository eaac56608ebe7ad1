/*
 * Draws a rank either as a bare figure or on a trophy, over a ground that marks the row. The
 * template chooses the trophy from award and position, while a computed class chooses the ground,
 * so the two vary independently. In the styles the colour rules come last: at equal weight they
 * win over the accent and dark colours of the figure.
 */
import { Component, computed, inject, input } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** The rank at the start of a leaderboard row; the first three and award winners get a trophy. */
@Component({
  selector: 'dv-leaderboard-position',
  imports: [DvIconComponent],
  template: `
    @if (award() || (position() ?? 4) <= 3) {
      <span class="trophy">
        <dv-icon class="cup" fontIcon="emoji_events" [isSolid]="true" [size]="36" [disableXl]="true" />
        <span class="number">{{ position() }}</span>
      </span>
    } @else {
      <span class="plain">{{ position() }}</span>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: none;
      align-items: center;
      justify-content: center;
      align-self: stretch;
      position: relative;
      z-index: 1;
      inline-size: 48px;
      min-block-size: 60px;
      border-start-start-radius: 6px;
      border-end-start-radius: 6px;
      font:
        700 1rem / 1 'Fira Code',
        monospace;
    }
    :host(.accent) {
      background: var(--accent);
      color: var(--on-accent);
    }
    :host(.dark) {
      background: var(--primary);
      color: var(--on-primary);
    }
    :host(.colour:not(.leaderboard-rank-bg)) .plain {
      color: #fff;
    }
    .trophy {
      display: grid;
      place-items: center;
      inline-size: 48px;
      block-size: 100%;
      cursor: pointer;
      transition: scale var(--motion) var(--ease);
    }
    .trophy:hover {
      scale: 1.25;
    }
    .trophy > * {
      grid-area: 1 / 1;
    }
    .number {
      translate: 0 -4px;
      color: var(--surface);
      font-size: 12px;
    }
    :host(.accent) .number {
      color: var(--accent);
    }
    :host(.dark) .number {
      color: var(--primary);
    }
    :host(.colour) .cup {
      color: #ffa000;
    }
    :host(.colour) .number {
      color: #1d1233;
    }
  `,
  host: { '[class]': 'ground()', '[class.colour]': 'colour()' },
})
export class DvLeaderboardPositionComponent {
  private readonly store = inject(AppStore);

  /**
   * Only its truthiness counts: it brings the trophy at whatever position, and the accent ground.
   */
  readonly award = input<unknown>();
  /**
   * A missing position is read as 4, so without an award it draws no trophy.
   */
  readonly position = input<number>();
  readonly highlight = input<boolean>();
  /** Draws bare figures white, and trophies amber with a dark figure. */
  readonly colour = input(false);
  /**
   * Gives the accent ground without an award; it does not bring a trophy.
   */
  readonly accent = input(false);

  /**
   * The first match wins: accessibility theme, then accent, then highlight. A highlighted row at
   * position 5 is dark, but with an award it turns accent. The theme's class also switches off the
   * white of bare figures.
   */
  protected readonly ground = computed(() => {
    if (this.store.a11yTheme) return 'leaderboard-rank-bg';
    if (this.award() || this.accent()) return 'accent';
    return this.highlight() ? 'dark' : '';
  });
}
