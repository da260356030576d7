import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { HandResult, HandScores } from '../../core/wire/hall/coinRooms.ts';
import { clock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { closeProfile } from '../../table/players/playerProfile.ts';
import { showAndSetUp, showForm } from '../../ui/forms/showForm.ts';
import { areTeammates, winnerOf } from '../board/CardBoard.ts';
import type { CardClient } from './CardClient.ts';

/** Delay before the coins are paid, in seconds. An announcement may extend it. */
const SCORES_DELAY = 2.7;
/** How long the coins are visible before the settlement covers them, in seconds. */
const SCORES_SECONDS = 1;
/** How much later the settlement opens if a change to another room is announced first, in seconds. */
const ROOM_CHANGE_SECONDS = 2;
/** What `againCheckNextSessions` returns if the next hand is in another room. */
const [LOWER_ROOM, HIGHER_ROOM] = [2, 3];

/** Handles `OPT_DAOPAI`: the hand has ended, and all cards are laid open. */
export function showHandEnd(client: CardClient): void {
  const { data, board, gameDesk } = client;
  globalData.endHand();
  data.endedAt = clock.now();

  // Auto-play ends with the hand.
  data.trusteeshipState = false;
  hub.uiManager.get_loaded_ui('UiGameMain')?.set_tuoguanPanel(false);

  const hasWon = areTeammates(board, board.own, winnerOf(board));
  gameDesk.showResult(hasWon);
}

/** Handles `coinsPaid`: shows the coins that each player has won or lost. */
export function showScores(client: CardClient, scores: HandScores): void {
  closeProfile();
  client.paymentsShown = new Promise((resolve) => {
    const openScores = () => {
      // While the page is hidden, announcements don't end. The next hand may have begun when the player returns.
      if (!client.board.isOver) {
        resolve();
        return;
      }

      showAndSetUp('uigamegoldscore', (form) => resolve(form.showScore(scores)));
    };
    client.gameDesk.afterEffects(SCORES_DELAY, openScores, SCORES_SECONDS);
  });
}

/**
 * Handles `coinHandSettled`: shows the settlement after a delay, so that players can first see how the hand has ended.
 * The server may send this message again after a reconnect.
 */
export function settle(client: CardClient, result: HandResult): void {
  const { data, gameDesk } = client;
  const isAlreadyHandled = data.isSettling || hub.uiManager.getUIVisible('UiPokerDiss');
  if (isAlreadyHandled) return;
  data.isSettling = true;

  // After the delay, the player may have gone on to the next hand, or another player may have left. If the player has
  // reconnected, the server may have closed the desk, whose id is 0 then.
  const { deskID } = globalData;
  const isCurrent = () =>
    [deskID, 0].includes(globalData.deskID) && globalData.deskStateType === DeskState.over && client.board.isOver;

  const openSettlement = () => {
    data.isSettling = false;
    if (isCurrent()) showForm('UiPokerDiss', () => {}, result);
  };

  const [roomChange] = hub.deskManager.againCheckNextSessions();
  const delay = client.untilSettlement();
  const changesRoom = roomChange === LOWER_ROOM || roomChange === HIGHER_ROOM;
  if (!changesRoom) {
    gameDesk.afterEffects(delay, openSettlement);
    return;
  }

  gameDesk.afterEffects(delay, () => {
    if (isCurrent()) gameDesk.showRoomChange({ isHigher: roomChange === HIGHER_ROOM });
  });
  gameDesk.afterEffects(delay + ROOM_CHANGE_SECONDS, openSettlement);
}
