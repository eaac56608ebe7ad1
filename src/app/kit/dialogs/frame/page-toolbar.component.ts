/*
 * Draws a row of projected content, with an optional help button at its end, and can pin that row
 * once the page has scrolled far enough. The first time `sticky` is true, an effect subscribes to
 * scroll events; each event compares the current offset with the threshold and writes the result
 * to `stuck`. The template reads that signal to make the bar fixed and to put a placeholder in the
 * flow, so that the content below doesn't slide up under the bar.
 */
import { ScrollDispatcher } from '@angular/cdk/scrolling';
import { Component, DestroyRef, DOCUMENT, effect, inject, input, output, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { HelpBtnComponent } from '#app/kit/dialogs/help/help-btn.component';

/** Pixels that the page has scrolled when the toolbar begins to stay in sight. */
const stickyFrom = 60;
/** Milliseconds between two looks at how far the page has scrolled. */
const lookEvery = 10;

/** Toolbar of a page or a dialog. On a page it can stay in sight below the app's own bar. */
@Component({
  selector: 'qlv-page-toolbar',
  imports: [HelpBtnComponent],
  template: `
    <div
      class="bar {{ bgClass() }}"
      [class.margins]="margins()"
      [class.margin-0]="noMargin()"
      [class.scroll-x]="scrolling()"
      [class.fixed]="stuck()"
      [style.block-size]="autoHeight() ? 'auto' : toolbarHeight() + 'px'"
    >
      <ng-content />
      @if (helpBtn()) {
        <span class="gap"></span>
        <qlv-help-btn (clicked)="helpClicked.emit()" />
      }
    </div>
    @if (stuck()) {
      <div class="placeholder"></div>
    }
  `,
  styles: `
    :host {
      display: block;
    }
    .bar {
      display: flex;
      align-items: center;
      gap: var(--space-2);
      padding-inline: var(--space-4);
      inset-block-start: 64px;
    }
    .margins {
      margin-block-start: -24px;
      margin-inline-start: -24px;
    }
    .fixed {
      position: fixed;
      inset-inline: 0;
      z-index: 5;
      box-shadow: var(--shadow-2);
    }
    .gap {
      flex: 1;
    }
    .placeholder {
      block-size: 70px;
    }
  `,
})
export class PageToolbarComponent {
  private readonly scroll = inject(ScrollDispatcher);
  private readonly document = inject(DOCUMENT);
  private readonly destroyRef = inject(DestroyRef);

  /** Pixels. */
  readonly toolbarHeight = input(64);
  /**
   * Lets the content set the height; `toolbarHeight` then has no effect.
   */
  readonly autoHeight = input(false);
  readonly bgClass = input('bg-1');
  readonly margins = input(false);
  readonly noMargin = input(false);
  /** Lets the bar scroll sideways. */
  readonly scrolling = input(true);
  readonly sticky = input(false);
  readonly helpBtn = input<boolean>();

  readonly helpClicked = output<void>();

  protected readonly stuck = signal(false);
  /**
   * A plain field, not a signal: writing it inside the effect doesn't make the effect run again.
   */
  private tracking = false;

  constructor() {
    effect(() => {
      // The flag keeps a later change of `sticky` from adding a second subscription.
      if (!this.sticky() || this.tracking) return;
      this.tracking = true;
      this.scroll
        .scrolled(lookEvery)
        .pipe(takeUntilDestroyed(this.destroyRef))
        .subscribe(() => this.stuck.set(this.offset() > stickyFrom));
    });
  }

  /**
   * Takes the first offset that isn't zero, since the layout decides which element scrolls. With
   * 0, 0 and 75 it gives 75, which is over 60, so the bar sticks; at exactly 60 it doesn't.
   * Without a sidenav the result falls back to 0.
   */
  private offset(): number {
    const { documentElement, body } = this.document;
    const content = this.document.querySelector('mat-sidenav-content');
    return documentElement.scrollTop || body.scrollTop || content?.scrollTop || 0;
  }
}
