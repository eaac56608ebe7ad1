import { Component, input } from '@angular/core';

/** The frame of a number or a time: a coloured label, and the fields beside it. */
@Component({
  selector: 'dv-labelled-box',
  template: `
    <span class="label" [class.greyed]="greyed()" [style.min-inline-size.px]="minWidth()">
      {{ label() }}
      @if (note()) {
        <span>{{ note() }}</span>
      }
    </span>
    <span class="fields"><ng-content /></span>
  `,
  styles: `
    :host {
      display: inline-flex;
      min-block-size: 64px;
      border: 1px solid var(--line-strong);
      border-radius: var(--radius-md);
      overflow: hidden;
      vertical-align: top;
    }
    .label {
      display: grid;
      place-content: center;
      padding-inline: var(--space-3);
      background: var(--primary);
      color: var(--on-primary);
      font-size: var(--text-sm);
      text-align: center;
    }
    .greyed {
      background: var(--surface-strong);
      color: var(--on-surface-dim);
    }
    .fields {
      display: flex;
      align-items: center;
      padding-inline: var(--space-1);
      font-size: var(--text-lg);
      font-weight: 500;
    }
  `,
})
export class DvLabelledBoxComponent {
  readonly label = input<string>();
  /** Second line of the label. */
  readonly note = input<string>();
  /** Least width of the label, in pixels. */
  readonly minWidth = input<number | null>(null);
  readonly greyed = input(false);
}
