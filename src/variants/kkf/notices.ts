import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import type { Component } from '../../engine/Component.ts';
import { hub } from '../../hub.ts';
import { mjDataBase } from '../../table/client/mjDataBase.ts';
import { mjTools } from '../../table/mjTools.ts';
import { showRuleTip } from '../../table/overlays/showTip.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { MIDDLE_VIEW } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { SIGN_SECONDS } from '../../table/screens/announceOper.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import type { fkkkf } from './messages.ts';

export type Notice = MessageOf<typeof fkkkf.PAYER_NOTICE>;

/**
 * Type of the notice that a player is close to the highest possible value. Another player may then have to pay for all.
 */
export const PUSH_NOTICE = 10;

interface RuleText {
  /** Name of the rule that the text is about. */
  title?: string;
  words: string;
}

/** What the players see when a notice arrives: a text, or a sign in the middle of the table. */
interface NoticeLook extends Partial<RuleText> {
  /**
   * Where the text is shown: only to the player it is about, or to everybody in the middle. By default, it appears at
   * the seat it is about.
   */
  to?: 'own' | 'all';
  sign?: string;
  /**
   * Whether there is also a rain effect: a player collects tiles of one suit, or only 2, 5 and 8. Other players who keep
   * such tiles may have to pay more.
   */
  hasRain?: boolean;
}

/** By type of notice. Some texts depend on the room. */
const NOTICES: Record<number, NoticeLook | undefined> = {
  1: { title: '将一色下雨', words: '请优先打完手中将牌，避免陪包', hasRain: true },
  2: { title: '清一色下雨', words: '请优先打完此门牌张，避免陪包', hasRain: true },
  3: { title: '全求人', words: '全手将点炮不包' },
  4: {
    // The wild tile is a wind. Friend rooms have a different rule for this.
    get words() {
      return globalData.isAmongFriends() ? '见风连赖' : '风赖翻倍';
    },
    to: 'all',
  },
  5: { words: '连赖翻番', to: 'all' },
  6: { words: '吃癞子', to: 'all' },
  7: { words: '即将开始海捞', to: 'all' },
  8: { words: '不可打出胡牌', to: 'all' },
  9: { words: '随机换座', to: 'all' },
  [PUSH_NOTICE]: { title: '推金', words: '请先杠完手中皮子和红中，避免包牌' },
  11: { title: '番数不足', words: '有玩家番数不足，不能胡牌', to: 'own' },
  12: { title: '未开口', words: '要先开口才能胡牌', to: 'own' },
  13: { sign: 'qipi' },
  14: { sign: 'shigang' },
  15: { words: '七皮 十杠', to: 'all' },
  16: { words: '豹子翻倍', to: 'all' },
  17: { words: '将赖翻倍', to: 'all' },
  18: { words: '手牌中无将胚，不可胡牌', to: 'own' },
  19: { words: '赖子不可代替皮子胡牌', to: 'own' },
  20: {
    title: '七皮十杠',
    // If the players play on after a win, the extra payment is due at once. Otherwise it is due at the end of the hand.
    get words() {
      const paymentTime = tableData(mjDataBase).playsOn ? '' : '，打完结算';
      return `有玩家七皮或十杠，其他玩家额外支付一个金顶分数${paymentTime}`;
    },
  },
  21: { words: '包牌关系已解除', to: 'all' },
};

/** Why a discard would cost the player a lot, by the code of the warning. */
const WARNINGS: Record<number, RuleText | undefined> = {
  1: { title: '清一色下雨', words: '手中还有包牌花色未打完，为避免陪包，请谨慎出牌' },
  2: { title: '全求人', words: '手中还有非将牌未打完，为避免包牌，请谨慎出牌' },
  3: { title: '推金', words: '手中还有皮子未打完，为避免包牌，请谨慎出牌' },
  4: { title: '将一色下雨', words: '手中还有将牌未打完，为避免陪包，请谨慎出牌' },
};

/**
 * Values of `baopaiopt`: with 1, a player pays for all; from 3 on, nobody pays for others. With any other value, a
 * player has to pay more.
 */
const [PAYS_ALL, NOBODY_PAYS] = [1, 3];

/** How long further messages wait for a text in the middle, and for a sign, in seconds. */
const [TEXT_TIME, SIGN_TIME] = [2, 1.2];

/** Shows a notice. If further messages have to wait until it has been seen, returns a promise. */
export function showNotice(
  notice: Notice,
  gameDesk: Pick<Component, 'wait' | 'scheduleOnce'>,
): Promise<void> | undefined {
  const { title, words, to, sign, hasRain } = NOTICES[notice.type] ?? {};

  if (words && to === 'all') {
    hub.UiToast.showToast(words, TEXT_TIME);
    showPayer(notice);
    return gameDesk.wait(TEXT_TIME);
  }

  if (words && to === 'own') {
    showRuleTip(0, words, title);
    showPayer(notice);
    return undefined;
  }

  if (words) {
    const showNextToPlayer = () => {
      const { playersite } = notice;
      showRuleTip(mjTools.site_2_index(playersite), words, title);
      if (hasRain) showForm('uiGamerain_windy', playersite, Opt_Enum_MJ.OPT_AGANG);
      showPayer(notice);
    };
    // The text would cover the sign that announces the claim or kong for which the notice is sent.
    gameDesk.scheduleOnce(showNextToPlayer, SIGN_SECONDS);
    return undefined;
  }

  if (sign) void hub.uiManager.get_loaded_ui('UiGameMain')?.show_sign(MIDDLE_VIEW, sign);
  const isPayerShown = showPayer(notice);
  // The name of the winning hand, which is often announced next, would cover the signs.
  return sign || isPayerShown ? gameDesk.wait(SIGN_TIME) : undefined;
}

/** Marks the player who has to pay for others with a sign. Returns false if nobody has to. */
function showPayer({ baosite: payer, baopaiopt }: Notice): boolean {
  if (baopaiopt >= NOBODY_PAYS) return false;
  const sign = baopaiopt === PAYS_ALL ? 'baopai' : 'peibao';
  void hub.uiManager.get_loaded_ui('UiGameMain')?.show_sign(mjTools.site_2_index(payer), sign);
  return true;
}

/** Text of a warning, with the name of its rule. */
export function warningText(code: number): string {
  const { title, words } = WARNINGS[code] ?? { words: '' };
  return `${title}：${words}`;
}

/** Shows a warning above the player's own hand. */
export function showWarning(code: number): void {
  const warning = WARNINGS[code];
  if (warning) showRuleTip(0, warning.words, warning.title);
}
