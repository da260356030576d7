import type { CardBoard } from '../../cards/board/CardBoard.ts';
import * as changes from '../../cards/board/changes.ts';
import { type CardId, idsOf, without } from '../../cards/rules/cardIds.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { messages } from './messages.ts';

/** State that only this game has, in addition to that of card games. It is reset for each hand. */
interface TileState {
  /** Highest multiplier that the hand can reach. */
  cap: number;
  /** Whether the player may reveal their hand when leading. */
  mayOpen: boolean;
  /** Which seats have revealed their hand during play. */
  opened: boolean[];
  /** Which seats have already chosen the tiles for their partner, during the exchange. */
  chosen: boolean[];
  /** The tiles that the player gives away, and those received from the partner while they are still moving. */
  given: readonly CardId[];
  arriving: readonly CardId[];
}
export type TileBoard = CardBoard & TileState;

export const emptyTileState = (): TileState => ({
  cap: 0,
  mayOpen: false,
  opened: [],
  chosen: [],
  given: [],
  arriving: [],
});

export function resetTileState(board: CardBoard): void {
  Object.assign(board, emptyTileState());
}

const ownSeatOf = (board: CardBoard) => board.seats[board.own];
const idsIn = (tiles: readonly { paiVal: number }[]): CardId[] =>
  idsOf(tiles.map(({ paiVal }) => paiVal).filter((value) => value > 0));

export function setMultiple(board: TileBoard, { intbeishu, fengding }: MessageOf<typeof messages.MULTIPLIER>): void {
  board.multiple = changes.validMultiple(intbeishu);
  board.cap = fengding;
  board.isCalling = false;
}

/**
 * Handles `GIVE_TILES_REQUEST`: everybody gives three tiles to their partner. After a reconnect, `chosen` has already
 * been restored.
 */
export function askToGive(board: TileBoard): void {
  if (!board.chosen.length) board.chosen = board.seats.map(() => false);
  changes.setTurn(board, board.own, 'give');
}

export function recordChoice(board: TileBoard, { pSite, isHuan }: MessageOf<typeof messages.TILES_CHOSEN>): void {
  board.chosen[pSite] = isHuan === 1;
  if (pSite === board.own && board.turn?.kind === 'give') board.turn = null;
}

/**
 * Handles `TILES_EXCHANGED`: exchanges tiles with the player opposite. If the player hasn't chosen any in time, the
 * server has chosen the tiles to give away.
 */
export function exchange(board: TileBoard, { hpaidata }: MessageOf<typeof messages.TILES_EXCHANGED>): void {
  const seat = ownSeatOf(board);
  if (!seat) return;

  const givenValues = hpaidata.map(({ chuPai1 }) => chuPai1);
  const receivedValues = hpaidata.map(({ ruPai1 }) => ruPai1);
  const remainingCards = without(seat.cards, givenValues);
  // Equal tiles have different ids, so the new ids depend on the tiles that are already in the hand.
  const arriving = idsOf(receivedValues, remainingCards);
  seat.cards = [...remainingCards, ...arriving];

  board.given = [];
  board.arriving = arriving;
  board.chosen = board.seats.map(() => true);
  if (board.turn?.kind === 'give') board.turn = null;
}

export function endExchange(board: TileBoard): void {
  board.arriving = [];
  board.chosen = [];
}

/** Handles `PLAY_ALONE_REQUEST`: asks whether to play alone. Only sent to the player who has to decide. */
export const askForHou = (board: TileBoard): void => changes.setTurn(board, board.own, 'call');

/** Handles `PLAY_ALONE`: a player plays alone against the other three, so nobody else is asked any more. */
export function callHou(board: TileBoard, { site }: MessageOf<typeof messages.PLAY_ALONE>): void {
  if (board.turn?.kind === 'call') board.turn = null;
  board.landlord = site;
}

export const refuseHou = (board: TileBoard, { site }: MessageOf<typeof messages.PLAY_ALONE_REFUSED>): void =>
  changes.setSeatWord(board, site, 'bujiao');

/** Removes what all players have played, because the next player leads. */
function clearPlays({ seats }: CardBoard): void {
  for (const seat of seats) seat.played = null;
}

/**
 * Called when the table has been restored. The message about it may contain the last plays although the next player
 * leads, and `HAND_STATE` follows with the state that only this game has.
 */
export function completeRestore(board: TileBoard, message: MessageOf<typeof messages.OPT_RECONECT>): void {
  resetTileState(board);
  if (board.turn?.kind === 'lead') clearPlays(board);
  // In other card games, `operArr` lists the remaining hands after the end. Here, it may still contain the last plays.
  if (board.isOver) changes.restoreHands(board, message);
}

/** Values of `opt` in `TURN`. With any other value, it is nobody's turn. */
const [LEAD_OPTION, FOLLOW_OPTION] = [1, 2];

/**
 * Handles `TURN`: when a player leads, the previous plays are removed. Each pass stays visible until that player's next
 * turn. Otherwise, nobody would see the last one, because the next player leads right after it.
 */
export function giveTurn(board: TileBoard, message: MessageOf<typeof messages.TURN>): void {
  if (message.opt === LEAD_OPTION) {
    clearPlays(board);
  } else if (message.opt === FOLLOW_OPTION) {
    // The first tiles have been played, so the texts of players who refused to play alone disappear.
    for (const seat of board.seats) if (seat.word === 'bujiao') seat.word = null;
  } else {
    return;
  }

  changes.updateTurn(board, message);
  board.mayOpen = message.isMing === 1;
}

export function setPlace(board: TileBoard, { pSite, rank }: MessageOf<typeof messages.PLAYER_FINISHED>): void {
  if (board.seats[pSite]) board.seats[pSite].place = rank;
}

/** Called when the hand ends. If only one player still has tiles, they get the last place. */
export function setLastPlace(board: TileBoard): void {
  const seatsWithTiles = board.seats.filter(({ place }) => !place);
  if (seatsWithTiles.length === 1) seatsWithTiles[0]!.place = board.seats.length;
}

export function replaceHand(board: TileBoard, { pSite, paiArr }: MessageOf<typeof messages.NEW_HAND>): void {
  const seat = board.seats[pSite];
  if (seat) Object.assign(seat, { cards: idsIn(paiArr), count: paiArr.length });
}

export function revealHand(board: TileBoard, { pSite, paiArr }: MessageOf<typeof messages.SHOWN_HAND>): void {
  const seat = board.seats[pSite];
  if (!seat) return;
  seat.isOpen = true;
  board.opened[pSite] = true;
  if (pSite !== board.own) seat.cards = idsIn(paiArr);
}

export function updateCounter(board: TileBoard, { shengYuArr }: MessageOf<typeof messages.TILE_COUNTS>): void {
  board.counter = { left: Object.fromEntries(shengYuArr.map(({ val, num }) => [val, num])), played: {} };
}

/** Handles `HAND_STATE`: restores what `OPT_RECONECT` leaves out. */
export function restoreTileState(
  board: TileBoard,
  { curr_opercode, playerData }: MessageOf<typeof messages.HAND_STATE>,
): void {
  const isExchanging = curr_opercode === messages.GIVE_TILES_REQUEST;
  const isBeforeFirstPlay = isExchanging || curr_opercode === messages.PLAY_ALONE_REQUEST;
  // The restored table may already name the player who will lead.
  if (isBeforeFirstPlay && board.turn?.kind === 'lead') board.turn = null;

  if (isExchanging) {
    // The server doesn't send which tiles the player has chosen to give away, so these stay in their hand until the
    // exchange.
    board.chosen = playerData.map(({ HuanSate: hasChosen }, site) => site !== board.own && hasChosen === 1);
  }

  for (const [site, { rank, isMingPai, Hou }] of playerData.entries()) {
    const seat = board.seats[site];
    if (!seat) continue;

    seat.place = rank;
    board.opened[site] = isMingPai === 1;
    // Unless the server has sent the tiles of a revealed hand again, it is shown face down instead of not at all.
    seat.isOpen = board.opened[site] && seat.cards.length > 0;

    const playsAlone = Hou === 1;
    if (playsAlone) board.landlord = site;
  }
}
