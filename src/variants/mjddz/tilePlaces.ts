import type { CardSeat } from '../../cards/board/CardBoard.ts';
import type { SentCard } from '../../cards/rules/CardGame.ts';
import { type CardId, cardValue } from '../../cards/rules/cardIds.ts';
import type { View } from '../../table/protocol/seats.ts';
import { FACE_VALUES } from '../../table/tileFaces.ts';
import { COVERED, LEANING, LYING, STANDING, type TilePose, turnToSide } from '../../table/tiles/places.ts';
import { faceOfTile, isFlower } from './tileGame.ts';

// All sizes and positions in this file are in units of the 3D world. Negative `z` is on the player's side, and positive
// `x` to their left.

/** Size of a tile at scale 1. */
const [TILE_WIDTH, TILE_HEIGHT, TILE_DEPTH] = [0.3, 0.41, 0.22];
/** Maximum number of tiles in a line of a hand. */
const HAND_LINE = 16;
/** `width` is the space that each tile takes up. If the hand has two lines, the first line is further up and back. */
const OWN_HAND = { scale: 0.4, width: 0.12, z: -1.5, firstLine: { up: 0.144, back: 0.12 }, raised: 0.045 };
const OTHER_HANDS = { scale: 0.3, z: -1.42, standingLineDistance: 0.11 };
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
/** Heights from which tiles drop: new tiles of a hand are put down gently, and played ones are slapped down. */
const [SOFT_DROP, HARD_DROP] = [0.05, 0.35];

export interface LaidTile {
  /** Identifies the tile between updates. */
  key: string;
  face: number;
  /** Whether the tile is wild. It is marked even if it shows the tile that it stands for. */
  isWild: boolean;
  place: TilePose;
  /** The height from which the tile drops when it appears. */
  dropHeight: number;
}

export const ownTileKey = (id: CardId): string => `own${id}`;

/**
 * Returns what a tile shows. `value` is its value in messages, or 0 if it is hidden. A wild tile shows the tile that it
 * stands for, if there is one.
 */
function lookOf(value: number, standsFor = 0): Pick<LaidTile, 'face' | 'isWild'> {
  const replacedFace = faceOfTile(standsFor);
  const face = FACE_VALUES.includes(replacedFace) ? replacedFace : faceOfTile(value);
  return { face, isWild: isFlower(value) };
}

/**
 * Returns which line a tile is in, counted from 0, and how far it is to the left of the middle of that line, in tiles.
 */
function positionInLines(index: number, count: number, maxPerLine: number): { line: number; offset: number } {
  const line = Math.floor(index / maxPerLine);
  const column = index % maxPerLine;
  const lineLength = Math.min(maxPerLine, count - maxPerLine * line);
  return { line, offset: (lineLength - 1) / 2 - column };
}

interface OwnHandState {
  raised: ReadonlySet<CardId>;
  /** The tiles that wild tiles stand for, while a hint is shown. */
  faces: ReadonlyMap<CardId, number>;
  isOver: boolean;
}

/**
 * Places the player's hand in one line or, if it has more than 16 tiles, in two. The first line is then behind the
 * second and higher. When the hand has ended, the tiles lean back.
 */
export function ownPlaces(hand: readonly CardId[], { raised, faces, isOver }: OwnHandState): LaidTile[] {
  const { scale, width, firstLine } = OWN_HAND;
  const hasTwoLines = hand.length > HAND_LINE;

  return hand.map((id, index) => {
    const { line, offset } = positionInLines(index, hand.length, HAND_LINE);
    let y = (TILE_HEIGHT * scale) / 2;
    let { z } = OWN_HAND;

    const isBehind = hasTwoLines && line === 0;
    if (isBehind) {
      y += firstLine.up;
      z += firstLine.back;
    }
    if (raised.has(id)) y += OWN_HAND.raised;

    const turn = isOver ? LEANING : STANDING;
    const place = turnToSide(0, { x: offset * width, y, z, turn, scale, isHand: true });
    return { key: ownTileKey(id), ...lookOf(cardValue(id), faces.get(id)), place, dropHeight: SOFT_DROP };
  });
}

/**
 * Places another player's hand. The tiles stand upright with hidden faces until the hand has ended, and then lie face
 * up.
 */
export function otherPlaces(view: View, { cards, count }: CardSeat, isOver: boolean): LaidTile[] {
  const { scale, standingLineDistance } = OTHER_HANDS;
  const [width, height, depth] = [TILE_WIDTH * scale, TILE_HEIGHT * scale, TILE_DEPTH * scale];
  const lineDistance = isOver ? height : standingLineDistance;

  return Array.from({ length: count }, (_, index) => {
    const { line, offset } = positionInLines(index, count, HAND_LINE);
    const place = turnToSide(view, {
      x: offset * width,
      y: (isOver ? depth : height) / 2,
      z: OTHER_HANDS.z - line * lineDistance,
      turn: isOver ? LYING : STANDING,
      scale,
    });

    const card = cards[index];
    const value = isOver && card ? cardValue(card) : 0;
    return { key: `${view}:${index}`, ...lookOf(value), place, dropHeight: SOFT_DROP };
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
  const [centerX, firstLineZ] = PLAYS.at[view]!;

  const isPlane = tiles.length === 10;
  const orderedTiles = isPlane ? PLANE_ORDER.map((tileIndex) => tiles[tileIndex]!) : tiles;
  const tilesPerLine = tiles.length === 6 ? 6 : 5;

  return orderedTiles.map(({ paiVal, paifrom }, index) => {
    const { line, offset } = positionInLines(index, tiles.length, tilesPerLine);
    const place = turnToSide(0, {
      x: centerX + offset * width,
      y: (TILE_DEPTH * scale) / 2,
      z: firstLineZ - line * lineDistance,
      turn: LYING,
      scale,
    });
    return { key: `play${view}:${index}`, ...lookOf(paiVal, paifrom), place, dropHeight: HARD_DROP };
  });
}

/**
 * Places the three face-down tiles that a player gives to their partner: in front of the player at first, and in front
 * of the partner once the exchange has begun.
 */
export function giftPlaces(view: View, isCrossing: boolean): LaidTile[] {
  const { scale, width, z } = GIFT;
  const partnerView = (view + 2) % 4;
  const shownView = isCrossing ? partnerView : view;

  return [1, 0, -1].map((offset, index) => {
    const y = (TILE_DEPTH * scale) / 2;
    const place = turnToSide(shownView, { x: offset * width, y, z, turn: COVERED, scale });
    return { key: `gift${view}:${index}`, ...lookOf(0), place, dropHeight: SOFT_DROP };
  });
}
