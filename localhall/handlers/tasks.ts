import { COINS } from '../../src/services/player/items.ts';
import type { Desk } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import type { Player } from '../Players.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { propsOf } from '../rewards.ts';
import { rowOf } from '../rowOf.ts';
import { MailError } from '../tables/mailErrors.ts';
import { taskList } from '../tables/taskList.ts';
import { count, stateOf, tasksOf } from '../taskStates.ts';
import { reward } from './bagItems.ts';
import { currencyOf } from './coinDesks.ts';
import { isMakeTen, periodOf } from './makeTenPagesTasks.ts';
import { bountyTasks } from './passesBounty.ts';

/** Of a request: the tasks of the bounty pass. */
const BOUNTY = 6;
/** Kind of red points. */
const HALL = 1;
/** Rule of the rooms where a hand is played to the end. */
const TO_THE_END = 401;
/** All but those of the bounty pass. */
const plainTasks = () => taskList.rows.filter(({ taskType2 }) => !taskType2);

export const claimedTasks = (player: Player): number => tasksOf(player).claimed.filter((id) => !isMakeTen(id)).length;

/** How many can be claimed; one behind another isn't seen before that is claimed. */
export const waitingTasks = (player: Player): number =>
  plainTasks().filter(
    (row) =>
      !isMakeTen(row.id) &&
      (!row.Fid || tasksOf(player).claimed.includes(row.Fid)) &&
      stateOf(player, row).status === 1,
  ).length;

/** The client adds to its red dot what it is told. */
function tellWaiting(hall: HallServer, player: Player, before: number): void {
  const task = waitingTasks(player) - before;
  if (task) hall.push(player.user_id, 11, { module_id: HALL, data: JSON.stringify({ task }) });
}

/** What a hand counts for. */
function broughtBy({ room, plan }: Desk, score: number): Record<string, number> {
  const won = Number(score > 0);
  return {
    played: 1,
    inCoinRooms: Number(room > 0),
    withFriends: Number(!!plan.areFriends),
    wonToTheEnd: rowOf(room)?.playId === TO_THE_END ? won : 0,
    coins: room && currencyOf(room) === COINS ? won * score : 0,
  };
}

function counting(hall: HallServer, player: Player, brought: Record<string, number>): void {
  const before = waitingTasks(player);
  count(tasksOf(player), brought);
  tellWaiting(hall, player, before);
}

export const events: PlayerEvents = {
  played: (hall, player, desk, score) => counting(hall, player, broughtBy(desk, score)),
  competed: (hall, player) => counting(hall, player, { matches: 1 }),
};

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
    // The client takes off the one it claims.
    const before = waitingTasks(player) - 1;
    tasksOf(player).claimed.push(task_id);
    tellWaiting(hall, player, before);
    reward(hall, player, propsOf(row.itemId, row.itemCount));
    return {};
  },
};
