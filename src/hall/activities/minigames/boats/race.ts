/** A player in the race; `rank` counts from 0, below that he has none. */
export interface Racer {
  uid: number;
  dis: number;
  rank: number;
}

export interface MoveReward {
  dis: number;
  /** The item, and how many of it. */
  id: number;
  num: number;
  /** 0 to be reached, 1 to be claimed, 2 claimed. */
  state: number;
}

/** What the server says of the race; distances are metres. */
export interface RaceData {
  uistyle?: number;
  dis: number;
  rank: number;
  rank_min: number;
  /** Row of `systemUI` where a player gets on. */
  quick_goto?: number;
  top_10?: Racer[];
  /** On the water, the leading one first. */
  show_boat?: Racer[];
  move_rewards?: MoveReward[];
  /** Places, counted from 1, and their row of `rewardConfig`. */
  rank_rewards?: { st: number; en: number; rid: number }[];
}

export const LANES = 5;
const LAST = LANES - 1;
/** Between two marks along the course. */
const MARK = 500;
const PAGE = 1000;

/** Where a boat lies across the course, from 0 to 1; the leading lane is furthest ahead. Without a lane it is at the start. */
export const wayOf = (lane: number): number => (lane >= LANES ? 0 : (0.9 * (LAST - lane)) / LAST + 0.1);

/** Who isn't among the boats shown takes the last lane. */
export function getShowRank(boats: readonly Racer[], uid: number): number {
  const lane = boats.findIndex((boat) => boat.uid === uid);
  return lane < 0 ? LAST : Math.min(lane, LAST);
}

/** The reward of a place counted from 1; beyond all of them the last one. */
export function getRewardid(rewards: NonNullable<RaceData['rank_rewards']>, place: number): number {
  return (rewards.find(({ st, en }) => st <= place && place <= en) ?? rewards.at(-1))?.rid ?? 0;
}

/** What the own boat has gained since the last visit, and from where it comes; null when it hasn't moved. */
export function slideOf(now: { dis: number; lane: number }, before: { dis: number; lane: number }) {
  const gain = now.dis - (before.dis > now.dis ? 0 : before.dis);
  if (gain <= 0) return null;
  const [to, last, old] = [wayOf(now.lane), wayOf(LAST), wayOf(before.lane)];
  // Overtaken in the meantime, it still comes from behind.
  return { gain, from: old < to ? old : last < to ? last : 0 };
}

/** The marks of the course from the page of the last visit to the present one. */
export function marksOf(before: number, now: number): number[] {
  const start = Math.floor((before > now ? 0 : before) / PAGE) * PAGE;
  const end = (Math.floor(now / PAGE) + 1) * PAGE;
  return Array.from({ length: (end - start) / MARK + 1 }, (_, at) => start + at * MARK);
}
