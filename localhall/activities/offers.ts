import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import type { CoinOffer } from '../../src/hall/activities/gifts/cheap/uiActCheapbean.ts';
import type { FirstTopUps } from '../../src/services/shop/bestTopUp.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { isFirstTopUp } from '../handlers/orders.ts';
import { bonusFor, goodsOf } from '../handlers/shop.ts';
import { COINS } from '../items.ts';
import { type Player, seconds } from '../Players.ts';
import { firstTopUps } from '../tables/firstTopUps.ts';

const { ActTypeCheapbean, ActTypeShopGift } = ActiveType;
/** How long an offer to buy something lasts before the next one replaces it, in seconds. */
const OFFER_TIME = 2 * 3600;
/** Goods id of the cheap coins, which cost diamonds. */
const CHEAP_COINS = 78001;

/** Whether the player has enough diamonds for the cheap coins. */
export const canPayCheapCoins = (player: Player) => player.user.holy_bean >= goodsOf(CHEAP_COINS)!.goods_price;

// biome-ignore format: a table
export const activities: LocalActivity[] = [
  { act_id: 1004, act_type: ActTypeCheapbean, act_name: '特惠金币', scenes: ['HALL', 'TOO_POOR_FOR_ROOM', 'OUT_OF_COINS', 'MISSING_COINS'], offeredItem: { prop_id: COINS, most: 80_000 } },
  { act_id: 1005, act_type: ActTypeShopGift, act_name: '首次充值赠礼', scenes: ['DIAMOND_SHOP'] },
];

export const kinds: ActivityKinds = {
  [ActTypeCheapbean]: {
    data: (player): CoinOffer => ({
      goods_id: CHEAP_COINS,
      expire_at: (Math.floor(seconds() / OFFER_TIME) + 1) * OFFER_TIME,
      vip_add: bonusFor(player, goodsOf(CHEAP_COINS)!),
    }),
  },
  [ActTypeShopGift]: {
    data: (player): FirstTopUps => ({
      first_diamonds: Object.entries(firstTopUps).map(([id, props]) => {
        const { prop_id: give_id, prop_num: give_num } = props![0]!;
        return { shopid: Number(id), state: Number(isFirstTopUp(player, Number(id))), give_id, give_num };
      }),
    }),
  },
};
