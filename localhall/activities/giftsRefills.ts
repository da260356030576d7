import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import type { LimitlessData } from '../../src/hall/activities/gifts/refills/limitless.ts';
import type { InfiniteData } from '../../src/hall/activities/gifts/refills/uiActInfinitePlay.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { coinRoomRow } from '../coinRoomRow.ts';
import type { HallServer } from '../HallServer.ts';
import { addItems, countOf, expiryOf, type Prop } from '../handlers/bagItems.ts';
import { useRefill } from '../handlers/doubleCards.ts';
import { goodsOf } from '../handlers/shop.ts';
import { COINS } from '../items.ts';
import type { Player } from '../Players.ts';
import { itemList } from '../tables/itemList.ts';
import { ShopError } from '../tables/shopErrors.ts';
import type { Goods } from '../tables/shopGoods.ts';

const { ActTypeLimitlessGift, ActTypeInfinitePlay } = ActiveType;

/** Refills are items that top up a player's coins when they get low. These are the goods with refills, by room level. */
const REFILLS = [
  { level: 1, shop_id: 116001 },
  { level: 2, shop_id: 116002 },
];
const PLAY_CARDS = [142001, 142002, 142003];

const itemOf = (goodsId: number) => {
  const { goods_reward } = goodsOf(goodsId)!;
  return itemList.rows.find(({ itemId }) => itemId === goods_reward)!;
};

/** When the player's refills from these goods expire, in seconds; 0 if none of them are still valid. */
function refillEndTime(player: Player, goodsId: number): number {
  const { itemId } = itemOf(goodsId);
  return countOf(player, itemId) > 0 ? expiryOf(player, itemId) : 0;
}

/** Returns a check that refuses each of these goods while the player still has valid refills from it. */
const refuseWhileValid =
  (goodsIds: readonly number[]) =>
  (player: Player, { goods_id }: Goods) =>
    goodsIds.includes(goods_id) && refillEndTime(player, goods_id) ? ShopError.SOLD_OUT : undefined;

const refillOfLevel = (roomLevel: number) => REFILLS.find(({ level }) => level === roomLevel);

/** The number of coins that a refill from these goods tops up the balance to. */
const targetBalanceOf = (goodsId: number) => itemOf(goodsId).effectParameter ?? 0;

/** Whether a refill gives players enough coins to stay in the room. */
function helpsInRoom(room: number): boolean {
  const { roomlve, mincoins } = coinRoomRow(room) ?? {};
  const refill = refillOfLevel(roomlve);
  return !!refill && targetBalanceOf(refill.shop_id) >= mincoins;
}

/** Uses a refill if there are any for rooms of this level and the player's coins are low. Returns the added coins. */
function refillIfLow(hall: HallServer, player: Player, roomLevel: number): Prop[] {
  const props = refillOfLevel(roomLevel) ? useRefill(hall, player, 0) : [];
  addItems(hall, player, props);
  return props;
}

const refillGoods = REFILLS.map(({ shop_id }) => shop_id);

/** Returns what the client shows about the coin refills for players in rooms of one level. */
function refillOffer({ level, shop_id }: (typeof REFILLS)[number]) {
  const { duringTime: time = 0, timeValue: supply_num = 0 } = itemOf(shop_id);
  const targetBalance = targetBalanceOf(shop_id);
  return {
    level,
    shop_id,
    trigger: [COINS],
    trigger_num: [targetBalance],
    prop: [{ prop_id: COINS, prop_num: targetBalance }],
    time,
    supply_num,
    free_double_num: 0,
  };
}

/**
 * Returns when the player bought these coin refills, and how many of them were used. Call it only for refills that are
 * still valid.
 */
function refillPurchase(player: Player, shop_id: number) {
  const { itemId, duringTime = 0, timeValue: boughtCount = 0 } = itemOf(shop_id);
  const buy_time = refillEndTime(player, shop_id) - duringTime;
  return { shop_id, buy_time, use_count: boughtCount - countOf(player, itemId) };
}

export const activities: LocalActivity[] = [
  {
    act_id: 1916,
    act_type: ActTypeLimitlessGift,
    act_name: '无限补给',
    scenes: ['ACTIVITY_CENTRE', 'ROOM_CHANGE'],
    offeredItem: { prop_id: COINS },
    isForRoom: helpsInRoom,
  },
  { act_id: 1942, act_type: ActTypeInfinitePlay, act_name: '无限畅玩', scenes: ['ACTIVITY_CENTRE', 'HALL'] },
];

export const kinds: ActivityKinds = {
  [ActTypeLimitlessGift]: {
    data: (player, _, { hall, fields: { room_lv } }): LimitlessData => {
      // Comes first, because `enjoy_data` also counts the refill that is used here.
      const add_prop = refillIfLow(hall, player, Number(room_lv));
      const ownedGoods = refillGoods.filter((goodsId) => refillEndTime(player, goodsId) > 0);
      return {
        enjoy_arr: REFILLS.map(refillOffer),
        enjoy_data: ownedGoods.map((goodsId) => refillPurchase(player, goodsId)),
        add_prop,
      };
    },
    purchaseError: refuseWhileValid(refillGoods),
  },
  [ActTypeInfinitePlay]: {
    data: (player): InfiniteData => ({
      goods_id: PLAY_CARDS,
      end_time: PLAY_CARDS.map((id) => refillEndTime(player, id) || -1),
      count: PLAY_CARDS.map((id) => countOf(player, itemOf(id).itemId)),
    }),
    purchaseError: refuseWhileValid(PLAY_CARDS),
  },
};
