import type { Hand } from '../../localhall/mahjong/Hand.ts';
import { app } from '../../src/engine/app.ts';
import type { Node } from '../../src/engine/Node.ts';
import { MeshRenderer } from '../../src/engine/space/MeshRenderer.ts';
import { COVERED_FLAG, handOf, type Tile, wonTilesOf } from '../../src/table/board/Board.ts';
import { faceCell } from '../../src/table/tileFaces.ts';
import { MARKS } from '../../src/table/tiles/looks.ts';
import { ascending, hasRedFace, type KnownSeat, markedValues, ordinaryTiles, treasureOf } from './KnownSeat.ts';
import { difference } from './looks.ts';

/** Shape of the tiles in the viewer's hand. The other tiles on the table are drawn with fewer details. */
const OWN_TILE = 'tile';
/** Color of the tiles in the viewer's hand that can't be played. */
const DIMMED = '#A9A3B5';
/**
 * The discards lie in front of their player: at most this far from the middle of the table, and from the middle of the
 * player's side.
 */
const [MAX_DISTANCE, MAX_OFFSET] = [1, 0.5];
const HIGHEST_VALUE = 130;

/** The marks in the order in which the picture with all marks contains them. */
const MARK_NAMES = Object.keys(MARKS);

/** A tile as it is drawn on the table. */
export interface TilePicture {
  value: number;
  /** Names of the marks on the tile. */
  marks: string[];
  isDimmed: boolean;
  isStanding: boolean;
  isFaceUp: boolean;
  /** Whether it is in the viewer's hand. */
  isOwn: boolean;
  /** The position on the screen of the player in front of whom it lies as a discard; undefined for other tiles. */
  discardedAt?: number;
}

export function tilePictures(): TilePicture[] {
  const valuesByCell = new Map<number, number>();
  for (let value = HIGHEST_VALUE; value > 0; value--) valuesByCell.set(faceCell(value), value);

  const nodes = app.scene.root.child('GameDesk')!.child('tiles')!.children;
  const tileNodes = nodes.filter(({ active, name }) => active && name === 'tile');
  return tileNodes.map((node) => {
    const { mesh, cell, color } = node.component(MeshRenderer)!;
    return {
      value: valuesByCell.get(cell)!,
      marks: marksOn(node),
      isDimmed: color === DIMMED,
      isStanding: node.angle === 0,
      isFaceUp: node.angle > 0,
      isOwn: mesh === OWN_TILE,
      discardedAt: discardPositionAt(node),
    };
  });
}

function marksOn(tile: Node): string[] {
  const marks = tile.children.filter(({ active }) => active);
  return marks.map((mark) => MARK_NAMES[mark.component(MeshRenderer)!.cell]!);
}

/** The viewer sits where `z` is lowest, and the player to their right where `x` is lowest. */
function discardPositionAt({ x, z }: { x: number; z: number }): number | undefined {
  const [offset, distance] = [Math.abs(x), Math.abs(z)].sort((a, b) => a - b) as [number, number];
  if (distance > MAX_DISTANCE || offset > MAX_OFFSET) return undefined;

  const isAtSide = distance === Math.abs(x);
  if (isAtSide) return x < 0 ? 1 : 3;
  return z < 0 ? 0 : 2;
}

/** Compares which tiles stand or lie open, which of them are marked as special, and in front of whom the discards lie. */
export function differencesInTilePictures(hand: Hand, seats: readonly KnownSeat[]): string[] {
  const pictures = tilePictures().filter(({ isOwn }) => !isOwn);
  const openPictures = pictures.filter(({ isFaceUp }) => isFaceUp);
  const marked = markedValues(hand);
  const wronglyMarked = openPictures.filter(
    ({ value, marks }) => value !== treasureOf(hand) && marks.length > 0 !== marked.includes(value),
  );

  const standingCount = pictures.filter(({ isStanding }) => isStanding).length;
  const knownOpenTiles = seats.flatMap((seat) => openTilesOf(hand, seat));
  return [
    ...difference('standing tiles of the other players', standingCount, countStandingTiles(hand, seats)),
    ...difference('open tiles', ordinaryValues(openPictures), ordinaryValues(knownOpenTiles)),
    ...difference('tiles with a wrong or missing mark', ordinaryValues(wronglyMarked), []),
    ...seats.flatMap(({ seat, position, label }) => {
      const discards = openPictures.filter(({ discardedAt }) => discardedAt === position);
      const knownDiscards = readableTiles(hand, hand.board.seats[seat]!.discards);
      return difference(`discards of ${label}`, ordinaryValues(discards), ordinaryValues(knownDiscards));
    }),
  ];
}

/** The hands of winners are laid down. If they play on, the tile that they have drawn stands next to their hand. */
function countStandingTiles({ board, winners }: Hand, seats: readonly KnownSeat[]): number {
  const otherSeats = seats.filter(({ position }) => position > 0);
  const tiles = otherSeats.flatMap(({ seat }) => {
    const seatTiles = board.seats[seat]!;
    if (!winners.includes(seat)) return handOf(seatTiles);
    return wonTilesOf(seatTiles).length ? seatTiles.drawn : [];
  });
  return tiles.filter(({ facing }) => facing === undefined).length;
}

/** Returns the tiles of a seat that everybody can read. */
function openTilesOf(hand: Hand, { seat, position }: KnownSeat): Tile[] {
  const tiles = hand.board.seats[seat]!;
  const { discards, melds, rows } = tiles;
  const tilesOnTable = [...discards, ...melds.flatMap((meld) => meld.tiles), ...Object.values(rows).flat()];
  // The viewer may see their own hand even if it is covered for the others, so it isn't compared.
  const openHand = position === 0 ? [] : handOf(tiles).filter(({ facing }) => facing === 'up');
  return readableTiles(hand, [...tilesOnTable, ...openHand]);
}

/** Leaves out tiles that lie face down, and those with another face than usual. */
const readableTiles = (hand: Hand, tiles: readonly Tile[]): Tile[] =>
  tiles.filter((tile) => tile.flag !== COVERED_FLAG && tile.facing !== 'down' && !hasRedFace(hand, tile));

const ordinaryValues = (tiles: readonly { value: number }[]) =>
  ascending(ordinaryTiles(tiles.map(({ value }) => value)));
