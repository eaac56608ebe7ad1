/*
 * Renders a count as a coloured badge, or as a dash if it is 0 or less. With a tooltip the badge
 * can also be focused by keyboard, so that the explanation isn't left to mouse users.
 */
import { Component, input } from '@angular/core';
import { ReasonDirective } from '#app/kit/presses/reason.directive';

/** Shows how many faults of one kind a pupil's certificates have. */
@Component({
  selector: 'qlv-issue-count-badge',
  imports: [ReasonDirective],
  template: `
    @if (count() > 0) {
      <span
        class="badge {{ variant() }}"
        [class.explained]="tooltip()"
        [attr.tabindex]="tooltip() ? 0 : null"
        [qlvReason]="tooltip()"
        >{{ count() }}</span
      >
    } @else {
      <span class="text-dim">-</span>
    }
  `,
  styles: `
    .badge {
      padding: 2px var(--space-2);
      border-radius: var(--radius-full);
      font-weight: 700;
    }
    .error {
      background: var(--dv-alert-error-bg);
      color: var(--dv-alert-error-text);
    }
    .warning,
    .info {
      background: var(--dv-alert-warning-bg);
      color: var(--dv-alert-warning-text);
    }
    .info {
      font-weight: 400;
    }
    .explained {
      cursor: help;
    }
  `,
})
export class IssueCountBadgeComponent {
  readonly count = input.required<number>();
  /**
   * The value is used directly as a CSS class, so a new variant needs a rule in the styles too.
   */
  readonly variant = input<'error' | 'warning' | 'info'>('error');
  /**
   * Empty means no explanation: the badge then gets neither a tab stop nor the help cursor.
   */
  readonly tooltip = input('');
}
