import type { BagItem, DressItem } from '../../core/wire/hall/bag.ts';

/** A skin to equip. The type is one of `kOrnamentType`. */
export interface Dress {
  equip_type: number;
  equip_id: number;
}

export interface BagReply {
  ret: number;
  data: BagItem[];
}

export interface DressReply {
  ret: number;
  data: DressItem[];
}

/** Categories of items in the backpack. */
export const BagItemType = { Prop: 1, Coupon: 2, RoleMaterial: 3, ExperienceCard: 4 } as const;

/** Item types that top up a balance whenever it runs low: coins, and the second currency. */
export const INFINITE_TYPE = { INFINITE_GOLD: 41, INFINITE_SUIBEI: 42 } as const;
