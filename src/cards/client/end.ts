import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { clock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import type { HandResult, HandScores } from '../../table/handResults.ts';
import { closeCard } from '../../table/players/openCard.ts';
import { areFriends, winnerOf } from '../board/CardBoard.ts';
import type { CardClient } from './CardClient.ts';

/**
 * Delay before the coins are paid, if no announcement is running by then, and how long a change of rooms is announced,
 * in seconds.
 */
const SCORES_DELAY = 2.7;
const ROOM_CHANGE = 2;
const [LOWER, HIGHER] = [2, 3];

/** Message 501: the hand has ended, and all cards are laid open. */
export function layDown(client: CardClient): void {
  globalData.deskStateType = DeskState.over;
  Object.assign(client.data, { trusteeshipState: false, endedAt: clock.now() });
  hub.uiManager.get_loaded_ui('UiGameMain')?.set_tuoguanPanel(false);
  const { board } = client;
  client.gameDesk.showResult(areFriends(board, board.own, winnerOf(board)));
}

/** 13009. */
export function showScores(client: CardClient, scores: HandScores): void {
  closeCard();
  client.gameDesk.afterEffects(SCORES_DELAY, () =>
    hub.uiManager.getUiFrm('uigamegoldscore', (form) => {
      form.show();
      void form.showScore(scores);
    }),
  );
}

/** Message 13008: shows the settlement once players have seen the end. The server sends it again after a reconnect. */
export function settle(client: CardClient, result: HandResult): void {
  const { data } = client;
  if (data.isSettling || hub.uiManager.getUIVisible('UiPokerDiss')) return;
  data.isSettling = true;
  const { deskID } = globalData;
  const [change] = hub.deskManager.againCheckNextSessions();
  const changesRoom = change === LOWER || change === HIGHER;
  // By then the player may have gone on to the next hand, or another player may have left.
  const isCurrent = () =>
    globalData.deskID === deskID && globalData.deskStateType === DeskState.over && client.board.isOver;
  const seconds = client.untilSettlement();
  if (changesRoom) client.later(seconds, () => isCurrent() && client.gameDesk.showRoomChange(change === HIGHER));
  client.later(seconds + (changesRoom ? ROOM_CHANGE : 0), () => {
    data.isSettling = false;
    if (isCurrent()) hub.uiManager.getUiFrm('UiPokerDiss', (form) => form.show(() => {}, result));
  });
}
