/*
 * Rewards a player for inviting friends, in stages with rising goals. The ids of invited friends
 * and the numbers of claimed stages both come from `invitationsOf`, and a stage's state is derived
 * from them on each request instead of being stored. The page's data, the number of open rewards,
 * the end of the activity and the check before a payout all rely on `stageStateOf`, so they agree
 * with each other.
 */
import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ActMainTagType } from '../../src/core/constants/activityKinds.ts';
import { ClaimState, claimStateOf } from '../../src/core/wire/ClaimState.ts';
import type { InvitationData, Stage } from '../../src/hall/activities/others/invitation.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems, type Prop } from '../handlers/bagItems.ts';
import { invitationsOf } from '../handlers/invitations.ts';
import { COINS, DIAMONDS } from '../items.ts';
import type { Player } from '../Players.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypePullNew: act_type } = ActiveType;

const STAGES: { goal: number; item: Prop }[] = [
  { goal: 1, item: { prop_id: COINS, prop_num: 5000 } },
  { goal: 3, item: { prop_id: COINS, prop_num: 20000 } },
  { goal: 6, item: { prop_id: DIAMONDS, prop_num: 100 } },
];

/** Returns the state of the reward for a stage of inviting friends. Stages are counted from 1. */
function stageStateOf(player: Player, stage: number): ClaimState {
  const { uids, claimed } = invitationsOf(player);
  // Stage 0 or a number past the table finds no row, and the infinite goal then keeps it out of
  // reach.
  const { goal = Number.POSITIVE_INFINITY } = STAGES[stage - 1] ?? {};
  return claimStateOf({ isReached: uids.length >= goal, isClaimed: claimed.includes(stage) });
}

const stageStates = (player: Player) => STAGES.map((_, index) => stageStateOf(player, index + 1));

export const activities: LocalActivity[] = [
  { act_id: 1025, act_type, act_name: '邀请好友', act_corner: 3, scenes: ['FREE_COINS'], page: ActMainTagType.Act },
];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player): InvitationData => {
      const { uids } = invitationsOf(player);
      return {
        total_num: uids.length,
        task_list: STAGES.map(
          ({ goal, item }, index): Stage => ({
            goal,
            status: stageStateOf(player, index + 1),
            items: [item],
            uids: uids.slice(0, goal),
          }),
        ),
      };
    },
    // With three friends invited and `claimed` at [1], only stage 2 is claimable, so this gives 1.
    claimable: (player) => stageStates(player).filter((state) => state === ClaimState.CLAIMABLE).length,
    isOver: (player) => stageStates(player).every((state) => state === ClaimState.CLAIMED),
    claim: (hall, player, { sub_task_id: stage = 0 }) => {
      const { item } = STAGES[stage - 1] ?? {};
      if (!item || stageStateOf(player, stage) !== ClaimState.CLAIMABLE) return refuse(ActivityError.NOTHING_TO_CLAIM);
      // Stored as the number counted from 1, because `stageStateOf` looks it up that way to refuse
      // a second claim.
      invitationsOf(player).claimed.push(stage);
      addAndShowItems(hall, player, [item]);
      return {};
    },
  },
};
