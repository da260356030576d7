import { sum } from '../../core/tools/sum.ts';
/** Patterns of a winning hand, in the order in which the settlement lists them. */
export const maipai_hu_type = {
  GANGSHANG_KAIHUA: 1,
  HAIDI_LAOYUE: 2,
  TIANHU: 3,
  QI_DUI: 4,
  HAOHUA_QIDUI: 5,
  SHUANG_HAOHUA_QIDUI: 6,
  SAN_HAOHUAQIDUI: 7,
  DASIXI: 8,
  XIAOSIXI: 9,
  SHIBAI_LUOHAN: 10,
  GEN: 11,
  YI_TIAO_LONG: 12,
  DUIDUI_HU: 13,
  QING_YI_SE: 14,
  HUN_YISE: 15,
  JI_HU: 16,
} as const;
const Hu = maipai_hu_type;

/** Code of a concealed kong, after which the player gets a replacement tile. */
export const CONCEALED_KONG = 205;

/** The situation in which a hand would win. Some patterns depend on it. */
export interface Moment {
  /** `CONCEALED_KONG` from a kong until the next discard, otherwise 0. */
  lastId: number;
  /** How many more tiles the player can buy. In this game, players pay for each tile that they draw. */
  leavelPai: number;
  /** The number of moves that the player has made in this game. */
  optNum: number;
}

/** The number of tiles by value, from 0 to 43. */
type Counts = number[];
type TileRange = readonly [first: number, last: number];

const HONOURS: TileRange = [1, 7];
const WINDS: TileRange = [1, 4];
const SUITS: readonly TileRange[] = [
  [10, 18],
  [21, 29],
  [32, 40],
];
const LAST_TILE = 40;

function countsOf(tiles: readonly number[]): Counts {
  const counts = new Array<number>(44).fill(0);
  for (const tile of tiles) counts[tile]!++;
  return counts;
}

const isIn = (value: number, [first, last]: TileRange) => value >= first && value <= last;
const hasAny = (counts: Counts, [first, last]: TileRange) => counts.slice(first, last + 1).some(Boolean);

function removeTiles(counts: Counts, removedValues: readonly number[]): Counts {
  const remainingCounts = [...counts];
  for (const value of removedValues) remainingCounts[value]!--;
  return remainingCounts;
}

/** Whether the tiles form triplets and runs. The lowest tile always belongs to a triplet or starts a run. */
function canFormSets(counts: Counts): boolean {
  const lowest = counts.findIndex((count) => count > 0);
  if (lowest < 0) return true;

  const hasTriplet = counts[lowest]! >= 3;
  if (hasTriplet && canFormSets(removeTiles(counts, [lowest, lowest, lowest]))) return true;

  // Honors can't form runs. Runs can't cross from one suit to the next, because there are unused values in between.
  const isHonor = lowest < SUITS[0]![0];
  const hasRun = !isHonor && counts[lowest + 1]! > 0 && counts[lowest + 2]! > 0;
  return hasRun && canFormSets(removeTiles(counts, [lowest, lowest + 1, lowest + 2]));
}

/** Returns the remaining tiles for each pair that can be taken out. */
function removeEachPair(counts: Counts): Counts[] {
  const pairValues = [...counts.keys()].filter((value) => value <= LAST_TILE && counts[value]! >= 2);
  return pairValues.map((value) => removeTiles(counts, [value, value]));
}

/** Returns 0 if the tiles aren't seven pairs, otherwise 1 plus the number of four of a kind. */
function sevenPairsLevel(counts: Counts): number {
  const tileCount = sum(counts);
  const areSevenPairs = tileCount === 14 && counts.every((count) => count % 2 === 0);
  return areSevenPairs ? 1 + counts.filter((count) => count === 4).length : 0;
}

/** Returns 2 for sets of all four winds, and 1 for three sets and a pair of the fourth. */
function fourWindsLevel(counts: Counts, gangs: readonly number[]): number {
  const winds = [1, 2, 3, 4];
  const kongCount = gangs.filter((value) => isIn(value, WINDS)).length;
  const tripletCount = winds.filter((wind) => counts[wind]! >= 3).length;
  const setCount = kongCount + tripletCount;
  if (setCount === 4) return 2;
  if (setCount !== 3) return 0;

  // The fourth wind must be the pair of the hand, so the other tiles have to form sets.
  const isPairOfHand = (wind: number) => counts[wind] === 2 && canFormSets(removeTiles(counts, [wind, wind]));
  return winds.some(isPairOfHand) ? 1 : 0;
}

const countSuits = (counts: Counts) => SUITS.filter((suit) => hasAny(counts, suit)).length;

const SEVEN_PAIRS_TYPES = [Hu.QI_DUI, Hu.HAOHUA_QIDUI, Hu.SHUANG_HAOHUA_QIDUI, Hu.SAN_HAOHUAQIDUI];

/** Returns the patterns of a hand made of sets. */
function findSetPatterns(counts: Counts, gangs: readonly number[]): number[] {
  const patterns: number[] = [];

  const windsLevel = fourWindsLevel(counts, gangs);
  if (windsLevel === 1) patterns.push(Hu.XIAOSIXI);
  if (windsLevel === 2) patterns.push(Hu.DASIXI);

  const hasFourKongs = gangs.length >= 4;
  if (hasFourKongs) patterns.push(Hu.SHIBAI_LUOHAN);

  const hasFourOfAKind = gangs.length > 0 || counts.includes(4);
  if (hasFourOfAKind) patterns.push(Hu.GEN);

  const hasWholeSuit = SUITS.some(([first, last]) => counts.slice(first, last + 1).every((count) => count > 0));
  if (hasWholeSuit) patterns.push(Hu.YI_TIAO_LONG);

  const areAllTriplets = (remainingCounts: Counts) => remainingCounts.every((count) => count % 3 === 0);
  const isPairAndTriplets = removeEachPair(counts).some(areAllTriplets);
  if (isPairAndTriplets) patterns.push(Hu.DUIDUI_HU);

  return patterns;
}

/** Returns the patterns of a winning hand in ascending order; an empty list if the tiles don't win. */
export function CheckHu(tiles: readonly number[], gangs: readonly number[], moment: Moment): number[] {
  // A winning hand consists of sets of three tiles and a pair, or of seven pairs.
  if (tiles.length % 3 !== 2) return [];

  const counts = countsOf(tiles);
  const pairsLevel = sevenPairsLevel(counts);
  const isSevenPairs = pairsLevel > 0;
  const isWin = isSevenPairs || removeEachPair(counts).some(canFormSets);
  if (!isWin) return [];

  const patterns = [...findMomentPatterns(moment), ...findSuitPatterns(counts, gangs)];
  if (isSevenPairs) patterns.push(SEVEN_PAIRS_TYPES[pairsLevel - 1]!);
  else patterns.push(...findSetPatterns(counts, gangs));

  const isPlainWin = patterns.length === 0;
  return isPlainWin ? [Hu.JI_HU] : patterns.sort((a, b) => a - b);
}

/** Returns the patterns that depend on when the hand wins. */
function findMomentPatterns({ lastId, leavelPai, optNum }: Moment): number[] {
  const patterns: number[] = [];
  if (lastId === CONCEALED_KONG) patterns.push(Hu.GANGSHANG_KAIHUA);
  else if (leavelPai <= 0) patterns.push(Hu.HAIDI_LAOYUE);
  if (optNum === 0) patterns.push(Hu.TIANHU);
  return patterns;
}

/** Returns the pattern for a hand with a single suit, with or without honors. */
function findSuitPatterns(counts: Counts, gangs: readonly number[]): number[] {
  const countsWithKongs = [...counts];
  for (const value of gangs) countsWithKongs[value]!++;

  const isPureSuit = !hasAny(countsWithKongs, HONOURS) && countSuits(countsWithKongs) === 1;
  if (isPureSuit) return [Hu.QING_YI_SE];

  // For the pattern of one suit with honors, only the tiles in the hand count. Kongs are ignored.
  const isSuitWithHonors = hasAny(counts, HONOURS) && countSuits(counts) === 1;
  return isSuitWithHonors ? [Hu.HUN_YISE] : [];
}
