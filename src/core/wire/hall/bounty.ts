import { describe, type RequestsOf } from '../fieldKinds.ts';
import type { Blank } from '../leftOut.ts';

export const requests = describe({
  /** How the rewards of the levels stand. */
  107018: null,
  /** Level, season and card. */
  107019: null,
  /** Claims rewards; of both tracks for type 0, else of the free (1) or the paid one (2). */
  107020: { reward_type: 'int', reward_id: 'int[]' },
  /** Claims a task, or all for 0. */
  107022: { task_id: 'int' },
});

export const leftOut = {
  107018: { state_list: [{ status1: 0, status2: 0 }] },
  107019: { task_bounty_schedule: { user_lv: 0, current_exp: 0, next_exp: 0, schedule_state: 0 }, bounty_block: 0 },
  107020: { reward_id: [] },
  107022: { get_user_exp: 0, task_id: [] },
} as const satisfies Record<number, Blank>;

/** How a level's rewards stand: the free and the paid ones. */
export interface BountyReward {
  rewardid: number;
  status1: number;
  status2: number;
}

export interface BountySchedule {
  user_lv: number;
  /** Within the level, and what the next one takes. */
  current_exp: number;
  next_exp: number;
  /** 1 at the top level. */
  schedule_state: number;
}

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    107018: { state_list: BountyReward[] };
    107019: {
      task_bounty_schedule: BountySchedule;
      activity_id: number;
      /** Seconds. */
      start_data: number;
      end_data: number;
      /** 1 once the card is bought. */
      bounty_block: number;
    };
    107020: { reward_type: number; reward_id: number[] };
    107022: { get_user_exp: number; task_id: number[] };
  }
}
