/*
 * Draws one figure with its caption, an optional detail and whatever the parent places inside. The
 * tone becomes a class on the host, and that class sets `--tile-colour`, from which the border and
 * the tinted ground take their colour. Whether the ground is tinted follows from the tone unless
 * the parent decides it. The component keeps no state of its own and has no output, so as a button
 * it relies on the native click of its host.
 */
import { Component, input } from '@angular/core';

/**
 * These names double as the CSS classes in the styles below, so a new tone needs a `:host(...)`
 * rule of the same name. `plain` has none and keeps the ordinary line colour.
 */
export type TileTone = 'plain' | 'good' | 'warning' | 'alert';

/** Shows a large number above its caption, and may contain marks. It can also be a button. */
@Component({
  selector: 'qlv-figure-tile, button[qlvFigureTile]',
  template: `
    <strong>{{ figure() }}</strong>
    <span>{{ caption() }}</span>
    @if (detail()) {
      <small>{{ detail() }}</small>
    }
    <ng-content />
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: flex-start;
      gap: 2px;
      min-inline-size: 0;
      padding: var(--space-3) var(--space-4);
      border: 1px solid var(--tile-colour, var(--line));
      border-radius: var(--radius-md);
      background: var(--surface);
      color: var(--on-surface);
      font: inherit;
      text-align: var(--line-start);
    }
    :host(.good) {
      --tile-colour: var(--success);
    }
    :host(.warning) {
      --tile-colour: var(--warning);
    }
    :host(.alert) {
      --tile-colour: var(--danger);
    }
    :host(.tinted) {
      background: color-mix(in srgb, var(--tile-colour, var(--danger)) 10%, var(--surface));
    }
    :host(.warning.tinted) {
      background: color-mix(in srgb, var(--warning) 30%, var(--surface));
    }
    :host(button) {
      cursor: pointer;
      transition: box-shadow var(--motion) var(--ease);
    }
    :host(button:hover) {
      box-shadow: var(--shadow-2);
    }
    strong {
      font: 800 var(--text-2xl) / 1.15 var(--font-display);
      font-variant-numeric: tabular-nums;
    }
    span {
      font-weight: 500;
    }
    small {
      color: var(--text-dim);
      font-size: var(--text-sm);
    }
  `,
  host: { '[class]': 'tone()', '[class.tinted]': "tinted() ?? tone() !== 'plain'" },
})
export class FigureTileComponent {
  readonly figure = input.required<string | number>();
  readonly caption = input.required<string>();
  readonly detail = input<string>();
  readonly tone = input<TileTone>('plain');
  /** Whether the ground is coloured. By default it is if the tile has a tone. */
  readonly tinted = input<boolean>();
}
