import { currencyOfType } from '../../src/core/config/currencies.ts';
import { DAY } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { itemList } from '../tables/itemList.ts';
import { RoomError } from '../tables/roomErrors.ts';
import { addItems, countOf, expiryOf, type Prop } from './bagItems.ts';
import { coinRoomStateOf } from './coinDesks.ts';

const FREE_DOUBLINGS = 3;
/** The `type` of `refillBalance` with which the client only requests how many refills are left. */
const ONLY_COUNT = 1;
/**
 * Free doublings of the player's winnings, before they are unlocked: when they expire, how many are left, and how many
 * there were.
 */
const LOCKED = { ex_tm: 0, tm: 0, total_tm: 0 };

type ItemRow = (typeof itemList.rows)[number];

/** The balance to which an item tops up its currency. */
const targetBalanceOf = ({ effectParameter }: ItemRow): number => effectParameter ?? 0;

/**
 * Returns the item that currently tops up the balance, if the player has one. If they have several, this is the one with
 * the highest target balance, because clients request a refill whenever the balance is below that.
 */
function refillItemOf(player: Player, ruletype: number): ItemRow | undefined {
  const { refillType } = currencyOfType(ruletype);
  const ownItems = itemList.rows.filter((item) => item.itemType === refillType && countOf(player, item.itemId) > 0);
  ownItems.sort((a, b) => targetBalanceOf(b) - targetBalanceOf(a));
  return ownItems[0];
}

/** Uses up one refill if the balance is low. The returned items still have to be given. */
export function useRefill(hall: HallServer, player: Player, ruletype: number): Prop[] {
  const item = refillItemOf(player, ruletype);
  if (!item) return [];

  const { item: currency } = currencyOfType(ruletype);
  const missingAmount = targetBalanceOf(item) - countOf(player, currency);
  if (missingAmount <= 0) return [];

  addItems(hall, player, [{ prop_id: item.itemId, prop_num: -1 }]);
  return [{ prop_id: currency, prop_num: missingAmount }];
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

  // Cards with which players could double every hand aren't available on this server.
  getUnlimitedDoublings: () => ({ free_jiabei_info: LOCKED }),

  // Tops up the balance, or only returns how many times that is still possible.
  refillBalance: ({ hall, player, fields: { ruletype, type } }) => {
    const reward = type === ONLY_COUNT ? [] : useRefill(hall, player, ruletype);
    addItems(hall, player, reward);

    const item = refillItemOf(player, ruletype);
    const end_time = item ? expiryOf(player, item.itemId) : 0;
    const count = item ? countOf(player, item.itemId) : 0;
    return { type, end_time, count, reward };
  },
};
