import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { clock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import type { HandResult, HandScores } from '../../table/handResults.ts';
import { closeCard } from '../../table/players/openCard.ts';
import { areFriends, winnerOf } from '../board/CardBoard.ts';
import type { CardClient } from './CardClient.ts';

/** Seconds until the coins change hands, where nothing is called out by then, and for which it is told that the room changes. */
const SCORES = 2.7;
const ROOM_CHANGE = 2;
const [LOWER, HIGHER] = [2, 3];

/** 501: the hand is over, and all cards lie open. */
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
  client.gameDesk.whenClear(SCORES, () =>
    hub.uiManager.getUiFrm('uigamegoldscore', (form) => {
      form.show();
      void form.showScore(scores);
    }),
  );
}

/** 13008: the settlement, when the end has been seen. Who comes back after a lost line is told once more. */
export function settle(client: CardClient, result: HandResult): void {
  const { data } = client;
  if (data.isSettling || hub.uiManager.getUIVisible('UiPokerDiss')) return;
  data.isSettling = true;
  const { deskID } = globalData;
  const [change] = hub.deskManager.againCheckNextSessions();
  const changes = change === LOWER || change === HIGHER;
  // The player may have gone on by then, or hear that somebody has left.
  const isHere = () =>
    globalData.deskID === deskID && globalData.deskStateType === DeskState.over && client.board.isOver;
  const seconds = client.untilSettlement();
  if (changes) client.later(seconds, () => isHere() && client.gameDesk.showRoomChange(change === HIGHER));
  client.later(seconds + (changes ? ROOM_CHANGE : 0), () => {
    data.isSettling = false;
    if (isHere()) hub.uiManager.getUiFrm('UiPokerDiss', (form) => form.show(() => {}, result));
  });
}
