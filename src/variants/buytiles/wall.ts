import { shuffleArray } from '../../core/tools/random.ts';
import { maipai_hu_type as Hu } from './MaipaiHuCheck.ts';

const range = (first: number, count: number) => Array.from({ length: count }, (_, index) => first + index);
const BAMBOO = range(10, 9);
const DOTS = range(32, 9);
const WINDS = range(1, 4);

/** Tile values used in this game; the wall has four of each. */
export const TILE_VALUES = [...WINDS, ...BAMBOO, ...DOTS];

export const newWall = (): number[] => shuffleArray(TILE_VALUES.flatMap((kind) => [kind, kind, kind, kind]));

/** Removes the first occurrence of the value; returns false if there is none. */
export function removeOne(list: number[], value: number): boolean {
  const index = list.indexOf(value);
  if (index >= 0) list.splice(index, 1);
  return index >= 0;
}

/** Moves the given values to the front of the wall in order, skipping those that it doesn't contain. */
export function adjustAllPaiData(wall: number[], values: readonly number[]): void {
  for (const value of [...values].reverse()) if (removeOne(wall, value)) wall.unshift(value);
}

/** The tiles from which a set or pair is chosen. */
type TileGroup = 'bamboo' | 'dots' | 'winds' | 'all';
const GROUPS: Record<TileGroup, readonly number[]> = { bamboo: BAMBOO, dots: DOTS, winds: WINDS, all: TILE_VALUES };

/** Collects a hand from the tiles of a wall. */
class HandBuilder {
  readonly hand: number[] = [];

  constructor(private readonly wall: number[]) {}

  add(values: readonly number[]): void {
    for (const value of values) removeOne(this.wall, value);
    this.hand.push(...values);
  }

  /**
   * Adds `count` copies of a random tile from the group. Tiles that the hand already contains are left out unless
   * `canRepeat` is set. Returns false if the wall has too few copies of every suitable tile.
   */
  addCopies(count: number, group: TileGroup, canRepeat = false): boolean {
    const isSuitable = (value: number) => {
      if (!canRepeat && this.hand.includes(value)) return false;
      const remainingCopies = this.wall.filter((other) => other === value).length;
      return remainingCopies >= count;
    };

    const [value] = shuffleArray(GROUPS[group].filter(isSuitable));
    if (value === undefined) return false;

    this.add(new Array<number>(count).fill(value));

    return true;
  }

  /** Adds a random run of three tiles from the group. Returns false if the wall has none. */
  addRun(group: TileGroup): boolean {
    const values = GROUPS[group];
    const isAvailable = (value: number) => values.includes(value) && this.wall.includes(value);

    // Winds can't form runs.
    const suitValues = values.filter((value) => !WINDS.includes(value));
    const runs = suitValues.map((first) => [first, first + 1, first + 2]);
    const possibleRuns = runs.filter((run) => run.every(isAvailable));

    const [run] = shuffleArray(possibleRuns);
    if (!run) return false;

    this.add(run);

    return true;
  }
}

/** Patterns of seven pairs, and how many times each contains all four copies of a tile. */
const SEVEN_PAIRS_TYPES = [
  { type: Hu.QI_DUI, fourCount: 0 },
  { type: Hu.HAOHUA_QIDUI, fourCount: 1 },
  { type: Hu.SHUANG_HAOHUA_QIDUI, fourCount: 2 },
  { type: Hu.SAN_HAOHUAQIDUI, fourCount: 3 },
];

/** Takes a hand that wins with these patterns out of the wall; returns null if none can be built. */
function takeWinningHand(wall: number[], types: readonly number[]): number[] | null {
  const builder = new HandBuilder(wall);
  const suit = Math.random() < 0.5 ? 'bamboo' : 'dots';
  const hasSevenPairs = SEVEN_PAIRS_TYPES.some(({ type }) => types.includes(type));
  if (hasSevenPairs) addSevenPairs(builder, types, suit);
  else addSetsAndPair(builder, types, suit);
  return builder.hand.length === 14 ? builder.hand : null;
}

const isOneSuit = (types: readonly number[]) => types.includes(Hu.QING_YI_SE) || types.includes(Hu.HUN_YISE);

/** Adds seven pairs. Some patterns require that two pairs are equal, once or several times. */
function addSevenPairs(builder: HandBuilder, types: readonly number[], suit: TileGroup): void {
  const group = isOneSuit(types) ? suit : 'all';

  // Two equal pairs are four copies of a tile.
  const patternWithFours = SEVEN_PAIRS_TYPES.find(({ type, fourCount }) => fourCount > 0 && types.includes(type));
  const fourCount = patternWithFours?.fourCount ?? 0;
  for (let added = 0; added < fourCount; added++) builder.addCopies(4, group);

  const needsHonors = types.includes(Hu.HUN_YISE);
  if (needsHonors) builder.addCopies(2, 'winds');

  while (builder.hand.length < 14) {
    const isAdded = builder.addCopies(2, group);
    if (!isAdded) break;
  }
}

/** Adds four sets and a pair: first the sets that the patterns require, then random ones. */
function addSetsAndPair(builder: HandBuilder, types: readonly number[], suit: TileGroup): void {
  const { hand } = builder;
  const group = isOneSuit(types) ? suit : 'all';
  const needsStraight = types.includes(Hu.YI_TIAO_LONG);
  const needsThreeWindsAndPair = types.includes(Hu.XIAOSIXI);
  const needsFourWinds = types.includes(Hu.DASIXI);
  const needsHonors = types.includes(Hu.HUN_YISE);
  // A kong begins as a triplet, so a hand for four kongs consists of triplets.
  const needsTriplets = types.includes(Hu.DUIDUI_HU) || types.includes(Hu.SHIBAI_LUOHAN);

  // The sets that the patterns require. A straight consists of all tiles from 1 to 9.
  if (needsStraight) builder.add(GROUPS[suit]);

  let windSets = 0;
  if (needsThreeWindsAndPair) windSets = 3;
  if (needsFourWinds) windSets = 4;
  for (let added = 0; added < windSets; added++) builder.addCopies(3, 'winds');

  // Honors form a triplet if no other set is required. Otherwise, they form the pair.
  if (needsHonors && !hand.length) builder.addCopies(3, 'winds');

  // Four of a kind consist of a triplet and a tile of a run. In a hand without runs, only a kong can provide them.
  const needsFourOfAKind = types.includes(Hu.GEN) && !needsTriplets && !windSets;
  if (needsFourOfAKind) {
    if (!needsStraight) builder.addRun(group);
    const tileOfRun = hand.at(-1)!;
    builder.add([tileOfRun, tileOfRun, tileOfRun]);
  }

  // Random sets, until there are four.
  while (hand.length < 12) {
    const isAdded = needsTriplets ? builder.addCopies(3, group) : builder.addRun(group);
    if (!isAdded) break;
  }

  // The pair. It may repeat a tile: after a straight, the suit has no other tile for it.
  const lacksHonors = needsHonors && !hand.some((value) => WINDS.includes(value));
  const isPairOfWinds = needsThreeWindsAndPair || lacksHonors;
  builder.addCopies(2, isPairOfWinds ? 'winds' : group, true);
}

/** Returns true if the hand contains neither this tile nor one next to it in value. */
const isIsolated = (value: number, hand: readonly number[]) => !hand.some((other) => Math.abs(other - value) <= 1);

/**
 * Takes an opening hand out of the wall. The player must replace `steps` + 1 of its tiles to win with these patterns.
 * Without patterns, the hand is random.
 */
export function getFaPaiDataByTingid(wall: number[], types: readonly number[], steps: number): number[] {
  const remainingWall = [...wall];
  const winningHand = types.length ? takeWinningHand(remainingWall, types) : null;
  if (!winningHand) return wall.splice(0, 14);

  const replacedCount = Math.min(14, steps + 1);
  const keptTiles = shuffleArray(winningHand).slice(replacedCount);
  const openingHand = [...keptTiles];
  for (const value of keptTiles) removeOne(wall, value);

  // The other tiles are chosen so that they don't help the player: none fits one that is already in the hand.
  while (openingHand.length < 14) {
    const value = wall.find((candidate) => isIsolated(candidate, openingHand)) ?? wall[0]!;
    removeOne(wall, value);
    openingHand.push(value);
  }

  return shuffleArray(openingHand);
}
