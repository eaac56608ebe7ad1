/*
 * Lists purchases from two APIs in one shape, sends refunds to the sibling and saves a CSV file. A
 * query goes in and rows with a total come out: own passes the names on nearly as they are, while
 * ofSibling translates columns and parameters and maps the rows back with asRow. Both prepare
 * classes and dates with the same two helpers. If the answer to a refund is lost, the purchases
 * are listed again to find out what became of it.
 */
import { inject, Service } from '@angular/core';
import type { Sort } from '@angular/material/sort';
import { TranslateService } from '@ngx-translate/core';
import { DateFactory } from '#app/core/display/date-factory';
import { answerOf } from '#app/core/net/clients/answer-of';
import { DownloadCategory } from '#app/core/net/endpoints/log/log-categories';
import { LogApi } from '#app/core/net/endpoints/log/log.api';
import type { AvatarPurchaseRow } from '#app/core/net/endpoints/school/org-records';
import { OrgApi } from '#app/core/net/endpoints/school/org.api';
import { CsvExport } from '#app/core/platform/csv-export';
import { AppStore } from '#app/core/state/app.store';
import { despiteLostAnswer } from '#app/kit/state/despite-lost-answer';
import { isAmong } from '#app/shop/data/avatar.service';
import { CwAvatarsApi, type CwPartsTableRow } from './cw-avatars.api';

/**
 * Sent as the limit to the sibling. The request in own names no size, so changing this number
 * doesn't change that request.
 */
export const pageSize = 100;

export interface AvatarPurchaseFilter {
  purchased_after?: Date | null;
  purchased_before?: Date | null;
  first_name?: string | null;
  last_name?: string | null;
  yeargroup?: string | null;
  maths_bands?: number[] | null;
  pastoral_bands?: number[] | null;
}

/**
 * An empty array is truthy, so lists are judged by their length: maths_bands [] doesn't count as
 * set, but [7] does.
 */
export const isSet = (filter: AvatarPurchaseFilter): boolean =>
  Object.values(filter).some((value) => (Array.isArray(value) ? value.length : value));

export interface PurchaseQuery {
  /** The number of the page, from 0. */
  page: number;
  /**
   * The active column has the name used in the rows. The sibling's name for it is looked up in
   * siblingColumns.
   */
  sort: Sort;
  filter: AvatarPurchaseFilter;
  /** The class whose purchases are listed if the filter names none. */
  classId?: number;
}

export interface Purchases {
  rows: AvatarPurchaseRow[];
  /** The number of purchases on all pages together. */
  totalCount: number;
}

/** The sibling's names for the columns by which the list can be sorted. */
const siblingColumns: Record<string, string | undefined> = {
  created_at: 'part_created_at',
  first_name: 'user_first_name',
  last_name: 'user_last_name',
  maths: 'math_class_name',
  pastoral: 'pastoral_class_name',
  user_yeargroup: 'user_year_group',
  name: 'part_name',
  coins: 'part_price',
};

/**
 * The date isn't a field of the loaded rows; downloadCsv adds it. The entries with a dot point to
 * the name inside the class object.
 */
const csvColumns = [
  'date',
  'first_name',
  'last_name',
  'maths.name',
  'pastoral.name',
  'user_yeargroup',
  'name',
  'coins',
];

/**
 * Loads what the pupils of a school or family have bought, in this product or in the sibling. Both give the same kind
 * of rows.
 */
@Service()
export class AvatarPurchasesService {
  private readonly csv = inject(CsvExport);
  private readonly cwAvatarsApi = inject(CwAvatarsApi);
  private readonly logApi = inject(LogApi);
  private readonly orgApi = inject(OrgApi);
  private readonly store = inject(AppStore);
  private readonly translate = inject(TranslateService);

  /**
   * Needs an organisation in the store. The days are sent as Unix seconds at the start of the day,
   * whereas ofSibling sends them as calendar dates.
   */
  async own(query: PurchaseQuery): Promise<Purchases> {
    const { page, sort, filter } = query;
    const { users, totalCount } = await answerOf(
      this.orgApi.getAvatarPurchases(this.store.org!.id, page, sort.active, sort.direction, {
        bandIds: classesOf(query),
        start: day(filter.purchased_after)?.unix(),
        end: day(filter.purchased_before)?.unix(),
        firstName: filter.first_name ?? undefined,
        lastName: filter.last_name ?? undefined,
        yeargroup: filter.yeargroup ?? undefined,
      }),
    );
    // A total that is missing, 0 or not a number is replaced by the number of rows received.
    return { rows: users, totalCount: Number(totalCount) || users.length };
  }

  async ofSibling(query: PurchaseQuery): Promise<Purchases> {
    const { page, sort, filter } = query;
    // Pages count from 0 here but from 1 in the sibling, so page 0 is sent as 1. A column that
    // siblingColumns doesn't know gives undefined, and partsTable then leaves the order out.
    const params = {
      org_id: this.store.org!.id,
      first_name: filter.first_name,
      last_name: filter.last_name,
      year_group: filter.yeargroup,
      from_date: day(filter.purchased_after)?.format('YYYY-MM-DD'),
      to_date: day(filter.purchased_before)?.format('YYYY-MM-DD'),
      page: page + 1,
      limit: pageSize,
      order_by: siblingColumns[sort.active],
      order_direction: sort.direction,
    };
    const { results, pagination } = await this.cwAvatarsApi.partsTable(params, classesOf(query));
    // The total is used only if at least one page is reported; otherwise the received rows are
    // counted.
    return { rows: results.map(asRow), totalCount: pagination?.total_pages ? pagination.total_rows : results.length };
  }

  /** Refunds purchases in the sibling product. Gives true if that product does it later. */
  async refundOfSibling(rows: readonly AvatarPurchaseRow[]): Promise<boolean> {
    // The row's prop_id is the sibling's part_id, as asRow has set it.
    const parts = rows.map((row) => ({ user_id: Number(row.user_id), part_id: Number(row.prop_id) }));
    const send = () => this.cwAvatarsApi.refund({ parts });
    return (await despiteLostAnswer(send, () => this.findRefundOfSibling(rows))).worker === true;
  }

  /** Rejects while the purchases are still listed: nobody knows then whether they are refunded later. */
  private async findRefundOfSibling(rows: readonly AvatarPurchaseRow[]): Promise<{ worker: false }> {
    // Needs at least one row, since the first and last day are read from this list. Sorting puts
    // the oldest purchase first, whatever the order of the selection.
    const days = rows.map(({ created_at }) => DateFactory.unix(created_at)).toSorted((a, b) => a.diff(b));
    // The filter is cut down to whole days, so a day is added to keep the last purchases inside
    // it. Purchases from 3 and 5 March are looked for from 3 to 6 March.
    const filter = { purchased_after: days[0].toDate(), purchased_before: days.at(-1)!.add(1, 'day').toDate() };
    const listed = await this.ofSibling({ page: 0, sort: { active: 'created_at', direction: 'desc' }, filter });
    // Only the first page is loaded. With 100 rows out of 130, a purchase that isn't found could
    // still be on the second page, so its absence would prove nothing.
    const isWhole = listed.rows.length === listed.totalCount;
    if (!isWhole || listed.rows.some((row) => isAmong(rows, row))) throw new Error('The refund may still be under way');
    return { worker: false };
  }

  /** Downloads all purchases in this product, not only those in the list. */
  async downloadCsv({ active, direction }: Sort): Promise<void> {
    // The word 'all' takes the place of a page number, and no filter is passed.
    const { users } = await answerOf(this.orgApi.getAvatarPurchases(this.store.org!.id, 'all', active, direction));
    // The rows hold seconds and the date factory is given milliseconds, hence the factor 1000.
    const rows = users.map((row) => ({ ...row, date: DateFactory.new(row.created_at * 1000).format('DD/MM/YYYY') }));
    await this.csv.downloadCsv(rows, this.translate.instant('manageOnlineAdmin.avatarRefunds'), csvColumns);
    // A pupil with several purchases is noted once. If the download rejects, this isn't reached
    // and nothing is noted.
    const userIds = [...new Set(users.map(({ user_id }) => Number(user_id)))];
    this.logApi.noteDownload(DownloadCategory.AvatarRefunds, userIds);
  }
}

/**
 * Drops the time of day. No date gives undefined, so the callers' optional calls leave that limit
 * out.
 */
const day = (date: Date | null | undefined) => (date ? DateFactory.new(date).startOf('day') : undefined);

/**
 * Chosen classes replace the class of the page instead of adding to it. Maths [3] and pastoral [8]
 * with classId 5 give [3, 8]; no choice gives [5]; with neither, the result is undefined.
 */
function classesOf({ filter, classId }: PurchaseQuery): number[] | undefined {
  const chosen = [...(filter.maths_bands ?? []), ...(filter.pastoral_bands ?? [])];
  if (chosen.length) return chosen;
  return classId ? [classId] : undefined;
}

/**
 * A class needs both an id and a name; if either is missing, the row has null for it.
 */
const band = (id: number | null, name: string | null) => (id && name ? { id, name } : null);

/**
 * The purchase time becomes Unix seconds, the unit that findRefundOfSibling reads back.
 */
const asRow = (part: CwPartsTableRow): AvatarPurchaseRow => ({
  user_id: part.user_dranvel_id,
  prop_id: part.part_id,
  created_at: DateFactory.new(part.part_created_at).unix(),
  first_name: part.user_first_name,
  last_name: part.user_last_name,
  maths: band(part.math_class_id, part.math_class_name),
  pastoral: band(part.pastoral_class_id, part.pastoral_class_name),
  user_yeargroup: part.user_year_group,
  name: part.part_name,
  coins: part.part_price,
});
