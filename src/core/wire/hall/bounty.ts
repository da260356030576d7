import type { DefaultFields } from '../defaultFields.ts';
import { defineRequests, type RequestsOf } from '../fieldKinds.ts';

export const requests = defineRequests({
  /** Fetches the state of each level's rewards. */
  107018: null,
  /** Fetches the level, season and card of the player's bounty pass. */
  107019: null,
  /** Claims rewards of both tracks (type 0), of the free track (1) or of the paid track (2). */
  107020: { reward_type: 'int', reward_id: 'int[]' },
  /** Claims the reward of a task, or the rewards of all tasks if `task_id` is 0. */
  107022: { task_id: 'int' },
});

export const leftOut = {
  107018: { state_list: [{ status1: 0, status2: 0 }] },
  107019: { task_bounty_schedule: { user_lv: 0, current_exp: 0, next_exp: 0, schedule_state: 0 }, bounty_block: 0 },
  107020: { reward_id: [] },
  107022: { get_user_exp: 0, task_id: [] },
} as const satisfies Record<number, DefaultFields>;

/** The state of a level's free reward and of its paid reward. */
export interface BountyReward {
  rewardid: number;
  status1: number;
  status2: number;
}

export interface BountySchedule {
  user_lv: number;
  /** Experience gained within the current level, and how much the next level requires. */
  current_exp: number;
  next_exp: number;
  /** 1 at the highest level. */
  schedule_state: number;
}

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    107018: { state_list: BountyReward[] };
    107019: {
      task_bounty_schedule: BountySchedule;
      activity_id: number;
      /** In seconds. */
      start_data: number;
      end_data: number;
      /** 1 once the card has been bought. */
      bounty_block: number;
    };
    107020: { reward_type: number; reward_id: number[] };
    107022: { get_user_exp: number; task_id: number[] };
  }
}
