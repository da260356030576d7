import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { today } from '../days.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems } from '../handlers/bagItems.ts';
import { COINS, DIAMONDS, DOUBLE_CARD } from '../items.ts';
import { type Player, playerData } from '../Players.ts';
import { isSoldOut } from '../sales/giftSales.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeFirstPay, ActTypeFirstPayGift } = ActiveType;
/** Goods ids. A button next to the hall's games sells NEWCOMER until it is bought, then LABELLED. */
const [NEWCOMER, SPECIAL] = [30001, 50001];
export const LABELLED_GOODS = 30002;

const REWARDS = {
  1: [{ id: COINS, num: 20000, day_title: '当日可领' }],
  2: [{ id: DOUBLE_CARD, num: 3, day_title: '次日可领' }],
  3: [
    { id: DIAMONDS, num: 30, day_title: '第三日可领' },
    { id: COINS, num: 30000 },
  ],
};
type Day = keyof typeof REWARDS;
const DAYS = [1, 2, 3] as const;

interface GiftState {
  /** The number of days claimed, and the date of the last claim. */
  taken: number;
  last: number;
  isOpen: boolean;
}
const giftOf = (player: Player) =>
  playerData<GiftState>(player, 'firstPayGift', () => ({ taken: 0, last: 0, isOpen: false }));

/** State of a day's reward: 0 not available, 1 claimable, 2 claimed. Players can claim one reward per day, in order. */
function stateOf(player: Player, day: Day): number {
  const { taken, last, isOpen } = giftOf(player);
  if (day <= taken) return 2;
  return Number(isOpen && day === taken + 1 && last !== today());
}
const isClaimable = (player: Player) => DAYS.some((day) => stateOf(player, day) === 1);

export const activities: LocalActivity[] = [
  { act_id: 1003, act_type: ActTypeFirstPayGift, act_name: '首充礼包', scenes: [5, 92] },
  { act_id: 1830, act_type: ActTypeFirstPay, act_name: '首充礼包', scenes: [999, 34] },
  {
    act_id: 2830,
    act_type: ActTypeFirstPay,
    act_name: '首充豪礼',
    scenes: [999, 34],
    isDue: (player) => isSoldOut(player, NEWCOMER),
  },
];

export const kinds: ActivityKinds = {
  [ActTypeFirstPay]: {
    data: (_, { act_id }) =>
      act_id === 1830
        ? { shop_id: NEWCOMER, url: 'animation' }
        : {
            shop_id: LABELLED_GOODS,
            url: '',
            label: [
              { label_num: 1, label_text: '永久' },
              { label_num: 3, label_text: '超值' },
            ],
          },
    isGone: (player, { act_id }) => isSoldOut(player, act_id === 1830 ? NEWCOMER : LABELLED_GOODS),
  },
  [ActTypeFirstPayGift]: {
    data: (player) => ({
      activity_title: '首充三日礼',
      special: SPECIAL,
      take_special: giftOf(player).isOpen ? 2 : 0,
      join_method: 2,
      share: 0,
      see_sd: 0,
      activate: Number(giftOf(player).isOpen),
      take_day: Object.fromEntries(DAYS.map((day) => [day, stateOf(player, day)])),
      reward: REWARDS,
    }),
    claimable: (player) => Number(isClaimable(player)),
    isOver: (player) => giftOf(player).isOpen && !isClaimable(player),
    isGone: (player) => giftOf(player).taken === DAYS.length,
    claim: (hall, player, { day_index = 0 }) => {
      const day = day_index as Day;
      if (!DAYS.includes(day) || stateOf(player, day) !== 1) return refuse(ActivityError.NOTHING_TO_CLAIM);
      Object.assign(giftOf(player), { taken: day, last: today() });
      addAndShowItems(
        hall,
        player,
        REWARDS[day].map(({ id: prop_id, num: prop_num }) => ({ prop_id, prop_num })),
      );
      return {};
    },
    sold: (_, player, { goods_id }) => {
      if (goods_id === SPECIAL) giftOf(player).isOpen = true;
    },
  },
};
