/*
 * Draws a text button with an optional badge and, when selected, a line below. It keeps no state
 * and has no output: a click on the inner button bubbles up to the element, where the parent
 * listens and then passes the selection back in. That one input drives the line, the label's shift
 * and the pressed state together.
 */
import { Component, input } from '@angular/core';
import { DvBadgeComponent } from './dv-badge.component';

/** A button like a tab. Screens listen to the click on the element and say which one is selected. */
@Component({
  selector: 'dv-underlined-segmented-button',
  imports: [DvBadgeComponent],
  template: `
    <button
      type="button"
      class="dv-underlined-segmented-button {{ variant() }}"
      [attr.aria-label]="ariaLabel() || label()"
      [attr.aria-pressed]="showBorder()"
    >
      <span class="label" [class.lowered]="showBorder()">
        {{ label() }}
        @if ((count() ?? 0) >= 1) {
          <dv-badge class="badge" [count]="count()" />
        }
      </span>
      @if (showBorder()) {
        <span class="line"></span>
      }
    </button>
  `,
  styles: `
    :host {
      display: contents;
    }
    button {
      display: flex;
      flex-direction: column;
      align-items: center;
      inline-size: fit-content;
      padding: 0;
      border: 0;
      background: none;
      color: var(--dv-underlined-primary-color, black);
      font-family: var(--font-text);
      cursor: pointer;
    }
    .accent {
      color: var(--dv-underlined-accent-color, #d81b60);
    }
    .label {
      position: relative;
      display: inline-flex;
      gap: 10px;
      padding: 6px;
      font-size: 1rem;
      font-weight: 700;
      line-height: 1.25;
    }
    .lowered {
      margin-block-start: 4px;
    }
    .badge {
      position: absolute;
      inset-block-start: 0;
      inset-inline-end: 0;
      translate: 50% -50%;
    }
    :host-context([dir='rtl']) .badge {
      translate: -50% -50%;
    }
    .line {
      inline-size: 100%;
      block-size: 3px;
      background: currentcolor;
    }
  `,
})
export class DvUnderlinedSegmentedButtonComponent {
  readonly ariaLabel = input<string>();
  readonly label = input<string>();
  /**
   * Used as a class name on the button. Only accent has a rule of its own; it also recolours the
   * line, which is drawn in currentcolor.
   */
  readonly variant = input<'primary' | 'accent'>('primary');
  /** Whether the button is the selected one, which has a line below it. */
  readonly showBorder = input(false);
  /**
   * A missing count is read as 0, and the badge shows from 1 on, so neither 0 nor a missing count
   * draws one.
   */
  readonly count = input<number>();
}
