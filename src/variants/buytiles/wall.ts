import { shuffleArray } from '../../core/tools/random.ts';
import { maipai_hu_type as Hu } from './MaipaiHuCheck.ts';

const span = (first: number, count: number) => Array.from({ length: count }, (_, k) => first + k);
const BAMBOO = span(10, 9);
const DOTS = span(32, 9);
const WINDS = span(1, 4);

/** The tiles of the game, each four times in its wall. */
export const KINDS = [...WINDS, ...BAMBOO, ...DOTS];

export const newWall = (): number[] => shuffleArray(KINDS.flatMap((kind) => [kind, kind, kind, kind]));

/** Takes the first of that value out of the list; false when there is none. */
export function removeOne(list: number[], value: number): boolean {
  const at = list.indexOf(value);
  if (at >= 0) list.splice(at, 1);
  return at >= 0;
}

/** Puts these values at the wall's head, the first one first. */
export function adjustAllPaiData(wall: number[], values: readonly number[]): void {
  for (const value of [...values].reverse()) if (removeOne(wall, value)) wall.unshift(value);
}

/** Which tiles a set is drawn from. */
type Group = 'bamboo' | 'dots' | 'winds' | 'all';
const GROUPS: Record<Group, readonly number[]> = { bamboo: BAMBOO, dots: DOTS, winds: WINDS, all: KINDS };

function takeAll(wall: number[], values: readonly number[] | undefined): number[] | null {
  for (const value of values ?? []) removeOne(wall, value);
  return values ? [...values] : null;
}

/** So many copies of a kind that isn't excluded, out of the wall; null when it has none. */
function copies(wall: number[], count: number, group: Group, excluded: readonly number[]): number[] | null {
  const isThere = (kind: number) => wall.filter((value) => value === kind).length >= count;
  const [kind] = shuffleArray(GROUPS[group].filter((one) => !excluded.includes(one) && isThere(one)));
  return takeAll(wall, kind === undefined ? undefined : new Array<number>(count).fill(kind));
}

function run(wall: number[], group: Group): number[] | null {
  const runs = GROUPS[group].map((value) => span(value, 3));
  const isThere = (values: number[]) => values.every((value) => GROUPS[group].includes(value) && wall.includes(value));
  return takeAll(wall, shuffleArray(runs.filter((values) => values[0]! >= BAMBOO[0]! && isThere(values)))[0]);
}

/** A hand of these kinds of win, taken out of the wall; null for one that can't be had. */
function winningHand(wall: number[], types: readonly number[]): number[] | null {
  const wants = (...kinds: number[]) => types.some((type) => kinds.includes(type));
  const suit: Group = Math.random() < 0.5 ? 'bamboo' : 'dots';
  const isOneSuit = wants(Hu.QING_YI_SE, Hu.HUN_YISE);
  const group = isOneSuit ? suit : 'all';
  const hand: number[] = [];
  const add = (tiles: number[] | null) => tiles && hand.push(...tiles);
  const some = (count: number, from: Group = group) => add(copies(wall, count, from, hand));
  const luxury = [Hu.HAOHUA_QIDUI, Hu.SHUANG_HAOHUA_QIDUI, Hu.SAN_HAOHUAQIDUI].findIndex((type) => wants(type)) + 1;
  if (wants(Hu.QI_DUI) || luxury) {
    for (let k = 0; k < luxury; k++) some(4);
    if (wants(Hu.HUN_YISE)) some(2, 'winds');
    while (hand.length < 14 && some(2));
  } else {
    if (wants(Hu.YI_TIAO_LONG)) add(takeAll(wall, GROUPS[suit]));
    if (wants(Hu.DASIXI, Hu.XIAOSIXI)) for (let k = 0; k < 3; k++) some(3, 'winds');
    if (wants(Hu.DASIXI)) some(3, 'winds');
    if (wants(Hu.HUN_YISE) && !hand.length) some(3, 'winds');
    const set = () => (wants(Hu.DUIDUI_HU) ? some(3) : add(run(wall, isOneSuit ? suit : 'all')));
    while (hand.length < 12 && set());
    const lacksWinds = wants(Hu.HUN_YISE) && !hand.some((value) => WINDS.includes(value));
    // A straight leaves no other kinds of its suit.
    add(copies(wall, 2, wants(Hu.XIAOSIXI) || lacksWinds ? 'winds' : group, []));
  }
  return hand.length === 14 ? hand : null;
}

/** Whether no tile of the hand touches it. */
const isLonely = (hand: readonly number[]) => (value: number) => !hand.some((other) => Math.abs(other - value) <= 1);

/** An opening hand that is some buys away from these kinds of win, taken out of the wall. */
export function getFaPaiDataByTingid(wall: number[], types: readonly number[], steps: number): number[] {
  const rest = [...wall];
  const hand = types.length ? winningHand(rest, types) : null;
  if (!hand) return wall.splice(0, 14);
  const kept = shuffleArray(hand).slice(Math.min(14, steps + 1));
  const opening = [...kept];
  for (const value of kept) removeOne(wall, value);
  while (opening.length < 14) {
    const value = wall.find(isLonely(opening)) ?? wall[0]!;
    removeOne(wall, value);
    opening.push(value);
  }
  return shuffleArray(opening);
}
