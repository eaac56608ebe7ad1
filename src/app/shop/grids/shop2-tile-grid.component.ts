/*
 * Keeps a span of drawn items and turns it into rows for the template. Scrolling, resizing and new
 * items or columns all ask for the same thing, one check in the next frame. That check compares
 * the span with the window, moves it a step and asks for another frame until nothing changes.
 * Short lists skip the measuring and simply grow to their end. Long ones have a fixed height and
 * rows placed by their index, so tiles can come and go without moving others.
 */
import { BreakpointObserver } from '@angular/cdk/layout';
import { afterRenderEffect, Component, computed, DestroyRef, ElementRef, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { fromEvent, map, merge } from 'rxjs';
import { AppStore } from '#app/core/state/app.store';
import type { ShopItem } from '#app/shop/data/shop-records';
import { Shop2TilesComponent } from '#app/shop/tiles/shop2-tiles.component';
import { nextSpan, type Span, spanInWindow } from './drawn-span';

/** Lists with up to so many items are drawn completely. */
const shortList = 60;
const tilesAtFirst = 20;
/** So many tiles are added in each frame, besides those in sight. More would make slow devices stutter. */
const tilesPerFrame = 3;
/**
 * Pixels above and below the window in which tiles are drawn too. Their pictures load early, and the keyboard finds the
 * next tile.
 */
const margin = 360;

/** Shows items as tiles in rows. In a long list only the tiles near the window exist, and the other rows are empty. */
@Component({
  selector: 'qlv-shop2-tile-grid',
  imports: [Shop2TilesComponent],
  template: `
    @for (row of drawnRows(); track row.index) {
      <div class="row" [style.top]="row.top">
        @if (row.gap) {
          <div class="gap" [style.inline-size]="row.gap"></div>
        }
        <qlv-shop2-tiles [items]="row.items" [coins]="coins()" />
      </div>
    }
  `,
  styles: `
    @use '../shop-look';

    :host {
      @include shop-look.picture-height;

      --gap: clamp(4px, 1.4vw, 12px);
      // The height of a row: the picture, its frame, and three lines for the name.
      --row: calc(var(--picture-height) + 8px + 3.5 * var(--text-xs));

      display: grid;
      gap: var(--gap);
    }
    .row {
      display: contents;
    }

    // With this, a tile that is added or changed doesn't have the others laid out again.
    :host(.long) {
      --tile-containment: size layout;

      display: block;
      position: relative;
    }
    // The rows aren't parts of one grid, since each new tile would have all of them measured again.
    :host(.long) .row {
      display: flex;
      position: absolute;
      inset-inline: 0;
      block-size: var(--row);
      gap: var(--gap);
      contain: size layout;
    }
    .gap {
      flex: none;
    }
  `,
  host: {
    '[class.long]': 'isLong()',
    '[style.grid-template-columns]': '"repeat(" + columns() + ", minmax(0, 1fr))"',
    '[style.--tile-width]': 'isLong() ? "calc((100% + var(--gap)) / " + columns() + " - var(--gap))" : null',
    '[style.block-size]': 'isLong() ? "calc(" + rows() + " * (var(--row) + var(--gap)) - var(--gap))" : null',
  },
})
export class Shop2TileGridComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly store = inject(AppStore);

  readonly items = input.required<readonly ShopItem[]>();
  readonly coins = input(0);

  /**
   * Counts the breakpoints that match: none at 600 pixels, one at 700, two at 800. The observer
   * emits as soon as it is subscribed to, which requireSync relies on.
   */
  private readonly furtherColumns = toSignal(
    inject(BreakpointObserver)
      .observe(['(min-width: 640px)', '(min-width: 768px)'])
      .pipe(map(({ breakpoints }) => Object.values(breakpoints).filter(Boolean).length)),
    { requireSync: true },
  );
  /**
   * From 4 to 6 columns, or from 3 to 5 with the huge font.
   */
  protected readonly columns = computed(() => (this.store.settings.hugeFont ? 3 : 4) + this.furtherColumns());
  protected readonly rows = computed(() => Math.ceil(this.items().length / this.columns()));
  protected readonly isLong = computed(() => this.items().length > shortList);

  /**
   * Isn't reset when the items change, so it can reach beyond a list that became shorter. Its
   * readers have to allow for that.
   */
  private readonly drawn = signal<Span>({ start: 0, end: tilesAtFirst });
  protected readonly drawnRows = computed(() => {
    const [items, columns, drawn] = [this.items(), this.columns(), this.drawn()];
    // A span left over from a long list may start far down, but a short list has no gaps and must
    // begin at 0.
    const start = this.isLong() ? drawn.start : 0;
    const end = Math.min(this.isLong() ? drawn.end : Math.max(drawn.end, tilesAtFirst), items.length);
    const first = Math.floor(start / columns);
    // With 6 columns and a span from 8 to 20, this gives rows 1 to 3. If the span lies wholly
    // behind a shortened list, the length is negative and Array.from gives no rows until the next
    // check.
    return Array.from({ length: Math.ceil(end / columns) - first }, (_, offset) => {
      const index = first + offset;
      const from = Math.max(start, index * columns);
      // Tiles missing at the start of the first row. For a span from 8 with 6 columns it is 2, and
      // a gap as wide as two tiles keeps item 8 in its column. In the other rows it is 0, which
      // leaves the gap out.
      const skipped = from - index * columns;
      return {
        index,
        top: `calc(${index} * (var(--row) + var(--gap)))`,
        gap: skipped && `calc(${skipped} * (var(--tile-width) + var(--gap)) - var(--gap))`,
        items: items.slice(from, Math.min(end, (index + 1) * columns)),
      };
    });
  });
  /**
   * The id of the frame that was asked for, or 0 if none is waiting.
   */
  private frame = 0;

  constructor() {
    // The grid also moves when something above it grows or shrinks.
    const layout = new ResizeObserver(() => this.followSoon());
    layout.observe(document.body);
    // The window itself has to scroll, because scroll events of inner elements don't bubble up to
    // it.
    merge(fromEvent(window, 'scroll', { passive: true }), fromEvent(window, 'resize'))
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.followSoon());
    // The two reads are there to be tracked. Running after rendering means that the grid already
    // has its new height when it is measured.
    afterRenderEffect(() => {
      this.items();
      this.columns();
      this.followSoon();
    });
    inject(DestroyRef).onDestroy(() => {
      layout.disconnect();
      // A waiting frame would otherwise still measure the grid after it is gone.
      cancelAnimationFrame(this.frame);
    });
  }

  private followSoon(): void {
    // However many events arrive, only the first of them asks for a frame.
    this.frame ||= requestAnimationFrame(() => {
      // Must come before the check, which may ask for the next frame itself. With the old id still
      // set, that request would be ignored.
      this.frame = 0;
      this.follow();
    });
  }

  private follow(): void {
    const [count, drawn] = [this.items().length, this.drawn()];
    // A short list grows until it is complete. Its height isn't known before that.
    let next = { start: 0, end: Math.min(count, Math.max(drawn.end, tilesAtFirst) + tilesPerFrame) };
    if (this.isLong()) {
      const box = this.host.getBoundingClientRect();
      // Called with 0 it gives the items in sight, and with the margin those that are wanted as
      // well.
      const within = (distance: number) => spanInWindow(box, innerHeight, count, this.columns(), distance);
      next = nextSpan(drawn, within(0), within(margin), tilesPerFrame);
    }
    // Ends the chain of frames. Without it, each new object would count as a change and the grid
    // would never come to rest.
    if (next.start === drawn.start && next.end === drawn.end) return;
    this.drawn.set(next);
    this.followSoon();
  }
}
