import { inject, Service } from '@angular/core';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';

export interface CwPartsTableRow {
  user_dranvel_id: number;
  user_first_name: string;
  user_last_name: string;
  user_year_group: string | null;
  /** Date and time of the purchase. */
  part_created_at: string;
  part_id: number;
  part_name: string;
  part_price: number;
  math_class_id: number | null;
  math_class_name: string | null;
  pastoral_class_id: number | null;
  pastoral_class_name: string | null;
}

interface CwPartsTable {
  results: CwPartsTableRow[];
  pagination?: { total_pages: number; total_rows: number };
}

/** The robot parts that pupils have bought in the sibling product. */
@Service()
export class CwAvatarsApi {
  private readonly qlvoApi = inject(QlvoApi);

  /** Loads the table of parts. Parameters without a value aren't sent. */
  async partsTable(params: Record<string, unknown>, classIds?: readonly number[]): Promise<CwPartsTable> {
    const query = Object.entries({ ...params, 'class_ids[]': classIds?.join(',') }).filter(([, value]) => value);
    const path = 'admin/bot-parts/parts-table';
    return (await this.qlvoApi.cwGet<{ data: CwPartsTable }>(path, Object.fromEntries(query))).data;
  }

  /**
   * Refunds parts. An answer with `worker` means that this is done later, and the table still has the parts until then.
   */
  async refund(body: { parts: { user_id: number; part_id: number }[] }): Promise<{ worker?: boolean }> {
    return (
      (await this.qlvoApi.cwPost<{ data?: { worker?: boolean } }>('once', 'admin/bot-parts/refund', body)).data ?? {}
    );
  }
}
