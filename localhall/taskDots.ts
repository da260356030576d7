import type { HallServer } from './HallServer.ts';
import type { Player } from './Players.ts';
import { sendDots } from './redDots.ts';
import { chestOf } from './taskChests.ts';
import { claimableTaskCount, TaskType } from './taskStates.ts';

const HALL = 1;

/** The task list that each red dot stands for. */
const DOTS = {
  task_day: TaskType.DAY,
  task_week: TaskType.WEEK,
  task_grown: TaskType.GROWTH,
  ten_day: TaskType.TEN_DAY,
  ten_week: TaskType.TEN_WEEK,
  ten_achieve: TaskType.TEN_LASTING,
};

export function sendTaskDots(hall: HallServer, player: Player): void {
  const waiting = (type: number) => claimableTaskCount(player, type) + Number(chestOf(player, type)?.status === 1);
  const counts = Object.entries(DOTS).map(([dot, type]) => [dot, waiting(type)]);
  sendDots(hall, player, HALL, Object.fromEntries(counts));
}
