import { type Handlers, refuse } from '../handler.ts';
import { own, type Player } from '../Players.ts';
import { MailError } from '../tables/mailErrors.ts';
import { taskList } from '../tables/taskList.ts';
import { reward } from './bagItems.ts';
import { bountyTasks } from './passesBounty.ts';

/** Of a request: the tasks of the bounty pass. */
const BOUNTY = 6;
/** The hall's own, without those of the bounty pass. */
const hallTasks = () => taskList.rows.filter(({ taskType2 }) => !taskType2);

interface Tasks {
  claimed: number[];
  progress: Record<number, number>;
}

const FIRST = { 101: 1, 102: 2, 103: 1, 105: 12000, 201: 1, 202: 6, 301: 17, 302: 17, 303: 17 };

const tasksOf = (player: Player) => own<Tasks>(player, 'tasks', () => ({ claimed: [], progress: { ...FIRST } }));

function stateOf(player: Player, { id, Parameter1 }: { id: number; Parameter1: number }) {
  const { claimed, progress } = tasksOf(player);
  const reached = Math.min(progress[id] ?? 0, Parameter1);
  return { id, progress: reached, status: claimed.includes(id) ? 2 : Number(reached >= Parameter1) };
}

export const claimedTasks = (player: Player): number => tasksOf(player).claimed.length;

/** How many can be claimed, those behind another one left out. */
export const waitingTasks = (player: Player): number =>
  hallTasks().filter((row) => !row.Fid && stateOf(player, row).status === 1).length;

export const handlers: Handlers = {
  // Shares are taken and forgotten.
  107007: () => ({}),

  107001: ({ player, fields: { task_type, sub_type } }) => ({
    task_list:
      task_type === BOUNTY
        ? bountyTasks(player, sub_type)
        : hallTasks()
            .filter(({ id }) => Math.floor(id / 100) === task_type)
            .map((row) => stateOf(player, row)),
  }),

  107003: ({ player, hall, fields: { task_id } }) => {
    const row = hallTasks().find(({ id }) => id === task_id);
    if (!row || stateOf(player, row).status !== 1) return refuse(MailError.NOTHING_TO_CLAIM);
    tasksOf(player).claimed.push(task_id);
    const { itemId = [], itemCount = [] } = row;
    reward(
      hall,
      player,
      itemId.map((prop_id, i) => ({ prop_id, prop_num: itemCount[i]! })),
    );
    return {};
  },
};
