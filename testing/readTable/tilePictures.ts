import type { Hand } from '../../localhall/mahjong/Hand.ts';
import { app } from '../../src/engine/app.ts';
import { MeshRenderer } from '../../src/engine/space/MeshRenderer.ts';
import { COVERED_FLAG, type SeatTiles, type Tile } from '../../src/table/board/Board.ts';
import { faceCell } from '../../src/table/tileFaces.ts';
import { ascending, type KnownSeat, markedValues, ordinaryTiles } from './KnownSeat.ts';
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

/** A tile as it is drawn on the table. */
interface TilePicture {
  value: number;
  hasMark: boolean;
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
      hasMark: node.children.some(({ active }) => active),
      isDimmed: color === DIMMED,
      isStanding: node.angle === 0,
      isFaceUp: node.angle > 0,
      isOwn: mesh === OWN_TILE,
      discardedAt: discardPositionAt(node),
    };
  });
}

/** The viewer sits where `z` is lowest, and the player to their right where `x` is lowest. */
function discardPositionAt({ x, z }: { x: number; z: number }): number | undefined {
  const [offset, distance] = [Math.abs(x), Math.abs(z)].sort((a, b) => a - b) as [number, number];
  if (distance > MAX_DISTANCE || offset > MAX_OFFSET) return undefined;

  const isAtSide = distance === Math.abs(x);
  if (isAtSide) return x < 0 ? 1 : 3;
  return z < 0 ? 0 : 2;
}

/** Compares which tiles lie open, which of them are marked as special, and in front of whom the discards lie. */
export function differencesInTilePictures(hand: Hand, seats: readonly KnownSeat[]): string[] {
  const pictures = tilePictures().filter(({ isFaceUp }) => isFaceUp);
  const { board } = hand;
  const marked = markedValues(hand);
  const wronglyMarked = pictures.filter(({ value, hasMark }) => hasMark !== marked.includes(value));

  return [
    ...difference('open tiles', ordinaryValues(pictures), ordinaryValues(board.seats.flatMap(openTilesOf))),
    ...difference('tiles with a wrong or missing mark', ordinaryValues(wronglyMarked), []),
    ...seats.flatMap(({ seat, position, label }) => {
      const discards = pictures.filter(({ discardedAt }) => discardedAt === position);
      const tiles = board.seats[seat]!;
      return difference(
        `discards of ${label}`,
        ordinaryValues(discards),
        ordinaryValues(tiles.discards.filter(isOpen)),
      );
    }),
  ];
}

const ordinaryValues = (tiles: readonly { value: number }[]) =>
  ascending(ordinaryTiles(tiles.map(({ value }) => value)));

const isOpen = ({ flag, facing }: Tile) => flag !== COVERED_FLAG && facing !== 'down';

const openTilesOf = ({ hand, drawn, discards, melds, rows }: SeatTiles): Tile[] => [
  ...[...hand, ...drawn].filter(({ facing }) => facing === 'up'),
  ...[...discards, ...melds.flatMap(({ tiles }) => tiles), ...Object.values(rows).flat()].filter(isOpen),
];
