/*
 * Offers two gifts: a pack that is gone once sold out, and a week card that can be bought again
 * after seven days. The card's only state here is its last purchase time, which `sold` writes and
 * both `data` and `purchaseError` read.
 */
import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import type { SinglePack } from '../../src/hall/activities/gifts/base/GiftForm.ts';
import type { WeekCardData } from '../../src/hall/activities/gifts/ten/weekCard.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { DAY } from '../days.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { isSoldOut } from '../sales/giftSales.ts';
import { ShopError } from '../tables/shopErrors.ts';

const { ActTypeC10NewGift, ActTypeC10WeekCard } = ActiveType;
const NEW_GIFT = 125001;
/** The id of the week card's goods, and also that of the row in `rewardConfig` with their contents. */
const WEEK_CARD = 121001;

export const activities: LocalActivity[] = [
  {
    act_id: 1921,
    act_type: ActTypeC10WeekCard,
    act_name: '凑十周卡',
    scenes: ['ACTIVITY_CENTRE', 'MAKE_TEN_RIGHT', 'MAKE_TEN_TASKS'],
  },
  { act_id: 1925, act_type: ActTypeC10NewGift, act_name: '凑十新手礼', scenes: ['ACTIVITY_CENTRE', 'MAKE_TEN_RIGHT'] },
];

const weekCardOf = (player: Player) => playerData(player, 'tenCard', () => ({ create_time: 0 }));

export const kinds: ActivityKinds = {
  [ActTypeC10NewGift]: {
    data: (): SinglePack => ({ shop_id: NEW_GIFT }),
    isGone: (player) => isSoldOut(player, NEW_GIFT),
  },
  [ActTypeC10WeekCard]: {
    data: (player): WeekCardData => ({ shop_id: WEEK_CARD, create_time: weekCardOf(player).create_time }),
    purchaseError: (player, { goods_id }) => {
      // In seconds. A card bought at second 1,000 blocks another purchase until second 1,000 + 7 *
      // DAY, when the strict comparison lets it through.
      const isRunning = weekCardOf(player).create_time + 7 * DAY > seconds();
      return goods_id === WEEK_CARD && isRunning ? ShopError.SOLD_OUT : undefined;
    },
    sold: (_, player, { goods_id }) => {
      // Overwrites the start instead of extending it, so no days are lost only because
      // `purchaseError` refuses a running card.
      if (goods_id === WEEK_CARD) weekCardOf(player).create_time = seconds();
    },
  },
};
