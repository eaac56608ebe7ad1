/*
 * Wraps a native button and turns its inputs into classes, a gap and attributes. Icons are
 * projected to the left and right of the text, other content after them. A click leaves through
 * `onClick`, which a disabled button doesn't emit.
 */
import { booleanAttribute, Component, computed, input, output } from '@angular/core';

/**
 * Pixels by name. `iconGap` takes its type from these keys, so a new step needs no change
 * elsewhere in the class.
 */
const gaps = { none: 0, xs: 2, sm: 4, md: 8, lg: 12, xl: 16, '2xl': 24 };

@Component({
  selector: 'dv-button-outlined',
  template: `
    <button
      type="button"
      class="{{ size() }} {{ tonalActive() ? 'tonal' : variant() }}"
      [class.pill]="shape() === 'pill'"
      [class.full]="fullWidth()"
      [style.gap.px]="gap()"
      [disabled]="disabled()"
      [attr.aria-label]="ariaLabel() || text()"
      (click)="onClick.emit($event)"
    >
      <ng-content select="[leftIcon]" />
      @if (text()) {
        <span class="label">{{ text() }}</span>
      }
      <ng-content select="[rightIcon]" />
      <ng-content />
    </button>
  `,
  styleUrl: './dv-button-outlined.component.scss',
  host: { '[class.full]': 'fullWidth()' },
})
export class DvButtonOutlinedComponent {
  readonly text = input<string>();
  readonly size = input<'sm' | 'md'>('md');
  readonly shape = input<'default' | 'pill'>('default');
  /** The ground that the button stands on, or a filled look. */
  readonly variant = input<'light-bg' | 'dark-bg' | 'tonal'>('light-bg');
  /** Gives the button the filled look while what it stands for is on. */
  readonly tonalActive = input(false);
  readonly disabled = input(false);
  readonly fullWidth = input(false, { transform: booleanAttribute });
  readonly iconGap = input<keyof typeof gaps>('xs');
  /**
   * Without it the name is `text`; a button that shows only an icon has no other name here.
   */
  readonly ariaLabel = input<string>();

  readonly onClick = output<MouseEvent>();

  protected readonly gap = computed(() => gaps[this.iconGap()]);
}
