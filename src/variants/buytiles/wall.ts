import { shuffleArray } from '../../core/tools/random.ts';
import { maipai_hu_type as Hu } from './MaipaiHuCheck.ts';

const range = (first: number, count: number) => Array.from({ length: count }, (_, k) => first + k);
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

/** The tiles from which a set is drawn. */
type TileGroup = 'bamboo' | 'dots' | 'winds' | 'all';
const GROUPS: Record<TileGroup, readonly number[]> = { bamboo: BAMBOO, dots: DOTS, winds: WINDS, all: TILE_VALUES };

function takeTiles(wall: number[], values: readonly number[] | undefined): number[] | null {
  for (const value of values ?? []) removeOne(wall, value);
  return values ? [...values] : null;
}

/**
 * Takes `count` copies of a random tile out of the wall, none of the excluded ones; returns null if that isn't
 * possible.
 */
function takeCopies(wall: number[], count: number, group: TileGroup, excluded: readonly number[]): number[] | null {
  const isAvailable = (kind: number) => wall.filter((value) => value === kind).length >= count;
  const [kind] = shuffleArray(
    GROUPS[group].filter((candidate) => !excluded.includes(candidate) && isAvailable(candidate)),
  );
  return takeTiles(wall, kind === undefined ? undefined : new Array<number>(count).fill(kind));
}

function takeRun(wall: number[], group: TileGroup): number[] | null {
  const runs = GROUPS[group].map((value) => range(value, 3));
  const isAvailable = (values: number[]) =>
    values.every((value) => GROUPS[group].includes(value) && wall.includes(value));
  return takeTiles(wall, shuffleArray(runs.filter((values) => values[0]! >= BAMBOO[0]! && isAvailable(values)))[0]);
}

/** Takes a hand that wins with these patterns out of the wall; returns null if none can be built. */
function takeWinningHand(wall: number[], types: readonly number[]): number[] | null {
  const hasType = (...kinds: number[]) => types.some((type) => kinds.includes(type));
  const suit: TileGroup = Math.random() < 0.5 ? 'bamboo' : 'dots';
  const isOneSuit = hasType(Hu.QING_YI_SE, Hu.HUN_YISE);
  const group = isOneSuit ? suit : 'all';
  const hand: number[] = [];
  const addTiles = (tiles: number[] | null) => tiles && hand.push(...tiles);
  const addCopies = (count: number, from: TileGroup = group) => addTiles(takeCopies(wall, count, from, hand));
  const quadCount =
    [Hu.HAOHUA_QIDUI, Hu.SHUANG_HAOHUA_QIDUI, Hu.SAN_HAOHUAQIDUI].findIndex((type) => hasType(type)) + 1;
  if (hasType(Hu.QI_DUI) || quadCount) {
    for (let k = 0; k < quadCount; k++) addCopies(4);
    if (hasType(Hu.HUN_YISE)) addCopies(2, 'winds');
    while (hand.length < 14 && addCopies(2));
  } else {
    if (hasType(Hu.YI_TIAO_LONG)) addTiles(takeTiles(wall, GROUPS[suit]));
    if (hasType(Hu.DASIXI, Hu.XIAOSIXI)) for (let k = 0; k < 3; k++) addCopies(3, 'winds');
    if (hasType(Hu.DASIXI)) addCopies(3, 'winds');
    if (hasType(Hu.HUN_YISE) && !hand.length) addCopies(3, 'winds');
    const addSet = () => (hasType(Hu.DUIDUI_HU) ? addCopies(3) : addTiles(takeRun(wall, isOneSuit ? suit : 'all')));
    while (hand.length < 12 && addSet());
    const lacksWinds = hasType(Hu.HUN_YISE) && !hand.some((value) => WINDS.includes(value));
    // Nothing is excluded here: after a straight from 1 to 9, the suit has no other tile for the pair.
    addTiles(takeCopies(wall, 2, hasType(Hu.XIAOSIXI) || lacksWinds ? 'winds' : group, []));
  }
  return hand.length === 14 ? hand : null;
}

/** Whether the hand contains neither this tile nor a neighbouring one. */
const isIsolated = (hand: readonly number[]) => (value: number) => !hand.some((other) => Math.abs(other - value) <= 1);

/** Takes an opening hand out of the wall in which `steps` + 1 tiles are missing for a win with these patterns. */
export function getFaPaiDataByTingid(wall: number[], types: readonly number[], steps: number): number[] {
  const remainingWall = [...wall];
  const hand = types.length ? takeWinningHand(remainingWall, types) : null;
  if (!hand) return wall.splice(0, 14);
  const keptTiles = shuffleArray(hand).slice(Math.min(14, steps + 1));
  const openingHand = [...keptTiles];
  for (const value of keptTiles) removeOne(wall, value);
  while (openingHand.length < 14) {
    const value = wall.find(isIsolated(openingHand)) ?? wall[0]!;
    removeOne(wall, value);
    openingHand.push(value);
  }
  return shuffleArray(openingHand);
}
