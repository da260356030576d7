import { codeOfRank, JOKER, rankOf, suitOf } from './codes.ts';
import { CARD_TYPE_X8G as FAN, fanOf } from './FanConfig.ts';
import { waitFan, waitFanInGroup } from './fanRules.ts';
import { checkHuCombo } from './splits.ts';
import type { WinHandInfo } from './WinHandInfo.ts';

const SUITS = [1, 2, 3];
const RANKS = [1, 2, 3, 4, 5, 6, 7, 8, 9];
/** Number of tiles in a winning hand without melds. */
const FULL_HAND = 14;

/**
 * Ranks of the tiles that a hand lacks for a pattern. `required` is the number of tiles that the pattern requires, for
 * each rank from 1 to 9.
 */
function missingRanks(counts: readonly number[], suit: number, required: readonly number[]): number[] {
  return RANKS.flatMap((rank) => {
    const missingTiles = required[rank - 1]! - counts[codeOfRank(suit, rank)]!;
    return Array<number>(Math.max(0, missingTiles)).fill(rank);
  });
}

/**
 * Rank of the winning tile. A red dragon, which is wild, counts as the first tile that the hand lacks for the pattern.
 */
const winningRank = ({ tile }: WinHandInfo, missing: readonly number[]) =>
  tile === JOKER ? (missing[0] ?? 0) : rankOf(tile);

/**
 * Returns the fan (番) of a pattern, and a second one if the winning tile completed a run in the middle or at its edge
 * (the 3 of 123, the 7 of 789), provided that the pattern allows both fans.
 */
function withWaitFan(patternFan: number, winningTileRank: number, middleRanks: readonly number[]): number[] {
  let wait = 0;
  if ([3, 7].includes(winningTileRank)) wait = FAN.Bianzhang;
  else if (middleRanks.includes(winningTileRank)) wait = FAN.Kanzhang;
  return fanOf(patternFan)!.superposition.includes(wait) ? [patternFan, wait] : [patternFan];
}

/** Number of tiles of each rank in 九莲宝灯, without the one that may be any tile of the suit. */
const NINE_GATES = [3, 1, 1, 1, 1, 1, 1, 1, 3];

function nineGates(info: WinHandInfo): number[] {
  const { hand, counts, jokers, pureSuit } = info;
  if (!pureSuit || hand.length !== FULL_HAND) return [];

  const missing = missingRanks(counts, pureSuit, NINE_GATES);
  if (missing.length > jokers) return [];

  const hasSecondFive = counts[codeOfRank(pureSuit, 5)]! >= 2;
  const middleRanks = hasSecondFive ? [2, 8] : [2, 5, 8];

  return withWaitFan(FAN.Jiulianbaodeng, winningRank(info, missing), middleRanks);
}

/** Number of tiles of each rank in 一色双龙会. */
const DOUBLE_DRAGONS = [2, 2, 2, 0, 2, 0, 2, 2, 2];

function doubleDragons(info: WinHandInfo): number[] {
  const { hand, counts, pureSuit } = info;
  if (!pureSuit || hand.length !== FULL_HAND) return [];

  // Without a surplus tile, the red dragons fill all the gaps, because the hand and the pattern both have 14 tiles.
  const hasSurplusTile = RANKS.some((rank) => counts[codeOfRank(pureSuit, rank)]! > DOUBLE_DRAGONS[rank - 1]!);
  if (hasSurplusTile) return [];

  const missing = missingRanks(counts, pureSuit, DOUBLE_DRAGONS);

  return withWaitFan(FAN.Yiseshuanglonghui, winningRank(info, missing), [2, 8]);
}

/** The ranks of the three runs that form a straight. */
const STRAIGHT_RUNS: readonly (readonly [number, number, number])[] = [
  [1, 2, 3],
  [4, 5, 6],
  [7, 8, 9],
];
/** Returns the lowest rank of the run to which a rank belongs in a straight. */
const runStartOf = (rank: number) => rank - ((rank - 1) % 3);

/** Finds a straight from 1 to 9 in one suit, provided that the other tiles form sets and a pair. */
function straight(info: WinHandInfo): number[] {
  for (const suit of SUITS) {
    const fans = straightInSuit(info, suit);
    if (fans.length) return fans;
  }
  return [];
}

/** Returns the fans (winning patterns) for a straight in this suit, or an empty list if there is none. */
function straightInSuit(info: WinHandInfo, suit: number): number[] {
  const { counts, jokers, meldGroups } = info;

  // A straight consists of three runs. Those that aren't among the melds must be in the hand.
  const isInMeld = (low: number) =>
    meldGroups.some((meld) => meld.kind === 'run' && meld.suit === suit && meld.low === low);
  const runsInHand = STRAIGHT_RUNS.filter(([low]) => !isInMeld(low));

  // Red dragons replace missing tiles, but not all tiles of a run.
  const isMissing = (rank: number) => !counts[codeOfRank(suit, rank)];
  const missing = runsInHand.flat().filter(isMissing);
  const hasRunOfDragons = runsInHand.some((run) => run.every(isMissing));
  if (missing.length > jokers || hasRunOfDragons) return [];

  // The tiles next to the straight have to form sets and a pair.
  const otherTiles = [...counts];
  for (const rank of runsInHand.flat()) {
    if (!isMissing(rank)) otherTiles[codeOfRank(suit, rank)]!--;
  }

  const [firstSplit] = checkHuCombo(otherTiles, jokers - missing.length);
  if (!firstSplit) return [];

  const fans: number[] = [FAN.Qinglong, FAN.Laoshaopei];
  const wait = waitFan(info, firstSplit) || waitFanInStraight(info.tile, suit, missing);
  if (wait) fans.push(wait);
  if (info.pureSuit) fans.push(FAN.Qingyise);

  return fans;
}

/**
 * Returns the fan (winning pattern) for the position of the winning tile in a straight, or 0. A red dragon, which is
 * wild, can take any position that the other tiles leave open.
 */
function waitFanInStraight(winningTile: number, suit: number, missing: readonly number[]): number {
  let possibleRanks: readonly number[] = [];
  if (winningTile === JOKER) possibleRanks = missing;
  else if (suitOf(winningTile) === suit) possibleRanks = [rankOf(winningTile)];

  for (const rank of possibleRanks) {
    const run = { kind: 'run', suit, low: runStartOf(rank), jokerRank: 0 } as const;
    const fan = waitFanInGroup(run, rank);
    if (fan) return fan;
  }

  return 0;
}

/**
 * Finds patterns that concern the hand as a whole, not one way to split it into sets. Returns a list of fans for each
 * pattern: its own, and those that count in addition.
 */
export const wholePatterns = (info: WinHandInfo): number[][] =>
  [nineGates, straight, doubleDragons].map((findPattern) => findPattern(info)).filter(({ length }) => length);
