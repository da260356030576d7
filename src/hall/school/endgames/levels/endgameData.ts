import { readJsonText } from '../../../../services/shared/jsonText.ts';

/** Of a tile in a hand: a gold or a red corner, or none. What they mean is up to who explains the hand. */
export const MARKERS = [2, 5] as const;
export const NO_MARKER = -1;

/** One level: a hand to explain. */
export interface endgameData {
  /** From 1 on; the service knows the level by it. */
  readonly idx: number;
  readonly myPoker: readonly number[];
  /** The other side's tiles: kept, and edited nowhere. */
  readonly robotPoker: readonly number[];
  /** A marker for each tile of `myPoker`. */
  readonly flg: readonly number[];
}

/** What is left out is empty. */
export function levelOf(idx: number, lists: Partial<Record<'myPoker' | 'robotPoker' | 'flg', unknown>> = {}) {
  const { myPoker, robotPoker, flg } = lists;
  return { idx, myPoker: numbers(myPoker), robotPoker: numbers(robotPoker), flg: numbers(flg) };
}

/** As the service keeps it, with its index beside it. */
export function toRemoteData({ myPoker, robotPoker, flg }: endgameData) {
  return { m: myPoker, r: robotPoker, f: flg };
}

/** Null for a text that is no level. */
export function readStage(idx: number, text: unknown): endgameData | null {
  const stage = readJsonText(text);
  return stage && typeof stage === 'object'
    ? levelOf(idx, { myPoker: stage.m, robotPoker: stage.r, flg: stage.f })
    : null;
}

/** The hand with its markers; where they don't fit the tiles there are none. */
export function markedTiles({ myPoker, flg }: endgameData): [value: number, marker: number][] {
  const fits = flg.length === myPoker.length;
  return myPoker.map((value, at) => [value, fits ? flg[at]! : NO_MARKER]);
}

function numbers(list: unknown): number[] {
  return Array.isArray(list) ? list.filter(Number.isInteger) : [];
}
