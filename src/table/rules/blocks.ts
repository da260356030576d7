/** The first value and the number of values of each kind of tile. Only suits have runs. */
const KINDS = [
  { first: 1, length: 7, hasRuns: false },
  { first: 10, length: 9, hasRuns: true },
  { first: 21, length: 9, hasRuns: true },
  { first: 32, length: 9, hasRuns: true },
];
/** Some games also have animals and signs. */
const ALL_KINDS = [...KINDS, { first: 56, length: 12, hasRuns: false }];

/** Values of all tiles that sets are usually made of. */
export const PLAIN_VALUES: readonly number[] = KINDS.flatMap(({ first, length }) =>
  Array.from({ length }, (_, at) => first + at),
);

/** The three suits without honours. Many games are played with these alone. */
export const SUITED_VALUES: readonly number[] = PLAIN_VALUES.filter((value) => value >= 10);

/** Returns the next tile in the same suit, or among the winds or the dragons. The last one is followed by the first. */
export function nextOfKind(value: number): number {
  const rows = [[1, 4], [5, 3], ...KINDS.slice(1).map(({ first, length }) => [first, length])] as [number, number][];
  const [first, length] = rows.find(([start, size]) => value >= start && value < start + size)!;
  return first + ((value - first + 1) % length);
}

/** The number of tiles of each value. */
export type Counts = Uint8Array;

export function countsOf(values: Iterable<number>): Counts {
  const counts = new Uint8Array(84);
  for (const value of values) counts[value]!++;
  return counts;
}

/** One way to split tiles: the number of complete sets, of sets that lack one tile, and of pairs (0 or 1). */
type Split = readonly [sets: number, begun: number, pairs: number];

const NOTHING: Split = [0, 0, 0];

/** Offsets of tiles that form a group, and what the group adds to a split. */
const PATTERNS: readonly { tiles: readonly number[]; gain: Split }[] = [
  { tiles: [0, 0, 0], gain: [1, 0, 0] },
  { tiles: [0, 0], gain: [0, 0, 1] },
  { tiles: [0, 0], gain: [0, 1, 0] },
  { tiles: [0], gain: NOTHING },
  { tiles: [0, 1, 2], gain: [1, 0, 0] },
  { tiles: [0, 1], gain: [0, 1, 0] },
  { tiles: [0, 2], gain: [0, 1, 0] },
];
const PATTERNS_WITHOUT_RUNS = PATTERNS.slice(0, 4);

const sum = (a: Split, b: Split): Split => [a[0] + b[0], a[1] + b[1], a[2] + b[2]];

/** Removes splits that another one equals or beats in every number, and those with a second pair, which is useless. */
function best(splits: Split[]): Split[] {
  const kept: Split[] = [];
  for (const split of splits) {
    if (split[2] > 1 || kept.some((other) => other.every((count, i) => count >= split[i]!))) continue;
    kept.splice(0, kept.length, ...kept.filter((other) => other.some((count, i) => count > split[i]!)), split);
  }
  return kept;
}

/** Which groups the tiles of one kind can form. */
interface Parting {
  hasRuns: boolean;
  /** Whether only 2, 5 and 8 can be the pair. */
  pillars: boolean;
}

/**
 * Cache of splits, by the remaining tiles of one kind. Many hands have the same remainder, so each is split only once.
 */
const known = new Map<number, Split[]>();

function splitsOf(left: Uint8Array, how: Parting): Split[] {
  const key = left.reduce((sum, count) => sum * 8 + count, Number(how.hasRuns) + 2 * Number(how.pillars));
  let splits = known.get(key);
  if (!splits) {
    splits = part(left, how);
    known.set(key, splits);
  }
  return splits;
}

function part(left: Uint8Array, how: Parting): Split[] {
  const at = left.findIndex((count) => count > 0);
  if (at < 0) return [NOTHING];
  const found: Split[] = [];
  const noPair = how.pillars && at % 3 !== 1;
  for (const { tiles, gain } of how.hasRuns ? PATTERNS : PATTERNS_WITHOUT_RUNS) {
    const isThere = tiles.every((tile) => left[at + tile]! >= tiles.filter((same) => same === tile).length);
    if (!isThere || (noPair && gain[2])) continue;
    for (const tile of tiles) left[at + tile]!--;
    for (const rest of splitsOf(left, how)) found.push(sum(rest, gain));
    for (const tile of tiles) left[at + tile]!++;
  }
  return best(found);
}

/**
 * Returns how many tiles a hand lacks to win with `sets` sets and a pair: 0 is a win, 1 a ready hand. `wild` is the
 * number of wild tiles, which replace any other and aren't included in `counts`.
 */
export function missingTileCount(counts: Counts, sets: number, wild = 0, pillars = false): number {
  let splits: Split[] = [NOTHING];
  for (const { first, length, hasRuns } of ALL_KINDS) {
    const own = splitsOf(counts.slice(first, first + length), { hasRuns, pillars });
    if (own[0] !== NOTHING) splits = best(splits.flatMap((a) => own.map((b) => sum(a, b))));
  }
  const lacks = splits.map(([whole, begun, pairs]) => {
    const open = Math.max(0, sets - whole);
    return 2 * open - Math.min(begun, open) + (pairs ? 0 : 1);
  });
  return Math.max(0, Math.min(...lacks) - wild);
}

/** Like `missingTileCount`, but for seven pairs. Four equal tiles count as two pairs. */
export function missingPairs(counts: Counts, wild = 0): number {
  const pairs = counts.reduce((sum, count) => sum + (count >> 1), 0);
  return Math.max(0, 7 - pairs - wild);
}
