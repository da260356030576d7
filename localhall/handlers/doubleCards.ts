import { INFINITE_TYPE } from '../../src/services/player/bag.ts';
import { DAY } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import { COINS, CRYSTALS } from '../items.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { itemList } from '../tables/itemList.ts';
import { RoomError } from '../tables/roomErrors.ts';
import { addItems, countOf, type Prop } from './bagItems.ts';
import { coinRoomStateOf } from './coinDesks.ts';

const FREE_DOUBLINGS = 3;
/** By `ruletype`: the type of items that top up the balance, and the currency they give. */
const REFILLS: Record<number, [itemType: number, item: number]> = {
  0: [INFINITE_TYPE.INFINITE_GOLD, COINS],
  1: [INFINITE_TYPE.INFINITE_SUIBEI, CRYSTALS],
};
const LOCKED = { ex_tm: 0, tm: 0, total_tm: 0 };

/** When refills with a time limit expire, by item id. */
export const refillEnds = (player: Player) => playerData<Record<number, number>>(player, 'refillEnds', () => ({}));

/** The item that currently tops up a currency, and the missing amount. */
function refillOf(player: Player, ruletype: number) {
  const [kind, prop_id] = REFILLS[ruletype] ?? REFILLS[1]!;
  const ends = refillEnds(player);
  const isCurrent = (itemId: number) => countOf(player, itemId) > 0 && (ends[itemId] ?? Infinity) > seconds();
  const item = itemList.rows.find(({ itemId, itemType }) => itemType === kind && isCurrent(itemId));
  const prop_num = (item?.effectParameter ?? 0) - countOf(player, prop_id);
  const count = item ? countOf(player, item.itemId) : 0;
  return { item, count, end_time: ends[item?.itemId ?? 0] ?? 0, missing: { prop_id, prop_num } };
}

/** Uses up one refill if the balance is low. The returned items still have to be given. */
export function useRefill(hall: HallServer, player: Player, ruletype: number): Prop[] {
  const { item, missing } = refillOf(player, ruletype);
  if (!item || missing.prop_num <= 0) return [];
  addItems(hall, player, [{ prop_id: item.itemId, prop_num: -1 }]);
  return [missing];
}

const freeDoublings = (player: Player) => playerData(player, 'freeDoublings', () => ({ ...LOCKED }));

export const handlers: Handlers = {
  getFreeDoublings: ({ player }) => ({ free_jiabei_info: freeDoublings(player) }),

  unlockFreeDoublings: ({ player }) => {
    const doublings = freeDoublings(player);
    if (!doublings.ex_tm)
      Object.assign(doublings, { ex_tm: seconds() + DAY, tm: FREE_DOUBLINGS, total_tm: FREE_DOUBLINGS });
    return {};
  },

  useFreeDoubling: ({ player }) => {
    if (coinRoomStateOf(player).isDoubled) return {};
    const doublings = freeDoublings(player);
    if (doublings.tm <= 0 || doublings.ex_tm <= seconds()) return refuse(RoomError.NO_FREE_DOUBLINGS);
    doublings.tm--;
    coinRoomStateOf(player).isDoubled = true;
    return {};
  },

  // Unlimited doublings aren't available here.
  getUnlimitedDoublings: () => ({ free_jiabei_info: LOCKED }),

  // Tops up the balance. With `type` 1, only returns how many times that is still possible.
  refillBalance: ({ hall, player, fields: { ruletype, type } }) => {
    const reward = type === 1 ? [] : useRefill(hall, player, ruletype);
    addItems(hall, player, reward);
    const { end_time, count } = refillOf(player, ruletype);
    return { type, end_time, count, reward };
  },
};
