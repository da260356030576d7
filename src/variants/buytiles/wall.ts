import { shuffleArray } from '../../core/tools/random.ts';
import { maipai_hu_type as Hu } from './MaipaiHuCheck.ts';

const range = (first: number, count: number) => Array.from({ length: count }, (_, k) => first + k);
const BAMBOO = range(10, 9);
const DOTS = range(32, 9);
const WINDS = range(1, 4);

/** Tile values used in this game; the wall has four of each. */
export const KINDS = [...WINDS, ...BAMBOO, ...DOTS];

export const newWall = (): number[] => shuffleArray(KINDS.flatMap((kind) => [kind, kind, kind, kind]));

/** Removes the first occurrence of the value; returns false if there is none. */
export function removeOne(list: number[], value: number): boolean {
  const at = list.indexOf(value);
  if (at >= 0) list.splice(at, 1);
  return at >= 0;
}

/** Moves the given values to the front of the wall in order, skipping those that it doesn't contain. */
export function adjustAllPaiData(wall: number[], values: readonly number[]): void {
  for (const value of [...values].reverse()) if (removeOne(wall, value)) wall.unshift(value);
}

/** The tiles from which a set is drawn. */
type Group = 'bamboo' | 'dots' | 'winds' | 'all';
const GROUPS: Record<Group, readonly number[]> = { bamboo: BAMBOO, dots: DOTS, winds: WINDS, all: KINDS };

function takeAll(wall: number[], values: readonly number[] | undefined): number[] | null {
  for (const value of values ?? []) removeOne(wall, value);
  return values ? [...values] : null;
}

/**
 * Takes `count` copies of a random tile out of the wall, none of the excluded ones; returns null if that isn't
 * possible.
 */
function takeCopies(wall: number[], count: number, group: Group, excluded: readonly number[]): number[] | null {
  const isAvailable = (kind: number) => wall.filter((value) => value === kind).length >= count;
  const [kind] = shuffleArray(
    GROUPS[group].filter((candidate) => !excluded.includes(candidate) && isAvailable(candidate)),
  );
  return takeAll(wall, kind === undefined ? undefined : new Array<number>(count).fill(kind));
}

function takeRun(wall: number[], group: Group): number[] | null {
  const runs = GROUPS[group].map((value) => range(value, 3));
  const isAvailable = (values: number[]) =>
    values.every((value) => GROUPS[group].includes(value) && wall.includes(value));
  return takeAll(wall, shuffleArray(runs.filter((values) => values[0]! >= BAMBOO[0]! && isAvailable(values)))[0]);
}

/** Takes a hand that wins with these patterns out of the wall; returns null if none can be built. */
function winningHand(wall: number[], types: readonly number[]): number[] | null {
  const hasType = (...kinds: number[]) => types.some((type) => kinds.includes(type));
  const suit: Group = Math.random() < 0.5 ? 'bamboo' : 'dots';
  const isOneSuit = hasType(Hu.QING_YI_SE, Hu.HUN_YISE);
  const group = isOneSuit ? suit : 'all';
  const hand: number[] = [];
  const addTiles = (tiles: number[] | null) => tiles && hand.push(...tiles);
  const addCopies = (count: number, from: Group = group) => addTiles(takeCopies(wall, count, from, hand));
  const quadCount =
    [Hu.HAOHUA_QIDUI, Hu.SHUANG_HAOHUA_QIDUI, Hu.SAN_HAOHUAQIDUI].findIndex((type) => hasType(type)) + 1;
  if (hasType(Hu.QI_DUI) || quadCount) {
    for (let k = 0; k < quadCount; k++) addCopies(4);
    if (hasType(Hu.HUN_YISE)) addCopies(2, 'winds');
    while (hand.length < 14 && addCopies(2));
  } else {
    if (hasType(Hu.YI_TIAO_LONG)) addTiles(takeAll(wall, GROUPS[suit]));
    if (hasType(Hu.DASIXI, Hu.XIAOSIXI)) for (let k = 0; k < 3; k++) addCopies(3, 'winds');
    if (hasType(Hu.DASIXI)) addCopies(3, 'winds');
    if (hasType(Hu.HUN_YISE) && !hand.length) addCopies(3, 'winds');
    const set = () => (hasType(Hu.DUIDUI_HU) ? addCopies(3) : addTiles(takeRun(wall, isOneSuit ? suit : 'all')));
    while (hand.length < 12 && set());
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
  const rest = [...wall];
  const hand = types.length ? winningHand(rest, types) : null;
  if (!hand) return wall.splice(0, 14);
  const kept = shuffleArray(hand).slice(Math.min(14, steps + 1));
  const opening = [...kept];
  for (const value of kept) removeOne(wall, value);
  while (opening.length < 14) {
    const value = wall.find(isIsolated(opening)) ?? wall[0]!;
    removeOne(wall, value);
    opening.push(value);
  }
  return shuffleArray(opening);
}
