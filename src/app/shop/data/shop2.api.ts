import { inject, Service } from '@angular/core';
import { NestService } from '#app/core/net/clients/nest.service';
import { type Prop, PropCatalogueService } from '#app/kit/avatar/prop-catalogue.service';
import type { EquipResult, OwnedPropRef, ShopInfo, ShopStatus } from './shop-records';

/** One purchase in a list. */
export interface PurchaseRow {
  user_id: number | string;
  prop_id: number | string;
}

interface PropRefundRow {
  userId: number;
  propId: number;
  orgId: number;
  refunderId: number;
}

/**
 * The calls of the avatar shop. All of them reject when they fail. The caller has to tell the user of it, since a lost
 * answer doesn't yet mean that nothing was done. For that, `buy` and `equip` ask to be silent; a `delete` always is.
 */
@Service()
export class Shop2Api {
  private readonly nest = inject(NestService);
  private readonly catalogue = inject(PropCatalogueService);

  allProps(force = false): Promise<Prop[]> {
    return this.catalogue.allProps(force);
  }

  shopInfo(): Promise<ShopInfo> {
    return this.nest.get('avatar/shop/info');
  }

  shopStatus(): Promise<ShopStatus> {
    return this.nest.get('avatar/shop/status');
  }

  /** Buys an item. An empty answer means that nothing was bought. */
  buy(id: number): Promise<unknown> {
    return this.nest.post('once', `avatar/shop/buy/prop/${id}`, {}, undefined, { silent: true });
  }

  /** Like `remove`, it isn't repeated by itself: another item may have been put on meanwhile, which it would take off. */
  equip(ids: readonly number[]): Promise<EquipResult> {
    return this.nest.patch('once', `avatar/prop/${ids.join(',')}`, {}, undefined, { silent: true });
  }

  remove(id: number): Promise<EquipResult> {
    return this.nest.delete('once', `avatar/prop/${id}`);
  }

  avatarRefund(rows: readonly PurchaseRow[], orgId: number | string, refunderId: number | string): Promise<unknown> {
    const body = rows.map((row): PropRefundRow => ({
      userId: Number(row.user_id),
      propId: Number(row.prop_id),
      orgId: Number(orgId),
      refunderId: Number(refunderId),
    }));
    return this.nest.delete('once', 'avatar/prop/refund', undefined, body);
  }

  // No screen asks for what follows yet

  listForUser(): Promise<OwnedPropRef[]> {
    return this.nest.get('avatar/prop/list');
  }

  setShopSchedule(bandId: number, schedule: object): Promise<unknown> {
    return this.nest.patch('set', `avatar/shop/band/${bandId}/schedule`, schedule);
  }

  setShopOverride(bandId: number, type: string, durationMins: number): Promise<unknown> {
    return this.nest.patch('set', `avatar/shop/band/${bandId}/override`, { type, durationMins });
  }

  cancelShopOverride(bandId: number): Promise<unknown> {
    return this.nest.delete('remove', `avatar/shop/band/${bandId}/override`);
  }

  getAllBandShopStatus(orgId: number): Promise<unknown[]> {
    return this.nest.get(`avatar/shop/org/${orgId}/status`);
  }

  getCloseShopHistory(orgId: number): Promise<unknown[]> {
    return this.nest.get(`avatar/shop/org/${orgId}/history`);
  }
}
