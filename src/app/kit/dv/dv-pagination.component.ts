import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

const clamp = (value: number, low: number, high: number) => Math.max(low, Math.min(value, high));

/**
 * Page numbers with the far ones left out; an ellipsis stands for two pages or more. Near an end of the list as many
 * stand there as in its middle, so that the buttons keep their places.
 * @param aside how many pages show on each side of the selected one
 */
export function visiblePages(selected: number, total: number, aside: number): (number | '...')[] {
  const page = clamp(selected, 1, total);
  const start = clamp(page - aside, 2, total - 2 * aside - 2);
  const end = clamp(page + aside, Math.min(2 * aside + 3, total - 1), total - 1);
  const from = start - 1 === 2 ? 2 : start;
  const to = total - end === 2 ? total - 1 : end;
  const pages: (number | '...')[] = total >= 1 ? [1] : [];
  if (start - 1 > 2) pages.push('...');
  for (let number = from; number <= to; number++) pages.push(number);
  if (total - end > 2) pages.push('...');
  if (total >= 2) pages.push(total);
  return pages;
}

@Component({
  selector: 'dv-pagination',
  imports: [DvIconComponent, TranslatePipe],
  templateUrl: './dv-pagination.component.html',
  styleUrl: './dv-pagination.component.scss',
})
export class DvPaginationComponent {
  protected readonly store = inject(AppStore);

  /** Pages count from 1. */
  readonly selectedIndex = input(1);
  readonly totalPages = input(1);
  /** Pages on each side of the current one. */
  readonly visiblePageCount = input(1);
  /** Another pager stands above the same list: this one has a name of its own for screen readers. */
  readonly repeated = input(false);

  readonly selectedIndexChange = output<number>();

  protected readonly current = linkedSignal(() => this.selectedIndex());
  protected readonly visiblePages = computed(() =>
    visiblePages(this.current(), this.totalPages(), this.visiblePageCount()),
  );

  onPageClick(page: number): void {
    if (page === this.current()) return;
    this.current.set(page);
    this.selectedIndexChange.emit(page);
  }
  onPreviousClick(): void {
    if (this.current() > 1) this.onPageClick(this.current() - 1);
  }
  onNextClick(): void {
    if (this.current() < this.totalPages()) this.onPageClick(this.current() + 1);
  }
}
