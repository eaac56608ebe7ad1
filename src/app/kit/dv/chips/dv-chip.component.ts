/*
 * Draws a pill with an optional icon and a label on the left and a count on the right. The count
 * goes from its input through a computed text, which the locale service formats, into the right
 * half. That half is drawn even without a count, so the pill keeps its two-coloured shape.
 */
import { Component, computed, inject, input } from '@angular/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { LocaleService } from '#app/kit/pipes/locale.service';

const CHIP_ICON_SIZE = 20;

/** A label and its count. */
@Component({
  selector: 'dv-chip',
  imports: [DvIconComponent],
  template: `
    <span class="dv-chip-left">
      @if (icon(); as name) {
        <dv-icon class="icon" [svgIcon]="name" [size]="iconSize" />
      }
      {{ label() }}
    </span>
    <span class="dv-chip-right">{{ figure() }}</span>
  `,
  styles: `
    :host {
      display: flex;
      flex: none;
      min-block-size: 28px;
      border-radius: var(--radius-full);
      overflow: hidden;
      font-size: 0.875rem;
      font-weight: 600;
      line-height: 1.25rem;
      white-space: nowrap;
    }
    .dv-chip-left,
    .dv-chip-right {
      display: flex;
      align-items: center;
      padding: 4px 6px;
    }
    .dv-chip-left {
      padding-inline-start: 10px;
      background: var(--primary);
      color: var(--on-primary);
    }
    .dv-chip-right {
      padding-inline-end: 10px;
      background: var(--surface-strong);
      color: var(--on-surface-strong);
    }
    .icon {
      padding-inline-end: 2px;
    }
  `,
})
export class DvChipComponent {
  private readonly locale = inject(LocaleService);

  readonly label = input<string>();
  readonly count = input<number>();
  readonly icon = input<string>();

  protected readonly iconSize = CHIP_ICON_SIZE;
  /**
   * Tests for null and not for falsiness, so a count of 0 is formatted like other numbers and only
   * a missing one leaves the text empty. No fraction digits are kept.
   */
  protected readonly figure = computed(() => {
    const count = this.count();
    return count == null ? '' : this.locale.format(count, { maximumFractionDigits: 0 });
  });
}
