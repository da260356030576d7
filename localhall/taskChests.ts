import { ClaimState, claimStateOf } from '../src/core/wire/ClaimState.ts';
import type { Chest } from '../src/core/wire/hall/makeTenPages.ts';
import type { Player } from './Players.ts';
import { activePoint } from './tables/activePoint.ts';
import { tasksIn, tasksOf, typeOf } from './taskStates.ts';

/** The points that the player has earned with the tasks of a list. */
function pointsOf(player: Player, type: number): number {
  const { claimed } = tasksOf(player);
  const claimedTasks = tasksIn(type).filter(({ id }) => claimed.includes(id));
  return claimedTasks.reduce((sum, { taskValue = 0 }) => sum + taskValue, 0);
}

/** The next chest of a task list, or the last one if all were claimed. Its status is a `ClaimState`. */
export function chestOf(player: Player, type: number): Chest | undefined {
  const { chests } = tasksOf(player);
  const listChests = activePoint.rows.filter(({ id }) => typeOf(id) === type);
  const nextChest = listChests.find(({ id }) => !chests.includes(id));
  if (nextChest) {
    const isReached = pointsOf(player, type) >= nextChest.activeRank;
    return { id: nextChest.id, status: claimStateOf({ isReached, isClaimed: false }) };
  }

  const lastChest = listChests.at(-1);

  return lastChest && { id: lastChest.id, status: ClaimState.CLAIMED };
}

/** The fields about chests that are sent with a task list. */
export function chestFields(player: Player, type: number): { active_point?: number; active_point_list?: Chest[] } {
  const chest = chestOf(player, type);
  return chest ? { active_point: pointsOf(player, type), active_point_list: [chest] } : {};
}
