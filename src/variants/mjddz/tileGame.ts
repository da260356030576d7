import type { CardGame } from '../../cards/rules/CardGame.ts';
import { type CardId, cardValue } from '../../cards/rules/cardIds.ts';
import { HandAnalyser } from '../../cards/rules/HandAnalyser.ts';
import { createRow } from '../../cards/rules/HandRules.ts';
import { cardsOf, type pokerCardRecord, type pokerPlay, pokerHandType as t } from '../../cards/rules/patterns.ts';

const range = (first: number, last: number) => Array.from({ length: last - first + 1 }, (_, at) => first + at);

/** Flowers are wild. The white dragon is the highest single tile, and two of them are a bomb. */
const [WHITE, FIRST_FLOWER] = [34, 46];
export const isFlower = (value: number): boolean => value >= FIRST_FLOWER;

/**
 * Converts a server value to a tile face. For the server, dots are the lowest suit here and dragons the highest tiles.
 */
export const faceOfTile = (value: number): number =>
  value > 0 && value < 10 ? value + 31 : value > 31 && value < 35 ? value - 27 : value;
/** Converts a tile face to a server value. */
export const tileOfFace = (face: number): number =>
  face > 31 && face < 41 ? face - 31 : face > 4 && face < 8 ? face + 27 : face;

/** Runs must stay within their suit. These are the first values of runs that wouldn't. */
const BROKEN_RUNS = { straights: [...range(6, 9), ...range(15, 20)], pairs: [8, 9] };

/**
 * The patterns of Dou-Di-Zhu with tiles. Runs have a fixed length, and a triple can't be played with an extra single
 * tile.
 */
export const tileAnalyser = new HandAnalyser({
  rows: {
    1: [createRow(t._1_0, 1, 1, WHITE, 0)],
    2: [createRow(t._2_0, 2, 1, 33, 1)],
    3: [createRow(t._3_0, 3, 1, 33, 2)],
    5: [
      createRow(t._1n0, 1, 5, 25, 4, undefined, BROKEN_RUNS.straights),
      createRow(t._3_2, 3, 1, 33, 3, ['pairs', 1]),
      createRow(t._4_1, 4, 1, 33, 4, ['singles', 1]),
    ],
    6: [createRow(t._2n0, 2, 3, 27, 5, undefined, BROKEN_RUNS.pairs), createRow(t._3n0, 3, 2, 28, 5)],
    10: [createRow(t._3n2, 3, 2, 28, 6, ['pairs', 2])],
  },
  most: 33,
  lowest: [1, 1],
  alone: ['l', 'y', 'w'],
  rockets: [t._2_w],
  kept: [t._2_w],
  joker: WHITE,
  kickers: [...range(1, 18), ...range(21, 29), 32, 33, WHITE],
  clear: { sets: [1], planes: [] },
  vague: [],
  missing: [t._3_w],
  loneWild: 1,
});

const recordOf = (id: CardId): pokerCardRecord => {
  const value = cardValue(id);
  return { val: id, realval: value, lai: Number(isFlower(value)), laival: 0 };
};

export const tileGame: CardGame = {
  seats: 4,
  isBankerAlone: false,
  deal: 32,
  pack: [
    ...[...range(1, 18), ...range(21, 29), ...range(32, 34)].flatMap((value) => [value, value, value, value]),
    ...range(46, 53),
  ],
  analyser: tileAnalyser,
  printed: faceOfTile,
  recordOf,
  // A single wild tile ranks below all others.
  valueToSend: (rank, code) => (code === t._1_0 ? 0 : rank),
  prefer: (ways) =>
    ways[0]!.res === t._3_2
      ? ways.filter(({ res }) => res === t._3_2).reduce((best, way) => (way.start > best.start ? way : best))
      : ways[0]!,
  plain: (value) => (isFlower(value) ? 0 : value),
  startOf: ({ paiVal, paifrom }) => (paifrom > 0 ? paifrom : isFlower(paiVal) ? 0 : paiVal),
  trustee: (hand, last) => {
    const lowest = hand.reduce((low, card) => ((card.lai - low.lai || card.val - low.val) < 0 ? card : low));
    return last ? null : tileAnalyser.checkPokerHands([lowest])[0]!;
  },
};

/** Chooses what a bot leads: many tiles at once, low ones, and none taken from a larger group. */
export function chooseLead(allTiles: readonly pokerCardRecord[]): pokerPlay {
  const hand = allTiles.filter(({ lai }) => !lai);
  const held = new Map<number, number>();
  for (const { realval } of hand) held.set(realval, (held.get(realval) ?? 0) + 1);
  const scoreOf = (play: pokerPlay) => {
    const tiles = cardsOf(play);
    const usedCounts = new Map<number, number>();
    for (const { realval } of tiles) usedCounts.set(realval, (usedCounts.get(realval) ?? 0) + 1);
    const brokenCount = [...usedCounts].reduce(
      (sum, [value, count]) => sum + (held.get(value)! > count ? count : 0),
      0,
    );
    return 2 * tiles.length - 1.5 * brokenCount - 0.15 * play.start;
  };
  const plays = LEAD_PATTERNS.flatMap(([code, count]) =>
    tileAnalyser.beginCue(code, count, 0, hand).filter(({ res }) => res === code),
  );
  const [first, ...others] = plays.length ? plays : tileAnalyser.checkPokerHands(allTiles.slice(-1));
  return others.reduce((best, play) => (scoreOf(play) > scoreOf(best) ? play : best), first!);
}
const LEAD_PATTERNS = [
  [t._1_0, 1],
  [t._2_0, 2],
  [t._3_0, 3],
  [t._1n0, 5],
  [t._3_2, 5],
  [t._2n0, 6],
  [t._3n0, 6],
  [t._3n2, 10],
] as const;

/** Returns the three tiles that a hand needs least: preferably single and low ones that aren't part of a straight. */
export function leastNeeded<Tile extends Pick<pokerCardRecord, 'realval' | 'lai'>>(hand: readonly Tile[]): Tile[] {
  const held = (value: number) => hand.filter(({ realval }) => realval === value).length;
  /** Length of the run of consecutive values that the tile belongs to. */
  const runLength = ({ realval }: Tile) => {
    if (realval > 29) return 0;
    let [from, to] = [realval, realval];
    while (held(from - 1)) from--;
    while (held(to + 1)) to++;
    return to - from + 1;
  };
  const scoreOf = (tile: Tile) => {
    const length = runLength(tile);
    return 100 * tile.lai + 8 * held(tile.realval) + (length > 4 ? 16 : 2 * length) + tile.realval / 5;
  };
  const scores = new Map(hand.map((tile) => [tile, scoreOf(tile)]));
  return [...hand].sort((a, b) => scores.get(a)! - scores.get(b)!).slice(0, 3);
}
