import type { BountyReward } from '../../src/core/wire/hall/bounty.ts';
import type { Task } from '../../src/core/wire/hall/tasks.ts';
import { Track } from '../../src/hall/activities/passes/track/levels.ts';
import { today, weekOf } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import { own, type Player } from '../Players.ts';
import { seasonTime } from '../passSeason.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { propsOf } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { BountyConfig } from '../tables/BountyConfig.ts';
import { Bountyreward } from '../tables/Bountyreward.ts';
import { taskList } from '../tables/taskList.ts';
import { type Prop, reward } from './bagItems.ts';

const RED_POINTS = 11;
/** Of the table `redPoint`. */
const BOUNTY = 1070;
const EXP = 100;
/** Column `taskType2`. */
const Group = { DAY: 1, WEEK: 2 };
const [SEASON] = BountyConfig.rows;
const TOP = Bountyreward.rows.length;

interface State {
  start: number;
  user_lv: number;
  exp: number;
  isBought: boolean;
  /** Ids of the rows claimed. */
  free: number[];
  paid: number[];
  tasks: number[];
  /** How far each task is. */
  done: Record<number, number>;
  day: number;
}

/** A season lasts a calendar month. */
function stateOf(player: Player): State {
  const [start] = seasonTime();
  const fresh = (): State => {
    const done = Object.fromEntries(rowsOf().map(({ id, first }) => [id, Number(first)]));
    return { start, user_lv: 2, exp: 30, isBought: false, free: [1], paid: [], tasks: [], done, day: today() };
  };
  const state = own(player, 'bountyPass', fresh);
  if (state.start !== start) Object.assign(state, fresh());
  if (state.day !== today()) beginDay(state);
  return state;
}

/** Tasks of the day begin anew, on a Monday those of the week too. */
function beginDay(state: State): void {
  const ended = rowsOf(Group.DAY).concat(weekOf(state.day) === weekOf(today()) ? [] : rowsOf(Group.WEEK));
  for (const { id } of ended) delete state.done[id];
  state.tasks = state.tasks.filter((task) => !ended.some(({ id }) => id === task));
  state.day = today();
  count(state, 'days');
}

function count(state: State, what: 'days' | 'played' | 'won'): void {
  for (const { id } of rowsOf().filter(({ counts }) => counts === what)) state.done[id] = (state.done[id] ?? 0) + 1;
}

const rowsOf = (group?: number) =>
  taskList.rows.filter(({ taskType2 }) => taskType2 && (!group || taskType2 === group));

const taskOf = ({ tasks, done }: State, { id, Parameter1 }: (typeof taskList.rows)[number]): Task => {
  const progress = Math.min(done[id] ?? 0, Parameter1);
  return { id, progress, status: tasks.includes(id) ? 2 : Number(progress >= Parameter1) };
};

export function bountyTasks(player: Player, group = 1): Task[] {
  return rowsOf(group).map((row) => taskOf(stateOf(player), row));
}

function rewardsOf({ user_lv, free, paid, isBought }: State): BountyReward[] {
  return Bountyreward.rows.map(({ id, bounty_lv }) => {
    const rewardid = Number(id);
    const open = Number(bounty_lv <= user_lv);
    const status = (claimed: number[]) => (claimed.includes(rewardid) ? 2 : open);
    return { rewardid, status1: status(free), status2: isBought ? status(paid) : 0 };
  });
}

type Dots = Record<string, number>;

function waiting(player: Player): Dots {
  const rewards = rewardsOf(stateOf(player)).flatMap(({ status1, status2 }) => [status1, status2]);
  const count = (states: number[]) => states.filter((state) => state === 1).length;
  // One behind another isn't seen yet.
  const open = (group: number) =>
    count(
      rowsOf(group)
        .filter(({ Fid }) => !Fid || stateOf(player).tasks.includes(Fid))
        .map((row) => taskOf(stateOf(player), row).status),
    );
  return { reward: count(rewards), task_1: open(1), task_2: open(2), task_3: open(3) };
}

/** The client adds what it is told to what it has. */
export function pushDots(hall: HallServer, player: Player, before: Dots = {}): void {
  const more = Object.entries(waiting(player)).map(([name, count]) => [name, count - (before[name] ?? 0)]);
  hall.push(player.user_id, RED_POINTS, { module_id: BOUNTY, data: JSON.stringify(Object.fromEntries(more)) });
}

export const events: PlayerEvents = {
  played: (hall, player, _desk, score) => {
    const before = waiting(player);
    count(stateOf(player), 'played');
    if (score > 0) count(stateOf(player), 'won');
    pushDots(hall, player, before);
  },
  sold: (hall, player, { goods_id }) => {
    if (!SEASON!.shop_id.includes(goods_id)) return;
    const before = waiting(player);
    stateOf(player).isBought = true;
    pushDots(hall, player, before);
  },
};

export const handlers: Handlers = {
  107018: ({ player }) => ({ state_list: rewardsOf(stateOf(player)) }),

  107019: ({ player }) => {
    const { user_lv, exp, isBought } = stateOf(player);
    const [start_data, end_data] = seasonTime();
    return {
      task_bounty_schedule: { user_lv, current_exp: exp, next_exp: EXP, schedule_state: Number(user_lv >= TOP) },
      activity_id: Number(SEASON!.id),
      start_data,
      end_data,
      bounty_block: Number(isBought),
    };
  },

  107020: ({ hall, player, fields: { reward_type, reward_id } }) => {
    const state = stateOf(player);
    const props: Prop[] = [];
    const claimed = new Set<number>();
    for (const { rewardid, status1, status2 } of rewardsOf(state).filter((row) => reward_id.includes(row.rewardid))) {
      const row = Bountyreward.rows.find(({ id }) => id === rewardid)!;
      const take = (ids: number[], items?: number[], counts?: number[]) => {
        ids.push(rewardid);
        claimed.add(rewardid);
        props.push(...propsOf(items, counts));
      };
      if (status1 === 1 && reward_type !== Track.PAID) take(state.free, row.normal_gift, row.normal_num);
      if (status2 === 1 && reward_type !== Track.FREE) take(state.paid, row.high_gift, row.high_num);
    }
    if (!claimed.size) return refuse(ActivityError.NOTHING_TO_CLAIM);
    if (props.length) reward(hall, player, props);
    return { reward_type, reward_id: [...claimed] };
  },

  107022: ({ hall, player, fields: { task_id } }) => {
    const state = stateOf(player);
    const isSeen = ({ Fid }: { Fid?: number }) => !Fid || state.tasks.includes(Fid);
    const open = rowsOf().filter(
      (row) => (!task_id || row.id === task_id) && isSeen(row) && taskOf(state, row).status === 1,
    );
    if (!open.length) return refuse(ActivityError.NOTHING_TO_CLAIM);
    const get_user_exp = open.reduce((sum, { taskValue = 0 }) => sum + taskValue, 0);
    const before = waiting(player);
    // Those the client takes off itself.
    for (const { taskType2 } of open) before[`task_${taskType2}`]!--;
    state.tasks.push(...open.map(({ id }) => id));
    const exp = state.exp + get_user_exp;
    const levels = Math.min(TOP - state.user_lv, Math.floor(exp / EXP));
    state.user_lv += levels;
    state.exp = state.user_lv >= TOP ? 0 : exp - levels * EXP;
    pushDots(hall, player, before);
    return { get_user_exp, task_id: open.map(({ id }) => id) };
  },
};
