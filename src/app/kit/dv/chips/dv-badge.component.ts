/*
 * Shows a count in a small round badge and caps the printed number, so that it stays short.
 */
import { Component, computed, input } from '@angular/core';

@Component({
  selector: 'dv-badge',
  template: `{{ text() }}`,
  styles: `
    :host {
      display: inline-flex;
      align-items: center;
      justify-content: center;
      min-inline-size: 22px;
      min-block-size: 22px;
      padding-inline: 4px;
      border-radius: var(--radius-full);
      background: var(--accent);
      color: var(--on-accent);
      font-size: 0.75rem;
      font-weight: 600;
      line-height: 1;
    }
  `,
  // Or right-to-left pages would put the plus sign first.
  host: { dir: 'ltr' },
})
export class DvBadgeComponent {
  readonly count = input<number>();
  /**
   * 99 stays "99" and 100 becomes "99+"; 0 is shown, while a missing count leaves the badge empty.
   */
  protected readonly text = computed(() => ((this.count() ?? 0) > 99 ? '99+' : this.count()));
}
