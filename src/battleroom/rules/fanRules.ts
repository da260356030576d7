import { codeOfRank, JOKER, rankOf, SUITED, suitOf } from './codes.ts';
import { CARD_TYPE_X8G as FAN } from './FanConfig.ts';
import type { Group, Split } from './splits.ts';
import type { WinHandInfo } from './WinHandInfo.ts';
import { foursInPairs } from './winCheck.ts';

// ---- fans (winning patterns) of the whole hand, however it is split into sets

/** The fan (winning pattern) for each number of kongs. */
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
 * The number of roots: different tiles, including the red dragon, of which the player has exactly four. Tiles in melds
 * count, too.
 */
export function countRoots({ all, jokers }: WinHandInfo): number {
  const suitedRoots = all.filter((count) => count === 4).length;
  return jokers === 4 ? suitedRoots + 1 : suitedRoots;
}

/** A fan (winning pattern), and whether a hand meets its condition. */
type FanCheck = [fan: number, isMet: boolean];
const fansMet = (checks: readonly FanCheck[]): number[] => checks.filter(([, isMet]) => isMet).map(([fan]) => fan);

export function fansOfHand(info: WinHandInfo): number[] {
  const { hand, jokers, melds, from } = info;
  const isDrawn = from === 'drawn';
  const hasClaimedNothing = melds.every(({ kind, isConcealed }) => kind === 'kong' && isConcealed);
  const hasOnlyPair = hand.length === 2;
  const kongs = melds.filter(({ kind }) => kind === 'kong');
  const hasConcealedKong = kongs.some(({ isConcealed }) => isConcealed);

  return fansMet([
    [FAN.Pinghu, true],
    [FAN.Jingougou, hasOnlyPair],
    [FAN.Redjingougou, hasOnlyPair && jokers === 2],
    [KONG_FANS[kongs.length] ?? FAN.Shuangminggang, kongs.length > 1],
    [FAN.Juezhang, !!info.isOnly],
    [FAN.Menqing, hasClaimedNothing && !isDrawn],
    [FAN.Buqiuren, hasClaimedNothing && isDrawn],
    [FAN.Quanqiuren, hasOnlyPair && !isDrawn && !hasConcealedKong],
    [FAN.Haidilaoyue, !!info.isLast && isDrawn],
    [FAN.Miaoshouhuichun, !!info.isLast && !isDrawn],
    [FAN.Qishoujiao, !!info.isDealt],
  ]);
}

// ---- fans (winning patterns) of one way to split the hand into sets

/** The different ranks in a group. */
const ranksOf = ({ kind, low }: Group): number[] => (kind === 'run' ? [low, low + 1, low + 2] : [low]);

type GroupCondition = (group: Group) => boolean;
const isWithinRanks =
  (lowest: number, highest: number): GroupCondition =>
  (group) =>
    ranksOf(group).every((rank) => rank >= lowest && rank <= highest);
const hasAnyRank =
  (...wantedRanks: number[]): GroupCondition =>
  (group) =>
    ranksOf(group).some((rank) => wantedRanks.includes(rank));
const hasOnlyRanks =
  (...allowedRanks: number[]): GroupCondition =>
  (group) =>
    ranksOf(group).every((rank) => allowedRanks.includes(rank));

/** Fans (winning patterns) whose condition every group has to meet, melds included. */
const EVERY_GROUP: readonly [fan: number, condition: GroupCondition][] = [
  [FAN.Quandaiwu, hasAnyRank(5)],
  [FAN.Dayuwu, isWithinRanks(6, 9)],
  [FAN.Xiaoyuwu, isWithinRanks(1, 4)],
  [FAN.Qingyaojiu, hasOnlyRanks(1, 9)],
  [FAN.Quandaiyao, hasAnyRank(1, 9)],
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

/**
 * The fan (winning pattern) for each number of triplets in the hand. Concealed kongs count, too, but melds with another
 * player's tile don't.
 */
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
/** Fans (winning patterns) for consecutive triplets of one suit, by the number of triplets. */
const STEP_FANS: Readonly<Record<number, number>> = {
  3: FAN.Sanjiegao,
  4: FAN.Sijiegao,
  5: FAN.Wujiegao,
  6: FAN.Liujiegao,
  7: FAN.Qijiegao,
  8: FAN.Bajiegao,
};
/** Like `STEP_FANS`, but for triplets of several suits. */
const MIXED_STEP_FANS: Readonly<Record<number, number>> = {
  3: FAN.Hunsanjie,
  4: FAN.Hunsijie,
  5: FAN.HunWujie,
  6: FAN.HunLiujie,
  7: FAN.HunQijie,
  8: FAN.HunBajie,
};

const SUITS = [1, 2, 3];
const CHARACTERS = 3;
const CHARACTER_CODES = SUITED.filter((code) => suitOf(code) === CHARACTERS);
const MIN_HEAVY_SUM = 100;

/** One way to split the tiles outside the melds into sets and a pair. */
interface Reading {
  info: WinHandInfo;
  sets: readonly Group[];
  pair: Group;
  /** Number of triplets that can be made of unused dragons. */
  spareTriplets: number;
  /** Number of triplets and kongs, melds included, as `triplets[suit - 1][rank]`. */
  triplets: readonly (readonly number[])[];
}

/** Prepares a way to split the hand for the checks below: separates the pair from the sets, and counts the triplets. */
function readingOf(info: WinHandInfo, { groups, jokers }: Split): Reading {
  const sets = groups.slice(0, -1);
  const pair = groups.at(-1)!;

  // A triplet of red dragons isn't counted, because it belongs to none of the three suits.
  const triplets = SUITS.map(() => Array<number>(10).fill(0));
  for (const { suit, low: rank } of [...info.meldGroups, ...sets].filter(isTriplet)) {
    const countsInSuit = triplets[suit - 1];
    if (countsInSuit) countsInSuit[rank]!++;
  }

  return { info, sets, pair, spareTriplets: Math.floor(jokers / 3), triplets };
}

const isTriplet = ({ kind }: Group) => kind === 'triplet';

/**
 * Returns the fans (winning patterns) for one way to split the hand into sets (`split`). `waitFan` returns the one for
 * the position of the winning tile.
 */
export function fansOfReading(info: WinHandInfo, split: Split): number[] {
  const reading = readingOf(info, split);
  const { sets } = reading;
  const groups = [...info.meldGroups, ...split.groups];
  const runs = groups.filter(({ kind }) => kind === 'run');
  const hasOnlyTriplets = !runs.length && sets.every(isTriplet);

  const concealedKongs = info.melds.filter(({ isConcealed }) => isConcealed).length;
  const hiddenTriplets = sets.filter(isTriplet).length + concealedKongs + reading.spareTriplets;

  const heldCodes = SUITED.filter((code) => info.all[code]! > 0);
  const hasOnlyEvenRanks = !split.jokers && heldCodes.every((code) => rankOf(code) % 2 === 0);

  // The tiles of the runs are added because a dragon in a run stands for a tile that the player may not hold.
  const codesInRuns = runs.flatMap((run) => ranksOf(run).map((rank) => codeOfRank(run.suit, rank)));
  const shownCodes = [...heldCodes, ...codesInRuns];

  const fans = fansMet([
    [FAN.Qingyise, info.pureSuit > 0],
    [FAN.Duiduipeng, hasOnlyTriplets],
    [FAN.Quanshuangke, hasOnlyTriplets && hasOnlyEvenRanks],
    [HIDDEN_TRIPLET_FANS[hiddenTriplets] ?? FAN.Shuanganke, hiddenTriplets > 1],
    [FAN.Yitiaolong, hasStraight(runs)],
    [FAN.Laoshaopei, hasBothEnds(runs)],
    [FAN.Baiwandan, isHeavy(reading)],
    ...EVERY_GROUP.map(([fan, condition]): FanCheck => [fan, groups.every(condition)]),
    ...TILE_SETS.map(([fan, codes]): FanCheck => [fan, shownCodes.every((code) => codes.includes(code))]),
  ]);

  return [...fans, ...stepFans(reading), ...doubleStepFans(reading)];
}

/** Whether three of the runs cover the ranks 1 to 9, in any suits. */
const hasStraight = (runs: readonly Group[]) => [1, 4, 7].every((low) => runs.some((run) => run.low === low));

/** Whether one suit has both the run 123 and the run 789. */
const hasBothEnds = (runs: readonly Group[]) =>
  SUITS.some((suit) => [1, 7].every((low) => runs.some((run) => run.suit === suit && run.low === low)));

/**
 * Whether the ranks of all character tiles add up to at least 100. Red dragons count as the tiles that they stand for.
 */
function isHeavy({ info, sets, pair }: Reading): boolean {
  let sumWithoutDragons = 0;
  for (const code of CHARACTER_CODES) sumWithoutDragons += rankOf(code) * info.all[code]!;
  if (sumWithoutDragons >= MIN_HEAVY_SUM) return true;

  const characterGroups = [...info.meldGroups, ...sets, pair].filter(({ suit }) => suit === CHARACTERS);
  let sumWithDragons = 0;
  for (const group of characterGroups) sumWithDragons += rankSumOf(group);

  // Kongs are among the groups as triplets, so their fourth tiles are added here.
  const characterKongs = info.melds.filter(({ kind, code }) => kind === 'kong' && suitOf(code) === CHARACTERS);
  for (const { code } of characterKongs) sumWithDragons += rankOf(code);

  return sumWithDragons >= MIN_HEAVY_SUM;
}

function rankSumOf({ kind, low }: Group): number {
  if (kind === 'pair') return low + low;
  return kind === 'run' ? low + (low + 1) + (low + 2) : 3 * low;
}

// ---- triplets of consecutive ranks

/**
 * Whether there are triplets of `length` consecutive ranks. Spare triplets, which consist of dragons, can fill gaps and
 * follow the last rank. They can only come before the first rank if the last one is 9.
 */
function hasRow(hasTriplet: (rank: number) => boolean, length: number, spareTriplets: number): boolean {
  let rowLength = 0;
  let spareLeft = spareTriplets;
  for (let rank = 1; rank <= 9; rank++) {
    const canFillGap = rowLength > 0 && spareLeft > 0;
    if (hasTriplet(rank)) {
      rowLength++;
    } else if (canFillGap) {
      rowLength++;
      spareLeft--;
    } else {
      // The row ends here. The next one can use all spare triplets again.
      rowLength = 0;
      spareLeft = spareTriplets;
    }

    if (rowLength === length) return true;
  }

  // The row goes up to 9, so the unused spare triplets can only extend it downwards.
  return rowLength + spareLeft === length;
}

const countTriplets = ({ triplets, spareTriplets }: Reading) =>
  triplets.flat().reduce((sum, tripletCount) => sum + tripletCount, spareTriplets);

/** Returns how many consecutive ranks have a triplet (see `hasRow`), or 0 if there are fewer than three. */
const longestRow = (hasTriplet: (rank: number) => boolean, spareTriplets: number) =>
  [8, 7, 6, 5, 4, 3].find((length) => hasRow(hasTriplet, length, spareTriplets)) ?? 0;

/** If a single suit has a longer row of triplets than this, a row across several suits doesn't count in addition. */
const MAX_ROW_NEXT_TO_MIXED = 5;

/** Returns the fans (winning patterns) for triplets of consecutive ranks: in one suit, and across several suits. */
function stepFans(reading: Reading): number[] {
  const { triplets, spareTriplets } = reading;
  if (countTriplets(reading) < 3) return [];
  const fans: number[] = [];

  const lengthBySuit = triplets.map((countsInSuit) => longestRow((rank) => countsInSuit[rank]! > 0, spareTriplets));
  const suitLength = Math.max(...lengthBySuit);
  if (suitLength) fans.push(STEP_FANS[suitLength]!);

  // A row across several suits counts in addition to one in a single suit only if it is at least two ranks longer.
  const isInAnySuit = (rank: number) => triplets.some((countsInSuit) => countsInSuit[rank]! > 0);
  const mixedLength = longestRow(isInAnySuit, spareTriplets);
  const countsMixedRow = mixedLength >= suitLength + 2 && suitLength <= MAX_ROW_NEXT_TO_MIXED;
  if (countsMixedRow) fans.push(MIXED_STEP_FANS[mixedLength]!);

  return fans;
}

/** Whether there are two triplets of each of `length` consecutive ranks. `spareTriplets` can replace missing ones. */
function hasDoubleRow(countOf: (rank: number) => number, length: number, spareTriplets: number): boolean {
  for (let low = 1; low + length - 1 <= 9; low++) {
    let missing = 0;
    for (let rank = low; rank < low + length; rank++) missing += Math.max(0, 2 - countOf(rank));
    if (missing <= spareTriplets) return true;
  }
  return false;
}

/** Returns how many consecutive ranks have two triplets (see `hasDoubleRow`): 4, 3, or 0 if there are fewer. */
const longestDoubleRow = (countOf: (rank: number) => number, spareTriplets: number) =>
  [4, 3].find((length) => hasDoubleRow(countOf, length, spareTriplets)) ?? 0;

/** Like `stepFans`, but with two triplets of each rank. */
function doubleStepFans(reading: Reading): number[] {
  const { triplets, spareTriplets } = reading;
  if (countTriplets(reading) < 6) return [];
  const fans: number[] = [];

  const lengthBySuit = triplets.map((countsInSuit) => longestDoubleRow((rank) => countsInSuit[rank]!, spareTriplets));
  const suitLength = Math.max(...lengthBySuit);
  if (suitLength) fans.push(suitLength === 4 ? FAN.ShaungSiJie : FAN.ShuangSanJie);

  // Across several suits, both triplets of a rank still have to be of the same suit.
  const highestCount = (rank: number) => Math.max(...triplets.map((countsInSuit) => countsInSuit[rank]!));
  const mixedLength = longestDoubleRow(highestCount, spareTriplets);
  if (mixedLength > suitLength) fans.push(mixedLength === 4 ? FAN.ShuangHunSiJie : FAN.ShuangHunSanJie);

  return fans;
}

// ---- pairs

/**
 * Returns the fans (winning patterns) for seven pairs, or an empty list if the hand doesn't consist of them. The caller
 * adds them to the last split, because `splitsOf` returns the one into seven pairs last.
 */
export function fansOfPairs({ hand, counts, jokers, pureSuit }: WinHandInfo): number[] {
  const fours = hand.length === 14 ? foursInPairs(counts, jokers) : null;
  if (fours === null) return [];
  if (pureSuit && areInRow(counts)) return [FAN.Lianqidui];
  return [fours ? FAN.Longqidui : FAN.Qidui];
}

/** Whether seven pairs of one suit are consecutive. Dragons fill gaps and extend the row at either end. */
function areInRow(counts: readonly number[]): boolean {
  const heldCodes = SUITED.filter((code) => counts[code]! > 0);
  const [lowest, highest] = [heldCodes[0]!, heldCodes.at(-1)!];
  return highest - lowest < 7 && heldCodes.every((code) => counts[code]! <= 2);
}

// ---- the winning tile

/**
 * Returns the fan (winning pattern) for completing a run in the middle, or at its closed end (the 3 of 123, the 7 of
 * 789); otherwise 0.
 */
export function waitFanInGroup({ kind, low }: Group, rank: number): number {
  if (kind !== 'run') return 0;
  if (rank === low + 1) return FAN.Kanzhang;
  return (low === 1 && rank === 3) || (low === 7 && rank === 7) ? FAN.Bianzhang : 0;
}

/**
 * Returns the fan (winning pattern) for a winning tile that completes a run in the middle or at its closed end; 0 if it
 * does neither. `split` is one way to split the hand into sets.
 */
export function waitFan({ tile }: Pick<WinHandInfo, 'tile'>, { groups }: Split): number {
  for (const group of groups) {
    const winningRank = rankInGroup(tile, group);
    const fan = winningRank > 0 ? waitFanInGroup(group, winningRank) : 0;
    if (fan) return fan;
  }

  return 0;
}

/**
 * Returns the rank that the winning tile would have in a group, or 0 if it can't be in this group. A red dragon counts
 * as the tile that it stands for.
 */
function rankInGroup(tile: number, { suit, jokerRank }: Group): number {
  if (tile === JOKER) return jokerRank;
  return suit === suitOf(tile) ? rankOf(tile) : 0;
}
