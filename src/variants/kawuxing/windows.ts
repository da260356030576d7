import { type HandResult, handResult, handResultLayout } from '../../table/families/handResult.ts';
import { operLayout } from '../../table/families/operPanel.ts';
import { readyLayout } from '../../table/families/readyList.ts';
import { revealLayout } from '../../table/families/tileReveal.ts';
import { choiceLayout, type TimedChoice, timedChoice } from '../../table/families/timedChoice.ts';
import { tipLayout, uigameOperTips } from '../../table/overlays/uigameOperTips.ts';
import { scoreLayout } from '../../table/screens/uigamegoldscore.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { AsideTick, tickLayout } from './AsideTick.ts';
import { BigWin } from './BigWin.ts';
import { CrazyPanel } from './CrazyPanel.ts';
import { Horses } from './Horses.ts';
import { KongPanel } from './KongPanel.ts';
import { KwxReadyList } from './KwxReadyList.ts';
import { resultOf } from './resultOf.ts';
import { boxLayout, ScoreBox } from './ScoreBox.ts';
import { SeatWaits, waitsLayout } from './SeatWaits.ts';

/**
 * Adds types only. An entry here registers nothing; the `window` calls below do that.
 */
declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameshiykwxjiapiao: TimedChoice;
    uigamecjwfkwxoper: KongPanel;
    uigameshiykwxoper: CrazyPanel;
    uigameshiykwxbupai: AsideTick;
    uigameshiykwxhupai: SeatWaits;
    uigameshiykwxting: KwxReadyList;
    uigamecjwfkwxmaima: Horses;
    uigameshiykwxopertips: uigameOperTips;
    uigamecjwfkwxresult: HandResult;
    uigameshiykwxresult: HandResult;
  }
}

window('ui_kwx://uigamecjwfkwxoper', operLayout)(KongPanel);
window('ui_kwx://uigameshiykwxoper', operLayout)(CrazyPanel);

/**
 * `handleRaise` reloads this window with null to bring up the waiting text.
 */
const raise = timedChoice({ question: '请选择漂分...', waitingText: '请等待其他玩家选择漂分...' });
window('ui_kwx://uigameshiykwxjiapiao', choiceLayout(['不漂', '漂1', '漂2']))(raise);

window('ui_kwx://uigameshiykwxbupai', tickLayout)(AsideTick);
// Each name gets its own empty subclass, so `SeatWaits` itself is never registered twice.
window('ui_kwx://uigamecjwfkwxhupai', waitsLayout)(class extends SeatWaits {});
window('ui_kwx://uigameshiykwxhupai', waitsLayout)(class extends SeatWaits {});

window('ui_kwx://uigameshiykwxting', readyLayout)(KwxReadyList);

// The class expression runs once per pass, which gives each name a separate class. For example,
// `fk` becomes `uigamefkkwxmaima`.
for (const name of ['shiy', 'fk', 'cjwf']) {
  window(`ui_kwx://uigame${name}kwxmaima`, revealLayout)(class extends Horses {});
}
window('ui_kwx://uigameshiykwxopertips', tipLayout)(class extends uigameOperTips {});

window('ui_kwx://uigameshiykwxbaofen', boxLayout)(ScoreBox);
window('ui_kwx://uigamecjwfkwxbighu', scoreLayout)(BigWin);

/**
 * Both result windows extend this one class, so a change here affects both. `resultOf` needs the
 * data to be a `kwxData`.
 */
const result = handResult({ wordsOf: resultOf, highlightsWinners: true });
for (const name of ['cjwf', 'shiy']) {
  window(`ui_kwx://uigame${name}kwxresult`, handResultLayout)(class extends result {});
}
