import { type Board, handOf, type Tile } from '../../table/board/Board.ts';
import { changes, defineChanges, seatOf, tileOf } from '../../table/board/changes.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { messages } from './messages.ts';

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
const kongFromHand = (code: number) => (board: Board, message: MessageOf<typeof messages.OPENING_ADDED_KONG>) => {
  const openedTiles = message.paiArr.filter(({ paiflg }) => paiflg === OPENED_FLAG);
  const tiles = takeOpened(board, openedTiles).map((tile) => Object.assign(tile, { flag: OPENED_FLAG }));
  seatOf(board, message.pSite).drawn.push(...tiles);
  changes[code]!(board, message);
};

/** Board changes for messages that only this table has. */
export const ownChanges = defineChanges(messages, {
  /**
   * Players can win on tiles opened by a kong, even by their own. The first of these tiles completes the hand; the
   * others are placed next to it.
   */
  OPT_HU: (board: Board, message: MessageOf<typeof messages.OPT_HU>): void => {
    if (!message.isGang) {
      changes[messages.OPT_HU]!(board, message);
      return;
    }
    const seat = seatOf(board, message.pSite);
    const [winningTile, ...others] = takeOpened(board, message.paiArr);
    seat.rows.beside = others;
    seat.hand = handOf(seat);
    seat.drawn = [Object.assign(winningTile!, { facing: 'up' as const })];
  },

  OPENING_KONG: changes[messages.OPT_MGANG]!,
  OPENING_ADDED_KONG: kongFromHand(Opt_Enum_MJ.OPT_BGANG),
  OPENING_CONCEALED_KONG: kongFromHand(Opt_Enum_MJ.OPT_AGANG),

  Reconect_SELF: ({ seats }: Board, { playerData }: MessageOf<typeof messages.Reconect_SELF>): void => {
    for (const [site, { IsKaiGang }] of playerData.entries()) if (IsKaiGang > 0) seats[site]!.declared = 0;
  },

  /** Tiles without a value stay hidden. */
  EARLY_WIN: (board: Board, { site, liangpaiArr }: MessageOf<typeof messages.EARLY_WIN>): void => {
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
  OPENED_TILES: (board: Board, message: MessageOf<typeof messages.OPENED_TILES>): void => {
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
  OPENED_TILES_REFUSED: (board: Board, { pSite, paiArr }: MessageOf<typeof messages.OPENED_TILES_REFUSED>): void => {
    const seat = seatOf(board, pSite);
    const previous = seat.discards;
    seat.discards = matchTiles(previous, paiArr);
    const tiles = seat.discards.filter((tile) => !previous.includes(tile));
    if (!tiles.length) return;
    seat.drawn = [];
    board.latest = { seat: pSite, tiles };
  },

  EARLY_WIN_HIDDEN: (board: Board, { pSite }: MessageOf<typeof messages.EARLY_WIN_HIDDEN>): void => {
    for (const tile of handOf(seatOf(board, pSite))) delete tile.facing;
  },
});
