import { ClaimState } from '../../../../core/wire/ClaimState.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';

/** The rewards of a level on one of the pass's two tracks, the free or the paid one. */
export interface TrackRewards {
  props: Prop[];
  state: ClaimState;
}

export interface Level {
  /** The id used to claim the level's rewards. */
  id: number;
  /** The number of the level, counted from 1. */
  level: number;
  free: TrackRewards;
  paid: TrackRewards;
  /** Whether the level has a big reward, which is shown long before the player can reach it. */
  isBig: boolean;
}

/** The track or tracks that a claim is for, as numbered by the server. */
export const Track = { BOTH: 0, FREE: 1, PAID: 2 } as const;
export type Track = (typeof Track)[keyof typeof Track];

export const createTrackRewards = (props: Prop[], state: ClaimState): TrackRewards => ({
  props,
  state: props.length ? state : ClaimState.CLAIMED,
});

const isClaimable = ({ free, paid }: Level) =>
  free.state === ClaimState.CLAIMABLE || paid.state === ClaimState.CLAIMABLE;

export const claimableLevels = (levels: readonly Level[]): Level[] => levels.filter(isClaimable);

/**
 * Returns the index of the first level with a reward that can be claimed, or else of the level that the player has
 * reached.
 */
export function focusIndex(levels: readonly Level[], playerLevel: number): number {
  const claimableIndex = levels.findIndex(isClaimable);
  if (claimableIndex >= 0) return claimableIndex;
  return Math.max(0, playerLevel - 1);
}

/**
 * Returns the index of the next big reward at or after `from`, skipping levels that were already reached. If there is
 * none, returns the index of the last one before `from`, or -1.
 */
export function nextBigReward(levels: readonly Level[], from: number, playerLevel = 0): number {
  const firstIndex = Math.max(from, playerLevel);
  const nextIndex = levels.findIndex(({ isBig }, index) => isBig && index >= firstIndex);
  if (nextIndex >= 0) return nextIndex;
  // Falls back to the last big reward before `from`, but never to that of the first level.
  return levels.findLastIndex(({ isBig }, index) => isBig && index > 0 && index < from);
}
