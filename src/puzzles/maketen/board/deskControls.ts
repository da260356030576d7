import { report } from '../../../core/events/report.ts';
import { DeskState } from '../../../core/state/DeskState.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { hub } from '../../../hub.ts';
import { showQuestion } from '../../../net/questions.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { levelOf } from '../levels.ts';
import type { c10ttlGameDesk } from './c10ttlGameDesk.ts';
import type { DeskUi } from './layout.ts';
import { forgetLevel } from './savedLevel.ts';

/** How a game ended, for analytics. */
export const EndedBy = { win: 1, loss: 2, leaving: 3, restart: 4 } as const;

export function reportEnd({ game_Data, topLayer, analyticsFields }: c10ttlGameDesk, coushiend_type: number): void {
  const during_time = topLayer.gameTime;
  if (game_Data.is_ClimbingTower)
    report('c_pata_end', { coushiend_type, during_time, stage_level: game_Data.game_mode });
  else report('c_coushi_end', { coushiend_type, during_time, ...analyticsFields });
}

/** Returns to the tower's page after a game there, otherwise to the start screen. */
export function backToLobby({ game_Data }: c10ttlGameDesk): void {
  if (game_Data.is_ClimbingTower) {
    showForm('c10ttlClimbingTowerMain', true);
    return;
  }
  showForm('c10ttlStart');
  void hub.activityManager.checkC10BackActList();
}

/** Connects the buttons above the tiles. */
export function connectControls(ui: DeskUi, desk: c10ttlGameDesk): void {
  for (const button of [ui.btn_back, ui.btn_witness_back]) UIEventListener.Get(button).Click(() => confirmLeave(desk));
  UIEventListener.Get(ui.btn_giveup).Click(() => {
    const question = { title: '认输', message: '对方仍在游戏中，确定要认输吗？', ok: '确定', cancel: '取消' };
    desk.closeQuestion = showQuestion(question, () => globalData.gameClient?.giveUp?.());
  });

  UIEventListener.Get(ui.btn_start).Click(() => confirmRestart(desk));
  UIEventListener.Get(ui.btnMenu).Click(() => showForm('c10ttlSetting'));
}

/**
 * Asks whether to leave the game. A running game against others can't be left; the button then only takes a player who
 * is watching the opponent's board back to their own.
 */
function confirmLeave(desk: c10ttlGameDesk): void {
  const isMatchRunning = desk.game_Data.isAgainstOthers && globalData.deskStateType !== DeskState.over;
  if (isMatchRunning) {
    const wasWatching = globalData.gameClient?.stopWatching?.();
    if (!wasWatching) hub.UiToast.showToast('当前游戏未结束，无法退出房间');
    return;
  }

  desk.closeQuestion = showQuestion({ message: '是否退出房间？', ok: '确定', cancel: '取消' }, () => {
    desk.stopGame();
    // Leaving a game against others keeps the saved level that it interrupted.
    if (!desk.game_Data.isAgainstOthers) forgetLevel();
    reportEnd(desk, EndedBy.leaving);
    backToLobby(desk);
  });
}

function confirmRestart(desk: c10ttlGameDesk): void {
  const mode = desk.game_Data.game_mode;
  const level = levelOf(mode);
  if (!level) {
    hub.UiToast.showToast('关卡配置表异常');
    return;
  }

  const { costNum: price } = level;
  if (!hub.deskManager.canEnter_c10ttl(price)) {
    // Offer the player more stamina.
    void hub.activityManager.checkC10EnterActList(true);
    return;
  }

  const priceQuestion = `你确实要消耗<color=#31EE51>${price}体力</c>重新开始游戏吗？`;
  const message = price ? priceQuestion : '你确实要重新开始游戏吗？';
  const payAndRestart = () => void hub.GC10ttlService.checkEnter(mode, () => restart(desk));
  desk.closeQuestion = showQuestion({ message, ok: '确定', cancel: '取消' }, payAndRestart);
}

function restart(desk: c10ttlGameDesk): void {
  reportEnd(desk, EndedBy.restart);
  report('c_coushi_restart', { coushi_level: desk.game_Data.game_mode });
  desk.init();
  desk.game_start();
}
