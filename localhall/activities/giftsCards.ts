import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ActMainTagType } from '../../src/core/constants/activityKinds.ts';
import type { RoomCardsData } from '../../src/hall/activities/gifts/cards/uiActDoubleCardPack.ts';
import type { Trials } from '../../src/hall/activities/gifts/cards/uiActDressExperience.ts';
import type { MonthCardData } from '../../src/hall/activities/gifts/cards/uiActMonthCard.ts';
import type { SuperCard } from '../../src/hall/activities/gifts/cards/uiActSuperMonthCard.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { coinRoomRow } from '../coinRoomRow.ts';
import { DAY, today } from '../days.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems } from '../handlers/bagItems.ts';
import { COINS, DIAMONDS, DOUBLE_CARD, DOUBLING_WEEK_CARD } from '../items.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { isSoldOut } from '../sales/giftSales.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { ShopError } from '../tables/shopErrors.ts';

const { ActTypeMonthCard, ActTypeSuperMonthCard, ActTypeDressExperience } = ActiveType;
/** Ids of goods: the weekly, monthly and super cards, and a pack of skins that players can try for a limited time. */
const WEEK_CARD = 84001;
const MONTH_CARD = 84002;
const SUPER_CARD = 141001;
const TRIAL = 100001;
/** The activity that sells packs of double cards, which double what a player wins in a hand. */
const ROOM_CARDS = 2884;
/** Goods ids of the packs of double cards. The first one isn't sold in higher rooms. */
const PACKS = [84011, 84012, 84013];
/** The goods with the card that doubles every hand for a week. */
const DOUBLING_WEEK = 84014;

/** How many days a card or a pack is valid, by goods id. */
const VALID_DAYS: Record<number, number> = {
  [WEEK_CARD]: 7,
  [MONTH_CARD]: 30,
  84011: 1,
  84012: 7,
  84013: 30,
  [DOUBLING_WEEK]: 7,
  [SUPER_CARD]: 30,
};
const DAILY_REWARD = [{ prop_id: COINS, prop_num: 20_000 }];
/** The diamonds that players get in addition to the skins that they can try for a limited time. */
const TRIAL_GIFT = { prop_id: DIAMONDS, prop_num: 60 };

/** When the player's purchases in `VALID_DAYS` expire, in seconds, by goods id. */
const cardsOf = (player: Player) => playerData<Record<number, number>>(player, 'giftCards', () => ({}));
const cardEndTime = (player: Player, goodsId: number) => {
  const end = cardsOf(player)[goodsId] ?? 0;
  return end > seconds() ? end : 0;
};
/** The day on which the player last claimed the reward of the super card. */
const lastClaimOf = (player: Player) => playerData(player, 'superCard', () => ({ day: 0 }));
/** The `type` of a card, by how long it is valid. */
const CardType = { WEEKLY: 1, MONTHLY: 2 } as const;
const cardFields = (player: Player, shop_id: number, type: number = CardType.WEEKLY) => {
  const expire_time = cardEndTime(player, shop_id);
  return { shop_id, type, buy: Number(expire_time > 0), expire_time };
};
const isRewardDue = (player: Player) => cardEndTime(player, SUPER_CARD) > 0 && lastClaimOf(player).day !== today();

export const activities: LocalActivity[] = [
  { act_id: 1884, act_type: ActTypeMonthCard, act_name: '畅享月卡', scenes: ['ACTIVITY_CENTRE', 'HALL'] },
  {
    act_id: ROOM_CARDS,
    act_type: ActTypeMonthCard,
    act_name: '加倍卡专场',
    scenes: ['ACTIVITY_CENTRE', 'MISSING_CARDS'],
    offeredItem: { prop_id: DOUBLE_CARD },
    // Packs of double cards are only offered in higher rooms. In lower ones, players who have too few double cards can
    // buy just the number they need.
    isForRoom: (room) => coinRoomRow(room)?.roomlve >= 3,
  },
  { act_id: 1941, act_type: ActTypeSuperMonthCard, act_name: '超级月卡', scenes: ['HALL'] },
  {
    act_id: 1900,
    act_type: ActTypeDressExperience,
    act_name: '装扮体验',
    scenes: ['ACTIVITY_CENTRE'],
    page: ActMainTagType.Act,
  },
];

/** A card can't be bought again while it is still valid. */
const purchaseError = (player: Player, { goods_id }: { goods_id: number }) =>
  cardEndTime(player, goods_id) ? ShopError.SOLD_OUT : undefined;

export const kinds: ActivityKinds = {
  [ActTypeMonthCard]: {
    data: (player, { act_id }): MonthCardData | RoomCardsData => {
      if (act_id !== ROOM_CARDS) {
        // The activity's window shows the first two. The others are offered to players who lack cards to double a hand.
        const doublings = [
          cardFields(player, PACKS[0]!),
          { ...cardFields(player, DOUBLING_WEEK), item_id: DOUBLING_WEEK_CARD },
        ];
        return {
          double_cards: [
            cardFields(player, WEEK_CARD),
            cardFields(player, MONTH_CARD, CardType.MONTHLY),
            ...doublings.filter(({ buy }) => !buy),
          ],
        };
      }

      const cards = PACKS.map((id) => cardFields(player, id));
      return {
        double_cards: [
          { room_id: [1, 2], shop_id: cards },
          { room_id: [3, 4, 5], shop_id: cards.slice(1) },
        ],
      };
    },
    isGone: (player, { act_id }) => act_id === ROOM_CARDS && PACKS.slice(1).every((id) => cardEndTime(player, id)),
    purchaseError,
    sold: (_, player, { goods_id }) => {
      const days = VALID_DAYS[goods_id];
      if (days) cardsOf(player)[goods_id] = seconds() + days * DAY;
    },
  },
  [ActTypeSuperMonthCard]: {
    data: (player): SuperCard => {
      const { buy, expire_time } = cardFields(player, SUPER_CARD);
      const reward_conf = { shop_id: SUPER_CARD, prop: DAILY_REWARD };
      return { reward_conf, buy, expire_time, receive: Number(buy === 1 && !isRewardDue(player)) };
    },
    claimable: (player) => Number(isRewardDue(player)),
    claim: (hall, player) => {
      if (!isRewardDue(player)) return refuse(ActivityError.NOTHING_TO_CLAIM);
      lastClaimOf(player).day = today();
      addAndShowItems(hall, player, DAILY_REWARD);
      return {};
    },
  },
  [ActTypeDressExperience]: {
    data: (): Trials => ({
      first_diamonds: [{ shopid: TRIAL, give_id: TRIAL_GIFT.prop_id, give_num: TRIAL_GIFT.prop_num }],
    }),
    isGone: (player) => isSoldOut(player, TRIAL),
    sold: (hall, player, { goods_id }) => {
      if (goods_id === TRIAL) addAndShowItems(hall, player, [TRIAL_GIFT]);
    },
  },
};
