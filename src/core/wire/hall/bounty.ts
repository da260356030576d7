import type { BountyReward, BountySchedule } from '../../../hall/activities/passes/bounty/bounty.ts';
import { describe, type RequestsOf } from '../fieldKinds.ts';

export const requests = describe({
  /** How the rewards of the levels stand. */
  107018: {},
  /** Level, season and card. */
  107019: {},
  /** Claims rewards; of both tracks for type 0, else of the free (1) or the paid one (2). */
  107020: { reward_type: 'int', reward_id: 'int[]' },
  /** Claims a task, or all for 0. */
  107022: { task_id: 'int' },
});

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
