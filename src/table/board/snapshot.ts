import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { DESK, SEAT } from '../protocol/common.ts';
import type { Body, Draft } from '../protocol/layouts.ts';
import type { Seat } from '../protocol/seats.ts';
import { FULL_HAND_SIZE } from '../rules/hand.ts';
import {
  type Board,
  type ClaimableTiles,
  COVERED_FLAG,
  emptySeat,
  handOf,
  isHandOpen,
  type SeatTiles,
  type Tile,
  tilesWith,
} from './Board.ts';
import { tileOf, tilesOfMove } from './changes.ts';
import { sortHand } from './order.ts';

/** The fields of `OPT_RECONECT` that all mahjong tables send. */
export type FullTable = Body<typeof DESK>;
type Player = FullTable['playerData'][number];
type SentTile = FullTable['operPaiArr'][number];

const LAID_DOWN = 1;
const { OPT_CHI, OPT_PENG, OPT_MGANG, OPT_AGANG } = Opt_Enum_MJ;
const MELD_CODES: readonly number[] = [OPT_CHI, OPT_PENG, OPT_MGANG, OPT_AGANG];

/** Creates the board from `OPT_RECONECT`, which a player receives after a reconnect. The wild tiles are sent later. */
export function boardFromSnapshot(message: FullTable): Board {
  const seats = message.playerData.map((player) => seatFromSnapshot(player, message.daoState === LAID_DOWN));
  showWinningTiles(message, seats);
  return { seats, wall: message.pai_leavenum, latest: findClaimableTiles(message, seats), wild: [] };
}

/** Turns up the tiles on which players have won. If the others play on, the rest of the winner's hand stays hidden. */
function showWinningTiles({ playerData, operCode, pSite, chupaiSite }: FullTable, seats: SeatTiles[]): void {
  for (const [site, { drawn }] of seats.entries()) {
    const hasJustWon = operCode === Opt_Enum_MJ.OPT_HU && pSite === site;
    if (hasJustWon) for (const tile of drawn) tile.facing = 'up';

    // In their turn, other players may only have drawn this tile, and nobody may see it, even if the server sends it.
    const hasWon = hasJustWon || site !== chupaiSite;
    const [tile] = drawn;
    const isHidden = tile?.value === 0;
    const { lpaiVal: value, lpaiflg: flag } = playerData[site]!;
    if (hasWon && isHidden && value > 0) Object.assign(tile, { value, flag, facing: 'up' });
  }
}

function seatFromSnapshot(player: Player, isLaidDown: boolean): SeatTiles {
  const tiles = handFromSnapshot(player);
  if (isLaidDown) for (const tile of tiles) tile.facing = 'up';

  // Between turns, a player has 13 tiles, where each meld counts as three. All others have been drawn in this turn.
  const drawnCount = tiles.length + 3 * player.cpgArr.length - FULL_HAND_SIZE;
  const hasDrawnSeveral = drawnCount > 1;
  const drawn = hasDrawnSeveral ? separateTilesDrawnTogether(tiles, drawnCount) : findDrawnTile(tiles, player.lpaiVal);

  return {
    ...emptySeat(),
    hand: tiles.filter((tile) => !drawn.includes(tile)),
    drawn,
    discards: player.dachuArr.map(tileOf),
    melds: player.cpgArr.map(({ operCode, paiArr }) => ({
      code: operCode,
      tiles: paiArr.map((sentTile) => ({ ...tileOf(sentTile), owner: sentTile.paiOwner })),
    })),
    rows: player.buhuaArr.length ? { flowers: player.buhuaArr.map(tileOf) } : {},
  };
}

/** Returns the tiles of a hand. The server sends the values only of those that this player may see. */
function handFromSnapshot({ showPaiArr, handNum }: Player): Tile[] {
  const knownTiles = showPaiArr.map(tileOf);
  const hiddenCount = handNum - knownTiles.length;
  const hiddenTiles = Array.from({ length: hiddenCount }, (): Tile => ({ value: 0, flag: 0 }));
  return [...knownTiles, ...hiddenTiles];
}

/** Added to the flags of tiles that a player has drawn at once, if there are several. */
const DRAWN_TOGETHER = 80;

/** Returns the tiles that were drawn together. If the server has marked them, removes the marks. */
function separateTilesDrawnTogether(hand: Tile[], count: number): Tile[] {
  const markedTiles = hand.filter(({ flag }) => flag >= DRAWN_TOGETHER);
  for (const tile of markedTiles) tile.flag -= DRAWN_TOGETHER;
  return markedTiles.length ? markedTiles : hand.slice(-count);
}

/**
 * Returns the tile that is shown apart from the hand if the player has to discard. This is the tile that was drawn last
 * or, if the player hasn't drawn one, any tile of the hand.
 */
function findDrawnTile(hand: Tile[], lastDrawnValue: number): Tile[] {
  const mustDiscard = hand.length % 3 === 2;
  if (!mustDiscard) return [];

  const isDrawnTileKnown = lastDrawnValue > 0;
  const lastDrawn = isDrawnTileKnown ? hand.findLast(({ value }) => value === lastDrawnValue) : undefined;
  return [lastDrawn ?? sortHand(hand)[0]!];
}

/** Used if several tiles were turned over at once: those with this flag or a higher one can no longer be claimed. */
const TAKEN_FLAG = 50;

/** Finds the tiles that may be claimed after the last operation. */
function findClaimableTiles({ operCode, pSite, operPaiArr }: FullTable, seats: SeatTiles[]): ClaimableTiles | null {
  const seat = seats[pSite];
  if (!seat || !operPaiArr.length) return null;

  // The tiles of a new meld can't be claimed.
  if (MELD_CODES.includes(operCode)) return null;

  const movedTiles = tilesOfMove(operCode, operPaiArr);
  const isAddedToPung = operCode === Opt_Enum_MJ.OPT_BGANG;
  const tiles = isAddedToPung ? findTileAddedToPung(seat, movedTiles[0]!.paiVal) : findLastDiscards(seat, movedTiles);
  return tiles ? { seat: pSite, tiles } : null;
}

function findTileAddedToPung({ melds }: SeatTiles, value: number): Tile[] | undefined {
  const extendedPung = melds.find(({ code, tiles }) => code === Opt_Enum_MJ.OPT_BGANG && tiles.at(-1)!.value === value);
  return extendedPung?.tiles.slice(-1);
}

/** Returns the discards of the last operation, or null if they can't be claimed any more. */
function findLastDiscards({ discards }: SeatTiles, sentTiles: readonly SentTile[]): Tile[] | null {
  // Only if there are several tiles do their flags say which of them have been taken.
  const haveTakenFlags = sentTiles.length > 1;
  const claimable = haveTakenFlags ? sentTiles.filter(({ paiflg }) => paiflg < TAKEN_FLAG) : sentTiles;
  if (!claimable.length) return null;

  // The tiles may already have been claimed, so check whether they are still there. If several tiles were discarded at
  // once, the server may send them in any order.
  const lastDiscards = discards.slice(-claimable.length);
  const values = claimable.map(({ paiVal }) => paiVal);
  const areStillThere = tilesWith(lastDiscards, values).length === values.length;
  return areStillThere ? lastDiscards : null;
}

/** Returns the tile as messages contain it. */
export const sentTile = ({ value, flag }: Tile) => ({ paiVal: value, paiflg: flag });

/** Returns the tiles of a hand. Those that were drawn together are marked, so that the client shows them apart. */
function sentHand({ hand, drawn }: SeatTiles) {
  const mark = drawn.length > 1 ? DRAWN_TOGETHER : 0;
  return [...hand.map(sentTile), ...drawn.map((tile) => sentTile({ ...tile, flag: tile.flag + mark }))];
}

/**
 * Returns what `OPT_RECONECT` tells `viewer` about a seat. The hands and concealed kongs of other players stay hidden,
 * unless their hands lie face up.
 */
export function seatSnapshot(seat: SeatTiles, pSite: Seat, viewer: Seat, isLaidDown = false): Draft<typeof SEAT> {
  const isVisible = isLaidDown || pSite === viewer || isHandOpen(seat);
  // The tile on which a player has won lies face up, even if the rest of their hand is hidden.
  const lastDrawn = seat.drawn.findLast(({ facing }) => isVisible || facing === 'up');

  // Tiles on the table are visible to everybody, except for those that lie face down.
  const sentTableTile = (tile: Tile) => {
    const isHidden = tile.flag === COVERED_FLAG && !isVisible;
    return isHidden ? { ...sentTile(tile), paiVal: 0 } : sentTile(tile);
  };

  return {
    pSite,
    handNum: handOf(seat).length,
    showPaiArr: isVisible ? sentHand(seat) : [],
    lpaiVal: lastDrawn?.value,
    lpaiflg: lastDrawn?.flag,
    dachuArr: seat.discards.map(sentTableTile),
    cpgArr: seat.melds.map(({ code, tiles }) => ({
      operCode: code,
      paiArr: tiles.map((tile) => ({ ...sentTableTile(tile), paiOwner: tile.owner })),
    })),
    buhuaArr: seat.rows.flowers?.map(sentTile),
  };
}
