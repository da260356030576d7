import { defineMessages, request } from '../defineMessages.ts';

export const bountyMessages = defineMessages({
  /** Fetches the state of the rewards for each level of the bounty pass. */
  getBountyRewards: request(107018).returns<{ state_list: BountyReward[] }>({
    state_list: [{ status1: 0, status2: 0 }],
  }),
  /** Fetches the level and season of the player's bounty pass, and whether the player has bought it. */
  getBountyPass: request(107019).returns<{
    task_bounty_schedule: BountySchedule;
    activity_id: number;
    /** When the season of the bounty pass starts and ends, in seconds. */
    start_data: number;
    end_data: number;
    /** 1 once the player has bought the bounty pass. */
    bounty_block: number;
  }>({ task_bounty_schedule: { user_lv: 0, current_exp: 0, next_exp: 0, schedule_state: 0 }, bounty_block: 0 }),
  /** Claims rewards of the bounty pass: of both tracks (type 0), of the free track (1) or of the paid track (2). */
  claimBountyRewards: request(107020, { reward_type: 'int', reward_id: 'int[]' }).returns<{
    reward_type: number;
    reward_id: number[];
  }>({ reward_id: [] }),
  /** Claims the reward of a bounty task, or the rewards of all tasks if `task_id` is 0. */
  claimBountyTasks: request(107022, { task_id: 'int' }).returns<{ get_user_exp: number; task_id: number[] }>({
    get_user_exp: 0,
    task_id: [],
  }),
});

/** The state of the free reward and of the paid reward for a level of the bounty pass. */
export interface BountyReward {
  rewardid: number;
  status1: number;
  status2: number;
}

export interface BountySchedule {
  user_lv: number;
  /** Experience gained within the current level of the bounty pass, and how much the next level requires. */
  current_exp: number;
  next_exp: number;
  /** 1 at the highest level of the bounty pass. */
  schedule_state: number;
}
