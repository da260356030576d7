import { JOKER, rankOf, suitOf } from './codes.ts';
import { CARD_TYPE_X8G as FAN, fanOf } from './FanConfig.ts';
import { waitFan, waitFanInGroup } from './fanRules.ts';
import { checkHuCombo } from './splits.ts';
import type { WinHandInfo } from './WinHandInfo.ts';

const RANKS = [1, 2, 3, 4, 5, 6, 7, 8, 9];

/**
 * Ranks of the tiles that a hand lacks for a pattern. `required` is the number of tiles of each rank that the pattern
 * requires.
 */
const missingRanks = (counts: readonly number[], suit: number, required: readonly number[]) =>
  RANKS.flatMap((rank, at) => Array<number>(Math.max(0, required[at]! - counts[10 * (suit - 1) + rank]!)).fill(rank));

/** Rank of the winning tile. A dragon stands for the first missing rank. */
const winningRank = ({ tile }: WinHandInfo, missing: readonly number[]) =>
  tile === JOKER ? (missing[0] ?? 0) : rankOf(tile);

/** Returns the fan of the pattern, and the fan for the wait if both count together. */
const addWaitFan = (fan: number, rank: number, middleRanks: readonly number[]): number[] => {
  const wait = [3, 7].includes(rank) ? FAN.Bianzhang : middleRanks.includes(rank) ? FAN.Kanzhang : 0;
  return fanOf(fan)!.superposition.includes(wait) ? [fan, wait] : [fan];
};

const NINE_GATES = [3, 1, 1, 1, 1, 1, 1, 1, 3];

function nineGates(info: WinHandInfo): number[] {
  const { hand, counts, jokers, pureSuit } = info;
  if (!pureSuit || hand.length !== 14) return [];
  const missing = missingRanks(counts, pureSuit, NINE_GATES);
  if (missing.length > jokers) return [];
  const isOnlyFive = counts[10 * (pureSuit - 1) + 5]! < 2;
  return addWaitFan(FAN.Jiulianbaodeng, winningRank(info, missing), isOnlyFive ? [2, 5, 8] : [2, 8]);
}

const DOUBLE_DRAGONS = [2, 2, 2, 0, 2, 0, 2, 2, 2];

function doubleDragons(info: WinHandInfo): number[] {
  const { hand, counts, pureSuit } = info;
  const isWithin = RANKS.every((rank, at) => counts[10 * (pureSuit - 1) + rank]! <= DOUBLE_DRAGONS[at]!);
  if (!pureSuit || hand.length !== 14 || !isWithin) return [];
  return addWaitFan(FAN.Yiseshuanglonghui, winningRank(info, missingRanks(counts, pureSuit, DOUBLE_DRAGONS)), [2, 8]);
}

/** Finds a straight from 1 to 9 in one suit, provided that the other tiles form sets and a pair. */
function straight(info: WinHandInfo): number[] {
  for (const suit of [1, 2, 3]) {
    const isInMeld = (rank: number) =>
      info.meldGroups.some((run) => run.kind === 'run' && run.suit === suit && run.low === rank - ((rank - 1) % 3));
    const openRanks = RANKS.filter((rank) => !isInMeld(rank));
    const hasTile = (rank: number) => info.counts[10 * (suit - 1) + rank]! > 0;
    const missing = openRanks.filter((rank) => !hasTile(rank));
    const isEmpty = [1, 4, 7].some((low) => [low, low + 1, low + 2].every((rank) => missing.includes(rank)));
    if (isEmpty || missing.length > info.jokers) continue;
    const rest = [...info.counts];
    for (const rank of openRanks) if (hasTile(rank)) rest[10 * (suit - 1) + rank]!--;
    const splits = checkHuCombo(rest, info.jokers - missing.length);
    if (!splits.length) continue;
    const waitFanOfRank = (rank: number) =>
      waitFanInGroup({ kind: 'run', suit, low: rank - ((rank - 1) % 3), joker: 0 }, rank);
    const candidateRanks = info.tile === JOKER ? missing : suitOf(info.tile) === suit ? [rankOf(info.tile)] : [];
    const wait = waitFan(info, splits[0]!) || (candidateRanks.map(waitFanOfRank).find(Boolean) ?? 0);
    return [FAN.Qinglong, FAN.Laoshaopei, ...(wait ? [wait] : []), ...(info.pureSuit ? [FAN.Qingyise] : [])];
  }
  return [];
}

/**
 * Finds patterns in the hand as a whole, not in one of its splits. Each comes with all fans that count together with
 * it.
 */
export const wholePatterns = (info: WinHandInfo): number[][] =>
  [nineGates, straight, doubleDragons].map((findPattern) => findPattern(info)).filter(({ length }) => length);
