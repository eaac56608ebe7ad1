/*
 * Keeps the state of the purchase list and turns it into requests. Page, page size, view, filters
 * and search text are signals; a computed value gathers them into one description of what is
 * wanted, and a resource loads whenever that description changes. Methods therefore only set
 * signals and do not call the service for the list themselves. A refresh raises a counter that is
 * part of the description. The details panel gets a callback for such a refresh, and an effect
 * passes a newer record back to it.
 */
import { Component, computed, DestroyRef, effect, inject, resource, signal, untracked } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import type { CellClickedEvent, CellKeyDownEvent, GridApi, GridOptions } from 'ag-grid-community';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import type { SeatPurchaseRecord } from '#app/core/net/endpoints/staff/purchase-records';
import { CsvExport } from '#app/core/platform/csv-export';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DvTooltipDirective } from '#app/kit/dv/dv-tooltip.directive';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { PanelService } from '#app/kit/dv/panel/panel.service';
import { action } from '#app/kit/state/action';
import { keptValue } from '#app/kit/state/kept-value';
import { AgGridComponent } from '#app/kit/grids/ag-grid.component';
import { AdminPurchaseDetailComponent } from '#app/staff/purchases/detail/admin-purchase-detail.component';
import { AdminPurchasesChartComponent } from './admin-purchases-chart.component';
import { AdminPurchasesFiltersComponent } from './admin-purchases-filters.component';
import { FilteredChipComponent } from './filtered-chip.component';
import { purchaseColumns } from './purchase-columns';
import { type PurchaseViewMode, serverFilters } from './purchase-filters';
import { purchasesCsv } from './purchases-csv';

/** A search begins this many milliseconds after the last key press. */
const searchPause = 400;
/** Statuses that the view "focus" leaves out. */
const neverFinished: readonly string[] = ['processing', 'cancelled'];

/**
 * Lists the seat purchases. The service filters and searches them and sends them page by page; a panel shows the
 * details of one.
 */
@Component({
  selector: 'qlv-admin-purchases',
  imports: [
    AdminPurchasesChartComponent,
    AdminPurchasesFiltersComponent,
    AgGridComponent,
    DvIconButtonComponent,
    DvIconComponent,
    DvTooltipDirective,
    FilteredChipComponent,
    LoadingComponent,
    MatButton,
    MatInputModule,
    MatSelectModule,
    TranslatePipe,
  ],
  templateUrl: './admin-purchases.component.html',
  styleUrl: './admin-purchases.component.scss',
})
export class AdminPurchasesComponent {
  private readonly api = inject(AdminApi);
  private readonly csv = inject(CsvExport);
  private readonly panels = inject(PanelService);

  protected readonly pageSizes = [10, 25, 50, 100, 200];
  protected readonly columns = purchaseColumns;
  /**
   * The grid may ask about a row that has no data yet, which then gets no class.
   */
  protected readonly rowClassRules = { 'test-row': ({ data }: { data?: SeatPurchaseRecord }) => !!data?.isTestMode };

  protected readonly currentPage = signal(1);
  protected readonly pageSize = signal(50);
  protected readonly viewMode = signal<PurchaseViewMode>('all');
  protected readonly filterStatus = signal('');
  protected readonly filterProduct = signal('');
  protected readonly filterType = signal('');
  protected readonly filterProvider = signal('');
  protected readonly filterDateFrom = signal('');
  protected readonly filterDateTo = signal('');
  protected readonly showFilters = signal(false);
  protected readonly showChart = signal(true);
  /** The text in the search field, and below it the text searched for last. */
  protected readonly searchQuery = signal('');
  private readonly searched = signal('');
  /**
   * A text of spaces alone does not count as a search, so the filters stay in force.
   */
  protected readonly isSearchMode = computed(() => this.searched().trim() !== '');

  /**
   * Shared by the check for active filters and by clearing. A further filter must be added here as
   * well as to the object for the service below.
   */
  private readonly filters = [
    this.filterStatus,
    this.filterProduct,
    this.filterType,
    this.filterProvider,
    this.filterDateFrom,
    this.filterDateTo,
  ];
  protected readonly hasActiveFilters = computed(() => this.filters.some((filter) => filter() !== ''));

  /**
   * The call inside refers to the imported function, not to this field, which is reached only
   * through "this".
   */
  private readonly serverFilters = computed(() =>
    serverFilters({
      viewMode: this.viewMode(),
      status: this.filterStatus(),
      product: this.filterProduct(),
      type: this.filterType(),
      provider: this.filterProvider(),
      dateFrom: this.filterDateFrom(),
      dateTo: this.filterDateTo(),
    }),
  );
  /** Counts the loads. A new one cancels the one before, whose answer might lack the latest repair. */
  private readonly loads = signal(0);
  /** What to ask the service for. A search ignores the filters. */
  private readonly wanted = computed(
    () => ({
      load: this.loads(),
      page: this.currentPage(),
      size: this.pageSize(),
      text: this.isSearchMode() ? this.searched() : undefined,
      filters: this.isSearchMode() ? undefined : this.serverFilters(),
    }),
    { equal: (a, b) => JSON.stringify(a) === JSON.stringify(b) },
  );
  /**
   * An undefined text means the filtered list, any other text a search. Because the wanted values
   * are compared as JSON, setting a signal to something that leads to the same request loads
   * nothing.
   */
  protected readonly answer = resource({
    params: this.wanted,
    loader: ({ params: { page, size, text, filters } }) =>
      text === undefined
        ? this.api.getPendingPurchases(page, size, filters)
        : this.api.searchPurchases(text, page, size),
  });
  protected readonly loading = this.answer.isLoading;
  private readonly shown = keptValue(this.answer);
  /** The rows of the list. Null makes the grid show that it is loading. */
  protected readonly purchases = computed(() => this.shown()?.data ?? (this.loading() ? null : []));
  protected readonly totalRecords = computed(() => this.shown()?.total ?? 0);
  /**
   * An empty list still has one page, so the current page cannot be sent to 0. With 50 a page, a
   * total of 70 gives 2 pages and 0 gives 1.
   */
  protected readonly totalPages = computed(() => Math.ceil(this.totalRecords() / this.pageSize()) || 1);

  /**
   * Undefined until the grid reports that it is ready, hence the optional call when the view
   * changes.
   */
  private grid?: GridApi<SeatPurchaseRecord>;
  protected readonly gridOptions: GridOptions<SeatPurchaseRecord> = {
    onGridReady: ({ api }) => (this.grid = api),
    // The grid filters only in the view "focus", and only the rows of the loaded page. The total
    // and the number of pages still count the purchases hidden this way.
    isExternalFilterPresent: () => this.viewMode() === 'focus',
    // Besides the unfinished statuses this view hides test purchases.
    doesExternalFilterPass: ({ data }) => !!data && !neverFinished.includes(data.status) && !data.isTestMode,
    onCellClicked: (event) => this.clicked(event),
    onCellKeyDown: (event) => this.pressed(event as CellKeyDownEvent<SeatPurchaseRecord>),
  };
  private searchTimer?: ReturnType<typeof setTimeout>;
  /**
   * The record last given to the panel. As a plain field it does not make the effect below run
   * again when it is set.
   */
  private detailed?: SeatPurchaseRecord;

  constructor() {
    // Otherwise a search typed just before leaving would still fire after the component is gone.
    inject(DestroyRef).onDestroy(() => clearTimeout(this.searchTimer));
    effect(() => {
      if (!this.answer.error()) return;
      // Read without tracking, so that beginning or ending a search does not run the effect again
      // and repeat the alert for an old error.
      const what = untracked(this.isSearchMode) ? 'search' : 'load';
      // An alert stops the whole page, so the grid must first take away its sign of waiting.
      setTimeout(() => window.alert(`Failed to ${what} purchases`));
    });
    // If the last page has lost all its purchases, the list goes back to the page before.
    effect(() => {
      // If page 2 is open and the total falls from 70 to 50, only one page remains. Setting the
      // page to 1 changes what is wanted, and this starts the next load.
      if (this.currentPage() > this.totalPages()) this.currentPage.set(this.totalPages());
    });
    // If the list brings a newer record of the purchase in the panel, the panel shows it, so that nobody repairs it
    // twice.
    effect(() => {
      // Matches by id but compares by identity, so the record that the panel already has is not
      // sent to it again.
      const fresh = this.shown()?.data.find(({ id }) => id === this.detailed?.id);
      // Untracked, so that signals read while the panel is updated do not become dependencies of
      // this effect.
      if (fresh && fresh !== this.detailed) untracked(() => this.update(fresh));
    });
  }

  /**
   * The counter makes the wanted values differ even if page, filters and text are unchanged, which
   * is what starts the load.
   */
  protected refresh(): void {
    this.loads.update((loads) => loads + 1);
  }

  protected turnTo(page: number): void {
    // A page outside the range is ignored rather than moved to the nearest one.
    if (page >= 1 && page <= this.totalPages()) this.currentPage.set(page);
  }

  /**
   * The old page number would point to other purchases under a new size. Both signals are set
   * before the resource reacts, so one request results.
   */
  protected onPageSizeChange(size: number): void {
    this.pageSize.set(size);
    this.currentPage.set(1);
  }

  protected onFilterChange(): void {
    this.currentPage.set(1);
  }

  /**
   * Also returns to page 1, since the unfiltered list has other pages. The view mode is not a
   * filter in this sense and stays as it is.
   */
  protected clearAllFilters(): void {
    for (const filter of this.filters) filter.set('');
    this.onFilterChange();
  }

  /**
   * Shows another view. Only "failed" is a filter of the service; for the other views the grid filters the present
   * page.
   */
  protected onViewModeChange({ previous, current }: { previous: PurchaseViewMode; current: PurchaseViewMode }): void {
    // Entering or leaving "failed" changes what the service sends, so the old page number loses
    // its meaning. Between "all" and "focus" the page stays.
    if (previous === 'failed' || current === 'failed') this.currentPage.set(1);
    // The grid does not watch the signal its filter reads, so it must be told to filter again.
    this.grid?.onFilterChanged();
  }

  /**
   * Every key press restarts the pause: "an" and "ann" typed quickly lead to one search, for
   * "ann". An emptied field ends the search in the same way, after the pause.
   */
  protected typed(text: string): void {
    this.searchQuery.set(text);
    clearTimeout(this.searchTimer);
    this.searchTimer = setTimeout(() => this.search(text), searchPause);
  }

  /**
   * Searches at once, without the pause. The refresh makes it load even if the text is the one
   * searched for last, and the page is reset here because search resets it only for a new text.
   */
  protected executeSearch(): void {
    if (!this.searchQuery().trim()) return;
    this.search(this.searchQuery());
    this.currentPage.set(1);
    this.refresh();
  }

  /**
   * Takes effect at once. Setting the text searched for to empty brings back the filtered list.
   */
  protected clearSearch(): void {
    this.searchQuery.set('');
    this.search('');
    this.currentPage.set(1);
  }

  /**
   * Stops a waiting timer first, so that a search started directly is not overtaken by an older
   * text. The same text keeps the page, for example when a letter is typed and removed again
   * within the pause.
   */
  private search(text: string): void {
    clearTimeout(this.searchTimer);
    if (text !== this.searched()) this.currentPage.set(1);
    this.searched.set(text);
  }

  protected readonly exportAllToCsv = action(async () => {
    try {
      // Asks for everything as one page and passes no filters, so the export does not depend on
      // the view, filters or search on the screen.
      const { data } = await this.api.getPendingPurchases(1, Number.MAX_SAFE_INTEGER);
      // Awaited inside the try, so that a failed download is reported like a failed request.
      await this.csv.downloadBlob(purchasesCsv(data), `seat-purchases-${CsvExport.dateStamp()}.csv`);
    } catch (error) {
      console.warn('The purchases were not exported:', errorToText(error));
      window.alert('Failed to export CSV');
    }
  });

  private clicked({ event, data }: CellClickedEvent<SeatPurchaseRecord>): void {
    // A click on a link in a cell, or on something within that link, is left to the link and does
    // not open the panel.
    if (data && !(event?.target as Element | null)?.closest('a')) this.viewDetails(data);
  }

  /**
   * Gives the keyboard the same way to the details as a click. Other keys are left to the grid.
   */
  private pressed({ event, data }: CellKeyDownEvent<SeatPurchaseRecord>): void {
    if (data && (event as KeyboardEvent | null)?.key === 'Enter') this.viewDetails(data);
  }

  protected viewDetails(purchase: SeatPurchaseRecord): void {
    // Remembered so that the effect in the constructor can recognise this purchase in later
    // answers.
    this.detailed = purchase;
    this.panels.open(AdminPurchaseDetailComponent, this.dataOf(purchase), {
      width: '600px',
      showBackdrop: false,
      showFullscreenButton: true,
      autoFullWidthBreakpoint: 640,
    });
  }

  /**
   * Remembers the record before it is handed on; with this the effect finds it unchanged the next
   * time and stops.
   */
  private update(purchase: SeatPurchaseRecord): void {
    this.detailed = purchase;
    this.panels.update(AdminPurchaseDetailComponent, this.dataOf(purchase));
  }

  /**
   * The callback closes the circle: the panel asks for a refresh, the list loads, and the newer
   * record returns to the panel through the effect. It is an arrow function, so "this" stays the
   * list when the panel calls it.
   */
  private readonly dataOf = (purchase: SeatPurchaseRecord) => ({ purchase, onRefresh: () => this.refresh() });
}
