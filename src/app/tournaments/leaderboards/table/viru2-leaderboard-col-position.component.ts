/*
 * Draws the cell with a row's place, either as a plain number or as a number inside a trophy. The
 * inputs choose the trophy in the template and set the classes `own` and `award` on the host.
 * These classes only change two colour variables, which the cell uses directly and the number in
 * the trophy uses the other way round.
 */
import { Component, input } from '@angular/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { awardPlaces } from '#app/tournaments/data/ranking';

/** Shows a row's place. The first three, and rows that get a certificate, have a trophy. */
@Component({
  selector: 'qlv-viru2-leaderboard-col-position',
  imports: [DvIconComponent],
  template: `
    @if (award() || position() <= awardPlaces) {
      <span class="trophy">
        <dv-icon fontIcon="emoji_events" [isSolid]="true" [size]="42" [disableXl]="true" />
        <small>{{ position() }}</small>
      </span>
    } @else {
      {{ position() }}
    }
  `,
  styles: `
    :host {
      --place: var(--surface-strong);
      --on-place: var(--on-surface);

      display: grid;
      flex: 0 0 var(--place-width);
      place-items: center;
      align-self: stretch;
      background: var(--place);
      color: var(--on-place);
      font: 700 var(--text-md) var(--font-digits);
    }
    :host(.own) {
      --place: var(--highlight);
      --on-place: var(--on-highlight);
    }
    :host(.award) {
      --place: var(--warning);
      --on-place: var(--on-warning);
    }
    .trophy {
      position: relative;
      display: flex;
      transition: scale var(--motion) var(--ease);

      &:hover {
        scale: 1.15;
      }
    }
    // The number stands inside the cup of the symbol.
    small {
      position: absolute;
      inset-block-start: 6px;
      inset-inline: 12px;
      border-radius: 0 0 9px 9px;
      background: var(--on-place);
      color: var(--place);
      font-size: 14px;
      line-height: 19px;
      text-align: center;
    }
  `,
  host: { '[class.own]': 'highlight()', '[class.award]': 'award()' },
})
export class Viru2LeaderboardColPositionComponent {
  readonly position = input.required<number>();
  /**
   * Gives a trophy at any place, and the award colours. A row among the first places without an
   * award has the trophy but not these colours.
   */
  readonly award = input(false);
  /**
   * Colours the cell as `own`. If `award` is set as well, the award colours win, because their
   * rule comes later in the styles with equal weight.
   */
  readonly highlight = input(false);

  /**
   * A template can only reach members of its class, so the imported constant is repeated as a
   * field.
   */
  protected readonly awardPlaces = awardPlaces;
}
