import { Component, input, output } from '@angular/core';
import { DvBadgeComponent } from './dv-badge.component';

/** One part of a segmented control; its neighbours are siblings. The screen says which one is selected. */
@Component({
  selector: 'dv-segmented-button',
  imports: [DvBadgeComponent],
  template: `
    <button
      type="button"
      class="dv-segmented-button {{ customClass() || variant() }}"
      [class.rounded]="rounded()"
      [class.full]="fullWidth()"
      [class.dimmed]="disabled() && !overrideDisabledStyle()"
      [disabled]="disabled()"
      [attr.aria-label]="ariaLabel() || label()"
      [attr.aria-pressed]="ariaPressed()"
      (click)="clicked.emit($event)"
    >
      <span class="label">{{ label() }}</span>
      @if (count()) {
        <dv-badge class="badge" [count]="count()" />
      }
    </button>
  `,
  styleUrl: './dv-segmented-button.component.scss',
  host: { '[class.full]': 'fullWidth()' },
})
export class DvSegmentedButtonComponent {
  readonly label = input<string>();
  readonly variant = input<'selected' | 'unselected' | 'count'>('unselected');
  /** Class that takes the place of the variant's look. */
  readonly customClass = input<string>();
  readonly count = input<number>();
  readonly disabled = input(false);
  /** Rounds a button that stands alone. */
  readonly rounded = input(false);
  readonly ariaLabel = input<string>();
  readonly overrideDisabledStyle = input(false);
  readonly ariaPressed = input<boolean>();
  readonly fullWidth = input(false);

  readonly clicked = output<MouseEvent>();
}
