/*
 * Wraps projected content in a scrollable area and, while zoomed, lays four buttons over it that
 * jump to the edges. Each scroll of the area measures its position anew and stores, per direction,
 * whether its button is enabled. Pressing a button only scrolls the area; the scroll events that
 * follow bring the buttons up to date.
 */
import { afterRenderEffect, Component, type ElementRef, input, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

type Direction = 'top' | 'left' | 'right' | 'bottom';

/** So many pixels from an edge count as being at the edge. */
const nearEnough = 20;

/** The frame in which a zoomed grid is scrolled, with a button towards each of its edges. */
@Component({
  selector: 'qlv-heatmap-zoom',
  imports: [DvIconComponent, TranslatePipe],
  template: `
    <div
      #area
      class="area"
      [attr.role]="zoomed() ? 'group' : null"
      [attr.aria-label]="zoomed() ? ('userStatsFluency.heatmap' | translate) : null"
      [attr.tabindex]="zoomed() ? 0 : null"
      (scroll)="scrollingButtonStatus()"
    >
      <ng-content />
    </div>
    @if (zoomed()) {
      @for (direction of directions; track direction) {
        <button
          type="button"
          [class]="direction"
          [attr.aria-label]="'heatmap.scroll' | translate: { direction }"
          [disabled]="!scrollButtonsStatus()[direction]"
          (click)="moveZoom(direction)"
        >
          <dv-icon svgIcon="chevron_down" [size]="18" />
        </button>
      }
    }
  `,
  styleUrl: './heatmap-zoom.component.scss',
  host: { dir: 'ltr', '[class.zoomed]': 'zoomed()' },
})
export class HeatmapZoomComponent {
  readonly zoomed = input(false);

  private readonly area = viewChild.required<ElementRef<HTMLElement>>('area');
  protected readonly directions: readonly Direction[] = ['top', 'left', 'right', 'bottom'];
  /** For each direction, whether there is more of the grid to see. */
  protected readonly scrollButtonsStatus = signal({ top: false, bottom: true, left: false, right: true });

  constructor() {
    // Measuring needs the laid-out element, so it waits until rendering is done. The effect reads
    // no signal that it writes, so setting the status doesn't start it again.
    afterRenderEffect(() => {
      if (this.zoomed()) this.scrollingButtonStatus();
    });
  }

  protected scrollingButtonStatus(): void {
    const { scrollTop, scrollLeft, scrollHeight, scrollWidth, clientHeight, clientWidth } = this.area().nativeElement;
    // With a scrollHeight of 1000 and a clientHeight of 400, "bottom" is enabled below a scrollTop
    // of 580. Content that fits gives 0 < -20, so its buttons are disabled.
    this.scrollButtonsStatus.set({
      top: scrollTop > nearEnough,
      bottom: scrollTop < scrollHeight - clientHeight - nearEnough,
      left: scrollLeft > nearEnough,
      right: scrollLeft < scrollWidth - clientWidth - nearEnough,
    });
  }

  protected moveZoom(direction: Direction): void {
    const area = this.area().nativeElement;
    // Each entry names one axis, so the other keeps its place. The full height or width lies past
    // the last possible offset, and the browser stops at the end.
    const edges = {
      top: { top: 0 },
      bottom: { top: area.scrollHeight },
      left: { left: 0 },
      right: { left: area.scrollWidth },
    };
    area.scrollTo(edges[direction]);
  }
}
