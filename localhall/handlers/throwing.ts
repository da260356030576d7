import { Hall } from '../../src/core/wire/hallMessages.ts';
import { deskOf } from '../Desk.ts';
import { TOO_POOR } from '../errorIds.ts';
import { type Call, type Handlers, refuse } from '../handler.ts';
import { DIAMONDS } from '../items.ts';
import { THROWN } from '../tables/itemDress.throwing.ts';
import { itemDress } from '../tables/itemDress.ts';
import { RoomError } from '../tables/roomErrors.ts';
import { shopGoods } from '../tables/shopGoods.ts';
import { takeItems } from './bagItems.ts';

/** The first and the last of the shop's goods that can be thrown. */
const [FIRST_GOODS, LAST_GOODS] = [170, 186];

const dressOf = (goods: number) =>
  itemDress.rows.find(({ id }) => id === THROWN + goods) as { charm?: number } | undefined;

const throwableGoods = () => shopGoods.rows.filter(({ goods_id }) => goods_id >= FIRST_GOODS && goods_id <= LAST_GOODS);

/** Throws an item at another player; everybody at the desk sees it. */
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

  const target = hall.players.find(target_user_id);
  const charm = dressOf(goods_id)?.charm ?? 0;

  if (target) target.user.charm = Number(target.user.charm ?? 0) + charm;
  desk.broadcast(Hall.itemThrownAtDesk, { sender_id: player.user_id, target_user_id, goods_id });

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
