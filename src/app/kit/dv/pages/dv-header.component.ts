/*
 * Draws a bar from its inputs, with the projected buttons at its end. Index, info button and
 * subtext are each left out when their input is empty, and the number 0 counts as empty for the
 * index. The component has no state and no outputs: a press on a projected button is handled by
 * the template that put it there.
 */
import { Component, input } from '@angular/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { ReasonDirective } from '#app/kit/presses/reason.directive';

/** Coloured strip on top of dialogs, cards and expansion panels; its buttons are projected. */
@Component({
  selector: 'dv-header',
  imports: [DvIconComponent, ReasonDirective],
  template: `
    <div class="bar" [class.table]="variant() === 'table'">
      @if (index()) {
        <span class="index">{{ index() }}</span>
      }
      <div class="titles">
        <div class="title">
          <h2>{{ title() }}</h2>
          @if (tooltipText(); as text) {
            <button type="button" class="icon-button info" [qlvReason]="text" [attr.aria-label]="text">
              <dv-icon svgIcon="info" [size]="20" />
            </button>
          }
        </div>
        @if (subtext()) {
          <span class="subtext">{{ subtext() }}</span>
        }
      </div>
      <div class="buttons"><ng-content /></div>
    </div>
  `,
  styles: `
    :host {
      display: block;
    }
    .bar {
      display: flex;
      align-items: center;
      gap: var(--space-4);
      inline-size: 100%;
      min-block-size: 64px;
      padding: var(--space-2) var(--space-4);
      border-start-start-radius: var(--radius-md);
      border-start-end-radius: var(--radius-md);
      background: var(--dv-header-bg);
      color: var(--dv-header-text);
    }
    .table {
      min-block-size: 56px;
      /* For themes to set; none does so yet. */
      background: var(--QLVO-tables-header-bg, #4a2984);
    }
    .index {
      min-inline-size: 1.5em;
      font: 700 var(--text-2xl) / 1 var(--font-display);
      text-align: center;
    }
    .titles {
      flex: 1;
      min-inline-size: 0;
    }
    .title {
      display: flex;
      align-items: center;
      gap: var(--space-1);
    }
    .info {
      inline-size: 32px;
      block-size: 32px;
      cursor: help;
    }
    h2 {
      font-size: var(--text-lg);
    }
    .subtext {
      font-size: var(--text-sm);
    }
    .buttons {
      display: flex;
      gap: var(--space-2);
    }
    .buttons:empty {
      display: none;
    }
  `,
  // `title` is an input. Browsers would show the attribute of that name as a tooltip.
  host: { '[attr.title]': 'null' },
})
export class DvHeaderComponent {
  /** A step number. */
  readonly index = input<number | string>();
  /**
   * The `h2` is drawn even without a title and is then empty.
   */
  readonly title = input<string>();
  readonly subtext = input<string>();
  /**
   * Given to `qlvReason` and also used as the button's `aria-label`, because the button holds
   * nothing but an icon and would otherwise have no name for screen readers.
   */
  readonly tooltipText = input<string>();
  /**
   * 'table' lowers the minimum height from 64px to 56px and changes the background; the text
   * colour stays the same, so it must be readable on both.
   */
  readonly variant = input<'default' | 'table'>('default');
}
