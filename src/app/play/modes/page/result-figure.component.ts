/*
 * Lays out a value, optional projected content beside it, a label and an optional note, all taken
 * from the parent and displayed as given, without translation.
 */
import { Component, input } from '@angular/core';

/** One large number of a result, with what it counts below it. */
@Component({
  selector: 'qlv-result-figure',
  template: `
    <strong>
      <bdi>{{ value() }}</bdi>
      <ng-content />
    </strong>
    <span>{{ label() }}</span>
    @if (note()) {
      <small>{{ note() }}</small>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: 1 1 8.5rem;
      flex-direction: column;
      align-items: center;
      gap: var(--space-1);
      max-inline-size: 14rem;
      padding: var(--space-4) var(--space-3);
      border-radius: var(--radius-lg);
      background: color-mix(in srgb, var(--game-title) 10%, transparent);
      text-align: center;
    }
    strong {
      display: flex;
      flex-wrap: wrap;
      align-items: baseline;
      justify-content: center;
      gap: var(--space-2);
      min-block-size: 1lh;
      font: 900 clamp(2rem, 6vmin, 3.25rem) / 1.1 var(--font-display);
      font-variant-numeric: tabular-nums;
    }
    span {
      font-weight: 700;
    }
    small {
      font-size: var(--text-sm);
    }
  `,
})
export class ResultFigureComponent {
  /**
   * The input must be bound but may be undefined: the number then stays blank while the line keeps
   * its height. A 0 is shown. The bdi element keeps the value's text direction apart from the
   * content beside it.
   */
  readonly value = input.required<string | number | undefined>();
  readonly label = input.required<string>();
  /**
   * Left out when undefined or empty.
   */
  readonly note = input<string>();
}
