import type { ClaimState } from '../../../../core/wire/ClaimState.ts';

/** A player in the boat race. `rank` counts from 0; it is negative for a player without a rank. */
export interface Racer {
  uid: number;
  dis: number;
  rank: number;
}

interface MoveReward {
  dis: number;
  /** The item that the player gets for covering a distance: its id and its amount. */
  id: number;
  num: number;
  state: ClaimState;
}

/** The details of the boat race. Distances are in meters. */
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
  /**
   * The rewards of the ranking: `rid` is the row of `rewardConfig` for the places from `st` to `en`, counted from 1.
   */
  rank_rewards?: { st: number; en: number; rid: number }[];
}

export const LANES = 5;
const LAST_LANE = LANES - 1;
/** Distance between two marks along the course, in meters. */
const MARK_DISTANCE = 500;
const SECTION_LENGTH = 1000;
/** How far along the course the boats in the last lane and in the first lane are shown, from 0 (start) to 1 (end). */
const LAST_BOAT_PROGRESS = 0.1;
const FIRST_BOAT_PROGRESS = 1;

/**
 * Returns how far along the course a boat is shown, from 0 to 1. The boat in the first lane leads, and each further
 * lane is a little behind. A boat without a lane is at the start.
 */
export function courseProgress(lane: number): number {
  if (lane >= LANES) return 0;

  // 0 for the last lane, 1 for the first.
  const lead = (LAST_LANE - lane) / LAST_LANE;
  return (FIRST_BOAT_PROGRESS - LAST_BOAT_PROGRESS) * lead + LAST_BOAT_PROGRESS;
}

/** Returns the player's lane. A player whose boat isn't among those shown gets the last lane. */
export function laneOf(boats: readonly Racer[], uid: number): number {
  const lane = boats.findIndex((boat) => boat.uid === uid);
  return lane < 0 ? LAST_LANE : Math.min(lane, LAST_LANE);
}

/** Stands for the place of players without a rank. It is behind all others. */
const UNRANKED = 99_999;

/**
 * Returns the row of `rewardConfig` with the reward for a place in the race, counted from 1; 0 is for players without a
 * rank. Places that aren't listed get the last reward.
 */
export function rewardForPlace(rewards: NonNullable<RaceData['rank_rewards']>, place: number): number {
  const listedPlace = place || UNRANKED;
  const matchingReward = rewards.find(({ st: first, en: last }) => first <= listedPlace && listedPlace <= last);
  return (matchingReward ?? rewards.at(-1))?.rid ?? 0;
}

export interface BoatPosition {
  /** The distance the boat has covered, in meters. */
  dis: number;
  lane: number;
}

/**
 * Returns how far the player's boat has moved since the last visit, and from where it slides in; null if it hasn't
 * moved.
 */
export function boatMovement(now: BoatPosition, before: BoatPosition) {
  const isNewRace = before.dis > now.dis;
  const gain = isNewRace ? now.dis : now.dis - before.dis;
  if (gain <= 0) return null;

  // The player's boat always slides forward to its new place. If other boats have overtaken it since the last visit,
  // its old place is further ahead, so it starts from the last lane's place or from the start of the course.
  const place = courseProgress(now.lane);
  const oldPlace = courseProgress(before.lane);
  if (oldPlace < place) return { gain, from: oldPlace };

  const lastPlace = courseProgress(LAST_LANE);
  return { gain, from: lastPlace < place ? lastPlace : 0 };
}

/**
 * Returns the marks to show along the course, in meters. They begin at the last full 1000 m before the boat's position
 * at the last visit, and end at the next full 1000 m after its current one.
 */
export function distanceMarks(before: number, now: number): number[] {
  const isNewRace = before > now;
  const firstSection = isNewRace ? 0 : Math.floor(before / SECTION_LENGTH);
  const start = firstSection * SECTION_LENGTH;
  const end = (Math.floor(now / SECTION_LENGTH) + 1) * SECTION_LENGTH;
  const markCount = (end - start) / MARK_DISTANCE + 1;
  return Array.from({ length: markCount }, (_, index) => start + index * MARK_DISTANCE);
}
