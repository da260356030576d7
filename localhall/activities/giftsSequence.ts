import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ActMainTagType } from '../../src/core/constants/activityKinds.ts';
import { ShopCurrency } from '../../src/core/constants/shopGoods.ts';
import type { SequencePack, SequencePacks } from '../../src/hall/activities/gifts/sequence/standings.ts';
import type { SequenceData } from '../../src/hall/activities/gifts/sequence/uiActSequenceBuy.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { today } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems } from '../handlers/bagItems.ts';
import { contentOf, goodsOf, recordSale } from '../handlers/shop.ts';
import { type Player, playerData } from '../Players.ts';
import { isSoldOut, purchaseCountsOf } from '../sales/giftSales.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeSequenceBuy, ActTypeSequenceGift } = ActiveType;

const DAILY_GOODS = [51001, 51002, 51003, 51004, 51005, 51006, 51007];
const STEP_GOODS = [93001, 93002, 93003];

const page = ActMainTagType.Act;
export const activities: LocalActivity[] = [
  { act_id: 1851, act_type: ActTypeSequenceBuy, act_name: '七日连购', scenes: ['ACTIVITY_CENTRE'], page },
  { act_id: 1893, act_type: ActTypeSequenceGift, act_name: '步步高升', scenes: ['ACTIVITY_CENTRE'], page },
];

/**
 * The purchase chain offers different goods each day. `bought` is the number of the last day whose goods the player has
 * bought, and `date` is when they did.
 */
const chainOf = (player: Player) => playerData(player, 'sequenceBuy', () => ({ bought: 0, date: 0 }));

/**
 * The current day of the purchase chain, and how many purchases are left today. The chain restarts after a day without
 * a purchase and after its last day.
 */
function chainDayOf(player: Player): Required<Omit<SequenceData, 'goods_list'>> {
  const { bought, date } = chainOf(player);
  if (date === today()) return { day_index: bought, left_num: 0 };
  const isContinued = date === today() - 1 && bought < DAILY_GOODS.length;
  return { day_index: isContinued ? bought + 1 : 1, left_num: 1 };
}

const isStepOpen = (player: Player, index: number) =>
  !index || purchaseCountsOf(player, STEP_GOODS[index - 1]!).current_buy_count > 0;

/** The currency of the goods that can be claimed after watching an advertisement (2) or sharing (3). */
const CLAIM_CURRENCIES: Record<number, number> = { 2: ShopCurrency.ad, 3: ShopCurrency.share };

/** Gives the goods if they can be earned with this kind of claim, and refuses otherwise. */
function claimGoods(hall: HallServer, player: Player, goodsId: number | undefined, buyType = 0) {
  const goods = goodsOf(goodsId);
  if (!goods || goods.currency !== CLAIM_CURRENCIES[buyType]) return refuse(ActivityError.NOTHING_TO_CLAIM);
  recordSale(player, goods);
  addAndShowItems(hall, player, contentOf(goods));
  hall.emitPlayerEvent('sold', player, goods, 1);
  return {};
}

export const kinds: ActivityKinds = {
  [ActTypeSequenceBuy]: {
    data: (player): SequenceData => ({ goods_list: DAILY_GOODS, ...chainDayOf(player) }),
    purchaseError: (player, { goods_id }) => {
      const { day_index, left_num } = chainDayOf(player);
      const isDue = DAILY_GOODS[day_index - 1] === goods_id && left_num > 0;
      return DAILY_GOODS.includes(goods_id) && !isDue ? ActivityError.NOT_YET : undefined;
    },
    sold: (_, player, { goods_id }) => {
      if (DAILY_GOODS.includes(goods_id))
        Object.assign(chainOf(player), { bought: DAILY_GOODS.indexOf(goods_id) + 1, date: today() });
    },
    claim: (hall, player, { buy_types }) => {
      const { day_index, left_num } = chainDayOf(player);
      return claimGoods(hall, player, left_num ? DAILY_GOODS[day_index - 1] : undefined, buy_types);
    },
  },
  [ActTypeSequenceGift]: {
    data: (player): SequencePacks => ({
      goods_list: STEP_GOODS.map((goods_id, index): SequencePack => {
        const { total_buy_count: buy_limit, current_buy_count: buy_time } = purchaseCountsOf(player, goods_id);
        return { goods_id, buy_limit, buy_time, can_buy: Number(isStepOpen(player, index)) };
      }),
    }),
    purchaseError: (player, { goods_id }) => {
      const index = STEP_GOODS.indexOf(goods_id);
      return index > 0 && !isStepOpen(player, index) ? ActivityError.NOT_YET : undefined;
    },
    claim: (hall, player, { buy_types = 0 }) => {
      const isAvailable = (goodsId: number, index: number) =>
        goodsOf(goodsId)?.currency === CLAIM_CURRENCIES[buy_types] &&
        isStepOpen(player, index) &&
        !isSoldOut(player, goodsId);
      return claimGoods(hall, player, STEP_GOODS.find(isAvailable), buy_types);
    },
  },
};
