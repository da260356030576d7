import type { Chest } from '../src/core/wire/hall/makeTenPages.ts';
import type { Player } from './Players.ts';
import { activePoint } from './tables/activePoint.ts';
import { tasksIn, tasksOf, typeOf } from './taskStates.ts';

function pointsOf(player: Player, type: number): number {
  const { claimed } = tasksOf(player);
  return tasksIn(type).reduce((sum, { id, taskValue = 0 }) => sum + (claimed.includes(id) ? taskValue : 0), 0);
}

/** The next chest of a task list, or the last one if all were claimed. */
export function chestOf(player: Player, type: number): Chest | undefined {
  const { chests } = tasksOf(player);
  const listChests = activePoint.rows.filter(({ id }) => typeOf(id) === type);
  const nextChest = listChests.find(({ id }) => !chests.includes(id));
  if (!nextChest) return listChests.length ? { id: listChests.at(-1)!.id, status: 2 } : undefined;
  return { id: nextChest.id, status: Number(pointsOf(player, type) >= nextChest.activeRank) };
}

/** The fields about chests that are sent with a task list. */
export function chestFields(player: Player, type: number): { active_point?: number; active_point_list?: Chest[] } {
  const chest = chestOf(player, type);
  return chest ? { active_point: pointsOf(player, type), active_point_list: [chest] } : {};
}
