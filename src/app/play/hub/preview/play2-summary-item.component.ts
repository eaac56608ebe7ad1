/*
 * Sets an icon beside a heading, with the value projected from the parent's content below that
 * heading. On screens narrower than 600px the parts stack and are centred.
 */
import { Component, input } from '@angular/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** One key figure of a preview: icon, heading and value. */
@Component({
  selector: 'qlv-play2-summary-item',
  imports: [DvIconComponent],
  template: `
    <dv-icon clutter [svgIcon]="icon()" [size]="36" />
    <div>
      <h2>{{ heading() }}</h2>
      <ng-content />
    </div>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--space-3);
      font-size: var(--text-sm);
    }
    h2 {
      font-size: var(--text-md);
    }
    @media (width < 600px) {
      :host {
        flex: 1;
        flex-direction: column;
        gap: var(--space-1);
        line-height: 1.3;
        text-align: center;
      }
    }
  `,
})
export class Play2SummaryItemComponent {
  /**
   * Name of the icon, handed on unchanged.
   */
  readonly icon = input.required<string>();
  /**
   * Shown as it comes, so it has to be translated already.
   */
  readonly heading = input.required<string>();
}
