import { type Board, handOf, type Tile } from '../../table/board/Board.ts';
import { changes, defineChanges, seatOf, tileOf } from '../../table/board/changes.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { messages } from './messages.ts';

type SentTile = Parameters<typeof tileOf>[0];

/** Flag of a kong tile that doesn't come from the hand: it was turned up from the wall after an earlier kong. */
const OPENED_FLAG = 51;

const DICE_COUNT = 2;

/**
 * Separates the tiles turned up after a kong from the two dice at the end of the list. The last tile of the wall
 * (`ishaidi`) may be sent without dice.
 */
export function splitOpenedTiles<Entry extends SentTile>(message: {
  paiArr: readonly Entry[];
  ishaidi: number;
}): { tiles: Entry[]; dice: number[] } {
  const { paiArr: entries, ishaidi } = message;
  const isLastTileWithoutDice = ishaidi > 0 && entries.length <= DICE_COUNT;
  if (isLastTileWithoutDice) return { tiles: entries.slice(0, 1), dice: [] };

  const dice = entries.slice(-DICE_COUNT).map(({ paiVal }) => paiVal);
  return { tiles: entries.slice(0, -DICE_COUNT), dice };
}

/**
 * Returns the tiles listed in the message. Uses matching tiles from the table where possible, and creates the missing
 * ones.
 */
function matchTiles(tilesOnTable: readonly Tile[], sentTiles: readonly SentTile[]): Tile[] {
  const unmatchedTiles = [...tilesOnTable];

  return sentTiles.map((sent) => {
    const index = unmatchedTiles.findIndex(({ value }) => value === sent.paiVal);
    if (index < 0) return tileOf(sent);

    const [matchingTile] = unmatchedTiles.splice(index, 1);
    return matchingTile!;
  });
}

/**
 * Takes tiles that were turned up after a kong off the table and returns them. If another player has already taken
 * them, creates equal ones.
 */
function takeOpenedTiles({ seats, latest }: Board, sentTiles: readonly SentTile[]): Tile[] {
  // The opened tiles are the latest discards, until somebody takes them. `latest` is null afterwards.
  const opener = latest && seats[latest.seat];
  if (!opener) return sentTiles.map(tileOf);

  const openedTiles = opener.discards.filter((tile) => latest.tiles.includes(tile));
  const takenTiles = matchTiles(openedTiles, sentTiles);
  opener.discards = opener.discards.filter((tile) => !takenTiles.includes(tile));

  return takenTiles;
}

/**
 * Handles a kong from the player's own hand. It may include a tile that was turned up after an earlier kong. Such a
 * tile is first moved to the hand.
 */
const kongFromHand = (code: number) => (board: Board, message: MessageOf<typeof messages.OPENING_ADDED_KONG>) => {
  const openedTiles = message.paiArr.filter(({ paiflg }) => paiflg === OPENED_FLAG);
  for (const tile of takeOpenedTiles(board, openedTiles)) {
    tile.flag = OPENED_FLAG;
    seatOf(board, message.pSite).drawn.push(tile);
  }

  const applyKong = changes[code]!;
  applyKong(board, message);
};

/** Messages that change the board in a different way than in other games. */
export const ownChanges = defineChanges(messages, {
  /**
   * A player who takes the last tile of the wall already holds it when it is turned up (`OPENED_TILES`). Some servers
   * then report it as a draw, too, which must not add it a second time.
   */
  OPT_MO_PAI: (board: Board, message: MessageOf<typeof messages.OPT_MO_PAI>): void => {
    const isAlreadyDrawn = handOf(seatOf(board, message.pSite)).length % 3 === 2;
    if (!isAlreadyDrawn) changes[messages.OPT_MO_PAI]!(board, message);
  },

  /**
   * With `isGang`, the player wins on tiles that were turned up from the wall after a kong. The first of these tiles
   * completes the hand; the others are placed next to it.
   */
  OPT_HU: (board: Board, message: MessageOf<typeof messages.OPT_HU>): void => {
    if (!message.isGang) {
      changes[messages.OPT_HU]!(board, message);
      return;
    }

    const seat = seatOf(board, message.pSite);
    const [winningTile, ...others] = takeOpenedTiles(board, message.paiArr);

    seat.rows.beside = others;
    seat.hand = handOf(seat);
    seat.drawn = [Object.assign(winningTile!, { facing: 'up' as const })];
  },

  OPENING_KONG: changes[messages.OPT_MGANG]!,
  OPENING_ADDED_KONG: kongFromHand(Opt_Enum_MJ.OPT_BGANG),
  OPENING_CONCEALED_KONG: kongFromHand(Opt_Enum_MJ.OPT_AGANG),

  Reconect_SELF: ({ seats }: Board, { playerData }: MessageOf<typeof messages.Reconect_SELF>): void => {
    for (const [site, { IsKaiGang }] of playerData.entries()) {
      const hasOpenedTiles = IsKaiGang > 0;
      if (hasOpenedTiles) seats[site]!.declared = 0;
    }
  },

  /** Reveals the tiles that prove the win. Tiles without a value stay hidden. */
  EARLY_WIN: (board: Board, { site, liangpaiArr }: MessageOf<typeof messages.EARLY_WIN>): void => {
    const hand = handOf(seatOf(board, site));
    const sentTiles = liangpaiArr.filter(({ paiVal }) => paiVal > 0);

    for (const sent of sentTiles) {
      const equalTiles = hand.filter(({ value }) => value === sent.paiVal);
      // In the player's own hand, the tile is already known. Other players' tiles have no value until they are shown,
      // except in replays, where they already lie open.
      const tile = equalTiles.find(({ facing }) => !facing) ?? hand.find(({ value }) => value === 0) ?? equalTiles[0]!;
      Object.assign(tile, tileOf(sent), { facing: 'up' });
    }
  },

  /**
   * Turns up tiles from the wall after a kong. They become discards, and for the rest of the hand the player can only
   * discard the tiles they draw. The last tile of the wall is different: the player who takes it draws it.
   */
  OPENED_TILES: (board: Board, message: MessageOf<typeof messages.OPENED_TILES>): void => {
    const { site, ishaidi: isLastTile } = message;
    const seat = seatOf(board, site);
    const openedTiles = splitOpenedTiles(message).tiles.map(tileOf);

    if (isLastTile) {
      seat.drawn = openedTiles.map((tile) => ({ ...tile, facing: 'up' }));
      board.latest = null;
      return;
    }

    seat.discards.push(...openedTiles);
    seat.declared = 0;
    board.latest = { seat: site, tiles: openedTiles };
  },

  /**
   * `paiArr` lists all discards of the player, including the last tile of the wall if it didn't complete their hand.
   */
  OPENED_TILES_REFUSED: (board: Board, { pSite, paiArr }: MessageOf<typeof messages.OPENED_TILES_REFUSED>): void => {
    const seat = seatOf(board, pSite);
    const previousDiscards = seat.discards;
    seat.discards = matchTiles(previousDiscards, paiArr);

    const newDiscards = seat.discards.filter((tile) => !previousDiscards.includes(tile));
    if (!newDiscards.length) return;

    seat.drawn = [];
    board.latest = { seat: pSite, tiles: newDiscards };
  },

  EARLY_WIN_HIDDEN: (board: Board, { pSite }: MessageOf<typeof messages.EARLY_WIN_HIDDEN>): void => {
    for (const tile of handOf(seatOf(board, pSite))) delete tile.facing;
  },
});
