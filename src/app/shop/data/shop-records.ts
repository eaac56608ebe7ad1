import type { Prop } from '#app/kit/avatar/prop-catalogue.service';

export interface OwnedPropRef {
  id: number;
  /** A number that tells when the item was bought; later purchases have a higher one. */
  ts: number;
}

export interface ShopFinance {
  /** The coins that the pupil can spend. */
  total: number;
  /** All coins that the pupil has ever earned. */
  lifetime: number;
}

export interface ShopStatus {
  isLocked: boolean;
  /** When a locked shop opens again, in unix seconds. */
  endTs?: number;
}

export interface ShopSubCategory {
  /** The `subCategory` of the items in this tab. Capitals don't matter. */
  id: string;
  /** A name that no other tab in the same row has. */
  sub: string;
  icon: string;
  /** If this is false, nothing is sold in this tab: it shows only what the pupil owns. */
  shop: boolean;
}

export interface ShopCategory {
  id: string;
  icon: string;
  /** Nothing reads this: the `shop` of each tab counts. */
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
  /** When a limited edition ends, as a date in text. */
  expiresAt?: string;
  /** Key of the promotion that the collection belongs to. Empty for most collections. */
  group?: string;
  theming?: CollectionTheming;
}

export interface EquipResult {
  equippedIds: number[];
  /** The ids of the worn items that can be taken off. */
  removableIds: number[];
  /** The file name of the avatar's picture. */
  avatar: string;
}

export interface ShopInfo extends EquipResult {
  /** The ids of the items that this pupil can buy. */
  propIds: number[];
  ownedIds: OwnedPropRef[];
  collections: PropCollectionRecord[];
  finance: ShopFinance;
  status: ShopStatus;
  categories: ShopCategory[];
}

/** An item that the pupil owns. Its `ts` tells when it was bought. */
export interface OwnedProp extends Prop {
  /** The `ts` that the item has in the catalogue. */
  created: number;
  owned: true;
  equipped: boolean;
  removable: boolean;
}

export type ShopItem = OwnedProp | Prop;

export const isOwned = (item: ShopItem): item is OwnedProp => 'owned' in item;

/** A collection, and how much of it the pupil owns. */
export interface PropCollection extends PropCollectionRecord {
  items: ShopItem[];
  ownedCount: number;
  unownedCount: number;
  /** The price of all missing items together, in coins. */
  completionCost: number;
  complete: boolean;
}
