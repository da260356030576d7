import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { MiniGameError } from '../../src/core/constants/miniGames.ts';
import { sum } from '../../src/core/tools/sum.ts';
import { ActivityAction } from '../../src/core/wire/hall/activities.ts';
import type { DiceData } from '../../src/hall/activities/minigames/dice/DiceGame.ts';
import type { BoatData } from '../../src/hall/activities/minigames/dice/uiActDragonBoat.ts';
import type { MonopolyData } from '../../src/hall/activities/minigames/dice/uiActMonopoly.ts';
import type { ActivityKind, ActivityKinds, LocalActivity } from '../activity.ts';
import { everyDay, monthOf } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { type Answer, refuse } from '../handler.ts';
import { addAndShowItems, countOf, takeItems } from '../handlers/bagItems.ts';
import { type Player, playerData } from '../Players.ts';
import { randomBelow } from '../random.ts';
import { resendWaitingDots } from '../redDots.ts';
import { rewardOf } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { type Task, TaskLists } from '../taskLists.ts';
import { TaskRequirement } from '../taskRequirement.ts';

const { ActTypeMonopoly, ActTypeDragonBoat } = ActiveType;

const DIE = 11102;
const GOLDEN_DIE = 11103;
const MAX_PIPS = 6;
const MAHJONG = 1;

/** The rewards on the board of a dice game: a row of `rewardConfig` for each cell that has one. */
type Cells = Record<number, number>;
// biome-ignore format: a table
const MONOPOLY: Cells = { 0: 5101, 2: 5102, 3: 5103, 5: 5104, 7: 5105, 8: 5102, 10: 5106, 11: 5103, 13: 5107, 15: 5104, 16: 5102, 18: 5108, 20: 5103, 21: 5105, 23: 5106 };
const BOAT: Cells = {
  0: 5101,
  2: 5102,
  4: 5103,
  6: 5104,
  7: 5102,
  9: 5107,
  11: 5103,
  13: 5105,
  14: 5102,
  16: 5108,
  18: 5103,
};

// biome-ignore format: a table
const dailyTasks: Task[] = [
  { task_id: 1, task_type: 1, task_des: '登录游戏', param_a: [1], pool_id: [5121], counts: TaskRequirement.days },
  { task_id: 2, task_type: 1, task_des: '完成对局', param_a: [1, 3, 5], pool_id: [5122, 5123, 5124], jump: MAHJONG, counts: TaskRequirement.hands },
  { task_id: 3, task_type: 2, task_des: '赢得对局', param_a: [1, 3], pool_id: [5122, 5124], jump: MAHJONG, counts: TaskRequirement.wins },
];
// biome-ignore format: a table
const achieved: Task[] = [
  { task_id: 11, task_type: 1, task_des: '累计完成对局', param_a: [10, 30], pool_id: [5123, 5124], jump: MAHJONG, counts: TaskRequirement.hands },
  { task_id: 12, task_type: 2, task_des: '累计赢得对局', param_a: [5, 15], pool_id: [5123, 5124], jump: MAHJONG, counts: TaskRequirement.wins },
];

/**
 * Ids of the task lists: the daily tasks of the board game and of the river game, and the river game's monthly tasks.
 */
const LIST_IDS = { board: 905, river: 2060, achieved: 20601 };
const taskLists = new TaskLists({
  [LIST_IDS.board]: { period: everyDay, tasks: dailyTasks },
  [LIST_IDS.river]: { period: everyDay, tasks: dailyTasks },
  [LIST_IDS.achieved]: { period: monthOf, tasks: achieved },
});

interface Walk {
  current: number;
  /** The cell that the last roll leads to. The piece is still moving until the client reports its arrival. */
  next: number;
}

/**
 * Moves the piece to where the last roll leads and gives the reward of that cell. Returns false if the cell has none,
 * or if the piece is already there.
 */
function finishMove(hall: HallServer, player: Player, walk: Walk, cells: Cells): boolean {
  if (walk.current === walk.next) return false;
  walk.current = walk.next;
  const props = rewardOf(cells[walk.next]);
  if (props.length) addAndShowItems(hall, player, props);
  return props.length > 0;
}

/** What both dice games send: where the piece is, and the rewards on the board. */
type BoardData = Pick<DiceData, 'current_id' | 'next_id' | 'normal_list' | 'start_point_reward'>;

/** A dice game. `OwnData` is what only this game sends. */
interface Game<OwnData> {
  /** The number of cells on the board of the dice game. */
  length: number;
  cells: Cells;
  /** Items that players can roll in this game. */
  dice: number[];
  /** Ids of the task lists with which players earn dice. */
  lists: number[];
  data(player: Player): OwnData;
}

function diceGame<OwnData extends object>(
  name: string,
  { length, cells, dice, lists, data }: Game<OwnData>,
): ActivityKind<BoardData & OwnData> {
  const walkOf = (player: Player) => playerData<Walk>(player, name, () => ({ current: 0, next: 0 }));
  const { 0: start_point_reward, ...otherCells } = cells;
  const normal_list = Object.entries(otherCells).map(([id, reward]) => ({ id: Number(id), reward, background: '' }));

  /** Rolls a die. A golden die shows the pips that the player has chosen; 0 stands for an ordinary die. */
  function roll(hall: HallServer, player: Player, chosenPips: number): Answer<'reportActivityAction'> {
    if (chosenPips < 0 || chosenPips > MAX_PIPS) return refuse(ActivityError.NO_SUCH_ACTION);

    const die = chosenPips ? GOLDEN_DIE : DIE;
    if (!takeItems(hall, player, [{ prop_id: die, prop_num: 1 }])) return refuse(MiniGameError.SHORT);

    const walk = walkOf(player);
    finishMove(hall, player, walk, cells);

    const pips = chosenPips || 1 + randomBelow(MAX_PIPS);
    walk.next = (walk.current + pips) % length;
    updateRedDots(hall, player);

    return { index: walk.next, dian: pips, num: countOf(player, DIE) };
  }

  function arrive(hall: HallServer, player: Player, cell: number): Answer<'reportActivityAction'> {
    const walk = walkOf(player);
    if (cell !== walk.next) return refuse(ActivityError.NO_SUCH_ACTION);
    return { has_reward: Number(finishMove(hall, player, walk, cells)) };
  }

  return {
    data: (player) => {
      const { current: current_id, next: next_id } = walkOf(player);
      return { current_id, next_id, normal_list, start_point_reward, ...data(player) };
    },
    claimable: (player) => {
      const diceCounts = dice.map((die) => countOf(player, die));
      const taskCounts = lists.map((list) => taskLists.claimableCount(player, list));
      return sum([...diceCounts, ...taskCounts]);
    },
    act: (hall, player, { action_type, index = 0 }) => {
      if (action_type === ActivityAction.ROLL) return roll(hall, player, index);
      if (action_type === ActivityAction.ARRIVE) return arrive(hall, player, index);
      return refuse(ActivityError.NO_SUCH_ACTION);
    },
    claim: (hall, player, { task_id, grade }) => {
      for (const list of lists) {
        const claimed = taskLists.claim(player, list, task_id, grade);
        if (!claimed) continue;
        addAndShowItems(hall, player, claimed.reward);
        return {};
      }

      return refuse(ActivityError.NOTHING_TO_CLAIM);
    },
  };
}

/** Updates the red dots of both dice games, which share the player's dice. */
function updateRedDots(hall: HallServer, player: Player): void {
  const waiting = activities.map((activity) => {
    const count = kinds[activity.act_type]!.claimable!(player, activity);
    return { act_id: activity.act_id, count };
  });
  resendWaitingDots(hall, player, waiting);
}

export const activities: LocalActivity[] = [
  { act_id: LIST_IDS.board, act_type: ActTypeMonopoly, act_name: '掷骰寻宝', scenes: ['HALL'] },
  { act_id: LIST_IDS.river, act_type: ActTypeDragonBoat, act_name: '龙舟寻宝', scenes: ['HALL'] },
];

export const kinds: ActivityKinds = {
  [ActTypeMonopoly]: {
    ...diceGame('monopoly', {
      length: 24,
      cells: MONOPOLY,
      dice: [DIE, GOLDEN_DIE],
      lists: [LIST_IDS.board],
      data: (player): Omit<MonopolyData, keyof BoardData> => ({
        prop_id: DIE,
        prop_num: 1,
        step_prop_id: GOLDEN_DIE,
        step_prop_num: 1,
        daily_tasks: taskLists.shown(player, LIST_IDS.board),
        luxury: [2321, 2322, 2323],
        qp_bg: 'art://hall-night',
      }),
    }),
    // Both dice games share `taskLists`, so this handler updates the tasks of both.
    counted: (_, player, counts) => taskLists.counted(player, counts),
  },
  [ActTypeDragonBoat]: diceGame('river', {
    length: 20,
    cells: BOAT,
    dice: [DIE],
    lists: [LIST_IDS.river, LIST_IDS.achieved],
    data: (player): Omit<BoatData, keyof BoardData> => ({
      num: countOf(player, DIE),
      prop_num: 1,
      daily_tasks: taskLists.shown(player, LIST_IDS.river),
      achieve_tasks: taskLists.shown(player, LIST_IDS.achieved),
    }),
  }),
};
