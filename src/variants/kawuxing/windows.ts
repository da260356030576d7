import { globalData } from '../../core/state/GlobalData.ts';
import { handResult, handResultLayout } from '../../table/families/handResult.ts';
import { GANG, HU, type OperButton, operLayout, operPanel, PASS, PENG } from '../../table/families/operPanel.ts';
import { revealLayout, type TileReveal, tileReveal } from '../../table/families/tileReveal.ts';
import { choiceLayout, type TimedChoice, timedChoice } from '../../table/families/timedChoice.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { scoreLayout } from '../../table/screens/uigamegoldscore.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { AsideTick, tickLayout } from './AsideTick.ts';
import { BigWin } from './BigWin.ts';
import type { kwxData } from './kwxData.ts';
import { boxLayout, ScoreBox } from './ScoreBox.ts';
import { SeatWaits, waitsLayout } from './SeatWaits.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameshiykwxmaima: TileReveal;
    uigameshiykwxjiapiao: TimedChoice;
  }
}

const data = () => globalData.gameData as kwxData;

const SHOW: OperButton = {
  codes: [Opt_Enum_MJ.LIANG_DAO],
  art: 'liang',
  selects: (options) => data().beginShowing(options),
};
const ASIDE: OperButton = { codes: [Opt_Enum_MJ.BU_PAI], art: 'bu', isEach: true };
const ALL_ASIDE: OperButton = { codes: [Opt_Enum_MJ.QUAN_BU_PAI], art: 'buhua' };

window(
  'ui_kwx://uigamecjwfkwxoper',
  operLayout,
)(operPanel({ buttons: [PASS, HU, SHOW, GANG, PENG, ALL_ASIDE, ASIDE] }));
window(
  'ui_kwx://uigameshiykwxoper',
  operLayout,
)(operPanel({ buttons: [PASS, HU, SHOW, { ...GANG, isEach: true }, PENG, ALL_ASIDE, ASIDE] }));

const raise = timedChoice({ ask: '请选择漂分...', wait: '请等待其他玩家选择漂分...' });
window('ui_kwx://uigameshiykwxjiapiao', choiceLayout(['不漂', '漂1', '漂2']))(raise);

window('ui_kwx://uigameshiykwxbupai', tickLayout)(AsideTick);
window('ui_kwx://uigamecjwfkwxhupai', waitsLayout)(class extends SeatWaits {});
window('ui_kwx://uigameshiykwxhupai', waitsLayout)(class extends SeatWaits {});

/** Every hit doubles the win once more. */
const growing = (hits: number) => `胡分×${2 ** ((data().numbers[data().currHuSite] ?? 1) - 1 + hits)}`;
window('ui_kwx://uigameshiykwxmaima', revealLayout)(tileReveal({ caption: growing }));
window('ui_kwx://uigamefkkwxmaima', revealLayout)(tileReveal({ caption: (hits) => (hits ? '买马命中 ×2' : '买马') }));

window('ui_kwx://uigameshiykwxbaofen', boxLayout)(ScoreBox);
window('ui_kwx://uigamecjwfkwxbighu', scoreLayout)(BigWin);

/** The names of a hand and what it is worth, and how its player stood to it. */
function resultOf({ results }: kwxData, site: Seat): string {
  const { txt_1 = '', txt_2 = '', piao = 0 } = results?.playArr[site] ?? {};
  const { liangdao, bao } = results?.liangbao[site] ?? {};
  const words = [txt_1, liangdao && '亮倒', bao && '包', piao > 0 && `漂${piao}`];
  return `${words.filter(Boolean).join(' ')}:${txt_2}`;
}
for (const name of ['cjwf', 'shiy']) {
  window(`ui_kwx://uigame${name}kwxresult`, handResultLayout)(class extends handResult(resultOf) {});
}
