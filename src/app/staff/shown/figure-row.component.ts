/*
 * Lays out pairs of label and value as a description list in equal columns of at least 90 pixels,
 * as many as fit. The label comes first in the markup, as such a list requires, and the reversed
 * column puts the value on top.
 */
import { Component, input } from '@angular/core';

interface Figure {
  /**
   * Must be unique within a row, because the template tracks the figures by it.
   */
  label: string;
  /**
   * Shown as it is: 1234 appears without a separator unless the caller passes formatted text.
   */
  value: string | number;
}

/** Shows a few important numbers side by side, each above its label. */
@Component({
  selector: 'qlv-figure-row',
  template: `
    <dl [attr.aria-label]="label()">
      @for (figure of figures(); track figure.label) {
        <div>
          <dt>{{ figure.label }}</dt>
          <dd>{{ figure.value }}</dd>
        </div>
      }
    </dl>
  `,
  styles: `
    dl {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(90px, 1fr));
      gap: var(--space-3);
      margin: 0;
      padding: var(--space-3);
      border: 1px solid var(--line);
      border-radius: var(--radius-md);
      background: var(--surface-soft);
      text-align: center;
    }
    div {
      display: flex;
      flex-direction: column-reverse;
      justify-content: start;
    }
    dt {
      color: var(--on-surface-dim);
      font-size: var(--text-sm);
    }
    :host(.capitals) dt {
      text-transform: uppercase;
    }
    dd {
      margin: 0;
      font: 800 var(--text-xl) / 1.3 var(--font-display);
    }
  `,
})
export class FigureRowComponent {
  readonly figures = input.required<readonly Figure[]>();
  /** Name of the row for screen readers. */
  readonly label = input.required<string>();
}
