/** A player in the race. `rank` counts from 0; it is negative for a player without a rank. */
export interface Racer {
  uid: number;
  dis: number;
  rank: number;
}

interface MoveReward {
  dis: number;
  /** The id and the amount of the item. */
  id: number;
  num: number;
  /** 0: not reached yet, 1: can be claimed, 2: claimed. */
  state: number;
}

/** The details of the race. Distances are in metres. */
export interface RaceData {
  uistyle?: number;
  dis: number;
  rank: number;
  rank_min: number;
  /** The row of `systemUI` for the window where the player can play to move on. */
  quick_goto?: number;
  top_10?: Racer[];
  /** The boats to show on the water, the leading one first. */
  show_boat?: Racer[];
  move_rewards?: MoveReward[];
  /** The places from `st` to `en`, counted from 1, and their row of `rewardConfig`. */
  rank_rewards?: { st: number; en: number; rid: number }[];
}

export const LANES = 5;
const LAST_LANE = LANES - 1;
/** Distance between two marks along the course, in metres. */
const MARK_DISTANCE = 500;
const SECTION_LENGTH = 1000;

/**
 * Returns how far along the course a boat is shown, from 0 to 1. The first lane is furthest ahead; a boat without a
 * lane is at the start.
 */
export const courseProgress = (lane: number): number =>
  lane >= LANES ? 0 : (0.9 * (LAST_LANE - lane)) / LAST_LANE + 0.1;

/** Returns the player's lane. A player whose boat isn't among those shown gets the last lane. */
export function getShowRank(boats: readonly Racer[], uid: number): number {
  const lane = boats.findIndex((boat) => boat.uid === uid);
  return lane < 0 ? LAST_LANE : Math.min(lane, LAST_LANE);
}

/** Returns the reward for a place counted from 1; places after all others get the last reward. */
export function getRewardid(rewards: NonNullable<RaceData['rank_rewards']>, place: number): number {
  return (rewards.find(({ st, en }) => st <= place && place <= en) ?? rewards.at(-1))?.rid ?? 0;
}

/**
 * Returns how far the player's boat has moved since the last visit, and from where it slides in; null if it hasn't
 * moved.
 */
export function boatMovement(now: { dis: number; lane: number }, before: { dis: number; lane: number }) {
  const gain = now.dis - (before.dis > now.dis ? 0 : before.dis);
  if (gain <= 0) return null;
  const [to, lastProgress, previousProgress] = [
    courseProgress(now.lane),
    courseProgress(LAST_LANE),
    courseProgress(before.lane),
  ];
  // Even if other boats have overtaken it in the meantime, it slides in from behind.
  return { gain, from: previousProgress < to ? previousProgress : lastProgress < to ? lastProgress : 0 };
}

/** Returns the marks along the course, from the 1000 m section of the last visit to the current section. */
export function distanceMarks(before: number, now: number): number[] {
  const start = Math.floor((before > now ? 0 : before) / SECTION_LENGTH) * SECTION_LENGTH;
  const end = (Math.floor(now / SECTION_LENGTH) + 1) * SECTION_LENGTH;
  return Array.from({ length: (end - start) / MARK_DISTANCE + 1 }, (_, index) => start + index * MARK_DISTANCE);
}
