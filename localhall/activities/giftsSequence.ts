import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ActMainTagType } from '../../src/core/constants/activityKinds.ts';
import { ShopCurrency } from '../../src/core/constants/shopGoods.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { today } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems } from '../handlers/bagItems.ts';
import { contentOf, goodsOf, noteSale } from '../handlers/shop.ts';
import { type Player, playerData } from '../Players.ts';
import { countsOf, isSoldOut } from '../sales/giftSales.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeSequenceBuy, ActTypeSequenceGift } = ActiveType;

const DAYS = [51001, 51002, 51003, 51004, 51005, 51006, 51007];
const STEPS = [93001, 93002, 93003];

const page = ActMainTagType.Act;
export const activities: LocalActivity[] = [
  { act_id: 1851, act_type: ActTypeSequenceBuy, act_name: '七日连购', scenes: [999], page },
  { act_id: 1893, act_type: ActTypeSequenceGift, act_name: '步步高升', scenes: [999], page },
];

/** The day of the purchase chain that the player bought last, and the date of that purchase. */
const chainOf = (player: Player) => playerData(player, 'sequenceBuy', () => ({ bought: 0, date: 0 }));

/**
 * The current day of the purchase chain, and how many purchases are left today. The chain restarts after a day without
 * a purchase and after its last day.
 */
function dayOf(player: Player): { day_index: number; left_num: number } {
  const { bought, date } = chainOf(player);
  if (date === today()) return { day_index: bought, left_num: 0 };
  const isContinued = date === today() - 1 && bought < DAYS.length;
  return { day_index: isContinued ? bought + 1 : 1, left_num: 1 };
}

const isOpen = (player: Player, at: number) => !at || countsOf(player, STEPS[at - 1]!).current_buy_count > 0;

/** The currency of goods that are earned by watching an advertisement (2) or by sharing (3). */
const CURRENCIES: Record<number, number> = { 2: ShopCurrency.ad, 3: ShopCurrency.share };

/** Gives the goods if they can be earned with this kind of claim, and refuses otherwise. */
function grant(hall: HallServer, player: Player, goodsId: number | undefined, buyType = 0) {
  const goods = goodsOf(goodsId);
  if (!goods || goods.currency !== CURRENCIES[buyType]) return refuse(ActivityError.NOTHING_TO_CLAIM);
  noteSale(player, goods);
  addAndShowItems(hall, player, contentOf(goods));
  hall.emitPlayerEvent('sold', player, goods, 1);
  return {};
}

export const kinds: ActivityKinds = {
  [ActTypeSequenceBuy]: {
    data: (player) => ({ goods_list: DAYS, ...dayOf(player) }),
    refuses: (player, { goods_id }) => {
      const { day_index, left_num } = dayOf(player);
      const isDue = DAYS[day_index - 1] === goods_id && left_num > 0;
      return DAYS.includes(goods_id) && !isDue ? ActivityError.NOT_YET : undefined;
    },
    sold: (_, player, { goods_id }) => {
      if (DAYS.includes(goods_id))
        Object.assign(chainOf(player), { bought: DAYS.indexOf(goods_id) + 1, date: today() });
    },
    claim: (hall, player, { buy_types }) => {
      const { day_index, left_num } = dayOf(player);
      return grant(hall, player, left_num ? DAYS[day_index - 1] : undefined, buy_types);
    },
  },
  [ActTypeSequenceGift]: {
    data: (player) => ({
      goods_list: STEPS.map((goods_id, at) => {
        const { total_buy_count: buy_limit, current_buy_count: buy_time } = countsOf(player, goods_id);
        return { goods_id, buy_limit, buy_time, can_buy: Number(isOpen(player, at)) };
      }),
    }),
    refuses: (player, { goods_id }) => {
      const at = STEPS.indexOf(goods_id);
      return at > 0 && !isOpen(player, at) ? ActivityError.NOT_YET : undefined;
    },
    claim: (hall, player, { buy_types = 0 }) => {
      const isAvailable = (goodsId: number, at: number) =>
        goodsOf(goodsId)?.currency === CURRENCIES[buy_types] && isOpen(player, at) && !isSoldOut(player, goodsId);
      return grant(hall, player, STEPS.find(isAvailable), buy_types);
    },
  },
};
