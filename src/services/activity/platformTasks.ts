import { ActiveType } from '../../core/constants/ActiveType.ts';
import { TaskType } from '../../core/constants/platformTasks.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { PopType } from '../player/rewards/UiPropRewards.ts';
import { readJsonText } from '../shared/jsonText.ts';
import type { ActivityData } from './activityTypes.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    on_refresh_activity: [act_id: number];
  }
}

interface Task {
  task_id: number;
  task_type: number;
  /** The state of each stage of the task: 0 started, 1 can be claimed, 2 claimed. */
  status: number[];
}

const CLAIMED_STATUS = 2;

/** Returns the activity that lists the tasks in the hall. */
const taskActivity = () => hub.activityManager.getBtnDataByType(SCENE_TYPE.HALL, ActiveType.ActTypeTask);

/**
 * Returns the platform task of a type (`TaskType`) and the index of its current stage. The index is -1 if there is no
 * such task or all its rewards have been claimed.
 */
export function getTaskByTaskType(data: { task_list?: Task[] }, type: number): { task?: Task; grade: number } {
  const task = data.task_list?.findLast(({ task_type }) => task_type === type);
  return { task, grade: task?.status.findIndex((status) => status !== CLAIMED_STATUS) ?? -1 };
}

/**
 * Returns the request fields for claiming the current stage of a platform task, or null if there is nothing left to
 * claim.
 */
async function findClaimableStage(type: number) {
  const entry = taskActivity();
  if (!entry) return null;

  entry.detail_data ??= await hub.activityService.getActiveDetail(entry.act_id);
  const activityData = readJsonText<ActivityData[typeof ActiveType.ActTypeTask]>(entry.detail_data?.act_data) ?? {};
  const { task, grade } = getTaskByTaskType(activityData, type);
  const canClaim = task && grade >= 0;
  return canClaim ? { act_id: entry.act_id, task_id: task.task_id, grade } : null;
}

/** Reports that the player has done a platform task, and claims its reward. */
export async function taskReprotGetReward(type: number): Promise<void> {
  try {
    const stage = await findClaimableStage(type);
    if (!stage) return;

    const isCounted = await hub.activityService.reportTaskDone(stage.act_id, type);
    if (isCounted) await getTaskReward(stage.act_id, stage.task_id, stage.grade);
  } catch (error) {
    log.info('taskReprotGetReward', error);
  }
}

/** Claims the reward for a stage of the task, and shows it. `grade` is -1 if every stage has been claimed. */
export async function getTaskReward(act_id: number, task_id: number, grade: number): Promise<void> {
  if (grade === -1) return;

  const response = await hub.activityService.getActiveReward({ act_id, task_id, grade });
  const isFavorite = readJsonText(response?.act_data)?.task_type === TaskType.done_favorite;
  const style = isFavorite ? PopType.shoucang : PopType.normal;
  if (response?.reward?.length) hub.UiPropRewards.showProp({ props: response.reward }, style);

  // The stored details still describe the task as unclaimed. Without them, they are fetched again.
  const entry = taskActivity();
  if (entry) entry.detail_data = null;
  eventMananger.sendEvent(EventName.on_refresh_activity, act_id);
}
