/** An item in the bag. */
export interface BagItem {
  item_id: number;
  item_name?: string;
  num: number;
  /** Seconds; 0 for ever. */
  expire_time: number;
  /** 1 until the player has looked at it. */
  new_flag?: number;
  user_prop_id?: number;
  /** JSON: how many of a coupon expire first, and when. */
  coupon?: string;
}

export interface DressItem {
  dress_id: number;
  dress_type: number;
  new_flag?: number;
  own_flag?: number;
  use_flag?: number;
  forever_flag?: number;
  expire_time?: number;
  /** 1: the shop has it, and the player has it not. */
  can_buy?: number;
}

/** A dress to put on; the type is one of `kOrnamentType`. */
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

/** Tabs of the backpack. */
export const BagItemType = { Prop: 1, Coupon: 2, RoleMaterial: 3, ExperienceCard: 4 } as const;

/** Item types that fill up a balance as often as it runs low: coins, and the second currency. */
export const INFINITE_TYPE = { INFINITE_GOLD: 41, INFINITE_SUIBEI: 42 } as const;
