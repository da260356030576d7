/*
 * Importing this module is what makes the table's windows known: the bare imports run modules that
 * register their own window as they load, as `uigamesharedesk` does with its decorator. The three
 * windows at the end take their classes from the shared families, so they are registered here by
 * calling `window` as a plain function.
 */
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { type HandResult, handResult, handResultLayout } from '../families/handResult.ts';
import { OperPanel, operLayout } from '../families/operPanel.ts';
import { ReadyList, readyLayout } from '../families/readyList.ts';
import '../chat/Mjchat.ts';
import '../coins/windows.ts';
import '../overlays/windows.ts';
import '../players/UiGameUserInfo.ts';
import '../players/uigameuserinfoSimple.ts';
import '../replay/uibfPause.ts';
import '../shows/windows.ts';
import '../settings/UiGameSetting.ts';
import '../start/uigameDoubleStart.ts';
import '../start/uigameDoubleStartBuyTip.ts';
import '../start/uigameDoubleunlockTips.ts';
import './UiGameMain.ts';
import './UiGameUser.ts';
import './UiGameWipes.ts';
import './uiGameGoldFlyAni.ts';
import './uiGamediss.ts';
import './uiGamegoldflytip.ts';
import './uigameConsumeTip.ts';
import './uigameStartAction.ts';
import './uigamegoldscore.ts';
import './uigamesharedesk.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiGameResult: HandResult;
  }
}

window('ui_game_base://UiGameOper', operLayout)(OperPanel);
window('ui_game_base://uiGameting', readyLayout)(ReadyList);
// Unlike the two classes above, this one is created by a call while the module loads.
window('ui_game_base://UiGameResult', handResultLayout)(handResult());
