import type { CardSeat } from '../../cards/board/CardBoard.ts';
import type { SentCard } from '../../cards/rules/CardGame.ts';
import { type CardId, cardValue } from '../../cards/rules/cardIds.ts';
import type { View } from '../../table/protocol/seats.ts';
import { FACE_VALUES } from '../../table/tileFaces.ts';
import { COVERED, createTilePlacer, LEANING, LYING, STANDING, type TilePose } from '../../table/tiles/places.ts';
import { faceOfTile, isFlower } from './tileGame.ts';

/** Maximum number of tiles in a line of a hand. */
const MAX_PER_LINE = 16;
/** Size of a tile at scale 1. All sizes and positions in this file are in units of the 3D world. */
const [TILE_WIDTH, TILE_HEIGHT, TILE_DEPTH] = [0.3, 0.41, 0.22];
/** `width` is the space that each tile takes up. If the hand has two lines, the first line is further up and back. */
const OWN_HAND = { scale: 0.4, width: 0.12, z: -1.5, firstLine: { up: 0.144, back: 0.12 }, raised: 0.045 };
const OTHER_HANDS = { scale: 0.3, z: -1.42, lineDistance: 0.11 };
/**
 * Where the last plays are on the table. `at` contains the center of each play's first line of tiles, by view (position
 * on this screen).
 */
const PLAYS = {
  scale: 0.52,
  width: 0.158,
  lineDistance: 0.217,
  at: [
    [0, -0.5],
    [-0.81, 0.12],
    [0, 0.84],
    [0.81, 0.12],
  ] as const,
};

/** Tiles that a player gives to their partner are placed in front of the player first. */
const GIFT = { scale: 0.45, width: 0.1395, z: -0.66 };

/** A tile on the table. `key` identifies it between updates, and `from` is the height from which it drops. */
export interface LaidTile {
  key: string;
  face: number;
  /** Whether the tile is wild. It is marked even if it shows the tile that it stands for. */
  isWild: boolean;
  place: TilePose;
  from: number;
}
/** Heights from which tiles drop: new tiles of a hand are put down gently, and played ones are slapped down. */
const [SOFT_DROP, HARD_DROP] = [0.05, 0.35];

export const ownTileKey = (id: CardId): string => `own${id}`;

/**
 * Returns the face to show for a tile. A wild tile shows the tile that it stands for, or its own face if there is no
 * such tile.
 */
function faceOf(value: number, standsFor = 0): number {
  const face = faceOfTile(standsFor);
  return FACE_VALUES.includes(face) ? face : faceOfTile(value);
}

interface TileOptions {
  key: string;
  /** The value of the tile in messages; 0 for a hidden one. */
  value: number;
  /** For a wild tile, the value of the tile that it stands for. */
  standsFor?: number | undefined;
  at: readonly [x: number, y: number, z: number];
  scale: number;
  /** Whether the tile belongs to the player's own hand. */
  isHand?: boolean;
  rotation?: readonly [number, number, number];
  dropHeight?: number;
}

/** Places a tile on the side of the table where the player with this view sits. */
function placeTile(
  view: View,
  { key, value, standsFor, at, scale, isHand, rotation = STANDING, dropHeight = SOFT_DROP }: TileOptions,
): LaidTile {
  const [x, y, z] = at;
  const positionOnOwnSide = { x, y, z, turn: rotation, scale, ...(isHand && { isHand }) };

  // Turns the position to the side of that player, and stores the result in `places`.
  const places = new Map<'tile', TilePose>();
  createTilePlacer(view, places)('tile', positionOnOwnSide);

  const face = faceOf(value, standsFor);
  return { key, face, isWild: isFlower(value), place: places.get('tile')!, from: dropHeight };
}

/**
 * Returns which line a tile is in, counted from 0, and how far it is to the left of the middle of that line, in tiles.
 */
function positionInLines(index: number, count: number, maxPerLine: number): { line: number; offset: number } {
  const line = Math.floor(index / maxPerLine);
  const column = index % maxPerLine;

  const remainingCount = count - maxPerLine * line;
  const lineLength = Math.min(maxPerLine, remainingCount);
  const middleColumn = (lineLength - 1) / 2;

  return { line, offset: middleColumn - column };
}

interface OwnHandState {
  raised: ReadonlySet<CardId>;
  /** The tiles that wild tiles stand for, while a hint is shown. */
  faces: ReadonlyMap<CardId, number>;
  isOver: boolean;
}

/**
 * Places the player's hand in one line or, if it has more than 16 tiles, in two. The first line is then behind the
 * second and higher. When the hand has ended, the tiles fall back like those of the other players.
 */
export function ownPlaces(hand: readonly CardId[], { raised, faces, isOver }: OwnHandState): LaidTile[] {
  const { scale, width, firstLine } = OWN_HAND;
  const rotation = isOver ? LEANING : STANDING;
  const hasTwoLines = hand.length > MAX_PER_LINE;

  return hand.map((id, index) => {
    const { line, offset } = positionInLines(index, hand.length, MAX_PER_LINE);
    const x = offset * width;
    let y = (TILE_HEIGHT * scale) / 2;
    let { z } = OWN_HAND;

    const isBehind = hasTwoLines && line === 0;
    if (isBehind) {
      y += firstLine.up;
      z += firstLine.back;
    }
    if (raised.has(id)) y += OWN_HAND.raised;

    const tile = { key: ownTileKey(id), value: cardValue(id), standsFor: faces.get(id) };
    return placeTile(0, { ...tile, at: [x, y, z], scale, rotation, isHand: true });
  });
}

/**
 * Places another player's hand. The tiles stand upright with hidden faces until the hand has ended, and then lie face
 * up.
 */
export function otherPlaces(view: View, { cards, count }: CardSeat, isOver: boolean): LaidTile[] {
  const { scale } = OTHER_HANDS;
  const [width, height, depth] = [TILE_WIDTH * scale, TILE_HEIGHT * scale, TILE_DEPTH * scale];
  const standing = { rotation: STANDING, y: height / 2, lineDistance: OTHER_HANDS.lineDistance };
  const lying = { rotation: LYING, y: depth / 2, lineDistance: height };
  const { rotation, y, lineDistance } = isOver ? lying : standing;

  return Array.from({ length: count }, (_, index) => {
    const { line, offset } = positionInLines(index, count, MAX_PER_LINE);
    const card = cards[index];
    const value = isOver && card ? cardValue(card) : 0;
    const at = [offset * width, y, OTHER_HANDS.z - line * lineDistance] as const;
    return placeTile(view, { key: `${view}:${index}`, value, at, scale, rotation });
  });
}

/** Order of the ten tiles of a plane (two triples and two pairs), so that each line contains a triple and a pair. */
const PLANE_ORDER = [0, 1, 2, 6, 7, 3, 4, 5, 8, 9];

/**
 * Places the last play of a seat so that the user sees it upright. A line has five tiles, except that six tiles share a
 * single line.
 */
export function playPlaces(view: View, tiles: readonly SentCard[]): LaidTile[] {
  const { scale, width, lineDistance } = PLAYS;
  const [centreX, topZ] = PLAYS.at[view]!;
  const y = (TILE_DEPTH * scale) / 2;

  const isPlane = tiles.length === 10;
  const orderedTiles = isPlane ? PLANE_ORDER.map((tileIndex) => tiles[tileIndex]!) : tiles;
  const tilesPerLine = tiles.length === 6 ? 6 : 5;

  return orderedTiles.map(({ paiVal, paifrom }, index) => {
    const { line, offset } = positionInLines(index, tiles.length, tilesPerLine);
    const at = [centreX + offset * width, y, topZ - line * lineDistance] as const;
    const tile = { key: `play${view}:${index}`, value: paiVal, standsFor: paifrom };
    return placeTile(0, { ...tile, at, scale, rotation: LYING, dropHeight: HARD_DROP });
  });
}

/**
 * Places the three face-down tiles that a player gives to their partner: in front of the player at first, and in front
 * of the partner once the exchange has begun.
 */
export function giftPlaces(view: View, isCrossing: boolean): LaidTile[] {
  const { scale, width, z } = GIFT;
  const y = (TILE_DEPTH * scale) / 2;
  const partnerView = (view + 2) % 4;
  const shownView = isCrossing ? partnerView : view;

  return [1, 0, -1].map((offset, index) => {
    const at = [offset * width, y, z] as const;
    return placeTile(shownView, { key: `gift${view}:${index}`, value: 0, at, scale, rotation: COVERED });
  });
}
