import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { handOf } from '../../table/board/Board.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { seatPlayers } from '../../table/client/start.ts';
import { askInWindow, type TimedChoice } from '../../table/families/timedChoice.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { withoutTiles } from '../../table/rules/hand.ts';
import type { WindowsOf } from '../../ui/forms/Forms.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';
import { firstWins } from './firstWins.ts';
import { type messages, requests } from './messages.ts';

/** `opt` in `LAST_TILE_CHOICE`, and `piao` in `EARLY_WIN_CHOICE`. */
const [REFUSE, ACCEPT] = [1, 2];

/**
 * Closes the questions and stops the countdown. Also needed when the server has answered for a player who was too slow.
 */
export function endQuestions({ data, gameDesk }: mjClientBase): void {
  hideWindows('uihunanfirsthu', 'uihunancshaidi');
  gameDesk.deskLeftNum.stopTimer();
  data.hand.allowed = null;
}

/** Handles `SEATS_BY_DICE`: the players are seated at random. */
export function swapSeats(
  client: mjClientBase,
  { playerArr: players }: MessageOf<typeof messages.SEATS_BY_DICE>,
): Promise<void> {
  hub.UiToast.showToast('随机换座中');
  // The server may list the players in the order of their previous seats.
  const playerArr = players.toSorted((one, other) => one.site - other.site);
  const { gameID: gameId, deskID: deskId } = globalData;
  return seatPlayers(client, { gameId, deskId, playerNum: playerArr.length, playerArr, roleNum: 0, roleArr: [] });
}

/** Returns whether the player accepts. If another player has to decide, shows a waiting message and returns null. */
async function askToAccept(windowName: WindowsOf<TimedChoice>, site: Seat, question?: string): Promise<boolean | null> {
  const isOwnDecision = site === globalData.mySite;
  if (isOwnDecision) {
    // The first button (0) refuses.
    const pressedButton = await askInWindow(windowName, undefined, question);
    return pressedButton > 0;
  }

  // If several players are asked one after another, the waiting message may already be open.
  hub.uiManager.getUiFrm(windowName, (form) => (form.node.active ? form.reload(null) : form.show(null)));
  return null;
}

/** Handles `LAST_TILE_OFFER`: asks whether to take the last tile of the wall. */
export async function askForLastTile(
  client: mjClientBase,
  { site }: MessageOf<typeof messages.LAST_TILE_OFFER>,
): Promise<void> {
  const isTaken = await askToAccept('uihunancshaidi', site);
  if (isTaken === null) return;
  client.sendGameRequest(requests, requests.LAST_TILE_CHOICE, { site, opt: isTaken ? ACCEPT : REFUSE });
}

/** Returns the question that names the wins in this hand. */
function openingWinQuestion(values: readonly number[]): string | undefined {
  const { names } = firstWins(values);
  // The server may accept wins that have no name in the client.
  return names.length ? `起手胡（${names.join(' ')}）？` : undefined;
}

/**
 * Handles `EARLY_WIN_OFFER`: asks whether to win before the first discard. In the player's own hand, tiles that needn't
 * be shown for this win are darkened.
 */
export async function askForOpeningWin(
  client: mjClientBase,
  { pSite, flag, anpaiArr: tilesToHide }: MessageOf<typeof messages.EARLY_WIN_OFFER>,
): Promise<void> {
  const { hand, board } = client.data;
  const isOwn = pSite === globalData.mySite;
  const isSecret = flag !== 0;
  if (isSecret && !isOwn) return;

  client.gameDesk.deskLeftNum.startTimer(globalData.trusteeshipTime());

  const values = handOf(board.seats[pSite]!).map(({ value }) => value);
  if (isOwn) {
    // All tiles that aren't allowed are darkened.
    const hiddenValues = tilesToHide.map(({ paiVal }) => paiVal);
    hand.allowed = withoutTiles(values, hiddenValues);
  }
  client.align();

  const isAccepted = await askToAccept('uihunanfirsthu', pSite, openingWinQuestion(values));
  const isDecidedByOther = isAccepted === null;
  if (isDecidedByOther) return;

  hand.allowed = null;
  client.align();
  client.sendGameRequest(requests, requests.EARLY_WIN_CHOICE, { pSite, piao: isAccepted ? ACCEPT : REFUSE });
}
