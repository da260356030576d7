import { NO_PROGRESS, type SeasonLevel, type SeasonUser } from '../src/hall/activities/passes/season/season.ts';
import { type Player, playerData, seconds } from './Players.ts';

const LEVEL_EXPERIENCE = 100;
const LEVEL_PRICE = 60;

/**
 * The rewards of the first ten levels, as row ids of `rewardConfig`; 0 for none. They repeat every ten levels, but the
 * paid reward of the last level is `FINAL_PRIZE`.
 */
const FREE_REWARDS = [9801, 9803, 9802, 0, 9804, 9801, 9803, 0, 9802, 9805];
const PAID_REWARDS = [9811, 9812, 0, 9814, 9815, 9812, 9811, 9813, 0, 9816];
const TOP_LEVEL = 30;
export const FINAL_PRIZE = 9820;

export const seasonLevels: SeasonLevel[] = Array.from({ length: TOP_LEVEL }, (_, index) => ({
  levelid: index + 1,
  exp: LEVEL_EXPERIENCE,
  cost: LEVEL_PRICE,
  reward_free: FREE_REWARDS[index % FREE_REWARDS.length],
  reward_card: index + 1 === TOP_LEVEL ? FINAL_PRIZE : PAID_REWARDS[index % PAID_REWARDS.length],
  is_highlight: Number((index + 1) % 5 === 0),
}));

/** The start and end of the current season in seconds. Each calendar month is a season. */
export function seasonTime(): [start: number, end: number] {
  const now = new Date(seconds() * 1000);
  const first = (month: number) => new Date(now.getFullYear(), month, 1).getTime() / 1000;
  return [first(now.getMonth()), first(now.getMonth() + 1) - 1];
}

interface SeasonState {
  /** When the season of the pass began, in seconds. */
  start: number;
  user: SeasonUser;
}

const newUser = (): SeasonUser => ({ ...NO_PROGRESS, user_lv: 1, status_free: [], status_card: [] });

/** The player's progress in the current season of the pass. */
export function seasonOf(player: Player): SeasonState {
  const [start] = seasonTime();
  const newState = (): SeasonState => ({ start, user: newUser() });
  const state = playerData(player, 'seasonPass', newState);
  if (state.start !== start) Object.assign(state, newState());
  return state;
}

export const passLevel = (player: Player): number => seasonOf(player).user.user_lv;

/** Adds experience to the player's season pass. After the last level, it is worth nothing. */
export function addExperience(user: SeasonUser, experience: number): void {
  user.user_exp += experience;

  while (user.user_lv < TOP_LEVEL && user.user_exp >= LEVEL_EXPERIENCE) {
    user.user_exp -= LEVEL_EXPERIENCE;
    user.user_lv++;
  }
  if (user.user_lv < TOP_LEVEL) return;

  user.schedule_state = 1;
  user.user_exp = 0;
}

/** Raises the player to the last level at once, for an offer that sells this. */
export function raiseToTopLevel(user: SeasonUser): void {
  Object.assign(user, { user_lv: TOP_LEVEL, user_exp: 0, schedule_state: 1, end_status: 1 });
}
