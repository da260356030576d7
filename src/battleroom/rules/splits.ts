import { countsOf, JOKER, jokersIn, rankOf, SUITED, suitOf } from './codes.ts';
import { foursInPairs } from './winCheck.ts';

type Kind = 'run' | 'triplet' | 'pair';

/** Tiles that belong together: a run that starts at `low`, or equal tiles. */
export interface Group {
  kind: Kind;
  /** 4 if the group consists only of dragons. */
  suit: number;
  low: number;
  /** The rank that a dragon in the group stands for; 0 if there is none. */
  joker: number;
}

/** One way to split a hand: its sets, then the pair. Seven pairs consist of pairs only. */
export interface Split {
  groups: readonly Group[];
  /** Dragons that no group uses. */
  jokers: number;
}

/** State of a split that is still being built. */
interface Scan {
  counts: readonly number[];
  jokers: number;
  groups: readonly Group[];
  /** Runs whose dragon could just as well stand for the tile before the run. */
  branches: readonly Group[];
}

const createGroup = (kind: Kind, code: number, joker = 0): Group => ({
  kind,
  suit: suitOf(code),
  low: rankOf(code),
  joker,
});
const PAIR_OF_JOKERS = createGroup('pair', JOKER);

/** Splits the tiles into triplets only; null if that is impossible. */
function splitIntoTriplets(counts: readonly number[], dragons: number): Split | null {
  let jokers = dragons;
  const groups: Group[] = [];
  for (const code of SUITED) {
    let left = counts[code]!;
    for (; left >= 3; left -= 3) groups.push(createGroup('triplet', code));
    if (!left) continue;
    jokers -= 3 - left;
    if (jokers < 0) return null;
    groups.push(createGroup('triplet', code, rankOf(code)));
  }
  return { groups, jokers };
}

/**
 * Splits the tiles from the lowest up: triplets first, then runs. `other` is an alternative state, in which the last
 * run that could also be three triplets is read as triplets.
 */
function splitUpwards(start: Scan): (Scan & { other: Scan | null }) | null {
  const counts = [...start.counts];
  const groups = [...start.groups];
  const branches = [...start.branches];
  let { jokers } = start;
  let other: Scan | null = null;
  for (const code of SUITED) {
    for (; counts[code]! >= 3; counts[code]! -= 3) groups.push(createGroup('triplet', code));
    const left = counts[code]!;
    if (!left) continue;
    const rank = rankOf(code);
    const [second, third] = [counts[code + 1]!, counts[code + 2]!];
    const removeTiles = (count: number) => {
      for (const next of [code + 1, code + 2]) counts[next] = Math.max(0, counts[next]! - count);
    };
    if (second >= left && third >= left) {
      other = convertToTriplets({ counts, jokers, groups, branches }, code) ?? other;
      groups.push(...Array<Group>(left).fill(createGroup('run', code)));
      removeTiles(left);
    } else if (left === 1 && (rank === 9 || second + third === 0)) {
      jokers -= 2;
      groups.push(createGroup('triplet', code, rank));
    } else if (left === 1) {
      jokers--;
      if (third) groups.push(createGroup('run', code, rank + 1));
      else if (rank === 8) groups.push(createGroup('run', code - 1, 7));
      else (rank === 1 ? groups : branches).push(createGroup('run', code, rank + 2));
      removeTiles(1);
    } else {
      jokers--;
      if (rank === 9 || second + third < 3 || !second || !third) groups.push(createGroup('triplet', code, rank));
      else {
        if (second > third) {
          groups.push(createGroup('run', code));
          (rank === 1 ? groups : branches).push(createGroup('run', code, rank + 2));
        } else groups.push(createGroup('run', code, rank + 1), createGroup('run', code));
        removeTiles(2);
      }
    }
    if (jokers < 0) return null;
    counts[code] = 0;
  }
  return { counts, jokers, groups, branches, other };
}

/** Turns a tile and the two after it into three triplets; null if there aren't enough dragons to complete them. */
function convertToTriplets({ counts, jokers, groups, branches }: Scan, first: number): Scan | null {
  const codes = [first, first + 1, first + 2];
  const incompleteCodes = codes.filter((code) => counts[code]! < 3);
  const left = incompleteCodes.reduce((rest, code) => rest - 3 + counts[code]!, jokers);
  if (left < 0) return null;
  const triplets = codes.map((code) => createGroup('triplet', code, incompleteCodes.includes(code) ? rankOf(code) : 0));
  const rest = counts.map((count, code) => (codes.includes(code) ? Math.max(0, count - 3) : count));
  return { counts: rest, jokers: left, groups: [...groups, ...triplets], branches: [...branches] };
}

/** Returns a split for each combination of the branches' two readings. `step` moves a run to its other reading. */
function expandBranches({ groups, branches, jokers }: Scan, pair: Group, step: number): Split[] {
  const splits: Group[][] = [[...groups, pair]];
  for (const run of branches) {
    const shiftedRun = { ...run, low: run.low + step, joker: run.joker + 3 * step };
    const otherSplits = splits.toReversed().map((split) => [shiftedRun, ...split]);
    for (const split of splits) split.unshift(run);
    splits.push(...otherSplits);
  }
  return splits.map((split) => ({ groups: split, jokers }));
}

const mirrorCounts = (counts: readonly number[]) => counts.map((_, code) => counts[30 - code] ?? 0);

/** Converts a group found in the mirrored tiles back. */
function mirror({ kind, suit, low, joker }: Group): Group {
  return { kind, suit: 4 - suit, low: (kind === 'run' ? 8 : 10) - low, joker: joker && 10 - joker };
}

/** Like `splitUpwards`, but from the highest tile down. */
function splitDownwards(counts: readonly number[], jokers: number): Scan | null {
  const scan = splitUpwards({ counts: mirrorCounts(counts), jokers, groups: [], branches: [] });
  return scan && { ...scan, groups: scan.groups.map(mirror), branches: scan.branches.map(mirror) };
}

/** Splits the tiles that are left after a pair was taken out. The pair is added to each split. */
function splitsWithPair(pair: Group, counts: readonly number[], jokers: number): Split[] {
  const triplets = splitIntoTriplets(counts, jokers);
  if (triplets) return [{ ...triplets, groups: [...triplets.groups, pair] }];
  const up = splitUpwards({ counts, jokers, groups: [], branches: [] });
  if (!up) return [];
  const otherScan = up.other && splitUpwards(up.other);
  const down = splitDownwards(counts, jokers);
  return [
    ...expandBranches(up, pair, -1),
    ...(otherScan ? expandBranches(otherScan, pair, -1) : []),
    ...(down ? expandBranches(down, pair, 1) : []),
  ];
}

function splitIntoPairs(counts: readonly number[], dragons: number): Split[] {
  if (foursInPairs(counts, dragons) === null) return [];
  const groups = SUITED.flatMap((code) => {
    const count = counts[code]!;
    return Array<Group>(count > 2 ? 2 : Math.min(count, 1)).fill(createGroup('pair', code));
  });
  return [{ groups, jokers: counts.reduce((left, count) => left - (count % 2), dragons) }];
}

/**
 * Returns the ways to split the tiles into a winning hand, as far as they matter for the score. Some of them occur
 * twice.
 */
export function checkHuCombo(counts: readonly number[], jokers: number): Split[] {
  const heldCodes = SUITED.filter((code) => counts[code]! > 0);
  const splits = heldCodes.flatMap((code) => {
    if (counts[code]! > 1)
      return splitsWithPair(createGroup('pair', code), counts.with(code, counts[code]! - 2), jokers);
    return jokers ? splitsWithPair(createGroup('pair', code, rankOf(code)), counts.with(code, 0), jokers - 1) : [];
  });
  if (!heldCodes.length && jokers === 2) splits.push({ groups: [PAIR_OF_JOKERS], jokers: 0 });
  if (!heldCodes.length && jokers === 5)
    splits.push({ groups: [createGroup('triplet', JOKER), PAIR_OF_JOKERS], jokers: 0 });
  const triplets = jokers >= 2 ? splitIntoTriplets(counts, jokers - 2) : null;
  if (triplets) splits.push({ ...triplets, groups: [...triplets.groups, PAIR_OF_JOKERS] });
  return [...splits, ...splitIntoPairs(counts, jokers)];
}

export const splitsOf = (hand: readonly number[]): Split[] => checkHuCombo(countsOf(hand), jokersIn(hand));
