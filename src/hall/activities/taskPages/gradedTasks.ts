import { D, rowsOf } from '../../../core/config/D.ts';
import { paiText } from '../../../core/constants/PaiValDesc.ts';
import { TaskType } from '../../../core/constants/platformTasks.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { ClaimState } from '../../../core/wire/ClaimState.ts';

declare module '../../../core/config/D.ts' {
  interface Tables {
    /** Kinds of winning hands, by game. */
    gameHuType: { gameId: number; huType: number; huDesc: string };
  }
}

/** The kinds of tasks that are displayed in a special way (`task_type`). */
const TaskKind = { WIN_WITH_HAND: 92, WIN_ON_TILE: 93, SECOND_COINS: 107 } as const;

/** A task of an activity. It may have several grades, each with its own target and reward. */
export interface GradedTask {
  task_id: number;
  /** The kind of goal, for example winning with a certain pattern. Those in `TaskKind` are displayed in a special way. */
  task_type: number;
  task_des: string;
  /** The state of each grade of the task. */
  status: ClaimState[];
  /** The number that the player has to reach for each grade of the task. */
  param_a?: number[];
  /** The game and the room in which the task counts; 0 for any. */
  param_b?: number;
  param_c?: number;
  /** The kind of winning hand, or the winning tile, that the task requires. */
  param_d?: number;
  progress: number;
  /** The link to where the task can be done: the id of a row in `systemUI`. */
  jump?: number;
  /** The reward of each grade, as the id of a row in `rewardConfig`. */
  pool_id?: number[];
}

/**
 * Whether the task is done on the mini-game platform. Such tasks have a window of their own, which shows players how to
 * do them.
 */
export const isPlatformTask = ({ task_type }: GradedTask): boolean =>
  task_type >= TaskType.done_favorite && task_type <= TaskType.done_serviceGetReward;

/** Names of rooms by their level. */
const room_levels = ['', '普通场', '精英场', '土豪场', '大师场', '至尊场'];

/** Returns the state of the task as a whole. */
export function taskState({ status }: GradedTask): ClaimState {
  if (status.includes(ClaimState.CLAIMABLE)) return ClaimState.CLAIMABLE;
  return status.includes(ClaimState.NOT_YET) ? ClaimState.NOT_YET : ClaimState.CLAIMED;
}

/** Returns the first grade that can be claimed, or -1 if there is none. */
export const openGrade = ({ status }: GradedTask): number => status.indexOf(ClaimState.CLAIMABLE);

/** Returns the grade that the player is working on, or -1 if all have been claimed. */
const currentGrade = ({ status }: GradedTask) => status.findIndex((grade) => grade !== ClaimState.CLAIMED);

const STATE_ORDER: number[] = [ClaimState.CLAIMABLE, ClaimState.NOT_YET, ClaimState.CLAIMED];

/** Sorts the tasks: those that can be claimed come first, those that are finished last. */
export function sortTasks(tasks: readonly GradedTask[]): GradedTask[] {
  return STATE_ORDER.flatMap((state) => tasks.filter((task) => taskState(task) === state));
}

/** Returns the player's progress in the current grade, which is never shown as more than the target. */
export function taskProgress(task: GradedTask): { progress: number; target: number } {
  const { param_a: targets = [], task_type, progress = 0 } = task;
  const factor = task_type === TaskKind.SECOND_COINS ? globalData.ratio : 1;
  const target = targets[Math.max(0, currentGrade(task))] ?? 0;
  return { progress: Math.min(progress, target) * factor, target: target * factor };
}

/**
 * Prepares a task for display. If all its grades have been claimed, it shows the last reward, and the progress as the
 * target.
 */
export function toShownTask(task: GradedTask): GradedTask {
  if (taskState(task) !== ClaimState.CLAIMED) return task;
  return { ...task, param_a: [task.progress], pool_id: task.pool_id?.slice(-1) };
}

/**
 * Returns the id of the row in `rewardConfig` for the player's current grade, or for the first grade if all have been
 * claimed.
 */
export const rewardIdOf = (task: GradedTask) => task.pool_id?.[Math.max(0, currentGrade(task))];

/** Whether the text of the task already includes the progress. */
export const includesProgress = ({ task_type }: GradedTask): boolean =>
  task_type === TaskKind.WIN_WITH_HAND || task_type === TaskKind.WIN_ON_TILE;

/**
 * Returns the text that describes the task. For tasks about winning hands, it consists of the game, the level of the
 * room, what the player has to win with, and the progress.
 */
export function taskText(task: GradedTask): string {
  if (!includesProgress(task)) return task.task_des;

  const { param_b: gameId = 0, param_c: roomId = 0, param_d: winType = 0 } = task;
  const game = gameId ? (D.gameInfo[gameId]?.name ?? gameId) : '任意玩法';
  const room = roomId ? D.roomRule[roomId] : undefined;
  const level = room ? room_levels[room.roomlve] || roomId : '任意场次';

  const isAboutTile = task.task_type === TaskKind.WIN_ON_TILE;
  const winText = isAboutTile ? paiText(winType) : winTypeName(gameId, winType);
  const { progress, target } = taskProgress(task);
  return `${game}${level}胡${winText}${progress}/${target}次`;
}

/** Returns the text of a task with its title above, for lists in which tasks have titles of their own. */
export function titledTaskText(task: GradedTask): string {
  const text = taskText(task);
  return includesProgress(task) && task.task_des ? `${task.task_des}\n${text}` : text;
}

/** Returns the name of a kind of winning hand. With `game` 0, any game's name for it is used. */
function winTypeName(game: number, winType: number): string {
  const isGameIncluded = (gameId: number) => game === 0 || gameId === game;
  const row = rowsOf(D.gameHuType).find(({ gameId, huType }) => huType === winType && isGameIncluded(gameId));
  return row?.huDesc ?? String(winType);
}
