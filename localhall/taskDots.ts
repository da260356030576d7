import type { HallServer } from './HallServer.ts';
import type { Player } from './Players.ts';
import { perHall } from './perHall.ts';
import { chestOf } from './taskChests.ts';
import { isClaimable, TaskType, tasksIn } from './taskStates.ts';

const RED_POINTS = 11;
const HALL = 1;

/** The lists that each red dot stands for. */
const DOTS = {
  task: [TaskType.DAY, TaskType.WEEK, TaskType.GROWTH],
  ten_day: [TaskType.TEN_DAY],
  ten_week: [TaskType.TEN_WEEK],
  ten_achieve: [TaskType.TEN_LASTING],
};

/** By user id and dot, what the player's client counts. */
const toldIn = perHall(() => new Map<number, Record<string, number>>());

const waitingIn = (player: Player, type: number): number =>
  tasksIn(type).filter((row) => isClaimable(player, row)).length + Number(chestOf(player, type)?.status === 1);

/** A client that has just signed in counts from 0, once it has asked. */
export function forgetTaskDots(hall: HallServer, { user_id }: Player): void {
  toldIn(hall).delete(user_id);
}

export function beginTaskDots(hall: HallServer, player: Player): void {
  toldIn(hall).set(player.user_id, {});
  tellTaskDots(hall, player);
}

/** The client adds what it is told to what it has. */
export function tellTaskDots(hall: HallServer, player: Player): void {
  const told = toldIn(hall).get(player.user_id);
  if (!told) return;
  const more: Record<string, number> = {};
  for (const [dot, types] of Object.entries(DOTS)) {
    const waiting = types.reduce((sum, type) => sum + waitingIn(player, type), 0);
    if (waiting !== (told[dot] ?? 0)) more[dot] = waiting - (told[dot] ?? 0);
    told[dot] = waiting;
  }
  if (Object.keys(more).length) {
    hall.push(player.user_id, RED_POINTS, { module_id: HALL, data: JSON.stringify(more) });
  }
}
