/*
 * Wraps an icon in a real button and passes clicks on as an output. Inputs flow straight into the
 * template; the button's size and the icon's pixels are set separately, so a small button does not
 * shrink its icon.
 */
import { Component, input, output } from '@angular/core';
import { DvIconComponent } from './dv-icon.component';

@Component({
  selector: 'dv-icon-button',
  imports: [DvIconComponent],
  template: `
    <button
      type="button"
      [class.small]="size() === 'sm'"
      [class.dark]="variant() !== 'light-bg'"
      [disabled]="disabled()"
      [attr.aria-label]="ariaLabel()"
      (click)="onClick.emit($event)"
    >
      <dv-icon [fontIcon]="fontIcon()" [svgIcon]="svgIcon()" [size]="iconSize()" [isSolid]="isSolid()" />
    </button>
  `,
  styleUrl: './dv-icon-button.component.scss',
})
export class DvIconButtonComponent {
  readonly fontIcon = input<string>();
  readonly svgIcon = input<string>();
  /** Pixels. */
  readonly iconSize = input(24);
  readonly isSolid = input(false);
  readonly size = input<'sm' | 'md'>('md');
  /** The ground that the button stands on. */
  readonly variant = input<'light-bg' | 'dark-bg'>('light-bg');
  readonly disabled = input(false);
  /**
   * Required because the button holds an icon and no text that could name it.
   */
  readonly ariaLabel = input.required<string>();

  readonly onClick = output<MouseEvent>();
}
