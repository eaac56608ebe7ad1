import { BreakpointObserver } from '@angular/cdk/layout';
import { afterRenderEffect, Component, computed, DestroyRef, ElementRef, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { fromEvent, map, merge } from 'rxjs';
import { AppStore } from '#app/core/state/app.store';
import type { ShopItem } from '#app/shop/data/shop-records';
import { Shop2TilesComponent } from '#app/shop/tiles/shop2-tiles.component';
import { nextSpan, type Span, spanInWindow } from './drawn-span';

/** Up to this length a list is drawn whole. */
const shortList = 60;
const tilesAtFirst = 20;
/** Of those out of sight; more would make a slow device stutter. */
const tilesPerFrame = 3;
/** Pixels above and below the window, where pictures load ahead and the keyboard finds its next tile. */
const margin = 360;

/** Tiles row by row. Of a long list only those near the window exist; the other rows stand empty. */
@Component({
  selector: 'qlv-shop2-tile-grid',
  imports: [Shop2TilesComponent],
  template: `
    @if (skipped().rows; as rows) {
      <div [style.grid-area]="'span ' + rows + ' / span ' + columns()"></div>
    }
    @if (skipped().cells; as cells) {
      <div [style.grid-column]="'span ' + cells"></div>
    }
    <qlv-shop2-tiles [items]="drawnItems()" [coins]="coins()" />
  `,
  styles: `
    @use '../shop-look';

    :host {
      @include shop-look.picture-height;

      // With the frame, and three lines for a name.
      --row: calc(var(--picture-height) + 8px + 3.5 * var(--text-xs));

      display: grid;
      gap: clamp(4px, 1.4vw, 12px);
    }

    // A tile that comes or changes then leaves the others alone.
    :host(.long) {
      --tile-containment: size layout;
    }
  `,
  host: {
    '[class.long]': 'isLong()',
    '[style.grid-template-columns]': '"repeat(" + columns() + ", minmax(0, 1fr))"',
    '[style.grid-template-rows]': 'isLong() ? "repeat(" + rows() + ", var(--row))" : null',
  },
})
export class Shop2TileGridComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly store = inject(AppStore);

  readonly items = input.required<readonly ShopItem[]>();
  readonly coins = input(0);

  private readonly furtherColumns = toSignal(
    inject(BreakpointObserver)
      .observe(['(min-width: 640px)', '(min-width: 768px)'])
      .pipe(map(({ breakpoints }) => Object.values(breakpoints).filter(Boolean).length)),
    { requireSync: true },
  );
  protected readonly columns = computed(() => (this.store.settings.hugeFont ? 3 : 4) + this.furtherColumns());
  protected readonly rows = computed(() => Math.ceil(this.items().length / this.columns()));
  protected readonly isLong = computed(() => this.items().length > shortList);

  private readonly drawn = signal<Span>({ start: 0, end: tilesAtFirst });
  private readonly start = computed(() => (this.isLong() ? this.drawn().start : 0));
  protected readonly drawnItems = computed(() =>
    this.items().slice(this.start(), Math.max(this.drawn().end, this.isLong() ? 0 : tilesAtFirst)),
  );
  protected readonly skipped = computed(() => ({
    rows: Math.floor(this.start() / this.columns()),
    cells: this.start() % this.columns(),
  }));
  private frame = 0;

  constructor() {
    // What stands above the grid may also move it by growing or shrinking.
    const layout = new ResizeObserver(() => this.followSoon());
    layout.observe(document.body);
    merge(fromEvent(window, 'scroll', { passive: true }), fromEvent(window, 'resize'))
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.followSoon());
    afterRenderEffect(() => {
      this.items();
      this.columns();
      this.followSoon();
    });
    inject(DestroyRef).onDestroy(() => {
      layout.disconnect();
      cancelAnimationFrame(this.frame);
    });
  }

  private followSoon(): void {
    this.frame ||= requestAnimationFrame(() => {
      this.frame = 0;
      this.follow();
    });
  }

  private follow(): void {
    const [count, drawn] = [this.items().length, this.drawn()];
    // A short list has no height until it is drawn, and just grows.
    let next = { start: 0, end: Math.min(count, Math.max(drawn.end, tilesAtFirst) + tilesPerFrame) };
    if (this.isLong()) {
      const box = this.host.getBoundingClientRect();
      const within = (distance: number) => spanInWindow(box, innerHeight, count, this.columns(), distance);
      next = nextSpan(drawn, within(0), within(margin), tilesPerFrame);
    }
    if (next.start === drawn.start && next.end === drawn.end) return;
    this.drawn.set(next);
    this.followSoon();
  }
}
