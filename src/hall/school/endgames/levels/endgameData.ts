import { readJsonText } from '../../../../services/shared/jsonText.ts';

/** Markers for tiles in a streamer's hand: a golden or a red corner, or none. The streamer decides what they mean. */
export const MARKERS = [2, 5] as const;
export const NO_MARKER = -1;

/** A level: a hand that a streamer explains to the viewers. */
export interface endgameData {
  /** Index by which the puzzle service identifies the level, starting at 1. */
  readonly idx: number;
  readonly myPoker: readonly number[];
  /** The opponent's tiles. They are stored, but can't be edited anywhere. */
  readonly robotPoker: readonly number[];
  /** The marker of each tile in `myPoker`, in the same order: one of `MARKERS`, or `NO_MARKER`. */
  readonly flg: readonly number[];
}

/** Creates a level. Missing lists become empty. */
export function createLevel(idx: number, lists: Partial<Record<'myPoker' | 'robotPoker' | 'flg', unknown>> = {}) {
  const { myPoker, robotPoker, flg } = lists;
  return { idx, myPoker: integersOf(myPoker), robotPoker: integersOf(robotPoker), flg: integersOf(flg) };
}

/** Returns the level in the service's format. The service stores its index separately. */
export function toRemoteData({ myPoker, robotPoker, flg }: endgameData) {
  return { m: myPoker, r: robotPoker, f: flg };
}

/** Reads a level from the service's format. Returns null if the text isn't a level. */
export function readStage(idx: number, text: unknown): endgameData | null {
  const stage = readJsonText(text);
  if (!stage || typeof stage !== 'object') return null;
  return createLevel(idx, { myPoker: stage.m, robotPoker: stage.r, flg: stage.f });
}

/** Returns the hand with its markers. If their number doesn't match that of the tiles, they are ignored. */
export function markedTiles({ myPoker, flg }: endgameData): [value: number, marker: number][] {
  const hasMarkerForEachTile = flg.length === myPoker.length;
  return myPoker.map((value, index) => [value, hasMarkerForEachTile ? flg[index]! : NO_MARKER]);
}

function integersOf(list: unknown): number[] {
  return Array.isArray(list) ? list.filter(Number.isInteger) : [];
}
