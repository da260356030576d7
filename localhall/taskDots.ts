import { ClaimState } from '../src/core/wire/ClaimState.ts';
import type { HallServer } from './HallServer.ts';
import type { Player } from './Players.ts';
import { sendDots } from './redDots.ts';
import { HALL_MODULE } from './tables/redPoint.ts';
import { chestOf } from './taskChests.ts';
import { claimableTaskCount, TaskType } from './taskStates.ts';

/** The task list that each red dot belongs to. */
const DOTS = {
  task_day: TaskType.DAY,
  task_week: TaskType.WEEK,
  task_grown: TaskType.GROWTH,
  ten_day: TaskType.TEN_DAY,
  ten_week: TaskType.TEN_WEEK,
  ten_achieve: TaskType.TEN_LASTING,
};

/** Updates the red dots of the task lists, which count the tasks and chests that can be claimed. */
export function sendTaskDots(hall: HallServer, player: Player): void {
  const counts: Record<string, number> = {};
  for (const [dot, type] of Object.entries(DOTS)) {
    const isChestClaimable = chestOf(player, type)?.status === ClaimState.CLAIMABLE;
    counts[dot] = claimableTaskCount(player, type) + Number(isChestClaimable);
  }

  sendDots(hall, player, HALL_MODULE, counts);
}
