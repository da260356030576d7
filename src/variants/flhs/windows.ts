import { type HandResult, handResult, handResultLayout } from '../../table/families/handResult.ts';
import { type ReadyList, readyLayout, readyList } from '../../table/families/readyList.ts';
import { scoreLayout } from '../../table/screens/uigamegoldscore.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { barLayout, CardBar } from './CardBar.ts';
import { CardEffects, useLayout } from './CardEffects.ts';
import { CardGain, gainLayout } from './CardGain.ts';
import { CardInfo, infoLayout } from './CardInfo.ts';
import { FireMarks, fireLayout } from './FireMarks.ts';
import { HuType } from './HuType.ts';

/**
 * Adds types for the two windows built by shared functions. This has no effect at run time.
 */
declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGameting_flhs: ReadyList;
    UiGameflhsResult: HandResult;
  }
}

window('ui_flhs://uigameflhsSkill', barLayout)(CardBar);
window('ui_flhs://uigameflhsSkill_cardinfo', infoLayout)(CardInfo);
window('ui_flhs://uigameflhsSkill_get', gainLayout)(CardGain);
window('ui_flhs://uigameflhsSkill_use', useLayout)(CardEffects);
window('ui_flhs://uigameflhsSkill_huo', fireLayout)(FireMarks);
// Uses the layout of `uigamegoldscore`, the window it replaces at this table.
window('ui_flhs://uigameflhsHuType', scoreLayout)(HuType);
window('ui_flhs://uiGameting_flhs', readyLayout)(readyList({}));
window('ui_flhs://UiGameflhsResult', handResultLayout)(handResult({ highlightsWinners: true }));
