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
