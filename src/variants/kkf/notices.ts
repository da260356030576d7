import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import { hub } from '../../hub.ts';
import { mjDataBase } from '../../table/client/mjDataBase.ts';
import { mjTools } from '../../table/mjTools.ts';
import { showRuleTip } from '../../table/overlays/showTip.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { View } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { SIGN_SECONDS } from '../../table/screens/announceOper.ts';
import type { fkkkf } from './messages.ts';

export type Notice = MessageOf<typeof fkkkf.PAYER_NOTICE>;

/**
 * Type of the notice that a player is close to the highest possible value. Another player may then have to pay for all.
 */
export const PUSH_NOTICE = 10;
/** Type of the notice that the wild tile is a wind. */
const WILD_WIND_NOTICE = 4;
/** Type of the notice about an extra payment, which is due at once or at the end of the hand. */
const EXTRA_PAYMENT_NOTICE = 20;

interface NoticeText {
  words: string;
  title?: string;
  /**
   * Where the notice is shown: only to the player it is about, or to everybody in the middle. By default, it appears at
   * the seat it is about.
   */
  to?: 'own' | 'all';
}

const NOTICES: Record<number, NoticeText | undefined> = {
  1: { title: '将一色下雨', words: '请优先打完手中将牌，避免陪包' },
  2: { title: '清一色下雨', words: '请优先打完此门牌张，避免陪包' },
  3: { title: '全求人', words: '全手将点炮不包' },
  [WILD_WIND_NOTICE]: { words: '见风连赖', to: 'all' },
  5: { words: '连赖翻番', to: 'all' },
  6: { words: '吃癞子', to: 'all' },
  7: { words: '即将开始海捞', to: 'all' },
  8: { words: '不可打出胡牌', to: 'all' },
  9: { words: '随机换座', to: 'all' },
  [PUSH_NOTICE]: { title: '推金', words: '请先杠完手中皮子和红中，避免包牌' },
  11: { title: '番数不足', words: '有玩家番数不足，不能胡牌', to: 'own' },
  12: { title: '未开口', words: '要先开口才能胡牌', to: 'own' },
  15: { words: '七皮 十杠', to: 'all' },
  16: { words: '豹子翻倍', to: 'all' },
  17: { words: '将赖翻倍', to: 'all' },
  18: { words: '手牌中无将胚，不可胡牌', to: 'own' },
  19: { words: '赖子不可代替皮子胡牌', to: 'own' },
  [EXTRA_PAYMENT_NOTICE]: { title: '七皮十杠', words: '有玩家七皮或十杠，其他玩家额外支付一个金顶分数' },
  21: { words: '包牌关系已解除', to: 'all' },
};

/** Why a discard would cost the player a lot, by the code of the warning. */
const WARNINGS: Record<number, NoticeText | undefined> = {
  1: { title: '清一色下雨', words: '手中还有包牌花色未打完，为避免陪包，请谨慎出牌' },
  2: { title: '全求人', words: '手中还有非将牌未打完，为避免包牌，请谨慎出牌' },
  3: { title: '推金', words: '手中还有皮子未打完，为避免包牌，请谨慎出牌' },
  4: { title: '将一色下雨', words: '手中还有将牌未打完，为避免陪包，请谨慎出牌' },
};

/** Signs that announce seven skin tiles (bonus tiles), and ten kongs, to everybody. */
const SIGN_NAMES: Record<number, string | undefined> = { 13: 'qipi', 14: 'shigang' };
/**
 * Notices that are shown with a rain effect: a player collects tiles of one suit, or only 2, 5 and 8. Other players who
 * keep such tiles may have to pay more.
 */
const RAIN_TYPES: readonly number[] = [1, 2];

/**
 * Text of the notice that the wild tile is a wind, in coin rooms. Friend rooms have a different rule for this, so their
 * text is in `NOTICES`.
 */
const WILD_WIND_FOR_COINS: NoticeText = { words: '风赖翻倍', to: 'all' };

/**
 * Values of `baopaiopt`: with 1, a player pays for all; from 3 on, nobody pays for others. With any other value, a
 * player has to pay more.
 */
const [PAYS_ALL, NOBODY_PAYS] = [1, 3];
const CENTER_VIEW = 4;

/** How long a notice in the middle is shown, in seconds. Further messages wait for it. */
export function noticeDuration({ type }: Notice): number {
  if (SIGN_NAMES[type]) return 1.2;
  return NOTICES[type]?.to === 'all' ? 2 : 0;
}

/**
 * How long to wait before a notice is shown, in seconds. A text next to a player would cover the sign that announces the
 * claim or kong for which the notice is sent.
 */
export function noticeDelay({ type }: Notice): number {
  const notice = NOTICES[type];
  const isNextToPlayer = !!notice && !notice.to;
  return isNextToPlayer ? SIGN_SECONDS : 0;
}

/**
 * Shows the text of a notice together with its sign or its rain effect. If a player has to pay for others, that player
 * is marked.
 */
export function showNotice(message: Notice): void {
  const { playersite, type, baosite: payer, baopaiopt } = message;
  showNoticeText(message);

  const mainForm = hub.uiManager.get_loaded_ui('UiGameMain');
  const signName = SIGN_NAMES[type];
  if (signName) void mainForm?.show_sign(CENTER_VIEW, signName);

  if (RAIN_TYPES.includes(type)) {
    hub.uiManager.getUiFrm('uiGamerain_windy', (form) => form.show(playersite, Opt_Enum_MJ.OPT_AGANG));
  }

  const hasPayer = baopaiopt < NOBODY_PAYS;
  if (hasPayer) {
    const payerSign = baopaiopt === PAYS_ALL ? 'baopai' : 'peibao';
    void mainForm?.show_sign(mjTools.site_2_index(payer), payerSign);
  }
}

/** Shows the text of a notice: to everybody in the middle, or next to the seat of a player. */
function showNoticeText(message: Notice): void {
  const { playersite, type } = message;
  const isWildWindForCoins = type === WILD_WIND_NOTICE && !globalData.isAmongFriends();
  const notice = isWildWindForCoins ? WILD_WIND_FOR_COINS : NOTICES[type];
  if (!notice) return;

  if (notice.to === 'all') {
    hub.UiToast.showToast(notice.words, noticeDuration(message));
    return;
  }

  // If the players play on after a win, the extra payment is due at once. Otherwise it is due at the end of the hand.
  const isPaidAtEnd = type === EXTRA_PAYMENT_NOTICE && !tableData(mjDataBase).playsOn;
  const addition = isPaidAtEnd ? '，打完结算' : '';
  const view = notice.to === 'own' ? 0 : mjTools.site_2_index(playersite);
  showNoticeTip(view, notice, addition);
}

/** Text of a warning, with the name of its rule. */
export function warningText(code: number): string {
  const { title, words } = WARNINGS[code] ?? { words: '' };
  return `${title}：${words}`;
}

/** Shows a warning above the player's own hand. */
export function showWarning(code: number): void {
  const warning = WARNINGS[code];
  if (warning) showNoticeTip(0, warning);
}

function showNoticeTip(view: View, { words, title }: NoticeText, suffix = ''): void {
  showRuleTip(view, words + suffix, title);
}
