import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import type { LimitlessData, Refill } from '../../src/hall/activities/gifts/refills/limitless.ts';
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

/**
 * Goods that consist of refills: items that top up a player's coins or crystals when the balance is low. `ROOM_GOODS`
 * are offered in coin rooms of one level, `GENERAL_GOODS` everywhere.
 */
const ROOM_GOODS = [
  { level: 1, shop_id: 116001 },
  { level: 2, shop_id: 116002 },
];
const GENERAL_GOODS = [142001, 142002, 142003];

/** Returns the refills that a player gets with these goods: how many, for how long, and what they top up to. */
function refillsIn(goodsId: number) {
  const refillId = goodsOf(goodsId)!.goods_reward;
  const item = itemList.rows.find(({ itemId }) => itemId === refillId)!;
  const { timeValue: count = 0, duringTime: duration = 0, effectParameter: targetBalance = 0 } = item;
  return { refillId, count, duration, targetBalance };
}

/** Returns how many refills from these goods the player has left, and when they expire. Both are 0 if none are left. */
function refillsLeft(player: Player, goodsId: number) {
  const { refillId } = refillsIn(goodsId);
  const count = countOf(player, refillId);
  return { count, endTime: count > 0 ? expiryOf(player, refillId) : 0 };
}

/** Refuses refills while the player has some left from the same goods. */
function purchaseError(player: Player, { goods_id }: Goods): number | undefined {
  const areRefills = GENERAL_GOODS.includes(goods_id) || ROOM_GOODS.some(({ shop_id }) => shop_id === goods_id);
  return areRefills && refillsLeft(player, goods_id).count > 0 ? ShopError.SOLD_OUT : undefined;
}

// ---- refills for coin rooms of one level

const goodsForLevel = (roomLevel: number) => ROOM_GOODS.find(({ level }) => level === roomLevel);

/** Whether a refill would give players enough coins to stay in the room. */
function helpsInRoom(room: number): boolean {
  const { roomlve, mincoins } = coinRoomRow(room) ?? {};
  const goods = goodsForLevel(roomlve);
  return !!goods && refillsIn(goods.shop_id).targetBalance >= mincoins;
}

/** Tops up the player's coins if they are low and the player has a refill. Returns the added coins. */
function topUpCoins(hall: HallServer, player: Player): Prop[] {
  const addedCoins = useRefill(hall, player, 0);
  addItems(hall, player, addedCoins);
  return addedCoins;
}

/** Returns what the client shows about the refills for rooms of one level. */
function describeOffer({ level, shop_id }: (typeof ROOM_GOODS)[number]): Refill {
  const { count, duration, targetBalance } = refillsIn(shop_id);
  return {
    level,
    shop_id,
    trigger: [COINS],
    trigger_num: [targetBalance],
    prop: [{ prop_id: COINS, prop_num: targetBalance }],
    time: duration,
    supply_num: count,
    free_double_num: 0,
  };
}

/** Returns when the player bought the refills that they still have, and how many of them were used. */
function findPurchases(player: Player): LimitlessData['enjoy_data'] {
  const ownedGoods = ROOM_GOODS.filter(({ shop_id }) => refillsLeft(player, shop_id).count > 0);
  return ownedGoods.map(({ shop_id }) => {
    const bought = refillsIn(shop_id);
    const left = refillsLeft(player, shop_id);
    return { shop_id, buy_time: left.endTime - bought.duration, use_count: bought.count - left.count };
  });
}

export const activities: LocalActivity[] = [
  {
    act_id: 1916,
    act_type: ActTypeLimitlessGift,
    act_name: '无限补给',
    scenes: ['ACTIVITY_CENTRE', 'COIN_LOBBY', 'ROOM_CHANGE'],
    offeredItem: { prop_id: COINS },
    isForRoom: helpsInRoom,
  },
  { act_id: 1942, act_type: ActTypeInfinitePlay, act_name: '无限畅玩', scenes: ['ACTIVITY_CENTRE', 'HALL'] },
];

export const kinds: ActivityKinds = {
  [ActTypeLimitlessGift]: {
    data: (player, _, { hall, fields: { room_lv } }): LimitlessData => {
      // Comes first, because it uses up one of the refills that `findPurchases` counts.
      const addedCoins = goodsForLevel(Number(room_lv)) ? topUpCoins(hall, player) : [];
      return { enjoy_arr: ROOM_GOODS.map(describeOffer), enjoy_data: findPurchases(player), add_prop: addedCoins };
    },
    purchaseError,
  },
  [ActTypeInfinitePlay]: {
    data: (player): InfiniteData => {
      const ownRefills = GENERAL_GOODS.map((goodsId) => refillsLeft(player, goodsId));
      return {
        goods_id: GENERAL_GOODS,
        end_time: ownRefills.map(({ endTime }) => endTime || -1),
        count: ownRefills.map(({ count }) => count),
      };
    },
    purchaseError,
  },
};
