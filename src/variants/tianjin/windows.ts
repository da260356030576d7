import { globalData } from '../../core/state/GlobalData.ts';
import type { mjDataBase } from '../../table/client/mjDataBase.ts';
import type { Option } from '../../table/client/offer.ts';
import { closesAfterHand } from '../../table/families/closesAfterHand.ts';
import { handResult, handResultLayout } from '../../table/families/handResult.ts';
import { first, GANG, openEnded, operLayout, operPanel, withTile } from '../../table/families/operPanel.ts';
import { choiceLayout, timedChoice } from '../../table/families/timedChoice.ts';
import { pointsLayout, uigamescore } from '../../table/friends/uigamescore.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { levelName } from './levels.ts';
import { STAKES } from './stakeNames.ts';

const { FENGTOU_GANG_ZFB, FENGTOU_GANG_DNXB, DU_BAO, SHANG_DA_TAI, GUO_HU } = Opt_Enum_MJ;

const ALONE = { codes: [DU_BAO], art: 'dubao-alone', selects: withTile('请选择出牌完成独暴') };
/**
 * A level always uses the first discard that is offered for it. Players can only choose the discard if they play alone.
 */
const LEVEL = {
  codes: [SHANG_DA_TAI],
  art: ({ paiArr }: Option) => `shangtai-${paiArr[1]!.paiVal}`,
  pick: first,
};
const KONGS = { ...GANG, codes: [...GANG.codes, FENGTOU_GANG_ZFB, FENGTOU_GANG_DNXB] };
window(
  'ui_tianjin://uiGameTianjtgOper',
  operLayout,
)(operPanel({ buttons: openEnded(LEVEL, ALONE, KONGS), asksBeforePassing: true }));

const PASS_ON_WIN = { codes: [GUO_HU], art: 'guohu', pick: first };
window(
  'ui_tianjin://UiGameOperTjfk',
  operLayout,
)(operPanel({ buttons: openEnded(PASS_ON_WIN, GANG), asksBeforePassing: true }));

window(
  'ui_tianjin://UiGameTianjtdhjiapiao',
  choiceLayout(STAKES),
)(timedChoice({ ask: '请选择是否下炮...', wait: '请等待其他玩家选择下炮...' }));

/** The scores stay until the next hand, except in replays and tournaments, which continue automatically. */
window(
  'ui_tianjin://uigametgscore',
  pointsLayout,
)(
  class extends closesAfterHand(uigamescore) {
    override setpiaofen(scores: Parameters<uigamescore['setpiaofen']>[0], seconds?: number): void {
      const isAutomatic = globalData.IsReplaying || globalData.matchID > 0;
      super.setpiaofen(scores, isAutomatic ? seconds : undefined);
    }
  },
);

/** How long the scores of a kong are shown during a hand, in seconds. */
const KONG_DURATION = 3;
/** During a hand, only shows the sums, and only for players whose score has changed. */
window(
  'ui_tianjin://uigamescoretdh',
  pointsLayout,
)(
  class extends uigamescore {
    override setpiaofen(scores: Parameters<uigamescore['setpiaofen']>[0], seconds?: number): void {
      if (seconds === KONG_DURATION) {
        const sums = scores.filter(({ change }) => change).map((score) => ({ ...score, parts: [] }));
        super.setpiaofen(sums, seconds, true);
      } else super.setpiaofen(scores, seconds);
    }
  },
);

const STAYS = ['不坐', '坐庄'];
const RAISED = ['不拉', '拉1', '拉2'];

/**
 * Text for a seat in the details of a hand: its patterns, then the other parts of its score, and after a colon the
 * multiple.
 */
function partsOf(data: mjDataBase, site: Seat): string | undefined {
  const score = data.scoreOf(site);
  if (!score) return undefined;
  const [raise = -1, kongs = 0, honours, isAlone, level] = score.fenArr.map(({ count }) => count);
  const [names = '', worth = ''] = score.strContent.split(':');
  const parts = [
    names.trim(),
    (site === data.currZhuangSite ? STAYS : RAISED)[raise],
    kongs ? `杠${kongs}次` : '',
    honours ? '铲' : '',
    isAlone ? levelName(0) : '',
    level ? levelName(level) : '',
  ];
  return `${parts.filter(Boolean).join(' ')}:${worth}`;
}
window('ui_tianjin://UiGametgResult', handResultLayout)(handResult({ textOf: partsOf }));
