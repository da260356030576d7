/** Patterns of a winning hand, in the order in which they are announced. */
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

/** Code of a concealed kong, after which a replacement tile is bought. */
export const REPLACED = 205;

/** The situation in which the hand would win. */
export interface Moment {
  lastId: number;
  leavelPai: number;
  optNum: number;
}

/** The number of tiles by value, from 0 to 43. */
type Counts = number[];
type Group = readonly [first: number, last: number];

const HONOURS: Group = [1, 7];
const WINDS: Group = [1, 4];
const SUITS: readonly Group[] = [
  [10, 18],
  [21, 29],
  [32, 40],
];
const LAST_TILE = 40;

export function countsOf(tiles: readonly number[]): Counts {
  const counts = new Array<number>(44).fill(0);
  for (const tile of tiles) counts[tile]!++;
  return counts;
}

const isIn = (value: number, [first, last]: Group) => value >= first && value <= last;
const hasAny = (counts: Counts, [first, last]: Group) => counts.slice(first, last + 1).some(Boolean);

function without(counts: Counts, taken: readonly number[]): Counts {
  const rest = [...counts];
  for (const value of taken) rest[value]!--;
  return rest;
}

/** Whether the tiles form triplets and runs. The lowest tile always belongs to a triplet or starts a run. */
function areSets(counts: Counts): boolean {
  const first = counts.findIndex((count) => count > 0);
  if (first < 0) return true;
  if (counts[first]! >= 3 && areSets(without(counts, [first, first, first]))) return true;
  const isRun = first >= SUITS[0]![0] && counts[first + 1]! > 0 && counts[first + 2]! > 0;
  return isRun && areSets(without(counts, [first, first + 1, first + 2]));
}

/** Returns the remaining tiles for each pair that can be taken out. */
const withoutPairs = (counts: Counts): Counts[] =>
  counts.flatMap((count, value) => (count >= 2 && value <= LAST_TILE ? [without(counts, [value, value])] : []));

/** Returns 0 if the tiles aren't seven pairs, otherwise 1 plus the number of four of a kind. */
function sevenPairs(counts: Counts): number {
  const pairs = counts.reduce((sum, count) => sum + (count % 2 ? Number.NaN : count / 2), 0);
  return pairs === 7 ? 1 + counts.filter((count) => count === 4).length : 0;
}

/** Returns 2 for sets of all four winds, and 1 for three sets and a pair of the fourth. */
function fourWinds(counts: Counts, gangs: readonly number[]): number {
  const winds = [1, 2, 3, 4];
  const sets = gangs.filter((value) => isIn(value, WINDS)).length + winds.filter((wind) => counts[wind]! >= 3).length;
  if (sets === 4) return 2;
  const isSmall = sets === 3 && winds.some((wind) => counts[wind] === 2 && areSets(without(counts, [wind, wind])));
  return Number(isSmall);
}

const suitsIn = (counts: Counts) => SUITS.filter((suit) => hasAny(counts, suit)).length;

const PAIRS = [Hu.QI_DUI, Hu.HAOHUA_QIDUI, Hu.SHUANG_HAOHUA_QIDUI, Hu.SAN_HAOHUAQIDUI];
const FOUR_WINDS = [Hu.XIAOSIXI, Hu.DASIXI];

/** Returns the patterns of a hand made of sets. */
function findSetPatterns(counts: Counts, gangs: readonly number[]): number[] {
  const winds = fourWinds(counts, gangs);
  const kinds: [boolean, number][] = [
    [winds > 0, FOUR_WINDS[winds - 1]!],
    [gangs.length >= 4, Hu.SHIBAI_LUOHAN],
    [gangs.length > 0 || counts.some((count) => count === 4), Hu.GEN],
    [SUITS.some(([first, last]) => counts.slice(first, last + 1).every(Boolean)), Hu.YI_TIAO_LONG],
    [withoutPairs(counts).some((rest) => rest.every((count) => count % 3 === 0)), Hu.DUIDUI_HU],
  ];
  return kinds.filter(([applies]) => applies).map(([, kind]) => kind);
}

/** Returns the patterns of a winning hand in ascending order; an empty list if the tiles don't win. */
export function CheckHu(tiles: readonly number[], gangs: readonly number[], moment: Moment): number[] {
  const counts = countsOf(tiles);
  if (tiles.length % 3 !== 2) return [];
  const pairs = sevenPairs(counts);
  if (!pairs && !withoutPairs(counts).some(areSets)) return [];
  const kinds: number[] = [];
  if (moment.lastId === REPLACED) kinds.push(Hu.GANGSHANG_KAIHUA);
  else if (moment.leavelPai <= 0) kinds.push(Hu.HAIDI_LAOYUE);
  if (!moment.optNum) kinds.push(Hu.TIANHU);
  kinds.push(...(pairs ? [PAIRS[pairs - 1]!] : findSetPatterns(counts, gangs)));
  const all = countsOf([...tiles, ...gangs]);
  if (!hasAny(all, HONOURS) && suitsIn(all) === 1) kinds.push(Hu.QING_YI_SE);
  // Kongs aren't taken into account here.
  else if (hasAny(counts, HONOURS) && suitsIn(counts) === 1) kinds.push(Hu.HUN_YISE);
  return kinds.length ? kinds.sort((a, b) => a - b) : [Hu.JI_HU];
}
