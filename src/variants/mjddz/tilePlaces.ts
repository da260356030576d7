import type { CardSeat } from '../../cards/board/CardBoard.ts';
import type { SentCard } from '../../cards/rules/CardGame.ts';
import { type CardId, cardValue } from '../../cards/rules/cardIds.ts';
import type { View } from '../../table/protocol/seats.ts';
import { FACE_VALUES } from '../../table/tileFaces.ts';
import { COVERED, createTilePlacer, LYING, STANDING, type TilePose } from '../../table/tiles/places.ts';
import { faceOfTile } from './tileGame.ts';

const MAX_PER_LINE = 16;
const OWN_HAND = { scale: 0.4, x: 0.06, z: -1.5, up: 0.144, back: 0.12, raised: 0.045 };
const OTHER_HANDS = { scale: 0.3, z: -1.42, back: 0.11 };
/** Positions of plays, by view: the middle of their lines, and their upper line. */
const PLAYS = {
  scale: 0.52,
  width: 0.158,
  line: 0.217,
  at: [
    [0, -0.5],
    [-0.81, 0.12],
    [0, 0.84],
    [0.81, 0.12],
  ] as const,
};

/** Tiles that a seat gives away are placed in front of it. */
const GIFT = { scale: 0.45, z: -0.66 };

/**
 * A tile on the table: a key that identifies it between updates, its face, its place, and the height from which it
 * drops.
 */
export interface LaidTile {
  key: string;
  face: number;
  place: TilePose;
  from: number;
}
/** Heights from which tiles drop: new tiles of a hand are put down gently, and played ones are slapped down. */
const [SOFT_DROP, HARD_DROP] = [0.05, 0.35];

/**
 * Shows a wild tile as the tile that it stands for. Next to the nines, there may be no such tile; it then keeps its own
 * face.
 */
function faceOf(value: number, standsFor = 0): number {
  const face = faceOfTile(standsFor);
  return FACE_VALUES.includes(face) ? face : faceOfTile(value);
}

function placeTile(
  view: View,
  key: string,
  face: number,
  at: readonly [x: number, y: number, z: number],
  extras: Partial<TilePose>,
  rotation: readonly [number, number, number] = STANDING,
  from = SOFT_DROP,
): LaidTile {
  const places = new Map<0, TilePose>();
  const [x, y, z] = at;
  createTilePlacer(view, places)(0, { x, y, z, turn: rotation, ...extras });
  return { key, face, place: places.get(0)!, from };
}

/** Places the player's hand in one line or, from 17 tiles on, in two: the first tiles are behind and higher. */
export function ownPlaces(
  hand: readonly CardId[],
  raised: ReadonlySet<CardId>,
  faces: ReadonlyMap<CardId, number> = new Map(),
): LaidTile[] {
  return hand.map((id, at) => {
    const isBehind = hand.length > MAX_PER_LINE && at < MAX_PER_LINE;
    const [indexInLine, lineLength] = isBehind
      ? [at, MAX_PER_LINE]
      : hand.length > MAX_PER_LINE
        ? [at - MAX_PER_LINE, hand.length - MAX_PER_LINE]
        : [at, hand.length];
    const y = (0.41 * OWN_HAND.scale) / 2 + (isBehind ? OWN_HAND.up : 0) + (raised.has(id) ? OWN_HAND.raised : 0);
    const z = OWN_HAND.z + (isBehind ? OWN_HAND.back : 0);
    return placeTile(
      0,
      `own${id}`,
      faceOf(cardValue(id), faces.get(id)),
      [OWN_HAND.x * (lineLength - 1) - 2 * OWN_HAND.x * indexInLine, y, z],
      {
        isHand: true,
        scale: OWN_HAND.scale,
      },
    );
  });
}

/** Places a hidden hand. Once the hand is over, places its remaining tiles face up. */
export function otherPlaces(view: View, { cards, count }: CardSeat, isOver: boolean): LaidTile[] {
  const width = 0.3 * OTHER_HANDS.scale;
  return Array.from({ length: count }, (_, at) => {
    const line = Math.floor(at / MAX_PER_LINE);
    const lineLength = Math.min(MAX_PER_LINE, count - MAX_PER_LINE * line);
    const depth = isOver ? 0.41 * OTHER_HANDS.scale : OTHER_HANDS.back;
    const y = ((isOver ? 0.22 : 0.41) * OTHER_HANDS.scale) / 2;
    const face = isOver && cards[at] ? faceOfTile(cardValue(cards[at])) : 0;
    const x = ((lineLength - 1) / 2 - (at % MAX_PER_LINE)) * width;
    return placeTile(
      view,
      `${view}:${at}`,
      face,
      [x, y, OTHER_HANDS.z - line * depth],
      { scale: OTHER_HANDS.scale },
      isOver ? LYING : STANDING,
    );
  });
}

/** Order of the ten tiles of a plane, so that each line contains a triple and a pair. */
const PLANE_ORDER = [0, 1, 2, 6, 7, 3, 4, 5, 8, 9];

/** Places the last play of a seat, upright for the viewer. Lines have five tiles, but six tiles share a single line. */
export function playPlaces(view: View, tiles: readonly SentCard[]): LaidTile[] {
  const line = tiles.length === 6 ? 6 : 5;
  const [centerX, topZ] = PLAYS.at[view]!;
  const order = tiles.length === 10 ? PLANE_ORDER : tiles.map((_, at) => at);
  return order.map((tileIndex, at) => {
    const { paiVal, paifrom } = tiles[tileIndex]!;
    const row = Math.floor(at / line);
    const lineLength = Math.min(line, tiles.length - line * row);
    const x = centerX + ((lineLength - 1) / 2 - (at % line)) * PLAYS.width;
    const y = (0.22 * PLAYS.scale) / 2;
    const face = faceOf(paiVal, paifrom);
    const place = [x, y, topZ - row * PLAYS.line] as const;
    return placeTile(0, `play${view}:${at}`, face, place, { scale: PLAYS.scale }, LYING, HARD_DROP);
  });
}

/**
 * Places three face-down tiles in front of the seat that gives them away, or in front of its partner while they move
 * there.
 */
export function giftPlaces(view: View, isCrossing: boolean): LaidTile[] {
  const { scale, z } = GIFT;
  return [1, 0, -1].map((step, at) =>
    placeTile(
      isCrossing ? (view + 2) % 4 : view,
      `gift${view}:${at}`,
      0,
      [0.31 * scale * step, 0.11 * scale, z],
      { scale },
      COVERED,
    ),
  );
}
