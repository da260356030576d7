import { globalData } from '../../core/state/GlobalData.ts';
import type { mjDataBase } from '../../table/client/mjDataBase.ts';
import type { Option } from '../../table/client/offer.ts';
import { closesAfterHand } from '../../table/families/closesAfterHand.ts';
import { type HandResult, handResult, handResultLayout } from '../../table/families/handResult.ts';
import {
  BUTTONS,
  firstOption,
  type OperPanel,
  openEndedButtons,
  operLayout,
  operPanel,
  selectTile,
} from '../../table/families/operPanel.ts';
import { choiceLayout, type TimedChoice, timedChoice } from '../../table/families/timedChoice.ts';
import { pointsLayout, uigamescore } from '../../table/friends/uigamescore.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { kongWords } from './kongWords.ts';
import { ALONE_LEVEL, levelName } from './levels.ts';
import { STAKE_NAMES } from './stakeNames.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGameTianjtgOper: OperPanel;
    UiGameOperTjfk: OperPanel;
    UiGameTianjtdhjiapiao: TimedChoice;
    uigametgscore: uigamescore;
    uigamescoretdh: uigamescore;
    UiGametgResult: HandResult;
  }
}

const { FENGTOU_GANG_ZFB, FENGTOU_GANG_DNXB, DU_BAO, SHANG_DA_TAI, GUO_HU } = Opt_Enum_MJ;

const ALONE_BUTTON = { codes: [DU_BAO], art: 'dubao-alone', selectionFor: selectTile('请选择出牌完成独暴') };
/**
 * A ready hand that is declared at a level (上台) always uses the first discard that the server offers. Players can only
 * choose the discard if they declare it without a level (独暴).
 */
const LEVEL_BUTTON = {
  codes: [SHANG_DA_TAI],
  art: {
    from: [1, 2, 3, 4, 5, 6].map((level) => `shangtai-${level}`),
    choose: ({ paiArr }: Option) => `shangtai-${paiArr[1]!.paiVal}`,
  },
  pickOption: firstOption,
};
const KONG_BUTTON = { ...BUTTONS.gang, codes: [...BUTTONS.gang.codes, FENGTOU_GANG_ZFB, FENGTOU_GANG_DNXB] };
window(
  'ui_tianjin://uiGameTianjtgOper',
  operLayout,
)(operPanel({ buttons: openEndedButtons(LEVEL_BUTTON, ALONE_BUTTON, KONG_BUTTON), asksBeforePassing: true }));

const PASS_ON_WIN_BUTTON = { codes: [GUO_HU], art: 'guohu', pickOption: firstOption };
window(
  'ui_tianjin://UiGameOperTjfk',
  operLayout,
)(operPanel({ buttons: openEndedButtons(PASS_ON_WIN_BUTTON, BUTTONS.gang), asksBeforePassing: true }));

window(
  'ui_tianjin://UiGameTianjtdhjiapiao',
  choiceLayout(STAKE_NAMES),
)(timedChoice({ question: '请选择是否下炮...', waitingText: '请等待其他玩家选择下炮...' }));

/** The scores stay until the next hand, except in replays and tournaments, which continue automatically. */
window(
  'ui_tianjin://uigametgscore',
  pointsLayout,
)(
  class extends closesAfterHand(uigamescore) {
    override setpiaofen(scores: Parameters<uigamescore['setpiaofen']>[0], seconds?: number): void {
      const continuesAutomatically = globalData.IsReplaying || globalData.matchID > 0;
      super.setpiaofen(scores, continuesAutomatically ? seconds : undefined);
    }
  },
);

/**
 * How long the scores of a kong are shown, in seconds. Scores that come with this duration belong to a hand that
 * continues.
 */
const KONG_DURATION = 3;
/** While a hand continues, only shows the sums, and only for players whose score has changed. */
window(
  'ui_tianjin://uigamescoretdh',
  pointsLayout,
)(
  class extends uigamescore {
    override setpiaofen(scores: Parameters<uigamescore['setpiaofen']>[0], seconds?: number): void {
      // Scores that are shown for this time belong to a kong, after which the hand continues.
      const isAmidHand = seconds === KONG_DURATION;
      if (!isAmidHand) {
        super.setpiaofen(scores, seconds);
        return;
      }

      const changedScores = scores.filter(({ change }) => change);
      const sumsOnly = changedScores.map((score) => ({ ...score, parts: [] }));
      super.setpiaofen(sumsOnly, seconds, isAmidHand);
    }
  },
);

const BANKER_TEXTS = ['不坐', '坐庄'];
const RAISE_TEXTS = ['不拉', '拉1', '拉2'];

/**
 * Returns the words for a seat in the details of a hand: the patterns of its win, then the other parts of its score, and
 * the multiple.
 */
function wordsOf(data: mjDataBase, site: Seat) {
  const { patterns, details } = data.sentWords(site);
  const score = data.scoreOf(site);
  // The other parts of the score are sent as a list of numbers, always in this order.
  const [raise = -1, , , isAlone, level] = (score?.fenArr ?? []).map(({ count }) => count);
  const isBanker = site === data.currZhuangSite;
  const raiseTexts = isBanker ? BANKER_TEXTS : RAISE_TEXTS;

  const parts = [
    raiseTexts[raise] ?? '',
    ...kongWords(score),
    isAlone ? levelName(ALONE_LEVEL) : '',
    level ? levelName(level) : '',
  ];

  return { patterns: [...patterns, ...parts], details };
}
window('ui_tianjin://UiGametgResult', handResultLayout)(handResult({ wordsOf, ownSeatText: '自己' }));
