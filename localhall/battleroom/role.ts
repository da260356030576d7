import { E_TIME_TYPE, itemConfig, SONG_JING } from '../../src/battleroom/model/itemConfig.ts';
import type { Goods } from '../../src/battleroom/model/RoleData.ts';
import { DAY } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { countOf, give } from '../handlers/bagItems.ts';
import { own, type Player, seconds } from '../Players.ts';
import { tellBattler } from './links.ts';

/** The battle rooms' coins among the items of the hall. */
export const COINS = 36;

/** A card of each of the two kinds that can be laid on a hand. */
const FIRST_ITEMS: readonly Goods[] = [100401, 100408].map((id) => ({ id, num: 1, endtime: 0 }));

/** What the battle rooms keep of a player. */
const roleOf = (player: Player) =>
  own(player, 'battleRole', () => ({ items: FIRST_ITEMS.map((item) => ({ ...item })) }));

export const coinsOf = (player: Player): number => countOf(player, COINS);

/** What he has of an item now. */
export const itemOf = (player: Player, id: number): Goods | undefined =>
  roleOf(player).items.find((item) => item.id === id && item.num > 0 && (!item.endtime || item.endtime > seconds()));

/** All that he has; the coins are one of it. */
export function backpackOf(player: Player): Goods[] {
  const items = roleOf(player).items.flatMap(({ id }) => itemOf(player, id) ?? []);
  return [{ id: SONG_JING, num: coinsOf(player), endtime: 0 }, ...items];
}

export function tellItems(hall: HallServer, player: Player, ids: readonly number[]): void {
  const { items } = roleOf(player);
  const goods_list = ids.map((id) => {
    if (id === SONG_JING) return { id, num: coinsOf(player) };
    return items.find((item) => item.id === id) ?? { id, num: 0 };
  });
  tellBattler(hall, player.user_id, 'S2c_Sync_goods', { goods_list });
}

/** Puts goods where they belong: of what lasts thirty days `num` are the days. */
export function giveGoods(hall: HallServer, player: Player, goods: readonly Pick<Goods, 'id' | 'num'>[]): void {
  const { items } = roleOf(player);
  for (const { id, num } of goods) {
    if (id === SONG_JING) {
      give(hall, player, [{ prop_id: COINS, prop_num: num }]);
      continue;
    }
    if (!items.some((item) => item.id === id)) items.push({ id, num: 0, endtime: 0 });
    const item = items.find((one) => one.id === id)!;
    const timeType = itemConfig[id]?.timeType;
    item.num = timeType === E_TIME_TYPE.NUMBER ? item.num + num : 1;
    if (timeType === E_TIME_TYPE.THIRTY_DAYS) item.endtime = Math.max(item.endtime, seconds()) + num * DAY;
  }
  tellItems(
    hall,
    player,
    goods.map(({ id }) => id),
  );
}

/** Takes one of an item, unless it lasts. False without it. */
export function useItem(hall: HallServer, player: Player, id: number): boolean {
  const item = itemOf(player, id);
  if (!item) return false;
  if (itemConfig[id]!.timeType !== E_TIME_TYPE.NUMBER) return true;
  item.num--;
  tellItems(hall, player, [id]);
  return true;
}
