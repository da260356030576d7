import { D, rowsOf } from '../../core/config/D.ts';
import { ItemType } from '../../core/constants/items.ts';
import type { Prop } from '../../core/wire/Prop.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    itemList: ItemRow;
    rewardConfig: RewardRow;
  }
  interface AccountLevelRow {
    /** The free reward: item ids, and how many of each. */
    items?: number[];
    num?: number[];
    /** How a free reward of the level is hinted at: 0 and 1 with the big hint. */
    tips_type?: number;
  }
}

declare module '../../core/state/dress.ts' {
  interface ItemDressRow {
    /** Of `kOrnamentType`. */
    dressType?: number;
    dressAlias?: string;
  }
}

/** Items with a balance of their own in the player's record. */
export const DIAMONDS = 1;
export const COINS = 2;

export interface ItemRow {
  itemId: number;
  itemName: string;
  itemUnit?: string;
  itemDes?: string;
  /** Address of the picture, without its ending. */
  itemIcon?: string;
  /** Of `ItemType`, or a plain one. */
  itemType: number;
  /** What the type makes of it: the dress that the item grants, or the balance below which it helps. */
  effectParameter?: number;
  /** Seconds that it lasts where `timeType` is 1, else how often it helps within its time. */
  timeValue?: number;
  timeType?: number;
  /** 1: listed in the backpack. */
  showType?: number;
  /** Of `BagItemType`. */
  labelType?: number;
  goodsId?: number;
  /** Where to get it, or "null". */
  getInfo?: string;
}

/** Items that are given together. */
export interface RewardRow {
  reward_id: number;
  reward_name?: string;
  reward_info?: string;
  reward_icon?: string;
  prop_ids: number[];
  prop_nums: number[];
}

/** The row of the dress that an item grants; nothing for other items. */
export function dressOf(item: ItemRow | undefined) {
  return item?.itemType === ItemType.DRESS ? D.itemDress[item.effectParameter ?? 0] : undefined;
}

/** Items with the counts beside them, as many tables have them. */
export const counted = (items: readonly number[] = [], counts: readonly number[] = []): Prop[] =>
  items.map((prop_id, at) => ({ prop_id, prop_num: counts[at] ?? 0 }));

export const propsOf = ({ prop_ids, prop_nums }: RewardRow): Prop[] => counted(prop_ids, prop_nums);

/** What is in a row of `rewardConfig`; nothing where there is no such row. */
export function rewardOf(id = 0): Prop[] {
  const row = D.rewardConfig[id];
  return row ? propsOf(row) : [];
}

/** Each item once, in the order in which it first came. */
export function merged(props: readonly Prop[]): Prop[] {
  const sums = new Map<number, number>();
  for (const { prop_id, prop_num } of props) sums.set(prop_id, (sums.get(prop_id) ?? 0) + Number(prop_num));
  return Array.from(sums, ([prop_id, prop_num]) => ({ prop_id, prop_num }));
}

/** The item that brings the dress. */
export const itemOfDress = (dressId: number): ItemRow | undefined =>
  rowsOf(D.itemList).find((item) => item.itemType === ItemType.DRESS && item.effectParameter === dressId);

/** What the title reads by which a player goes; nothing where he has none. */
export function titleOf(dressId?: number | null): string {
  if (!dressId) return '';
  const row = D.itemDress[dressId];
  return row?.dressAlias || row?.dressName || itemOfDress(dressId)?.itemName || '';
}

/** By which a player knows the dress, as he knows a title. */
export const dressName = (dressId: number): string => titleOf(dressId) || String(dressId);
