import { Hall } from '../../src/core/wire/hallMessages.ts';
import { replyLater } from '../botReplies.ts';
import { type Desk, deskOf } from '../Desk.ts';
import { TOO_POOR } from '../errorIds.ts';
import type { HallServer } from '../HallServer.ts';
import { type Call, type Handlers, refuse } from '../handler.ts';
import { DIAMONDS } from '../items.ts';
import { perHall } from '../perHall.ts';
import { THROWN } from '../tables/itemDress.throwing.ts';
import { itemDress } from '../tables/itemDress.ts';
import { RoomError } from '../tables/roomErrors.ts';
import { shopGoods } from '../tables/shopGoods.ts';
import { takeItems } from './bagItems.ts';
import { isBot } from './coinDesks.ts';

/** The first and the last of the shop's goods that can be thrown. */
const [FIRST_GOODS, LAST_GOODS] = [170, 186];

const dressOf = (goods: number) =>
  itemDress.rows.find(({ id }) => id === THROWN + goods) as { charm?: number } | undefined;

const throwableGoods = () => shopGoods.rows.filter(({ goods_id }) => goods_id >= FIRST_GOODS && goods_id <= LAST_GOODS);

/** The charm of bots at which something was thrown. Players have theirs in their profile. */
const charmOfBots = perHall(() => new Map<number, number>());
export const botCharm = (hall: HallServer, uid: number): number => charmOfBots(hall).get(uid) ?? 0;

/** Changes the charm of a player or bot, and returns the new one. */
function addCharm(hall: HallServer, uid: number, change: number): number {
  const user = hall.players.find(uid)?.user;
  const charm = Number(user ? (user.charm ?? 0) : botCharm(hall, uid)) + change;
  if (user) user.charm = charm;
  else charmOfBots(hall).set(uid, charm);
  return charm;
}

/** Shows everybody at the desk an item that flies from one player to another, and how it changes the target's charm. */
function showThrow(desk: Desk, sender_id: number, target_user_id: number, goods_id: number): void {
  const charm = addCharm(desk.hall, target_user_id, dressOf(goods_id)?.charm ?? 0);
  desk.broadcast(Hall.itemThrownAtDesk, { sender_id, target_user_id, goods_id });
  desk.broadcast(Hall.charmChanged, { target_user_id, charm });
}

/** Throws an item at another player. Bots throw the same item back. */
function throwAt({
  hall,
  player,
  fields,
}: Call<'throwItemAtDesk'> | Call<'throwItemInFriendRoom'> | Call<'throwItemInTournament'>): object {
  const { goods_id, target_user_id } = fields;
  const desk = deskOf(hall, player);
  const row = throwableGoods().find((goods) => goods.goods_id === goods_id);
  if (!desk?.players.includes(target_user_id) || !row) return refuse(RoomError.NO_SUCH_DESK);

  const prop_num = Number(row.goods_price);
  if (prop_num && !takeItems(hall, player, [{ prop_id: DIAMONDS, prop_num }])) return refuse(TOO_POOR);

  showThrow(desk, player.user_id, target_user_id, goods_id);
  if (isBot(target_user_id)) replyLater(desk, () => showThrow(desk, target_user_id, player.user_id, goods_id));

  return {};
}

export const handlers: Handlers = {
  getThrowableItems: () => ({
    data: throwableGoods().map(({ goods_id, goods_price }) => ({
      goods_id,
      dress_id: THROWN + goods_id,
      real_price: goods_price,
    })),
  }),
  throwItemAtDesk: throwAt,
  throwItemInFriendRoom: throwAt,
  throwItemInTournament: throwAt,
};
