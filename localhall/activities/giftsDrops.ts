/*
 * Sells gift packs: one whose goods depend on whether the player has entered a streamer's code,
 * and airdrops whose data carries midnight as the end time. A valid code sent through `act` sets a
 * flag stored for the player. `goodsIdFor` reads that flag, and both the data for the client and
 * the purchase check follow its choice. Whether an offer is used up is decided by `isSoldOut`, not
 * by state kept here.
 */
import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ActMainTagType } from '../../src/core/constants/activityKinds.ts';
import { ActivityAction } from '../../src/core/wire/hall/activities.ts';
import type { StageOffers } from '../../src/hall/activities/gifts/comeback/uiActStagecomebackGift.ts';
import type { Airdrop } from '../../src/hall/activities/gifts/drops/uiActC10Airdrop.ts';
import type { AnchorGift } from '../../src/hall/activities/gifts/drops/uiActTofraGift.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { midnight } from '../days.ts';
import { refuse } from '../handler.ts';
import { bonusFor, goodsOf } from '../handlers/shop.ts';
import { type Player, playerData } from '../Players.ts';
import { isSoldOut, purchaseCountsOf } from '../sales/giftSales.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { VIEWER_CODES } from '../tables/fans.ts';
import { ShopError } from '../tables/shopErrors.ts';
import { vipBonusFields } from './giftsComeback.ts';

const { ActTypeTofraGift, ActTypeAirddropGift, ActTypeC10Airdrop } = ActiveType;
/**
 * Ids of the goods in the streamers' gift and in the airdrops. `CHEAPER` replaces `PLAIN` for players who have entered
 * a streamer's code.
 */
const PLAIN = 94001;
const CHEAPER = 94002;
const AIRDROP = 58001;
/** The goods in the airdrops for the make-ten game, by activity. */
const TEN_AIRDROPS: Record<number, number> = { 1927: 127001, 1928: 127002 };

export const activities: LocalActivity[] = [
  { act_id: 1858, act_type: ActTypeAirddropGift, act_name: '空投补给', scenes: ['ACTIVITY_CENTRE', 'HALL'] },
  {
    act_id: 1894,
    act_type: ActTypeTofraGift,
    act_name: '主播专属礼',
    scenes: ['ACTIVITY_CENTRE'],
    page: ActMainTagType.Act,
  },
  { act_id: 1927, act_type: ActTypeC10Airdrop, act_name: '凑十空投', scenes: ['ACTIVITY_CENTRE', 'MAKE_TEN_RIGHT'] },
  { act_id: 1928, act_type: ActTypeC10Airdrop, act_name: '体力空投', scenes: ['MISSING_STAMINA'] },
];

const codeOf = (player: Player) => playerData(player, 'anchorCode', () => ({ is_code: 0 }));
const goodsIdFor = (player: Player) => (codeOf(player).is_code ? CHEAPER : PLAIN);

export const kinds: ActivityKinds = {
  [ActTypeTofraGift]: {
    data: (player): AnchorGift => ({ goods_back: goodsIdFor(player), is_code: codeOf(player).is_code }),
    // The two packs count as one gift: once either is sold out, the gift is gone, so a code
    // entered after buying `PLAIN` doesn't bring a second pack.
    isGone: (player) => isSoldOut(player, PLAIN) || isSoldOut(player, CHEAPER),
    act: (_, player, { action_type, code }) => {
      if (action_type !== ActivityAction.GIFT_CODE) return refuse(ActivityError.NO_SUCH_ACTION);
      // Spaces around the code are ignored, but the rest must match exactly, including upper and
      // lower case. A request without a code is compared as an empty string.
      if (!VIEWER_CODES.includes(code?.trim() ?? '')) return refuse(ActivityError.WRONG_CODE);
      codeOf(player).is_code = 1;
      return {};
    },
    // Stops a player from buying the pack that isn't meant for them. Without a code, 94002 is
    // refused and 94001 is allowed; with a code it is the other way round. Goods outside this
    // gift, such as 58001, pass with `undefined`.
    purchaseError: (player, { goods_id }) =>
      [PLAIN, CHEAPER].includes(goods_id) && goods_id !== goodsIdFor(player) ? ShopError.SOLD_OUT : undefined,
  },
  [ActTypeAirddropGift]: {
    data: (player): StageOffers => {
      const vipBonus = vipBonusFields(player, bonusFor(player, goodsOf(AIRDROP)!));
      return { goods_list: [{ ...purchaseCountsOf(player, AIRDROP), exp_time: midnight(), ...vipBonus }] };
    },
    isGone: (player) => isSoldOut(player, AIRDROP),
  },
  [ActTypeC10Airdrop]: {
    data: (_, { act_id }): Airdrop => ({ shop_id: TEN_AIRDROPS[act_id]!, gift_bag_end_time: midnight() }),
    // Both make-ten airdrops share this kind, so the activity id picks the goods: selling out
    // 127001 ends 1927 but leaves 1928 open.
    isOver: (player, { act_id }) => isSoldOut(player, TEN_AIRDROPS[act_id]!),
  },
};
