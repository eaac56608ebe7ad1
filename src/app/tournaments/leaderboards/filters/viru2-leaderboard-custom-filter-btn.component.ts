/*
 * Draws a filter as a button with the role of a checkbox and reports presses, but doesn't change
 * its own checked state. When disabled it carries only aria-disabled, so it can still take the
 * focus and show the reason. The click handler therefore has to stop the press itself.
 */
import { Component, input, output } from '@angular/core';
import { ReasonDirective } from '#app/kit/presses/reason.directive';
import { InfoTipComponent } from '#app/tournaments/layout/info-tip.component';

/** The button of one filter. It says what the filter does, or why it can't be used. */
@Component({
  selector: 'qlv-viru2-leaderboard-custom-filter-btn',
  imports: [InfoTipComponent, ReasonDirective],
  template: `
    <button
      type="button"
      role="checkbox"
      matTooltipPosition="after"
      [attr.aria-checked]="checked()"
      [attr.aria-disabled]="disabled()"
      [qlvReason]="disabled() ? disabledTooltip() : ''"
      (click)="disabled() || pressed.emit()"
    >
      <ng-content />
    </button>
    @if (!disabled() && infoTooltip()) {
      <qlv-info-tip [text]="infoTooltip()" />
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      border-radius: var(--radius-md);
      background: var(--surface-soft);
    }
    :host(:has([aria-checked='true'])) {
      background: var(--surface-strong);
      box-shadow: inset 0 0 0 2px var(--mark);
    }
    button {
      display: flex;
      flex: 1;
      align-items: center;
      gap: var(--space-2);
      min-inline-size: 0;
      min-block-size: var(--touch);
      padding: 0 var(--space-3);
      border: 0;
      border-radius: inherit;
      background: none;
      color: inherit;
      font-size: var(--text-sm);
      text-align: var(--line-start);
      cursor: pointer;
    }
    [aria-disabled='true'] {
      opacity: 0.5;
      cursor: help;
    }
    @media (width < 640px) {
      qlv-info-tip {
        display: none;
      }
    }
  `,
})
export class Viru2LeaderboardCustomFilterBtnComponent {
  /**
   * Also colours the whole row, since the style looks for aria-checked on the button inside.
   */
  readonly checked = input(false);
  readonly disabled = input(false);
  /**
   * Used only while the button is disabled.
   */
  readonly disabledTooltip = input('');
  /**
   * Shown in a tip beside the button, if there is a text and the button is enabled. Screens
   * narrower than 640px hide the tip.
   */
  readonly infoTooltip = input('');
  readonly pressed = output();
}
