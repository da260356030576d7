import type { CardGame, PlayToBeat } from '../../cards/rules/CardGame.ts';
import { type CardId, cardValue } from '../../cards/rules/cardIds.ts';
import { HandAnalyser } from '../../cards/rules/HandAnalyser.ts';
import { BOMB, cardsOf, type pokerCardRecord, type pokerPlay, pokerHandType as t } from '../../cards/rules/patterns.ts';

/** The highest single tile. Two of them are a bomb. */
const WHITE_DRAGON = 34;
/** Flowers are wild: they can replace any other tile. */
const [FIRST_FLOWER, LAST_FLOWER] = [46, 53];
export const isFlower = (value: number): boolean => value >= FIRST_FLOWER;

/** What a flower counts as if it is led alone: the lowest tile. */
const LONE_FLOWER_VALUE = 1;

/**
 * Tiles whose values in messages differ from the values of their faces. In messages, dots are the lowest suit and
 * dragons the highest tiles.
 */
const MOVED_TILES = [
  // Dots.
  { firstValue: 1, firstFace: 32, count: 9 },
  // Dragons.
  { firstValue: 32, firstFace: 5, count: 3 },
];

/** Converts a tile's value in messages to its face. */
export function faceOfTile(value: number): number {
  const moved = MOVED_TILES.find(({ firstValue, count }) => value >= firstValue && value < firstValue + count);
  return moved ? value - moved.firstValue + moved.firstFace : value;
}

/** Converts a tile's face to its value in messages. */
export function tileOfFace(face: number): number {
  const moved = MOVED_TILES.find(({ firstFace, count }) => face >= firstFace && face < firstFace + count);
  return moved ? face - moved.firstFace + moved.firstValue : face;
}

const range = (first: number, last: number) => Array.from({ length: last - first + 1 }, (_, index) => first + index);

/** Values of dots, bamboo, characters and dragons. The values between these ranges don't exist. */
const TILE_VALUES = [...range(1, 18), ...range(21, 29), ...range(32, WHITE_DRAGON)];

/** First values of straights and runs of pairs that aren't allowed, because they would leave their suit. */
const BROKEN_STRAIGHTS = [...range(6, 9), ...range(15, 20)];
const BROKEN_PAIR_RUNS = [8, 9];

/**
 * The patterns of Dou-Di-Zhu with mahjong tiles. Runs have a fixed length, and a triple can't be played with an extra
 * single tile.
 */
export const tileAnalyser = new HandAnalyser({
  patterns: {
    1: [{ code: t._1_0, size: 1, groups: 1, maxStart: WHITE_DRAGON, maxWild: 0 }],
    2: [{ code: t._2_0, size: 2, groups: 1, maxStart: 33, maxWild: 1 }],
    3: [{ code: t._3_0, size: 3, groups: 1, maxStart: 33, maxWild: 2 }],
    5: [
      { code: t._1n0, size: 1, groups: 5, maxStart: 25, maxWild: 4, excludedStarts: BROKEN_STRAIGHTS },
      { code: t._3_2, size: 3, groups: 1, maxStart: 33, maxWild: 3, kickers: { kind: 'pairs', count: 1 } },
      { code: t._4_1, size: 4, groups: 1, maxStart: 33, maxWild: 4, kickers: { kind: 'singles', count: 1 } },
    ],
    6: [
      { code: t._2n0, size: 2, groups: 3, maxStart: 27, maxWild: 5, excludedStarts: BROKEN_PAIR_RUNS },
      { code: t._3n0, size: 3, groups: 2, maxStart: 28, maxWild: 5 },
    ],
    10: [{ code: t._3n2, size: 3, groups: 2, maxStart: 28, maxWild: 6, kickers: { kind: 'pairs', count: 2 } }],
  },
  maxCards: 33,
  minStart: { set: 1, run: 1 },
  unambiguousBombs: [BOMB.wild, BOMB.hard, BOMB.jokers],
  rockets: [t._2_w],
  keptBombs: [t._2_w],
  lowestJoker: WHITE_DRAGON,
  wildKickerValues: TILE_VALUES,
  wildGroupValues: { sets: [1], planes: [] },
  notDragged: [],
  missingBombs: [t._3_w],
  loneWildValue: LONE_FLOWER_VALUE,
});

const recordOf = (id: CardId): pokerCardRecord => {
  const value = cardValue(id);
  return { val: id, realval: value, lai: Number(isFlower(value)), laival: 0 };
};

/**
 * Chooses between several patterns that the same tiles form: the first one or, if that is a triple with a pair, the
 * highest triple with a pair.
 */
function choosePattern(readings: readonly pokerPlay[]): pokerPlay {
  const [firstReading] = readings;
  const isTripleWithPair = firstReading!.res === t._3_2;
  if (!isTripleWithPair) return firstReading!;

  const triplesWithPair = readings.filter(({ res }) => res === t._3_2);
  return triplesWithPair.sort((a, b) => b.start - a.start)[0]!;
}

/** During auto-play, a player leads the lowest single tile and never beats a play. */
function chooseAutoPlay(hand: readonly pokerCardRecord[], last: PlayToBeat | null): pokerPlay | null {
  if (last) return null;
  const [lowestTile] = [...hand].sort((a, b) => a.lai - b.lai || a.val - b.val);
  return tileAnalyser.checkPokerHands([lowestTile!])[0]!;
}

/**
 * Whether nobody with this number of tiles could beat the play. Two tiles or more could be a bomb, and even two white
 * dragons lose to larger bombs.
 */
function isUnbeatable({ num, minpai }: PlayToBeat, tileCount: number): boolean {
  return tileCount === 1 && (num > 1 || minpai === WHITE_DRAGON);
}

export const tileGame: CardGame = {
  seats: 4,
  isBankerAlone: false,
  deal: 32,
  pack: [...TILE_VALUES.flatMap((value) => [value, value, value, value]), ...range(FIRST_FLOWER, LAST_FLOWER)],
  analyser: tileAnalyser,
  printedFace: faceOfTile,
  recordOf,
  // A wild tile that is played alone ranks below all other tiles.
  valueToSend: (rank, code) => (code === t._1_0 ? 0 : rank),
  choosePattern,
  plainValue: (value, code) => {
    if (!isFlower(value)) return value;
    return code === t._1_0 ? LONE_FLOWER_VALUE : 0;
  },
  startOf: ({ paiVal, paifrom }) => {
    if (paifrom > 0) return paifrom;
    return isFlower(paiVal) ? 0 : paiVal;
  },
  isUnbeatable,
  chooseAutoPlay,
};

/** The patterns that a bot may lead with, and their numbers of tiles. */
const LEAD_PATTERNS = [
  { code: t._1_0, tileCount: 1 },
  { code: t._2_0, tileCount: 2 },
  { code: t._3_0, tileCount: 3 },
  { code: t._1n0, tileCount: 5 },
  { code: t._3_2, tileCount: 5 },
  { code: t._2n0, tileCount: 6 },
  { code: t._3n0, tileCount: 6 },
  { code: t._3n2, tileCount: 10 },
];

/** Chooses what a bot leads. Prefers plays that have many tiles, are low, and don't break up pairs or triples. */
export function chooseLead(allTiles: readonly pokerCardRecord[]): pokerPlay {
  const naturalTiles = allTiles.filter(({ lai }) => !lai);
  const plays = LEAD_PATTERNS.flatMap(({ code, tileCount }) => {
    const foundPlays = tileAnalyser.beginCue(code, tileCount, 0, naturalTiles);
    return foundPlays.filter(({ res }) => res === code);
  });

  // Only wild tiles are left, so the last one is played.
  if (!plays.length) return tileAnalyser.checkPokerHands(allTiles.slice(-1))[0]!;

  const ratedPlays = plays.map((play) => ({ play, score: scoreLead(play, naturalTiles) }));
  const [best] = ratedPlays.sort((a, b) => b.score - a.score);
  return best!.play;
}

/** Rates a lead for a bot; higher is better. */
function scoreLead(play: pokerPlay, hand: readonly pokerCardRecord[]): number {
  const tiles = cardsOf(play);
  const countIn = (list: readonly pokerCardRecord[], value: number) =>
    list.filter(({ realval }) => realval === value).length;
  // The play breaks up a pair or a triple if further copies of its tiles stay in the hand.
  const tilesOfBrokenGroups = tiles.filter(({ realval }) => countIn(hand, realval) > countIn(tiles, realval));

  return 2 * tiles.length - 1.5 * tilesOfBrokenGroups.length - 0.15 * play.start;
}

/** From this value on, tiles don't form runs, because they are dragons or flowers. */
const FIRST_HONOUR = 30;

/**
 * Returns the three tiles that a hand needs least: preferably low single tiles that aren't part of a straight. Flowers and
 * white dragons are only among them if the hand has hardly anything else.
 */
export function leastNeeded<Tile extends Pick<pokerCardRecord, 'realval' | 'lai'>>(hand: readonly Tile[]): Tile[] {
  const values = hand.map(({ realval }) => realval);

  // What counts most comes first: wild tiles and the highest one, then equal tiles and straights.
  const ratedTiles = hand.map((tile) => {
    const equalTiles = values.filter((value) => value === tile.realval);
    const length = runLength(tile.realval, values);
    const isPartOfStraight = length >= 5;
    const needForRun = isPartOfStraight ? 16 : 2 * length;
    const isTopTile = tile.lai > 0 || tile.realval === WHITE_DRAGON;
    return { tile, need: 100 * Number(isTopTile) + 8 * equalTiles.length + needForRun + tile.realval / 5 };
  });

  const leastNeededFirst = ratedTiles.sort((a, b) => a.need - b.need);
  return leastNeededFirst.slice(0, 3).map(({ tile }) => tile);
}

/** Returns the length of the run of consecutive values in the hand that contains this one. */
function runLength(value: number, values: readonly number[]): number {
  if (value >= FIRST_HONOUR) return 0;

  let first = value;
  while (values.includes(first - 1)) first--;
  let last = value;
  while (values.includes(last + 1)) last++;

  return last - first + 1;
}
