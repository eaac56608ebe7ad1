import { Component, computed, input, linkedSignal, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** Page picker above and below long lists, by blocks of pages. Pages count from 1. */
@Component({
  selector: 'qlv-paginator',
  imports: [DvIconComponent, TranslatePipe],
  templateUrl: './paginator.component.html',
  styleUrl: './paginator.component.scss',
})
export class PaginatorComponent<Item> {
  /** The whole list, or with `totalItems` the current page of it. */
  readonly items = input<readonly Item[] | null>();
  /** How many items the server has. */
  readonly totalItems = input<number>();
  readonly selectedPage = input(1);
  readonly pageSize = input(10);
  /** How many pages a block has. */
  readonly pagesShown = input(5);
  readonly loading = input(false);

  readonly selectedPageChange = output<number>();
  readonly displayedItemsChange = output<Item[]>();

  protected readonly current = linkedSignal(() => this.selectedPage() || 1);
  protected readonly pageCount = computed(() =>
    Math.ceil((this.totalItems() || (this.items()?.length ?? 0)) / this.pageSize()),
  );
  protected readonly blockStart = computed(() => this.startOfBlock(this.current()));
  protected readonly block = computed(() => {
    const length = Math.max(0, Math.min(this.pagesShown(), this.pageCount() - this.blockStart() + 1));
    return Array.from({ length }, (_, index) => this.blockStart() + index);
  });
  protected readonly hasLaterBlock = computed(
    () => this.pageCount() > this.pagesShown() && this.blockStart() !== this.startOfBlock(this.pageCount()),
  );

  protected jump(page: number): void {
    this.current.set(page);
    this.selectedPageChange.emit(page);
    const end = page * this.pageSize();
    this.displayedItemsChange.emit((this.items() ?? []).slice(end - this.pageSize(), end));
  }

  /** A phone has no room for a whole block between the shortcuts: it shows the current page and its neighbours. */
  protected isFar(page: number): boolean {
    return this.pageCount() > this.pagesShown() && Math.abs(page - this.current()) > 1;
  }

  /** A comma stands after the thousands, in every language. */
  protected figure(page: number): string {
    return page.toLocaleString('en-GB', { maximumFractionDigits: 0 });
  }

  private startOfBlock(page: number): number {
    return Math.floor((page - 1) / this.pagesShown()) * this.pagesShown() + 1;
  }
}
