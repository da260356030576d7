import { type Handlers, refuse } from '../handler.ts';
import type { Player } from '../Players.ts';
import { propsOf } from '../rewards.ts';
import { MailError } from '../tables/mailErrors.ts';
import { taskList } from '../tables/taskList.ts';
import { stateOf, tasksOf } from '../taskStates.ts';
import { reward } from './bagItems.ts';
import { isMakeTen, periodOf } from './makeTenPagesTasks.ts';
import { bountyTasks } from './passesBounty.ts';

/** Of a request: the tasks of the bounty pass. */
const BOUNTY = 6;
/** All but those of the bounty pass. */
const plainTasks = () => taskList.rows.filter(({ taskType2 }) => !taskType2);

export const claimedTasks = (player: Player): number => tasksOf(player).claimed.filter((id) => !isMakeTen(id)).length;

/** How many can be claimed, those behind another one left out. */
export const waitingTasks = (player: Player): number =>
  plainTasks().filter((row) => !row.Fid && !isMakeTen(row.id) && stateOf(player, row).status === 1).length;

export const handlers: Handlers = {
  // Shares are taken and forgotten.
  107007: () => ({}),

  107001: ({ player, fields: { task_type, sub_type } }) => ({
    ...periodOf(player, task_type),
    task_list:
      task_type === BOUNTY
        ? bountyTasks(player, sub_type)
        : plainTasks()
            .filter(({ id }) => Math.floor(id / 100) === task_type)
            .map((row) => stateOf(player, row)),
  }),

  107003: ({ player, hall, fields: { task_id } }) => {
    const row = plainTasks().find(({ id }) => id === task_id);
    if (!row || stateOf(player, row).status !== 1) return refuse(MailError.NOTHING_TO_CLAIM);
    tasksOf(player).claimed.push(task_id);
    reward(hall, player, propsOf(row.itemId, row.itemCount));
    return {};
  },
};
