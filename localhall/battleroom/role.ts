import { E_TIME_TYPE, itemConfig, SONG_JING } from '../../src/battleroom/model/itemConfig.ts';
import type { Goods } from '../../src/battleroom/model/RoleData.ts';
import { battleServer } from '../../src/battleroom/net/schema.ts';
import { DAY, midnight } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { addItems, countOf } from '../handlers/bagItems.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { sendToBattler } from './links.ts';

/**
 * The battle rooms' coins, as an item id in the hall. The battle rooms themselves use another id for them, `SONG_JING`.
 */
export const COINS = 36;

/**
 * The cards that players have from the start: one that doubles the stake of a win, and one that doubles the room's
 * payout cap.
 */
const FIRST_ITEMS: readonly Goods[] = [100401, 100408].map((id) => ({ id, num: 1, endtime: 0 }));

/** The player's items in the battle rooms. */
const roleOf = (player: Player) =>
  playerData(player, 'battleRole', () => ({ items: FIRST_ITEMS.map((item) => ({ ...item })) }));

export const coinsOf = (player: Player): number => countOf(player, COINS);

/** The player's item; undefined if they have none left or it has expired. */
export const itemOf = (player: Player, id: number): Goods | undefined =>
  roleOf(player).items.find((item) => item.id === id && item.num > 0 && (!item.endtime || item.endtime > seconds()));

/** All items of the player, including the coins. */
export function backpackOf(player: Player): Goods[] {
  const items = roleOf(player).items.flatMap(({ id }) => itemOf(player, id) ?? []);
  return [{ id: SONG_JING, num: coinsOf(player), endtime: 0 }, ...items];
}

export function sendItems(hall: HallServer, player: Player, ids: readonly number[]): void {
  const { items } = roleOf(player);
  const goods_list = ids.map((id) => {
    if (id === SONG_JING) return { id, num: coinsOf(player) };
    return items.find((item) => item.id === id) ?? { id, num: 0 };
  });
  sendToBattler(hall, player.user_id, battleServer.S2c_Sync_goods, { goods_list });
}

/**
 * Adds goods to the player's items. For items with a time limit, `num` is the number of days for which they are valid.
 */
export function giveGoods(hall: HallServer, player: Player, goods: readonly Pick<Goods, 'id' | 'num'>[]): void {
  const { items } = roleOf(player);
  for (const { id, num } of goods) {
    if (id === SONG_JING) addItems(hall, player, [{ prop_id: COINS, prop_num: num }]);
    else addToRole(items, id, num);
  }

  const changedIds = goods.map(({ id }) => id);
  sendItems(hall, player, changedIds);
}

function addToRole(items: Goods[], id: number, num: number): void {
  if (!items.some((item) => item.id === id)) items.push({ id, num: 0, endtime: 0 });
  const item = items.find((other) => other.id === id)!;

  // Items with a time limit and permanent ones aren't counted, because they aren't used up.
  const timeType = itemConfig[id]?.timeType;
  item.num = timeType === E_TIME_TYPE.NUMBER ? item.num + num : 1;
  // Today doesn't count, because the shop only shows whole days: it would say 29 days for a card bought for 30.
  if (timeType === E_TIME_TYPE.THIRTY_DAYS) item.endtime = Math.max(item.endtime, midnight()) + num * DAY;
}

/** Uses an item. Reduces its count, unless the item is one that lasts. Returns false if the player has none. */
export function useItem(hall: HallServer, player: Player, id: number): boolean {
  const item = itemOf(player, id);
  if (!item) return false;
  if (itemConfig[id]!.timeType !== E_TIME_TYPE.NUMBER) return true;
  item.num--;
  sendItems(hall, player, [id]);
  return true;
}
