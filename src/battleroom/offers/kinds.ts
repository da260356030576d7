import { BattleUtils } from '../model/BattleUtils.ts';
import { GameModel } from '../model/GameModel.ts';
import { E_ITEM_TYPE, E_TIME_TYPE, itemConfig } from '../model/itemConfig.ts';
import type { Goods } from '../model/RoleData.ts';

/** Display names of the kinds of cards that the battle rooms sell. */
export const KIND_NAMES: Readonly<Record<number, string>> = {
  [E_ITEM_TYPE.BAO_JI]: '暴击',
  [E_ITEM_TYPE.JIAN_MIAN]: '减免',
  [E_ITEM_TYPE.JIA_BEI]: '加倍',
  [E_ITEM_TYPE.PO_FAN]: '破番',
};

const itemIdsOfKind = (kind: number): number[] =>
  Object.keys(itemConfig)
    .map(Number)
    .filter((id) => itemConfig[id]!.type === kind);

/** The kinds of cards, in the order of their item ids. */
export const CARD_KINDS: readonly number[] = Object.keys(KIND_NAMES)
  .map(Number)
  .sort((a, b) => itemIdsOfKind(a)[0]! - itemIdsOfKind(b)[0]!);

/**
 * Returns the best of these items that the player has. `ids` lists the best one last. If the player has none of them,
 * returns the first id, without `held`.
 */
export function bestOwnedItem(ids: readonly number[]): { id: number; held?: Goods } {
  const ownedItems = GameModel.role.getBackpackInfoByID(ids);
  const bestId = ids.findLast((id) => ownedItems.has(id));
  return bestId ? { id: bestId, held: ownedItems.get(bestId) } : { id: ids[0]! };
}

export const bestOwnedOfKind = (kind: number) => bestOwnedItem(itemIdsOfKind(kind));

/** Describes how many of an item the player has, or how long it lasts. */
export function remainingText({ id, num, endtime }: Goods): string {
  const timeType = itemConfig[id]?.timeType;
  if (timeType === E_TIME_TYPE.PERMANENT) return '永久';
  return timeType === E_TIME_TYPE.THIRTY_DAYS ? BattleUtils.getItemRemainTime(endtime) : `${num}`;
}
