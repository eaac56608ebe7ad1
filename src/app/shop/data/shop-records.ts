import type { Prop } from '#app/kit/avatar/prop-catalogue.service';

export interface OwnedPropRef {
  id: number;
  /** Of the purchase; larger is later. */
  ts: number;
}

export interface ShopFinance {
  /** Coins that can be spent. */
  total: number;
  /** Coins ever earned. */
  lifetime: number;
}

export interface ShopStatus {
  isLocked: boolean;
  /** Unix seconds at which a locked shop opens again. */
  endTs?: number;
}

export interface ShopSubCategory {
  /** The `subCategory` of this tab's items, in any letter case. */
  id: string;
  /** Tells the tabs of a row apart. */
  sub: string;
  icon: string;
  /** False: only what the pupil owns is shown. */
  shop: boolean;
}

export interface ShopCategory {
  id: string;
  icon: string;
  shop: boolean;
  subCategories: ShopSubCategory[];
}

export interface CollectionTheming {
  headerColor: string;
  textColor: string;
  backgroundColor: string;
  scrollbarColor?: string;
}

/** A collection as the server sends it. */
export interface PropCollectionRecord {
  ids: number[];
  name: string;
  limitedEdition?: boolean;
  /** When a limited edition ends. */
  expiresAt?: string;
  /** Key of a promotional group; empty for an ordinary collection. */
  group?: string;
  theming?: CollectionTheming;
}

export interface EquipResult {
  equippedIds: number[];
  /** Worn items that may be taken off. */
  removableIds: number[];
  /** Image name of the avatar. */
  avatar: string;
}

export interface ShopInfo extends EquipResult {
  /** On sale to this pupil. */
  propIds: number[];
  ownedIds: OwnedPropRef[];
  collections: PropCollectionRecord[];
  finance: ShopFinance;
  status: ShopStatus;
  categories: ShopCategory[];
}

/** Its `ts` is that of the purchase. */
export interface OwnedProp extends Prop {
  /** The `ts` of the catalogue. */
  created: number;
  owned: true;
  equipped: boolean;
  removable: boolean;
}

export type ShopItem = OwnedProp | Prop;

export const isOwned = (item: ShopItem): item is OwnedProp => 'owned' in item;

/** A collection with the pupil's progress. */
export interface PropCollection extends PropCollectionRecord {
  items: ShopItem[];
  ownedCount: number;
  unownedCount: number;
  /** Coins for all that is missing. */
  completionCost: number;
  complete: boolean;
}
