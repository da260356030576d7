import type { Prop } from '../../../../core/wire/Prop.ts';

/** Of a reward. What isn't there counts as claimed. */
export const Standing = { CLOSED: 0, OPEN: 1, CLAIMED: 2 } as const;
export type Standing = (typeof Standing)[keyof typeof Standing];

/** What a level gives on one of its two tracks. */
export interface Side {
  props: Prop[];
  state: Standing;
}

export interface Level {
  /** By which its reward is claimed. */
  id: number;
  /** From 1. */
  level: number;
  free: Side;
  paid: Side;
  /** Worth to be shown from far away. */
  isBig: boolean;
}

/** Which tracks a claim is for, as the servers count. */
export const Track = { BOTH: 0, FREE: 1, PAID: 2 } as const;
export type Track = (typeof Track)[keyof typeof Track];

export const sideOf = (props: Prop[], state: Standing): Side => ({
  props,
  state: props.length ? state : Standing.CLAIMED,
});

const isOpen = ({ free, paid }: Level) => free.state === Standing.OPEN || paid.state === Standing.OPEN;

export const openLevels = (levels: readonly Level[]): Level[] => levels.filter(isOpen);

/** The place of the first reward that waits, else of the level reached. */
export function focusOf(levels: readonly Level[], reached: number): number {
  const waiting = levels.findIndex(isOpen);
  return waiting >= 0 ? waiting : Math.max(0, reached - 1);
}

/** The place of the next big reward from there on, at levels not reached before; else of the last one before. -1 for none. */
export function nextBig(levels: readonly Level[], from: number, reached = 0): number {
  const ahead = levels.findIndex(({ isBig }, at) => isBig && at >= Math.max(from, reached));
  if (ahead >= 0) return ahead;
  // The very first is always in sight when nothing follows.
  return levels.findLastIndex(({ isBig }, at) => isBig && at > 0 && at < from);
}
