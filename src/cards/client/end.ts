import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { HandResult, HandScores } from '../../core/wire/hall/coinRooms.ts';
import { clock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { closeProfile } from '../../table/players/playerProfile.ts';
import { areTeammates, winnerOf } from '../board/CardBoard.ts';
import type { CardClient } from './CardClient.ts';

/**
 * Delay before the coins are paid, if no announcement is running by then, and how long a change of rooms is announced,
 * in seconds.
 */
const SCORES_DELAY = 2.7;
const ROOM_CHANGE_SECONDS = 2;
const [LOWER_ROOM, HIGHER_ROOM] = [2, 3];

/** Handles `OPT_DAOPAI`: the hand has ended, and all cards are laid open. */
export function showHandEnd(client: CardClient): void {
  globalData.deskStateType = DeskState.over;
  Object.assign(client.data, { trusteeshipState: false, endedAt: clock.now() });
  hub.uiManager.get_loaded_ui('UiGameMain')?.set_tuoguanPanel(false);
  const { board } = client;
  client.gameDesk.showResult(areTeammates(board, board.own, winnerOf(board)));
}

/** Handles `coinsPaid`. */
export function showScores(client: CardClient, scores: HandScores): void {
  closeProfile();
  client.gameDesk.afterEffects(SCORES_DELAY, () =>
    hub.uiManager.getUiFrm('uigamegoldscore', (form) => {
      form.show();
      void form.showScore(scores);
    }),
  );
}

/**
 * Handles `coinHandSettled`: shows the settlement once players have seen the end. The server sends it again after a
 * reconnect.
 */
export function settle(client: CardClient, result: HandResult): void {
  const { data } = client;
  if (data.isSettling || hub.uiManager.getUIVisible('UiPokerDiss')) return;
  data.isSettling = true;
  const { deskID } = globalData;
  const [roomChange] = hub.deskManager.againCheckNextSessions();
  const changesRoom = roomChange === LOWER_ROOM || roomChange === HIGHER_ROOM;
  // By then the player may have gone on to the next hand, or another player may have left.
  const isCurrent = () =>
    globalData.deskID === deskID && globalData.deskStateType === DeskState.over && client.board.isOver;
  const seconds = client.untilSettlement();
  if (changesRoom)
    client.later(seconds, () => isCurrent() && client.gameDesk.showRoomChange(roomChange === HIGHER_ROOM));
  client.later(seconds + (changesRoom ? ROOM_CHANGE_SECONDS : 0), () => {
    data.isSettling = false;
    if (isCurrent()) hub.uiManager.getUiFrm('UiPokerDiss', (form) => form.show(() => {}, result));
  });
}
