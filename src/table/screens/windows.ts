import { window } from '../../ui/forms/UI_CONFIG.ts';
import { OperPanel, operLayout } from '../families/operPanel.ts';
import { ReadyList, readyLayout } from '../families/readyList.ts';
import '../chat/Mjchat.ts';
import '../start/uigameDoubleStart.ts';
import '../start/uigameDoubleStartBuyTip.ts';
import './UiGameMain.ts';
import './UiGameUser.ts';
import './UiGameWipes.ts';
import './uiGameGoldFlyAni.ts';
import './uiGamediss.ts';
import './uiGamegoldflytip.ts';
import './uigameConsumeTip.ts';
import './uigameStartAction.ts';
import './uigamegoldscore.ts';
import './uigamehuAni.ts';

window('ui_game_base://UiGameOper', operLayout)(OperPanel);
window('ui_game_base://uiGameting', readyLayout)(ReadyList);
