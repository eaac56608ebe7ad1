import { Component, computed, effect, inject, linkedSignal, resource, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { MatSnackBar } from '@angular/material/snack-bar';
import { MatTooltip } from '@angular/material/tooltip';
import type { ColDef, GridOptions, SortChangedEvent } from 'ag-grid-community';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import type { AvatarStatRow, AvatarStatsFilter } from '#app/core/net/endpoints/staff/admin-records';
import { CsvExport } from '#app/core/platform/csv-export';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { LocaleService } from '#app/kit/pipes/locale.service';
import { AgGridComponent } from '#app/kit/grids/ag-grid.component';
import { action } from '#app/kit/state/action';
import { keptValue } from '#app/kit/state/kept-value';
import { ButtonSpinnerComponent } from '#app/kit/state/button-spinner.component';
import { alertedAction } from '#app/staff/shown/alerted-action';
import { counted } from '#app/staff/shown/counted';
import { pressInCell } from '#app/staff/shown/press-in-cell';
import { isYearBeingTyped } from '#app/staff/shown/typed-year';
import { avatarStatColumns, sortKeys } from './avatar-stat-columns';

const byName = { sortBy: 'name', sortOrder: 'ASC' } as const;

/** Unix seconds of a day and time in the browser's time zone; undefined without a day. */
const secondsOf = (day: string, time: string) => (day ? new Date(`${day}T${time}`).getTime() / 1000 : undefined);

/** Writes a failure into the console and gives the text that staff are shown. */
const logged = (line: string, text: string) => (failure: unknown) => {
  console.error(line, errorToText(failure));
  return text;
};

const copyFailed = logged('Error copying user IDs:', 'Failed to copy user IDs');

/**
 * Shows how often each item of the avatar shop was bought. The service filters and sorts the list, and sends it page by
 * page.
 */
@Component({
  selector: 'qlv-admin-avatar-stats',
  imports: [
    AgGridComponent,
    ButtonSpinnerComponent,
    DvIconButtonComponent,
    DvIconComponent,
    FormsModule,
    MatButton,
    MatIconButton,
    MatInputModule,
    MatSelectModule,
    MatTooltip,
  ],
  templateUrl: './admin-avatar-stats.component.html',
  styleUrl: './admin-avatar-stats.component.scss',
})
export class AdminAvatarStatsComponent {
  private readonly adminApi = inject(AdminApi);
  private readonly csv = inject(CsvExport);
  private readonly snackBar = inject(MatSnackBar);

  protected readonly filterPropName = signal('');
  protected readonly filterPropIds = signal('');
  protected readonly filterStartDate = signal('');
  protected readonly filterEndDate = signal('');
  protected readonly hasActiveFilters = computed(
    () => !!(this.filterPropName() || this.filterPropIds() || this.filterStartDate() || this.filterEndDate()),
  );

  /** The filters as they were last applied, not as they are being typed. */
  private readonly filters = signal<AvatarStatsFilter>({});
  private readonly order = signal<Pick<AvatarStatsFilter, 'sortBy' | 'sortOrder'>>(byName);
  protected readonly activeFilters = computed((): AvatarStatsFilter => ({ ...this.filters(), ...this.order() }));
  protected readonly pageSize = signal(50);
  /** The present page. Other filters or another page size lead back to the first. */
  protected readonly currentPage = linkedSignal({
    source: () => [this.activeFilters(), this.pageSize()],
    computation: () => 1,
  });

  protected readonly stats = resource({
    params: () => ({ page: this.currentPage(), pageSize: this.pageSize(), filters: this.activeFilters() }),
    loader: ({ params: { page, pageSize, filters } }) => this.adminApi.getAvatarStats(page, pageSize, filters),
  });
  private readonly answer = keptValue(this.stats);
  protected readonly rows = computed(() => this.answer()?.data ?? []);
  protected readonly totalPages = computed(() => Math.max(1, Math.ceil((this.answer()?.total ?? 0) / this.pageSize())));

  protected readonly columns = avatarStatColumns(inject(LocaleService), (row) => void this.copyUserIds(row));
  protected readonly defaultColumn: ColDef = {
    resizable: true,
    sortable: true,
    sortingOrder: ['asc', 'desc', null],
  };
  protected readonly options: GridOptions<AvatarStatRow> = {
    onSortChanged: (event) => this.onSortChanged(event),
    onCellKeyDown: pressInCell,
  };

  /**
   * Stands for the latest press on a copy button. After an earlier press nothing is reported, so that its ids aren't
   * taken for those of the latest.
   */
  private copying: object | null = null;

  protected async copyUserIds({ id }: AvatarStatRow): Promise<void> {
    const press = (this.copying = {});
    const { startDate, endDate } = this.activeFilters();
    const ids = this.adminApi.getAvatarStatUserIds(id, startDate, endDate).then((list) => {
      if (this.copying !== press) throw new Error('Another item was pressed meanwhile');
      return list;
    });
    // Some browsers allow copying only during the press itself. So it begins now, with a text that arrives later.
    const text = ids.then((list) => new Blob([list.join(',')], { type: 'text/plain' }));
    try {
      try {
        await navigator.clipboard.write([new ClipboardItem({ 'text/plain': text })]);
      } catch {
        // Older browsers have no such items, or none that arrive later. They take a text after the press, too.
        await navigator.clipboard.writeText((await ids).join(','));
      }
      if (this.copying === press) alert(`Copied ${counted((await ids).length, 'user ID')} to clipboard`);
    } catch (failure) {
      if (this.copying === press) alert(copyFailed(failure));
    }
  }

  /** Says in a snack bar what came of it, where the rest of this page uses alerts. */
  protected readonly refreshPropsCache = action(
    async () => {
      try {
        await this.adminApi.refreshPropsCache();
        this.snackBar.open('Props cache cleared', 'OK', { duration: 3000 });
      } catch (failure) {
        console.error('Error refreshing props cache:', errorToText(failure));
        this.snackBar.open('Failed to refresh props cache', 'OK', { duration: 5000 });
        throw failure;
      }
    },
    { inline: 'only' },
  );

  protected readonly exportCsv = alertedAction(
    async () => {
      const { data } = await this.adminApi.getAvatarStats(1, Number.MAX_SAFE_INTEGER, this.activeFilters());
      const rows = data.map((item) => [item.id, item.name, item.mainCategory, item.subCategory, item.purchases]);
      const text = CsvExport.generateCsv(['ID', 'Name', 'Category', 'Sub-Category', 'Purchases'], rows);
      await this.csv.downloadBlob(text, `avatar-prop-stats-${CsvExport.dateStamp()}.csv`);
    },
    logged('Error exporting CSV:', 'Failed to export CSV'),
  );

  constructor() {
    effect(() => {
      const failure = this.stats.error();
      if (!failure) return;
      console.error('Error loading avatar stats:', errorToText(failure));
      // An alert stops the whole page, so the grid must first take away its sign of waiting.
      setTimeout(() => alert('Failed to load avatar stats'));
    });
  }

  protected onFilterChange(): void {
    if ([this.filterStartDate(), this.filterEndDate()].some(isYearBeingTyped)) return;
    this.filters.set({
      propName: this.filterPropName(),
      propIds: this.filterPropIds(),
      startDate: secondsOf(this.filterStartDate(), '00:00:00'),
      endDate: secondsOf(this.filterEndDate(), '23:59:59'),
    });
  }

  protected clearAllFilters(): void {
    for (const field of [this.filterPropName, this.filterPropIds, this.filterStartDate, this.filterEndDate]) {
      field.set('');
    }
    this.onFilterChange();
  }

  private onSortChanged({ api }: SortChangedEvent<AvatarStatRow>): void {
    const sorted = api.getColumnState().find(({ sort }) => sort);
    const sortBy = sortKeys[sorted?.colId ?? ''];
    this.order.set(sortBy ? { sortBy, sortOrder: sorted?.sort === 'asc' ? 'ASC' : 'DESC' } : byName);
  }
}
