import { ClaimState } from '../../../core/wire/ClaimState.ts';
import type { Prop } from '../../../core/wire/Prop.ts';

export interface Stage {
  /** How many players have to be invited in total, including those of earlier stages. */
  goal: number;
  status: ClaimState;
  items?: Prop[];
  /** Ids of the invited players. Those of earlier stages are included and come first. */
  uids?: number[];
}

export interface InvitationData {
  /** How many friends the player has invited. */
  total_num: number;
  task_list: Stage[];
}

/**
 * Returns the player's current stage of inviting friends. `friendsNeeded`, `count` and `invited` leave out the friends
 * that the previous stage already required.
 */
export function currentStage({ total_num, task_list }: InvitationData) {
  const isCompleted = ({ goal, status }: Stage) => total_num >= goal && status === ClaimState.CLAIMED;
  const openIndex = task_list.findIndex((stage) => !isCompleted(stage));
  const isFinished = openIndex < 0;

  // Once all stages are completed, the last one stays visible.
  const index = isFinished ? task_list.length - 1 : openIndex;
  const stage = task_list[index];
  if (!stage) return null;

  // The goal and the invited friends of a stage include those of the stages before it.
  const previousStage = task_list[index - 1];
  const previousGoal = previousStage?.goal ?? 0;
  const previousFriends = previousStage?.uids?.length ?? 0;

  return {
    ...stage,
    index,
    isFinished,
    friendsNeeded: stage.goal - previousGoal,
    count: total_num - previousGoal,
    invited: (stage.uids ?? []).slice(previousFriends),
  };
}
