import { ActiveType } from '../../core/constants/ActiveType.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { serverTime } from '../../core/tools/serverTime.ts';
import { formatDate } from '../../core/tools/times.ts';
import { SEASON_PASS } from './passNames.ts';

/** What the server tells of one activity, read from its `act_data`. */
type Data = any;
type Fields = () => Record<string, string>;

/** All that the client knows of a type of activity. A new type is a new row. */
export interface ActivityKind {
  /** Its entry button: the word on it, and a drawing of art/. */
  name: string;
  icon: string;
  /** Its window, or how that is chosen; nothing opens without a name. */
  window?: string | ((data: Data) => string | undefined);
  /** What the server must know to tell about it, and what the window must know of the situation. */
  detail?: Fields;
  parms?: Fields;
  /**
   * How it comes up by itself; without this it doesn't. Those of the centre are a page there. After a `last` one others
   * only follow when the server wants them to go on.
   */
  popup?: 'window' | 'centre' | 'last';
  /** The button only shows while there is something to claim. */
  needsClaim?: boolean;
  /** Other words on the button by the names of their nodes, and which of them stands there. */
  marks?: Record<string, string>;
  mark?: (data: Data) => string | undefined;
  /** End of an offer, in seconds; it begins anew when another one follows. */
  ends?: (data: Data) => number | undefined;
  /** The button counts down to it. */
  countsDown?: boolean;
  /** Hands to play before it can be opened, told on the button. */
  countsHands?: boolean;
}

const room: Fields = () => ({ room_id: String(globalData.goldSiteID) });
const game: Fields = () => ({ game_id: String(globalData.gameID) });
/** Today's red envelope of the player's own. */
export const ownEnvelope: Fields = () => envelopeOf(globalData.myUid, serverTime.now());
export const envelopeOf = (uid: number | string, time: number) => ({
  red_bag_owner_uid: String(uid),
  date: formatDate('yyyyMMdd', time),
});

const earliest = ({ goods_list = [] }: Data): number => {
  const ends = goods_list.map((goods: { exp_time?: number }) => goods.exp_time ?? 0).filter((end: number) => end > 0);
  return ends.length ? Math.min(...ends) : 0;
};

const popup = 'window';
const styled = { style1: '签到', style2: '签到', style3: '签到' };
const payBack = {
  icon: 'item-coin-some',
  popup,
  marks: { win: '赢局返利', lose: '输局返利' },
  mark: ({ result }: Data) => ({ 1: 'win', 2: 'lose' })[result as number],
  ends: ({ goods_time }: Data) => goods_time,
  countsDown: true,
} as const;
const comeBack = { name: '王者归来', icon: 'rank-7-king', popup } as const;

const A = ActiveType;

// biome-ignore format: a table
export const ACTIVITY_KINDS: Readonly<Record<number, ActivityKind | undefined>> = {
  // Signing in, tasks and news
  [A.ActTypePicture]: { name: '活动', icon: 'menu-events', popup: 'centre' },
  [A.ActTypeNotice]: { name: '公告', icon: 'menu-notice', popup: 'centre' },
  [A.ActTypeSign]: { name: '签到', icon: 'menu-signin', popup, window: 'uiActSignIn' },
  [A.ActTypeMonthSign]: { name: '月签到', icon: 'menu-signin', popup, window: 'uiActMonthSign' },
  [A.ActTypeSevenSignIn]: { name: '七日礼', icon: 'menu-signin', popup, window: 'UiActSevenSignIn' },
  [A.ActTypeSevenSignInGQ]: {
    name: '签到', icon: 'menu-signin', popup, marks: styled,
    mark: ({ uistyle = 1 }) => `style${uistyle}`,
    window: ({ uistyle = 1 }) => ({ 1: 'UiActSevenSignInGQ', 2: 'UiActSevenSignInYD', 3: 'UiActSevenSignInCJ', 4: 'uiactsevensigninUserBack' })[uistyle as number],
  },
  [A.ActTypeVipSignin]: { name: '贵族签到', icon: 'menu-vip', popup, window: 'uiActVipSignin' },
  [A.ActTypeTimeLogin]: { name: '限时登录', icon: 'menu-signin', popup, window: 'UiActTimeLogin' },
  [A.ActTypeTask]: {
    name: '福利任务', icon: 'menu-tasks', popup,
    window: ({ page_type = 3 }) => ({ 3: 'uiActEveryDayTask', 4: 'uiActEveryDayTask_UserBack' })[page_type as number],
  },
  [A.ActTypePullNew]: { name: '邀请', icon: 'menu-friends', popup, window: 'UiActPullNew' },
  [A.ActTypeHolidayCollection]: {
    name: '节日活动', icon: 'menu-events', popup,
    marks: { icon_liuyiwabao: '花灯节', icon_userback: '回归礼' },
    mark: ({ uistyle = 1 }) => ({ 1: 'icon_liuyiwabao', 2: 'icon_userback' })[uistyle as number],
    window: ({ uistyle = 1 }) => ({ 1: 'uiActHolidayCollection', 2: 'uiActRegressionUser' })[uistyle as number],
  },
  [A.ActTypeLiveReward]: { name: '直播奖励', icon: 'menu-events', popup: 'centre' },
  [A.ActTypeSnipeZB]: { name: '主播狙击', icon: 'menu-events', popup, window: 'uiActSnipeZB' },

  // Gift packs
  [A.ActTypeFirstPay]: { name: '首充', icon: 'item-gift', popup, needsClaim: true, window: ({ label }) => (label ? 'uiActFirstPay' : 'uiActFirstPayNew') },
  [A.ActTypeFirstPayGift]: { name: '首充礼', icon: 'item-gift', popup, window: 'uiActFirstPayGift' },
  [A.ActTypeSequenceBuy]: { name: '连购礼', icon: 'menu-gift', popup, window: 'uiActSequenceBuy' },
  [A.ActTypeSequenceGift]: { name: '连环礼', icon: 'menu-gift', popup, window: 'uiActSequenceGift' },
  [A.ActTypeCheapGift]: {
    name: '特惠礼', icon: 'menu-gift', popup,
    marks: { style0: '特惠礼', style1: '超值礼' },
    mark: ({ page_type = 0 }) => (page_type === 3 ? 'style1' : 'style0'),
    window: ({ page_type = 0 }) => ['uiActCheapGift_JieRi', 'uiActCheapGift_ZQ', 'uiActCheapGift_UserBack', 'uiActCheapGift_ZQ'][page_type],
  },
  [A.ActTypeQuickToRoom]: { name: '快速补给', icon: 'item-coin-pile', popup, window: 'uiActQuickToRoom' },
  [A.ActTypeLevelGift]: { name: '等级礼', icon: 'menu-gift', popup: 'centre', window: 'uiActLevelGift' },
  [A.ActTypeAirddropGift]: { name: '空投礼', icon: 'item-box-closed', popup, ends: earliest, countsDown: true, window: 'uiActAirddropGift' },
  [A.ActTypeStagecomebackGift]: { name: '再战礼', icon: 'item-box-closed', popup, ends: earliest, countsDown: true, window: 'uiActStagecomebackGift' },
  [A.ActTypeRevengeGift]: { name: '复仇礼', icon: 'item-hammer', ends: ({ gift_bag_end_time }) => gift_bag_end_time, countsDown: true, window: 'uiActRevengeGift' },
  [A.ActTreasuryCome]: { name: '宝库', icon: 'item-coin-pile', popup, window: 'uiActTreasuryCome' },
  [A.ActTypeCheapbean]: { name: '特惠金币', icon: 'item-coin-pile', popup, ends: ({ expire_at }) => expire_at, countsDown: true, window: 'uiActCheapbean' },
  [A.ActTypeSurpriseGift]: { name: '惊喜礼', icon: 'item-gift', popup, window: 'uiActSurpriseGift' },
  [A.ActTypeSkyFallGoodLuck]: { name: '天降好运', icon: 'menu-lucky-bag', popup, window: 'uiActSkyFallGoodLuck' },
  [A.ActTypeMonthCard]: { name: '月卡', icon: 'item-medal-silver', popup, window: ({ double_cards: [card] = [] }) => (card?.room_id ? 'uiActDoubleCardPack' : 'uiActMonthCard') },
  [A.ActTypeSuperMonthCard]: { name: '超级月卡', icon: 'item-medal-gold', popup, window: 'uiActSuperMonthCard' },
  [A.ActTypeTofraGift]: { name: '主播礼包', icon: 'item-gift', needsClaim: true, window: 'uiActTofraGift' },
  [A.ActTypeDressExperience]: { name: '装扮体验', icon: 'menu-wardrobe', popup, window: 'uiActDressExperience' },
  [A.ActTypeHotSale]: {
    name: '热卖', icon: 'menu-shop', popup, needsClaim: true,
    marks: { style1: '热卖', style2: '抢购' },
    mark: ({ uistyle }) => `style${uistyle || 1}`,
    window: ({ uistyle }) => ({ 1: 'uiActHotSale', 2: 'uiActHotSale_Panic' })[(uistyle || 1) as number],
  },
  [A.ActTypeSuperGift]: { name: '超值礼', icon: 'menu-gift', popup, window: 'uiActSuperGift' },
  [A.ActTypeRebornPackage]: { name: '重生礼', icon: 'item-gift', popup, ends: ({ expire_at }) => expire_at, window: 'uiActRebornPackage' },
  [A.ActTypeThreeDaysGift]: { name: '三日礼', icon: 'menu-gift', popup, window: 'uiActThreeDaysGift' },
  [A.ActTypeLimitlessGift]: { name: '无限补给', icon: 'item-energy', popup, window: 'uiActLimitlessGift' },
  [A.ActTypeDiscountGift]: { name: '折扣礼', icon: 'menu-gift', popup, window: 'uiActDiscountGift' },
  [A.ActTypeOptionalGift]: { name: '自选礼', icon: 'menu-gift', popup, window: 'uiActOptionalGift' },
  [A.ActTypeInfinitePlay]: { name: '畅玩卡', icon: 'item-energy', popup, detail: room, parms: room, window: 'uiActInfinitePlay' },
  [A.ActTypeC10WeekCard]: { name: '周卡', icon: 'item-medal-bronze', popup, window: 'uiActC10WeekCard' },
  [A.ActTypeC10NewGift]: { name: '新手礼', icon: 'item-gift', popup, window: 'uiActC10NewGift' },
  [A.ActTypeC10Airdrop]: { name: '空投礼', icon: 'item-box-closed', popup, ends: ({ gift_bag_end_time }) => gift_bag_end_time, window: 'uiActC10Airdrop' },

  // After a hand
  [A.ActTypePayBackDouble]: { name: '返利', ...payBack, window: 'uiActPayBackDouble' },
  [A.ActTypePayBackDouble_New]: { name: '返利', ...payBack, window: 'uiActPayBackDouble_New' },
  [A.ActTypeBackGold]: { name: '返还', icon: 'item-coin-some', popup, window: 'uiActBackGold' },
  [A.ActKingComeBack]: {
    ...comeBack, ends: ({ goods_time }) => goods_time, countsDown: true,
    window: ({ double_num = 1 }) => (double_num > 1 ? 'uiActKingComeBack' : 'uiActKingComeBack_simple'),
  },
  [A.ActTypeKingBack_New]: {
    ...comeBack, detail: room, parms: game,
    window: ({ shop }) => (shop ? 'uiActKingBack_New' : 'uiActInfinitePlay'),
  },
  [A.ActKingComeBack_AB]: { ...comeBack, detail: room, parms: game, window: 'uiActKingComeBack_simpleAB' },
  [A.ActTypeSecondCoin]: { name: '体验金', icon: 'item-crystal', popup, window: 'uiActSecondCoin' },
  [A.ActTypeSubsidy]: { name: '救济金', icon: 'item-coin-some', popup, window: 'UiActSubsidy' },
  [A.ActTypePaiJuHongbao]: { name: '牌局红包', icon: 'item-red-envelope', countsHands: true, window: 'UiActGameHongbao' },
  [A.ActTypePaiJuHongbaoNew]: { name: '牌局红包', icon: 'item-red-envelope', popup: 'last', countsHands: true, detail: room, window: 'UiActGameHongbao' },

  // Passes
  [A.ActTypeBounty]: { name: '赏金令', icon: 'menu-vip', window: 'UiBountyMainNew' },
  [A.ActTypeQsl]: { name: SEASON_PASS, icon: 'menu-ranks', popup, needsClaim: true, window: 'UiQslMain' },

  // Small games
  [A.ActTypeLottery]: { name: '转盘', icon: 'menu-wheel', popup, needsClaim: true, window: 'UiActLotteryWheel' },
  [A.ActTypeC10Wheel]: { name: '转盘', icon: 'menu-wheel', popup, window: 'uiActC10Wheel' },
  [A.ActTypeCollection]: { name: '集福', icon: 'item-ticket', popup, window: 'uiActCollection_JieRi' },
  [A.ActTypeDragonBoat]: { name: '龙舟', icon: 'menu-events', popup, window: 'uiActDragonBoat' },
  [A.ActTypeBoat]: {
    name: '赛龙舟', icon: 'menu-events', popup, needsClaim: true,
    marks: { duanwu: '端午赛舟', zhongqiu: '中秋泛舟' },
    mark: ({ uistyle = 4 }) => ({ 4: 'duanwu', 5: 'zhongqiu' })[uistyle as number],
    window: ({ uistyle = 4 }) => ({ 4: 'uiActBoat', 5: 'uiActBoatZQ' })[uistyle as number],
  },
  [A.ActTypeFreeHongbao]: { name: '免费红包', icon: 'item-red-envelope', popup, detail: ownEnvelope, window: 'UiActFreeHongbao' },
  [A.ActTypeHongyunfudai]: { name: '福袋', icon: 'menu-lucky-bag', popup, window: 'UiActHongyunfudai' },
  [A.ActTypeGoldGod]: { name: '财神', icon: 'item-coin-pile', popup, ends: ({ expire_tm }) => expire_tm, countsDown: true, window: 'uiActGoldGod' },
  [A.ActTypeHaiLao]: { name: '海捞', icon: 'item-box-open', popup, ends: ({ goods_time }) => goods_time, countsDown: true, window: 'uiActHaiLao' },
  [A.ActTypeDigReward]: { name: '挖宝', icon: 'item-hoe', popup, needsClaim: true, window: 'uiActDigReward' },
  [A.ActTypeDigBox]: { name: '挖宝箱', icon: 'item-box-closed', popup, window: 'uiActDigBox' },
  [A.ActTypeSecretReward]: { name: '秘宝', icon: 'item-key', popup, needsClaim: true, window: 'uiActSecretReward' },
  [A.ActTypeMonopoly]: { name: '掷骰寻宝', icon: 'menu-town', popup, window: 'uiActMonopoly' },
  [A.ActTypeJigsawEncounter]: { name: '拼图', icon: 'menu-events', popup, window: 'uiActJigsawEncounter' },
  [A.ActTypeMaiPai]: { name: '买牌', icon: 'menu-records', popup, window: 'uiActMaiPaiMj' },
  [A.ActTypeChristmas]: { name: '冬日礼', icon: 'item-gift', popup, window: 'uiActChristmas' },
  [A.ActTypeGameRward]: { name: '对局奖励', icon: 'item-exp-star', popup, window: 'uiActGameReward' },
};

/** The name of the activity's window. */
export function windowOf(type: number, data: Data): string | undefined {
  const window = ACTIVITY_KINDS[type]?.window;
  return typeof window === 'function' ? window(data) : window;
}
