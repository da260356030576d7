import { JOKER, rankOf, suitOf } from './codes.ts';
import { CARD_TYPE_X8G as FAN, fanOf } from './FanConfig.ts';
import { waitIn, waitOf } from './fanRules.ts';
import { checkHuCombo } from './splits.ts';
import type { WinHandInfo } from './WinHandInfo.ts';

const RANKS = [1, 2, 3, 4, 5, 6, 7, 8, 9];

/**
 * Ranks of the tiles that a hand lacks for a pattern. `wanted` is the number of tiles of each rank that the pattern
 * requires.
 */
const lacking = (counts: readonly number[], suit: number, wanted: readonly number[]) =>
  RANKS.flatMap((rank, at) => Array<number>(Math.max(0, wanted[at]! - counts[10 * (suit - 1) + rank]!)).fill(rank));

/** Rank of the winning tile. A dragon stands for the first missing rank. */
const wonRank = ({ tile }: WinHandInfo, missing: readonly number[]) =>
  tile === JOKER ? (missing[0] ?? 0) : rankOf(tile);

/** Returns the fan of the pattern, and the fan for the wait if both count together. */
const withWait = (fan: number, rank: number, middles: readonly number[]): number[] => {
  const wait = [3, 7].includes(rank) ? FAN.Bianzhang : middles.includes(rank) ? FAN.Kanzhang : 0;
  return fanOf(fan)!.superposition.includes(wait) ? [fan, wait] : [fan];
};

const NINE_GATES = [3, 1, 1, 1, 1, 1, 1, 1, 3];

function nineGates(info: WinHandInfo): number[] {
  const { hand, counts, jokers, pureSuit } = info;
  if (!pureSuit || hand.length !== 14) return [];
  const missing = lacking(counts, pureSuit, NINE_GATES);
  if (missing.length > jokers) return [];
  const isOnlyFive = counts[10 * (pureSuit - 1) + 5]! < 2;
  return withWait(FAN.Jiulianbaodeng, wonRank(info, missing), isOnlyFive ? [2, 5, 8] : [2, 8]);
}

const DOUBLE_DRAGONS = [2, 2, 2, 0, 2, 0, 2, 2, 2];

function doubleDragons(info: WinHandInfo): number[] {
  const { hand, counts, pureSuit } = info;
  const isWithin = RANKS.every((rank, at) => counts[10 * (pureSuit - 1) + rank]! <= DOUBLE_DRAGONS[at]!);
  if (!pureSuit || hand.length !== 14 || !isWithin) return [];
  return withWait(FAN.Yiseshuanglonghui, wonRank(info, lacking(counts, pureSuit, DOUBLE_DRAGONS)), [2, 8]);
}

/** Finds a straight from 1 to 9 in one suit, provided that the other tiles form sets and a pair. */
function straight(info: WinHandInfo): number[] {
  for (const suit of [1, 2, 3]) {
    const isLaid = (rank: number) =>
      info.laid.some((run) => run.kind === 'run' && run.suit === suit && run.low === rank - ((rank - 1) % 3));
    const open = RANKS.filter((rank) => !isLaid(rank));
    const has = (rank: number) => info.counts[10 * (suit - 1) + rank]! > 0;
    const missing = open.filter((rank) => !has(rank));
    const isEmpty = [1, 4, 7].some((low) => [low, low + 1, low + 2].every((rank) => missing.includes(rank)));
    if (isEmpty || missing.length > info.jokers) continue;
    const rest = [...info.counts];
    for (const rank of open) if (has(rank)) rest[10 * (suit - 1) + rank]!--;
    const splits = checkHuCombo(rest, info.jokers - missing.length);
    if (!splits.length) continue;
    const ofRank = (rank: number) => waitIn({ kind: 'run', suit, low: rank - ((rank - 1) % 3), joker: 0 }, rank);
    const inStraight = info.tile === JOKER ? missing : suitOf(info.tile) === suit ? [rankOf(info.tile)] : [];
    const wait = waitOf(info, splits[0]!) || (inStraight.map(ofRank).find(Boolean) ?? 0);
    return [FAN.Qinglong, FAN.Laoshaopei, ...(wait ? [wait] : []), ...(info.pureSuit ? [FAN.Qingyise] : [])];
  }
  return [];
}

/**
 * Finds patterns in the hand as a whole, not in one of its splits. Each comes with all fans that count together with
 * it.
 */
export const wholePatterns = (info: WinHandInfo): number[][] =>
  [nineGates, straight, doubleDragons].map((find) => find(info)).filter(({ length }) => length);
