/*
 * Lays out chips and measures the drawn row to decide whether it needs arrows and which of them
 * can still move it. `update` alone writes these three signals: after rendering, when the row
 * changes size, and while it scrolls. An arrow only scrolls the element; the scroll events that
 * follow bring the signals up to date.
 */
import {
  afterRenderEffect,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { StopPropegationDirective } from '#app/kit/dialogs/frame/stop-propegation.directive';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvChipComponent } from './dv-chip.component';

export interface ChipData {
  label: string;
  count: number;
  /** A picture icon. */
  icon?: string;
}

/** Pixels that one press of an arrow moves the row. */
const step = 100;

/** A row of chips; where they don't fit, it scrolls by arrows, touch, wheel and keyboard. */
@Component({
  selector: 'dv-chip-row',
  imports: [DvButtonComponent, DvChipComponent, DvIconComponent, StopPropegationDirective, TranslatePipe],
  template: `
    @if (showArrows()) {
      <dv-button
        variant="icon"
        qlvStopPropegation
        [ariaLabel]="'COMMON.previous' | translate"
        [disabled]="isScrolledToStart()"
        (onClick)="scroll(-1)"
      >
        <dv-icon fontIcon="chevron_left" [isSolid]="true" />
      </dv-button>
    }
    <div
      #row
      class="row"
      role="group"
      tabindex="0"
      [attr.aria-label]="ariaLabel() || ('COMMON.statistics' | translate)"
      (scroll)="update()"
    >
      @for (chip of chips(); track $index) {
        <dv-chip [label]="chip.label" [count]="chip.count" [icon]="chip.icon" />
      }
    </div>
    @if (showArrows()) {
      <dv-button
        variant="icon"
        qlvStopPropegation
        [ariaLabel]="'COMMON.next' | translate"
        [disabled]="isScrolledToEnd()"
        (onClick)="scroll(1)"
      >
        <dv-icon fontIcon="chevron_right" [isSolid]="true" />
      </dv-button>
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      min-block-size: 40px;
      min-inline-size: 0;
      color: var(--ink);
    }
    :host(.fits) {
      padding-inline: 12px;
    }
    .row {
      display: flex;
      flex: 1;
      gap: 16px;
      min-inline-size: 0;
      padding-inline: 8px;
      overflow-x: auto;
      scroll-behavior: smooth;
      scrollbar-width: none;
    }
    :host-context([dir='rtl']) dv-icon {
      scale: -1 1;
    }
  `,
  host: { '[class.fits]': '!showArrows()' },
})
export class DvChipRowComponent {
  readonly chips = input<readonly ChipData[]>([]);
  /**
   * When empty, the group is named by the translation of "COMMON.statistics".
   */
  readonly ariaLabel = input('');

  protected readonly showArrows = signal(false);
  protected readonly isScrolledToStart = signal(true);
  protected readonly isScrolledToEnd = signal(false);
  /**
   * Can be read only once the view exists, which is why the constructor touches it just in
   * callbacks.
   */
  private readonly row = viewChild.required<ElementRef<HTMLElement>>('row');

  constructor() {
    // Where the platform has no ResizeObserver this is undefined, and the optional calls below do
    // nothing.
    const resize = globalThis.ResizeObserver && new ResizeObserver(() => this.update());
    inject(DestroyRef).onDestroy(() => resize?.disconnect());
    afterRenderEffect(() => {
      // Read only to make the effect depend on the chips, so that a new list is measured once it
      // is drawn.
      this.chips();
      resize?.observe(this.row().nativeElement);
      // The observer watches the row's own box. More chips can widen the content while that box
      // stays the same, so this call is needed too.
      this.update();
    });
  }

  protected update(): void {
    const { scrollWidth, clientWidth, scrollLeft } = this.row().nativeElement;
    // Right-to-left rows count their offset downwards from 0.
    const offset = Math.abs(scrollLeft);
    this.showArrows.set(scrollWidth > clientWidth);
    this.isScrolledToStart.set(offset === 0);
    // `scrollLeft` can be a fraction while the two widths are rounded, so one pixel is allowed
    // for: with 500 of content in 300, the end counts as reached from 199.
    this.isScrolledToEnd.set(scrollWidth - clientWidth <= offset + 1);
  }

  protected scroll(direction: 1 | -1): void {
    const row = this.row().nativeElement;
    // In a right-to-left row "next" must lower `scrollLeft`: direction 1 gives -100 there, and
    // `update` sees the offset grow to 100.
    const sign = getComputedStyle(row).direction === 'rtl' ? -1 : 1;
    row.scrollBy({ left: step * direction * sign, behavior: 'smooth' });
  }
}
