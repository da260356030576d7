import { D, rowsOf } from '../../core/config/D.ts';
import { ItemType } from '../../core/constants/items.ts';
import type { Prop } from '../../core/wire/Prop.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    itemList: ItemRow;
    rewardConfig: RewardRow;
  }
  interface AccountLevelRow {
    /** The free reward for reaching the account level: item ids, and the count of each item. */
    items?: number[];
    num?: number[];
    /**
     * Size of the hint that points out an unclaimed reward for this account level: big if 0, 1 or missing, otherwise
     * small.
     */
    tips_type?: number;
  }
}

/** IDs of the items that are stored as a balance in the player's record, not in the bag. */
export const DIAMONDS = 1;
export const COINS = 2;

export interface ItemRow {
  itemId: number;
  itemName: string;
  itemUnit?: string;
  itemDes?: string;
  /** Address of the item's picture, without the file extension. */
  itemIcon?: string;
  /** The kind of the item, for example one of `ItemType` or `INFINITE_TYPE`. */
  itemType: number;
  /**
   * Its meaning depends on the item's type. For a skin, it is the skin's id; for an item that tops up a balance, the
   * amount up to which it does so.
   */
  effectParameter?: number;
  /**
   * How long the item lasts, in seconds, if `timeType` is 1. For an item that tops up a balance, how many times it does
   * so before it expires.
   */
  timeValue?: number;
  timeType?: number;
  /** 1 if the item is shown in the backpack. */
  showType?: number;
  /** The item's category, one of `BagItemType`. */
  labelType?: number;
  goodsId?: number;
  /** Read it with `sourceOf`. */
  getInfo?: string;
}

/** Items that are given together as a reward. */
export interface RewardRow {
  reward_id: number;
  reward_name?: string;
  reward_info?: string;
  reward_icon?: string;
  prop_ids: number[];
  prop_nums: number[];
}

/** Returns the skin that an item grants as a row of `itemDress`, or undefined for other items. */
export function dressOf(item: ItemRow | undefined) {
  return item?.itemType === ItemType.DRESS ? D.itemDress[item.effectParameter ?? 0] : undefined;
}

/** Returns where the player can get an item; empty if the table doesn't say so or contains the text "null" for it. */
export function sourceOf(itemId: number): string {
  const { getInfo = '' } = D.itemList[itemId] ?? {};
  return getInfo === 'null' ? '' : getInfo;
}

/** Combines item ids with their counts, which many tables keep in two separate lists. */
export const toProps = (items: readonly number[] = [], counts: readonly number[] = []): Prop[] =>
  items.map((prop_id, index) => ({ prop_id, prop_num: counts[index] ?? 0 }));

export const propsOf = ({ prop_ids, prop_nums }: RewardRow): Prop[] => toProps(prop_ids, prop_nums);

/** Returns the items in a row of `rewardConfig`, or an empty list if there is no such row. */
export function rewardOf(id = 0): Prop[] {
  const row = D.rewardConfig[id];
  return row ? propsOf(row) : [];
}

/**
 * Adds up the counts of duplicate items. Items stay in the order in which they first appear, with all other fields that
 * they have there.
 */
export function mergeProps<Item extends Prop>(props: readonly Item[]): Item[] {
  const mergedProps = new Map<number, Item>();
  for (const prop of props) {
    const { prop_id, prop_num } = prop;
    const earlierProp = mergedProps.get(prop_id);
    const earlierCount = Number(earlierProp?.prop_num ?? 0);
    mergedProps.set(prop_id, { ...(earlierProp ?? prop), prop_num: earlierCount + Number(prop_num) });
  }

  return [...mergedProps.values()];
}

/** Returns the item that grants the skin. */
export const itemOfDress = (dressId: number): ItemRow | undefined =>
  rowsOf(D.itemList).find((item) => item.itemType === ItemType.DRESS && item.effectParameter === dressId);

/** Returns the full name of a skin, such as a title; empty if it has none. */
export function dressNameOf(dressId?: number | null): string {
  if (!dressId) return '';
  const row = D.itemDress[dressId];
  return row?.dressAlias || row?.dressName || itemOfDress(dressId)?.itemName || '';
}

/** Returns the name of a skin for places where it is clear what kind of skin it is. */
export function shortDressNameOf(dressId: number): string {
  const { dressName, dressAlias } = D.itemDress[dressId] ?? {};
  return dressName || dressAlias || '';
}
