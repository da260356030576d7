import type { CardSeat } from '../../cards/board/CardBoard.ts';
import type { SentCard } from '../../cards/rules/CardGame.ts';
import { type CardId, cardValue } from '../../cards/rules/cardIds.ts';
import type { View } from '../../table/protocol/seats.ts';
import { FACE_VALUES } from '../../table/tileFaces.ts';
import { COVERED, LYING, putOn, STANDING, type TilePose } from '../../table/tiles/places.ts';
import { faceOfTile } from './tileGame.ts';

const LINE = 16;
const OWN = { scale: 0.4, x: 0.06, z: -1.5, up: 0.144, back: 0.12, raised: 0.045 };
const OTHERS = { scale: 0.3, z: -1.42, back: 0.11 };
/** Positions of plays, by view: the middle of their lines, and their upper line. */
const PLAYED = {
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
export interface Laid {
  key: string;
  face: number;
  place: TilePose;
  from: number;
}
/** Heights from which tiles drop: new tiles of a hand are put down gently, and played ones are slapped down. */
const [SOFTLY, HARD] = [0.05, 0.35];

/**
 * Shows a wild tile as the tile that it stands for. Next to the nines, there may be no such tile; it then keeps its own
 * face.
 */
function faceOf(value: number, standsFor = 0): number {
  const face = faceOfTile(standsFor);
  return FACE_VALUES.includes(face) ? face : faceOfTile(value);
}

function laid(
  view: View,
  key: string,
  face: number,
  at: readonly [x: number, y: number, z: number],
  more: Partial<TilePose>,
  turn: readonly [number, number, number] = STANDING,
  from = SOFTLY,
): Laid {
  const places = new Map<0, TilePose>();
  putOn(view, places)(0, ...at, turn, more);
  return { key, face, place: places.get(0)!, from };
}

/** Places the player's hand in one line or, from 17 tiles on, in two: the first tiles are behind and higher. */
export function ownPlaces(
  hand: readonly CardId[],
  raised: ReadonlySet<CardId>,
  faces: ReadonlyMap<CardId, number> = new Map(),
): Laid[] {
  return hand.map((id, at) => {
    const isBehind = hand.length > LINE && at < LINE;
    const [k, n] = isBehind ? [at, LINE] : hand.length > LINE ? [at - LINE, hand.length - LINE] : [at, hand.length];
    const y = (0.41 * OWN.scale) / 2 + (isBehind ? OWN.up : 0) + (raised.has(id) ? OWN.raised : 0);
    const z = OWN.z + (isBehind ? OWN.back : 0);
    return laid(0, `own${id}`, faceOf(cardValue(id), faces.get(id)), [OWN.x * (n - 1) - 2 * OWN.x * k, y, z], {
      isHand: true,
      scale: OWN.scale,
    });
  });
}

/** Places a hidden hand. Once the game is over, places the remaining tiles face up. */
export function otherPlaces(view: View, { cards, count }: CardSeat, isOver: boolean): Laid[] {
  const width = 0.3 * OTHERS.scale;
  return Array.from({ length: count }, (_, at) => {
    const line = Math.floor(at / LINE);
    const n = Math.min(LINE, count - LINE * line);
    const depth = isOver ? 0.41 * OTHERS.scale : OTHERS.back;
    const y = ((isOver ? 0.22 : 0.41) * OTHERS.scale) / 2;
    const face = isOver && cards[at] ? faceOfTile(cardValue(cards[at]!)) : 0;
    const x = ((n - 1) / 2 - (at % LINE)) * width;
    return laid(
      view,
      `${view}:${at}`,
      face,
      [x, y, OTHERS.z - line * depth],
      { scale: OTHERS.scale },
      isOver ? LYING : STANDING,
    );
  });
}

/** Order of the ten tiles of a plane, so that each line contains a triple and a pair. */
const PLANE = [0, 1, 2, 6, 7, 3, 4, 5, 8, 9];

/** Places the last play of a seat, upright for the viewer. Lines have five tiles, but six tiles share a single line. */
export function playPlaces(view: View, tiles: readonly SentCard[]): Laid[] {
  const line = tiles.length === 6 ? 6 : 5;
  const [middle, top] = PLAYED.at[view]!;
  const order = tiles.length === 10 ? PLANE : tiles.map((_, at) => at);
  return order.map((which, at) => {
    const { paiVal, paifrom } = tiles[which]!;
    const row = Math.floor(at / line);
    const n = Math.min(line, tiles.length - line * row);
    const x = middle + ((n - 1) / 2 - (at % line)) * PLAYED.width;
    const y = (0.22 * PLAYED.scale) / 2;
    const face = faceOf(paiVal, paifrom);
    const place = [x, y, top - row * PLAYED.line] as const;
    return laid(0, `play${view}:${at}`, face, place, { scale: PLAYED.scale }, LYING, HARD);
  });
}

/**
 * Places three face-down tiles in front of the seat that gives them away, or in front of its partner while they move
 * there.
 */
export function giftPlaces(view: View, isCrossing: boolean): Laid[] {
  const { scale, z } = GIFT;
  return [1, 0, -1].map((step, at) =>
    laid(
      isCrossing ? (view + 2) % 4 : view,
      `gift${view}:${at}`,
      0,
      [0.31 * scale * step, 0.11 * scale, z],
      { scale },
      COVERED,
    ),
  );
}
