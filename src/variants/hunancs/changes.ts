import { type Board, handOf, type Tile } from '../../table/board/Board.ts';
import { changes, seatOf, tileOf } from '../../table/board/changes.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { messages } from './messages.ts';

type Message<Id> = MessageOf<typeof messages, Id>;
type SentTile = Parameters<typeof tileOf>[0];

/** Flag of a kong tile that comes from the tiles opened earlier, not from the hand. */
const OPENED_FLAG = 51;

/**
 * Separates opened tiles from the two dice at the end of the list. The last tiles of the wall may come without dice.
 */
export function splitOpenedTiles<One extends SentTile>({
  paiArr,
  ishaidi,
}: {
  paiArr: readonly One[];
  ishaidi: number;
}) {
  const count = paiArr.length - 2;
  const tiles = paiArr.slice(0, ishaidi ? Math.max(1, count) : count);
  const dice = ishaidi && count < 1 ? [] : paiArr.slice(-2).map(({ paiVal }) => paiVal);
  return { tiles, dice };
}

/**
 * Returns the tiles listed in the message. Uses matching tiles from the table where possible, and creates the others.
 */
function matchTiles(available: readonly Tile[], sent: readonly SentTile[]): Tile[] {
  const remaining = [...available];
  return sent.map((entry) => {
    const index = remaining.findIndex(({ value }) => value === entry.paiVal);
    return index < 0 ? tileOf(entry) : remaining.splice(index, 1)[0]!;
  });
}

/**
 * Takes the tiles opened by a kong off the table and returns them. If another player has already taken them, equal ones
 * are created.
 */
function takeOpened({ seats, latest }: Board, sent: readonly SentTile[]): Tile[] {
  const opener = latest && seats[latest.seat];
  const openedTiles = opener?.discards.filter((tile) => latest!.tiles.includes(tile)) ?? [];
  const takenTiles = matchTiles(openedTiles, sent);
  if (opener) opener.discards = opener.discards.filter((tile) => !takenTiles.includes(tile));
  return takenTiles;
}

/** A kong from the player's own hand. It may include opened tiles. */
const kongFromHand = (code: 204 | 205) => (board: Board, message: Message<252>) => {
  const openedTiles = message.paiArr.filter(({ paiflg }) => paiflg === OPENED_FLAG);
  const tiles = takeOpened(board, openedTiles).map((tile) => Object.assign(tile, { flag: OPENED_FLAG }));
  seatOf(board, message.pSite).drawn.push(...tiles);
  changes[code]!(board, message);
};

/** Board changes for messages that only this table has. */
export const ownChanges = {
  /**
   * Players can win on tiles opened by a kong, even by their own. The first of these tiles completes the hand; the
   * others are placed next to it.
   */
  206: (board: Board, message: Message<206>): void => {
    if (!message.isGang) {
      changes[206]!(board, message);
      return;
    }
    const seat = seatOf(board, message.pSite);
    const [winningTile, ...others] = takeOpened(board, message.paiArr);
    seat.rows.beside = others;
    seat.hand = handOf(seat);
    seat.drawn = [Object.assign(winningTile!, { facing: 'up' as const })];
  },

  251: changes[203]!,
  252: kongFromHand(205),
  253: kongFromHand(204),

  300: ({ seats }: Board, { playerData }: Message<300>): void => {
    for (const [site, { IsKaiGang }] of playerData.entries()) if (IsKaiGang > 0) seats[site]!.declared = 0;
  },

  /** Tiles without a value stay hidden. */
  303: (board: Board, { site, liangpaiArr }: Message<303>): void => {
    const hand = handOf(seatOf(board, site));
    for (const sent of liangpaiArr.filter(({ paiVal }) => paiVal > 0)) {
      const existing = hand.find(({ value, facing }) => value === sent.paiVal && !facing);
      Object.assign(existing ?? hand.find(({ value }) => !value)!, tileOf(sent), { facing: 'up' });
    }
  },

  /**
   * After opening tiles, a player must discard what they draw for the rest of the hand. The last tile of the wall,
   * however, goes to the player who takes it.
   */
  306: (board: Board, message: Message<306>): void => {
    const { site, ishaidi } = message;
    const seat = seatOf(board, site);
    const openedTiles = splitOpenedTiles(message).tiles.map(tileOf);
    board.latest = ishaidi ? null : { seat: site, tiles: openedTiles };
    if (ishaidi) seat.drawn = openedTiles.map((tile) => ({ ...tile, facing: 'up' }));
    else {
      seat.declared = 0;
      seat.discards.push(...openedTiles);
    }
  },

  /**
   * The message lists all discards of the seat. Missing ones were claimed, and new ones are the last tiles of the wall.
   */
  307: (board: Board, { pSite, paiArr }: Message<307>): void => {
    const seat = seatOf(board, pSite);
    const previous = seat.discards;
    seat.discards = matchTiles(previous, paiArr);
    const tiles = seat.discards.filter((tile) => !previous.includes(tile));
    if (!tiles.length) return;
    seat.drawn = [];
    board.latest = { seat: pSite, tiles };
  },

  314: (board: Board, { pSite }: Message<314>): void => {
    for (const tile of handOf(seatOf(board, pSite))) delete tile.facing;
  },
};
