/*
 * Assembles a mahjong table from shared client steps, a data subclass with its own settings, and
 * the names of the forms it uses.
 */
import { queuedScoreHandlers } from '../../table/client/mahjongSteps.ts';
import { mjDataBase } from '../../table/client/mjDataBase.ts';
import { defineSteps } from '../../table/client/steps.ts';
import { beginTurnsWithNotice } from '../../table/client/turns.ts';
import { wildFlipSteps } from '../../table/families/wildFlip.ts';
import { mahjongTable } from '../../table/mahjong.ts';
import { winsStep } from '../../table/shows/showWins.ts';
import { messages } from './messages.ts';

class datonggsjData extends mjDataBase {
  override hava_dachulztip = false;
  override gameConfig = { JianziHu: '见字胡', Tingcount: 30 };
  override bigHuType = new Set(['七小对', '一条龙', '清一色']);
}

/**
 * The spread comes first in `steps`, so a key written after it replaces a wild-flip step of the
 * same name; moving it down would reverse that.
 */
export default mahjongTable({
  messages,
  data: datonggsjData,
  steps: defineSteps(messages, {
    ...wildFlipSteps('uigameLaizi_datonggsj'),
    OPT_ZHUANGCHU_PAI: { play: beginTurnsWithNotice, holdSeconds: 0 },
    WIN_ANIMATION: winsStep,
  }),
  arrivals: queuedScoreHandlers,
  details: 'UiGamedatonggsjResult',
  replay: 'wild',
});
