import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LoadingComponent } from '#app/kit/cards/loading.component';

/** A card with one figure, its name, its unit and a description. */
@Component({
  selector: 'qlv-user-stats-card',
  imports: [LoadingComponent, TranslatePipe],
  template: `
    @if (loading()) {
      <qlv-loading [sm]="true">{{ 'card.loading' | translate }}</qlv-loading>
    } @else {
      <span class="name">{{ name() }}</span>
      <span class="figure" [class.lowercase]="lowercase()">
        {{ value() }}<span class="unit">{{ unit() }}</span>
      </span>
      @if (desc()) {
        <span class="desc">{{ desc() }}</span>
      }
    }
  `,
  styles: `
    :host {
      display: grid;
      place-content: center;
      gap: var(--space-2);
      min-block-size: 165px;
      max-inline-size: 500px;
      padding: var(--space-3) var(--space-1);
      border: 1px solid var(--line);
      border-radius: var(--radius-lg);
      background: var(--surface-soft);
      color: var(--on-surface);
      text-align: center;
    }
    :host(.full) {
      max-inline-size: none;
    }
    .name {
      display: grid;
      place-content: center;
      min-block-size: 40px;
      font-size: var(--text-lg);
      font-weight: 500;
      line-height: 1.2;
    }
    .figure {
      color: var(--ink);
      font: 800 clamp(1.125rem, 4.5vw, 2.625rem) / 1.1 var(--font-display);
    }
    .lowercase {
      text-transform: lowercase;
    }
    .unit {
      font-size: max(0.5em, var(--text-md));
    }
    .desc {
      color: var(--on-surface-dim);
    }
    @media (width < 600px) {
      :host {
        min-block-size: 130px;
      }
      .name,
      .desc {
        font-size: var(--text-sm);
      }
    }
  `,
  host: { '[class.full]': 'maxWidth()' },
})
export class UserStatsCardComponent {
  readonly name = input<string>();
  /** The figure as it is to be shown. */
  readonly value = input<string>();
  /** No host passes this yet. */
  readonly unit = input<string>();
  readonly desc = input<string>();
  /** Makes the card as wide as the space that it is in. No host passes this yet. */
  readonly maxWidth = input(false);
  readonly lowercase = input(false);
  readonly loading = input(false);
}
