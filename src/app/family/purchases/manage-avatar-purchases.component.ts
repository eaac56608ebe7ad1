/*
 * Shows purchases page by page in a table that can be sorted and filtered, and refunds them
 * through one of two services, chosen by an input. A change of query or of an input makes answer
 * load. What arrives goes into loaded, then rows puts it in order, and selected picks out the
 * ticked ones. A refund first takes its rows out of loaded and then asks the server for the list
 * again, unless the service has put the refund off. Sorting is done here once all rows have
 * arrived, otherwise by the server.
 */
import {
  afterRenderEffect,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  linkedSignal,
  resource,
  signal,
  viewChild,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatPaginator } from '@angular/material/paginator';
import { MatSortModule, type Sort } from '@angular/material/sort';
import { MatTableModule } from '@angular/material/table';
import { MatTooltip } from '@angular/material/tooltip';
import { Router, RouterLink } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DatePipe } from '#app/core/display/date.pipe';
import { answerOf } from '#app/core/net/clients/answer-of';
import { refusalPhrase } from '#app/core/net/clients/server-text';
import type { AvatarPurchaseRow } from '#app/core/net/endpoints/school/org-records';
import { AppStore } from '#app/core/state/app.store';
import { isRegistered } from '#app/core/state/is-registered';
import { TableComponent } from '#app/kit/tables/table.component';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { MessageService } from '#app/kit/dialogs/message.service';
import { ErrorComponent } from '#app/kit/dialogs/messages/error.component';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { FigurePipe } from '#app/kit/pipes/figure.pipe';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { reloadAfterChange } from '#app/kit/state/reload-after-change';
import { naturalOrder } from '#app/kit/tables/table-sorting';
import { ButtonSpinnerComponent } from '#app/kit/state/button-spinner.component';
import { AvatarService } from '#app/shop/data/avatar.service';
import {
  type AvatarPurchaseFilter,
  AvatarPurchasesService,
  isSet,
  pageSize,
  type PurchaseQuery,
  type Purchases,
} from './avatar-purchases.service';
import { ManageAvatarPurchasesFilterDialogComponent } from './manage-avatar-purchases-filter-dialog.component';

const newestFirst: Sort = { active: 'created_at', direction: 'desc' };

/** Lists what pupils have bought for their avatars. Each purchase can be refunded, alone or together with others. */
@Component({
  selector: 'qlv-manage-avatar-purchases',
  imports: [
    ButtonSpinnerComponent,
    DatePipe,
    DvIconButtonComponent,
    DvIconComponent,
    ErrorComponent,
    FigurePipe,
    Loaded,
    MatButton,
    MatCheckbox,
    MatPaginator,
    MatSortModule,
    MatTableModule,
    MatTooltip,
    RouterLink,
    TableComponent,
    TranslatePipe,
  ],
  templateUrl: './manage-avatar-purchases.component.html',
  styles: `
    .mat-column-select {
      inline-size: 48px;
      padding-inline-end: 0;
    }
    @media (width < 600px) {
      :is(th, td):not(.row-actions) {
        padding-inline: var(--space-1);
        white-space: normal;
      }
      .mat-column-created_at {
        min-inline-size: 6em;
      }
    }
  `,
  host: { class: 'stack' },
})
export class ManageAvatarPurchasesComponent {
  protected readonly store = inject(AppStore);
  private readonly avatarService = inject(AvatarService);
  private readonly dialog = inject(DialogService);
  private readonly message = inject(MessageService);
  private readonly router = inject(Router);
  private readonly source = inject(AvatarPurchasesService);
  private readonly translate = inject(TranslateService);

  /** Lists robot parts of the sibling product instead of avatar items. No host passes this or the next yet. */
  readonly useCogwickApi = input(false);
  readonly classId = input<number>();

  protected readonly pageSize = pageSize;
  /** The service's staff may open the list in a school's account. */
  protected readonly isStaff = !this.store.isFamily && !this.store.isTutor;
  protected readonly classKinds = ['maths', 'pastoral'] as const;
  protected readonly textColumns = [
    { id: 'initial', label: 'COMMON.initial' },
    { id: 'first_name', label: 'COMMON.firstName' },
    { id: 'last_name', label: 'COMMON.lastName' },
    { id: 'user_yeargroup', label: 'COMMON.yeargroup' },
    { id: 'name', label: 'COMMON.item' },
  ];
  /**
   * A family on a phone gets select, created_at, initial, name, coins and refund. Staff on a wide
   * screen get both names instead of the initial, and the two class columns and the year group as
   * well.
   */
  protected readonly columns = computed(() => [
    'select',
    'created_at',
    ...(this.store.isMobileBuild || this.store.isPhoneView ? ['initial'] : ['first_name', 'last_name']),
    ...(this.isStaff ? [...this.classKinds, 'user_yeargroup'] : []),
    'name',
    'coins',
    'refund',
  ]);

  protected readonly sort = signal(newestFirst);
  /** The page and filter that were last asked for. */
  protected readonly query = signal<Omit<PurchaseQuery, 'sort'>>({ page: 0, filter: {} });
  protected readonly isFiltered = computed(() => isSet(this.query().filter));
  protected readonly answer = resource({
    params: () => ({ query: { ...this.query(), classId: this.classId() }, sibling: this.useCogwickApi() }),
    loader: async ({ params: { query, sibling } }) => {
      // A loader isn't tracked, so reading the sort here doesn't make a new sort load by itself.
      // That is left to sortBy, which knows whether a load is needed.
      const sorted = { ...query, sort: this.sort() };
      const answer = await (sibling ? this.source.ofSibling(sorted) : this.source.own(sorted));
      // If a refund has emptied the last page, the first one is shown.
      if (!answer.rows.length && query.page > 0) this.load({ page: 0 });
      return answer;
    },
  });
  /** The old rows stay while the next page is loading, so that neither the table nor the focus moves. */
  protected readonly loaded = linkedSignal<Purchases | undefined, Purchases | undefined>({
    // The value is undefined while another page loads, and reading it after a failure would throw,
    // so hasValue is asked first. In both cases the computation falls back on the rows it had
    // before.
    source: () => (this.answer.hasValue() ? this.answer.value() : undefined),
    computation: (now, before) => now ?? before?.value,
  });
  /** True if all rows are loaded. Otherwise the server has to sort them and cut them into pages. */
  private readonly isWhole = computed(() => (this.loaded()?.rows.length ?? 0) >= (this.loaded()?.totalCount ?? 0));
  /**
   * With 10 rows of 10 the order is made here, and a new sort needs no request. With 10 rows of 35
   * the server's order has to stay, since sorting one page would not give the right page of the
   * whole list.
   */
  protected readonly rows = computed(() => {
    const rows = this.loaded()?.rows ?? [];
    if (!this.isWhole()) return rows;
    const { active, direction } = this.sort();
    const value = (row: AvatarPurchaseRow) => this.cellText(row, active);
    // The text in the cell is compared, so items are sorted by their translated names. toSorted
    // makes a copy and leaves the loaded array as it is. An empty direction counts as descending.
    return rows.toSorted((one, other) => naturalOrder(value(one), value(other)) * (direction === 'asc' ? 1 : -1));
  });

  /**
   * Holds keys instead of rows, because a reload may bring new objects for the same purchases. A
   * key whose row isn't in the list stays here without effect until the next call of tick, which
   * keeps only what is selected.
   */
  private readonly ticked = signal<ReadonlySet<string>>(new Set());
  protected readonly selected = computed(() => this.rows().filter((row) => this.isTicked(row)));
  protected readonly selectedAll = computed(() => this.selected().length === this.rows().length);

  /**
   * Works by object, not by key: another record with the same pupil and item can still be
   * refunded.
   */
  private readonly refunded = new WeakSet<AvatarPurchaseRow>();
  /**
   * Refunds are made one after another, so a purchase may be refunded together with others before its own turn comes.
   */
  protected readonly refund = action(
    async (chosen: readonly AvatarPurchaseRow[]) => {
      // This is checked when the refund's turn comes, not at the click. If A and B were chosen and
      // A has been refunded meanwhile, only B is sent.
      const rows = chosen.filter((row) => !this.refunded.has(row));
      if (!rows.length) return;
      if (this.useCogwickApi()) return this.refundOfSibling(rows);
      // Null means that the refund was declined: the rows stay, but the page is loaded again all
      // the same. An error leaves the action here, before either step.
      const declined = (await answerOf(this.avatarService.refund(rows))) === null;
      if (!declined) this.drop(rows);
      this.loadAfterRefund(this.query().page);
    },
    { inline: true, failureKey: (error) => refusalPhrase(error) ?? 'manageAvatarPurchases.errorRefunding' },
  );
  /** Why the last refund failed, until the list is sorted or loaded again. */
  protected readonly refundFailure = linkedSignal(() => this.refund.failure());
  private readonly refundError = viewChild('refundError', { read: ElementRef });
  protected readonly downloadCsv = action(() => this.source.downloadCsv(this.sort()));

  constructor() {
    // It stands below the list, which may fill the window.
    afterRenderEffect(() => this.refundError()?.nativeElement.scrollIntoView({ block: 'nearest' }));
  }

  /**
   * The slash keeps pairs apart: pupil 12 with item 7 gives "12/7" and pupil 1 with item 27 gives
   * "1/27", where both would be "127" without it. It is an arrow function because tick hands it to
   * map without its object.
   */
  private readonly keyOf = (row: AvatarPurchaseRow) => `${row.user_id}/${row.prop_id}`;
  protected readonly trackRow = (_place: number, row: AvatarPurchaseRow) => this.keyOf(row);

  protected isTicked(row: AvatarPurchaseRow): boolean {
    return this.ticked().has(this.keyOf(row));
  }

  /**
   * The set is built anew from the selected rows. With a and b ticked, switching b off leaves a,
   * and switching b and c on gives a, b and c.
   */
  protected tick(rows: readonly AvatarPurchaseRow[], on: boolean): void {
    const others = this.selected().filter((row) => !rows.includes(row));
    this.ticked.set(new Set([...others, ...(on ? rows : [])].map(this.keyOf)));
  }

  protected sortBy(sort: Sort): void {
    this.refundFailure.set(null);
    this.sort.set(sort);
    if (!this.isWhole()) this.load();
  }

  /**
   * The query becomes a new object even without a change, and that alone makes answer load again.
   * sortBy relies on this. Fields that aren't given stay, so a new page keeps the filter.
   */
  protected load(change?: Partial<PurchaseQuery>): void {
    this.refundFailure.set(null);
    this.query.update((query) => ({ ...query, ...change }));
  }

  /**
   * The ticks go, or rows that the filter hides would come back ticked later. The page goes back
   * to 0, as the new list may be shorter.
   */
  protected applyFilter(filter: AvatarPurchaseFilter): void {
    this.ticked.set(new Set());
    this.load({ filter, page: 0 });
  }

  /**
   * A dialog closed without a result gives undefined and changes nothing. An empty filter object
   * is truthy, so it does get applied and clears the filter.
   */
  protected openFilter(): void {
    this.dialog
      .open(ManageAvatarPurchasesFilterDialogComponent, { data: this.query().filter, width: '680px', maxWidth: '94vw' })
      .afterClosed()
      .subscribe((filter?: AvatarPurchaseFilter) => filter && this.applyFilter(filter));
  }

  protected cellText(row: AvatarPurchaseRow, column: string): string {
    // "Anna" and "Berg" give "Anna B", and without a last name the trim leaves "Anna". Spreading
    // the name takes a whole character even where it consists of two code units.
    if (column === 'initial')
      return row.first_name ? `${row.first_name} ${[...(row.last_name ?? '')][0] ?? ''}`.trim() : '';
    // The translator returns the key itself if it has no text for it, and may return an object for
    // a group of texts. The raw name is shown then.
    if (column === 'name') {
      const key = `inventory.${row.name}`;
      const label: unknown = this.translate.instant(key);
      return typeof label === 'string' && label && label !== key ? label : row.name;
    }
    // A missing value becomes an empty text before the check for an object, since null is one too.
    // A 0 stays "0".
    const value = row[column as keyof AvatarPurchaseRow] ?? '';
    return String(typeof value === 'object' ? value.name : value);
  }

  /** The parameters for the labels of a row's buttons. */
  protected about(row: AvatarPurchaseRow) {
    return { item: this.cellText(row, 'name'), name: this.cellText(row, 'initial') };
  }

  protected classLink(kind: string, id: number): string | null {
    const link = `/school/teacher/manage/classes/${kind}/${id}`;
    return isRegistered(this.router, link) ? link : null;
  }

  /**
   * The rows leave the list even if the refund is put off; only the reload is left out then. An
   * error passes to the refund action before anything is dropped.
   */
  private async refundOfSibling(rows: readonly AvatarPurchaseRow[]): Promise<void> {
    const isPutOff = await this.source.refundOfSibling(rows);
    this.drop(rows);
    if (!isPutOff) this.loadAfterRefund(0);
    this.message.success({ key: 'manageAvatarPurchases.refunded', params: { count: rows.length } });
  }

  /** Another page is read from its top. The same one stays where it is, without a sign of waiting. */
  private loadAfterRefund(page: number): void {
    if (page === this.query().page) reloadAfterChange(this.answer);
    else this.load({ page });
  }

  /** Takes refunded purchases out of the list, so that they can't be refunded again if the next load fails. */
  private drop(gone: readonly AvatarPurchaseRow[]): void {
    for (const row of gone) this.refunded.add(row);
    this.tick(gone, false);
    // The count falls with the rows, so isWhole still compares like with like: 10 of 35 less 2 is
    // 8 of 33. This holds until the next answer replaces it.
    this.loaded.update(
      (loaded) =>
        loaded && {
          rows: loaded.rows.filter((row) => !gone.includes(row)),
          totalCount: loaded.totalCount - gone.length,
        },
    );
  }
}
