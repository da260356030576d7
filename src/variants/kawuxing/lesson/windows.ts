/*
 * Connects the lesson's windows with their layouts and classes. The announcement of the pattern
 * borrows both from elsewhere: the layout of the score window and the behaviour of `BigWin`.
 */
import { scoreLayout } from '../../../table/screens/uigamegoldscore.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { BigWin } from '../BigWin.ts';
import { GuideDialog, guideLayout } from './GuideDialog.ts';
import { endLayout, uiguideDiss } from './uiguideDiss.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiGuideAni: BigWin;
  }
}

window('ui_lesson://GuideDialog', guideLayout)(GuideDialog);
// The empty subclass gives this window a class of its own, distinct from `BigWin` itself.
window('ui_lesson://uiGuideAni', scoreLayout)(class extends BigWin {});
window('ui_lesson://uiguideDiss', endLayout)(uiguideDiss);
