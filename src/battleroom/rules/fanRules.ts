import { JOKER, rankOf, SUITED, suitOf } from './codes.ts';
import { CARD_TYPE_X8G as FAN } from './FanConfig.ts';
import type { Group, Split } from './splits.ts';
import type { WinHandInfo } from './WinHandInfo.ts';
import { foursInPairs } from './winCheck.ts';

// ---- fans of the whole hand, however it is split into sets

const KONG_FANS = [
  0,
  0,
  FAN.Shuangminggang,
  FAN.Shierjinchai,
  FAN.Shibaluohan,
  FAN.Wuzidengke,
  FAN.Liuhetongfeng,
  FAN.Qixingganyue,
  FAN.Babutianlong,
];

/**
 * The number of different tiles, including the red dragon, of which the player has exactly four. Tiles in melds count,
 * too.
 */
export function countRoots({ all, jokers }: WinHandInfo): number {
  return all.filter((count) => count === 4).length + Number(jokers === 4);
}

export function fansOfHand(info: WinHandInfo): number[] {
  const { hand, jokers, melds, from } = info;
  const isDrawn = from === 'drawn';
  const isHidden = melds.every(({ kind, isConcealed }) => kind === 'kong' && isConcealed);
  const isSingle = hand.length === 2;
  const kongs = melds.filter(({ kind }) => kind === 'kong');
  const fans: [fan: number, holds: boolean][] = [
    [FAN.Pinghu, true],
    [FAN.Jingougou, isSingle],
    [FAN.Redjingougou, isSingle && jokers === 2],
    [KONG_FANS[kongs.length] ?? FAN.Shuangminggang, kongs.length > 1],
    [FAN.Juezhang, !!info.isOnly],
    [FAN.Menqing, isHidden && !isDrawn],
    [FAN.Buqiuren, isHidden && isDrawn],
    [FAN.Quanqiuren, isSingle && !isDrawn && !kongs.some(({ isConcealed }) => isConcealed)],
    [FAN.Haidilaoyue, !!info.isLast && isDrawn],
    [FAN.Miaoshouhuichun, !!info.isLast && !isDrawn],
    [FAN.Qishoujiao, !!info.isDealt],
  ];
  return fans.filter(([, holds]) => holds).map(([fan]) => fan);
}

// ---- fans of a single reading (one way to split the hand into sets)

const ranksOf = ({ kind, low }: Group): number[] => (kind === 'run' ? [low, low + 1, low + 2] : [low]);
const isWithinRanks = (least: number, most: number) => (group: Group) =>
  ranksOf(group).every((rank) => rank >= least && rank <= most);
const holds =
  (...wanted: number[]) =>
  (group: Group) =>
    ranksOf(group).some((rank) => wanted.includes(rank));

/** Fans whose condition every group has to meet, melds included. */
const EVERY_GROUP: readonly [fan: number, isLike: (group: Group) => boolean][] = [
  [FAN.Quandaiwu, holds(5)],
  [FAN.Dayuwu, isWithinRanks(6, 9)],
  [FAN.Xiaoyuwu, isWithinRanks(1, 4)],
  [FAN.Qingyaojiu, (group) => isWithinRanks(1, 1)(group) || isWithinRanks(9, 9)(group)],
  [FAN.Quandaiyao, holds(1, 9)],
  [FAN.Duanyaojiu, isWithinRanks(2, 8)],
  [FAN.Quanda, isWithinRanks(7, 9)],
  [FAN.Quanzhong, isWithinRanks(4, 6)],
  [FAN.Quanxiao, isWithinRanks(1, 3)],
];

/** Tiles that look the same upside down, and tiles that are entirely green. */
const SYMMETRIC_CODES = [2, 4, 5, 6, 8, 9, 11, 12, 13, 14, 15, 18, 19];
const GREEN_CODES = [2, 3, 4, 6, 8];
const TILE_SETS: readonly [fan: number, codes: readonly number[]][] = [
  [FAN.Tuibudao, SYMMETRIC_CODES],
  [FAN.Lvyise, GREEN_CODES],
];

const HIDDEN_TRIPLET_FANS = [
  0,
  0,
  FAN.Shuanganke,
  FAN.Sananke,
  FAN.Sianke,
  FAN.Wuanke,
  FAN.Liuanke,
  FAN.Qianke,
  FAN.Baanke,
];
const STEP_FANS = [FAN.Sanjiegao, FAN.Sijiegao, FAN.Wujiegao, FAN.Liujiegao, FAN.Qijiegao, FAN.Bajiegao];
const MIXED_STEP_FANS = [FAN.Hunsanjie, FAN.Hunsijie, FAN.HunWujie, FAN.HunLiujie, FAN.HunQijie, FAN.HunBajie];

const CHARACTERS = 3;
const MIN_HEAVY_SUM = 100;

/** One way to split the hidden tiles into sets and a pair. */
interface Reading {
  info: WinHandInfo;
  sets: readonly Group[];
  pair: Group;
  /** Number of triplets that can be made of unused dragons. */
  free: number;
  /** Number of triplets and kongs, melds included, as `triplets[suit - 1][rank]`. */
  triplets: readonly (readonly number[])[];
}

function readingOf(info: WinHandInfo, { groups, jokers }: Split): Reading {
  const sets = groups.slice(0, -1);
  const triplets = [1, 2, 3].map(() => Array<number>(10).fill(0));
  for (const { kind, suit, low } of [...info.meldGroups, ...sets]) {
    if (kind === 'triplet' && suit <= triplets.length) triplets[suit - 1]![low]!++;
  }
  return { info, sets, pair: groups.at(-1)!, free: Math.floor(jokers / 3), triplets };
}

const isTriplet = ({ kind }: Group) => kind === 'triplet';

/** Returns the fans of a reading, except the one for its wait, which is added separately. */
export function fansOfReading(info: WinHandInfo, split: Split): number[] {
  const reading = readingOf(info, split);
  const { sets } = reading;
  const { meldGroups, all } = info;
  const groups = [...meldGroups, ...split.groups];
  const runs = [...meldGroups, ...sets].filter(({ kind }) => kind === 'run');
  const isOfTriplets = !runs.length && sets.every(isTriplet);
  const hiddenTriplets =
    sets.filter(isTriplet).length + info.melds.filter(({ isConcealed }) => isConcealed).length + reading.free;
  const heldCodes = SUITED.filter((code) => all[code]! > 0);
  const usesOnly = (codes: readonly number[]) => {
    const tilesOf = (run: Group) => ranksOf(run).map((rank) => 10 * (run.suit - 1) + rank);
    return (
      heldCodes.every((code) => codes.includes(code)) && runs.flatMap(tilesOf).every((code) => codes.includes(code))
    );
  };
  const fans: [fan: number, holds: boolean][] = [
    [FAN.Qingyise, info.pureSuit > 0],
    [FAN.Duiduipeng, isOfTriplets],
    [FAN.Quanshuangke, isOfTriplets && !split.jokers && heldCodes.every((code) => rankOf(code) % 2 === 0)],
    [HIDDEN_TRIPLET_FANS[hiddenTriplets] ?? FAN.Shuanganke, hiddenTriplets > 1],
    [FAN.Yitiaolong, hasStraight(runs)],
    [FAN.Laoshaopei, [1, 2, 3].some((suit) => [1, 7].every((low) => runs.some((run) => isRun(run, suit, low))))],
    [FAN.Baiwandan, isHeavy(reading)],
    ...EVERY_GROUP.map(([fan, matchesGroup]): [number, boolean] => [fan, groups.every(matchesGroup)]),
    ...TILE_SETS.map(([fan, codes]): [number, boolean] => [fan, usesOnly(codes)]),
  ];
  return [...fans.filter(([, holds]) => holds).map(([fan]) => fan), ...stepFans(reading), ...doubleStepFans(reading)];
}

const isRun = (run: Group, suit: number, low: number) => run.suit === suit && run.low === low;

/** Whether three of the runs cover the ranks 1 to 9, in any suits. */
const hasStraight = (runs: readonly Group[]) => [1, 4, 7].every((low) => runs.some((run) => run.low === low));

/** Whether the ranks of all character tiles add up to at least 100. */
function isHeavy({ info, sets, pair }: Reading): boolean {
  const naturalSum = SUITED.reduce(
    (sum, code) => sum + (suitOf(code) === CHARACTERS ? rankOf(code) * info.all[code]! : 0),
    0,
  );
  if (naturalSum >= MIN_HEAVY_SUM) return true;
  const kongs = info.melds.filter(({ kind, code }) => kind === 'kong' && suitOf(code) === CHARACTERS);
  const sumOf = ({ kind, low }: Group) => (kind === 'pair' ? 2 * low : 3 * low + (kind === 'run' ? 3 : 0));
  const groups = [...info.meldGroups, ...sets, pair].filter(({ suit }) => suit === CHARACTERS);
  const fourthTileSum = kongs.reduce((sum, { code }) => sum + rankOf(code), 0);
  return groups.reduce((sum, group) => sum + sumOf(group), fourthTileSum) >= MIN_HEAVY_SUM;
}

// ---- triplets of consecutive ranks

/**
 * Whether there are `length` consecutive ranks. The `free` triplets of dragons can fill gaps, extend a row upwards, or
 * extend it downwards if it reaches the 9.
 */
function hasRow(hasRank: (rank: number) => boolean, length: number, free: number): boolean {
  let [row, left] = [0, free];
  for (let rank = 1; rank <= 9; rank++) {
    if (hasRank(rank)) row++;
    else if (row && left) {
      row++;
      left--;
    } else [row, left] = [0, free];
    if (row === length || (rank === 9 && row + left === length)) return true;
  }
  return false;
}

const ROW_LENGTHS = [8, 7, 6, 5, 4, 3];

function stepFans({ triplets, free }: Reading): number[] {
  const count = triplets.flat().reduce((sum, tripletCount) => sum + tripletCount, free);
  if (count < 3) return [];
  const sameSuitLength =
    ROW_LENGTHS.find((length) => triplets.some((suit) => hasRow((rank) => suit[rank]! > 0, length, free))) ?? 0;
  const inAny = (rank: number) => triplets.some((suit) => suit[rank]! > 0);
  // If there is a row in one suit, a row across several suits only counts if it is at least two ranks longer.
  const mixedLength =
    sameSuitLength < 6 &&
    ROW_LENGTHS.find((length) => length > (sameSuitLength || 1) + 1 && hasRow(inAny, length, free));
  return [
    ...(sameSuitLength ? [STEP_FANS[sameSuitLength - 3]!] : []),
    ...(mixedLength ? [MIXED_STEP_FANS[mixedLength - 3]!] : []),
  ];
}

/** Like `stepFans`, but with two triplets of each rank. */
function doubleStepFans({ triplets, free }: Reading): number[] {
  const count = triplets.flat().reduce((sum, tripletCount) => sum + tripletCount, free);
  if (count < 6) return [];
  const rankWindows = (length: number) =>
    Array.from({ length: 10 - length }, (_, first) => Array.from({ length }, (_, at) => 1 + first + at));
  const missingTriplets = (ranks: readonly number[], countOf: (rank: number) => number) =>
    ranks.reduce((sum, rank) => sum + Math.max(0, 2 - countOf(rank)), 0);
  const hasDoubleRow = (length: number, countOf: (rank: number) => number) =>
    rankWindows(length).some((ranks) => missingTriplets(ranks, countOf) <= free);
  const sameSuitLength = [4, 3].find((length) => triplets.some((suit) => hasDoubleRow(length, (rank) => suit[rank]!)));
  const inAny = (rank: number) => Math.max(...triplets.map((suit) => suit[rank]!));
  const mixedLength = [4, 3].find((length) => length > (sameSuitLength ?? 0) && hasDoubleRow(length, inAny));
  return [
    ...(sameSuitLength ? [sameSuitLength === 4 ? FAN.ShaungSiJie : FAN.ShuangSanJie] : []),
    ...(mixedLength ? [mixedLength === 4 ? FAN.ShuangHunSiJie : FAN.ShuangHunSanJie] : []),
  ];
}

// ---- pairs

/** Returns the fans for seven pairs. If a hand can be split into seven pairs, that is always its last split. */
export function fansOfPairs({ hand, counts, jokers, pureSuit }: WinHandInfo): number[] {
  const fours = hand.length === 14 ? foursInPairs(counts, jokers) : null;
  if (fours === null) return [];
  if (pureSuit && areInRow(counts)) return [FAN.Lianqidui];
  return [fours ? FAN.Longqidui : FAN.Qidui];
}

/** Whether the pairs are consecutive. Dragons fill gaps and extend the row at either end. */
function areInRow(counts: readonly number[]): boolean {
  const heldCodes = SUITED.filter((code) => counts[code]! > 0);
  return heldCodes.at(-1)! - heldCodes[0]! < 7 && heldCodes.every((code) => counts[code]! <= 2);
}

// ---- the winning tile

/**
 * Returns the fan for a winning tile in the middle of a run or at its closed end; 0 if the run was open on both sides.
 */
export function waitFanInGroup({ kind, low }: Group, rank: number): number {
  if (kind !== 'run') return 0;
  if (rank === low + 1) return FAN.Kanzhang;
  return (low === 1 && rank === 3) || (low === 7 && rank === 7) ? FAN.Bianzhang : 0;
}

export function waitFan({ tile }: Pick<WinHandInfo, 'tile'>, { groups }: Split): number {
  for (const run of groups) {
    const mayContainTile = tile === JOKER ? run.joker > 0 : run.suit === suitOf(tile);
    const fan = mayContainTile && waitFanInGroup(run, tile === JOKER ? run.joker : rankOf(tile));
    if (fan) return fan;
  }
  return 0;
}
