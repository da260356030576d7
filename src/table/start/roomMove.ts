import { currencyOfItem } from '../../core/config/currencies.ts';
import { D } from '../../core/config/D.ts';
import { ActiveType } from '../../core/constants/ActiveType.ts';
import { ShopCurrency } from '../../core/constants/shopGoods.ts';
import type { StageGoods, StageOffers } from '../../hall/activities/gifts/comeback/uiActStagecomebackGift.ts';
import { goodsAmountText } from '../../hall/activities/gifts/comeback/words.ts';
import { hub } from '../../hub.ts';
import {
  againCheckNextSessions,
  isAutoSelectable,
  isCanJoinByRoomId,
  RoomChange,
} from '../../services/rooms/roomChoice.ts';
import { balanceIn, currencyOf, currentRoom, roomRow, ruleRow } from '../../services/rooms/roomRows.ts';
import { readJsonText } from '../../services/shared/jsonText.ts';

/** Move to another coin room, or to the hall, that a player may or must make after a hand because of their balance. */
interface RoomMove {
  to: 'up' | 'down' | 'hall';
  room: number;
  /** Whether the player can't stay in the current room. */
  isDue: boolean;
}

const DIRECTIONS = {
  [RoomChange.HIGHER]: 'up',
  [RoomChange.LOWER]: 'down',
  [RoomChange.NONE_FITS]: 'hall',
} as const;

/** Returns the highest room above this one that the player can move to. */
function findHigherRoom(room: number): number | undefined {
  // The rooms are listed from the lowest to the highest.
  const rooms = ruleRow(roomRow(room)?.playId ?? 0)?.roomid ?? [];
  const roomsAbove = rooms.slice(rooms.indexOf(room) + 1);
  const highestRoom = roomsAbove.findLast(isAutoSelectable);
  return highestRoom && highestRoom > room ? highestRoom : undefined;
}

/** Returns the move that the player may or must make after a hand. Null if they can only stay in the current room. */
export function findRoomMove(): RoomMove | null {
  const room = currentRoom();

  // A player who can stay may move up, but doesn't have to.
  const higherRoom = findHigherRoom(room);
  const canStay = isCanJoinByRoomId(room);
  if (higherRoom && canStay) return { to: 'up', room: higherRoom, isDue: false };

  // The player must move if they can't stay.
  const [change, nextRoom] = againCheckNextSessions(room);
  if (change === RoomChange.SAME) return null;

  return { to: DIRECTIONS[change], room: nextRoom, isDue: true };
}

/** An offer that would allow the player to stay in the room. `openStayOffers` opens it. */
export interface StayOffer {
  /** Refills have a button of their own, without a text. */
  isRefill: boolean;
  /** Text that says what the player gets and for what price. Empty for refills and for unknown goods. */
  words: string;
}

/** Returns how much the player lacks for the current room, and in which currency. */
function findShortfall(): { level: number; missing: number; currency: number } {
  const room = currentRoom();
  const { mincoins: neededBalance = 0, roomlve: level = 0 } = roomRow(room) ?? {};
  return { level, missing: neededBalance - balanceIn(room), currency: currencyOf(room).item };
}

/** Opens the activities that top up a balance that is too low for the room. Resolves to false if none are running. */
export function openStayOffers(): Promise<boolean> {
  const { level, missing, currency } = findShortfall();
  return hub.activityManager.checkNextSessionsActList(level, missing, currency);
}

/** Looks for a running activity that tops up the player's balance, so that they can stay in the room. */
export async function findStayOffer(): Promise<StayOffer | null> {
  const { level, missing, currency } = findShortfall();
  const findActivity = (kind: number) =>
    hub.activityManager.checkNextSessionsActList_airddropGift(level, missing, currency, kind).catch(() => null);
  const [sale, refill] = await Promise.all([
    findActivity(ActiveType.ActTypeStagecomebackGift),
    findActivity(ActiveType.ActTypeLimitlessGift),
  ]);

  // If both activities are running, the one that sells goods comes first.
  const saleDetails = readJsonText<StageOffers>(sale?.act_data ?? '');
  const soldGoods = saleDetails?.goods_list?.[0];
  if (soldGoods) return { isRefill: false, words: offerText(soldGoods) };
  if (refill) return { isRefill: true, words: '' };
  return null;
}

function offerText(offer: StageGoods): string {
  const goods = D.shopGoods[offer.goods_id];
  if (!goods) return '';
  if (goods.currency !== ShopCurrency.diamond) return goods.goods_info ?? '';

  const unit = currencyOfItem(goods.goods_reward).name;
  return `${goods.goods_price}钻购买${goodsAmountText(goods, offer)}${unit}`;
}
