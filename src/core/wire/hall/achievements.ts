import type { ClaimState } from '../ClaimState.ts';
import type { DefaultsOf } from '../defaultFields.ts';
import { defineMessages, push, request } from '../defineMessages.ts';
import type { GivenProp } from './activities.ts';

const ACHIEVEMENT: DefaultsOf<Achievement> = { status: 0, progress: 0 };

export const achievementMessages = defineMessages({
  /** Fetches a player's achievements. `achieve_list` contains the current stage of each series. */
  getAchievements: request(107002, { target_user_id: 'int', achieve_ver: 'int' }).returns<{
    achieve_list: Achievement[];
    achieve_lv: Claimable[];
    achieve_point: number;
  }>({ achieve_list: [ACHIEVEMENT], achieve_lv: [{ status: 0 }], achieve_point: 0 }),
  /** Claims the reward of an achievement. `task_info` in the reply is the next stage in the series. */
  claimAchievement: request(107005, { task_id: 'int', achieve_ver: 'int' }).returns<{
    task_info: Achievement;
    achieve_point: number;
  }>({ task_info: ACHIEVEMENT, achieve_point: 0 }),
  /** Claims the reward of an achievement level. */
  claimAchievementLevel: request(107023, { id: 'int' }).returns<{
    id: number;
    status: ClaimState;
    reward?: GivenProp[];
  }>(),

  /** The player has completed tasks. `task_type` is 7 for achievements. */
  tasksCompleted: push<{ task_type: number; task_list: { id: number }[] }>(7700, { task_list: [] }),
});

export interface Claimable {
  id: number;
  status: ClaimState;
}

export interface Achievement extends Claimable {
  progress: number;
}
