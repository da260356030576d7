import { D, rowsOf } from '../../../core/config/D.ts';
import { paiText } from '../../../core/constants/PaiValDesc.ts';
import { TaskType } from '../../../core/constants/platformTasks.ts';
import { globalData } from '../../../core/state/GlobalData.ts';

declare module '../../../core/config/D.ts' {
  interface Tables {
    /** Kinds of winning hands, by game. */
    gameHuType: { gameId: number; huType: number; huDesc: string };
  }
}

/** Of a grade. */
export const Grade = { RUNNING: 0, OPEN: 1, CLAIMED: 2 } as const;
/** Of `task_type`. */
const Kind = { WIN_WITH_HAND: 92, WIN_ON_TILE: 93, SECOND_COINS: 107 } as const;

/** A task of an activity. It may have several grades, each with its own target and reward. */
export interface GradedTask {
  task_id: number;
  task_type: number;
  task_des: string;
  /** Of each grade. */
  status: number[];
  param_a?: number[];
  /** Game and room in which it counts; 0 for any. */
  param_b?: number;
  param_c?: number;
  /** The hand or the tile. */
  param_d?: number;
  progress: number;
  /** Row of `systemUI` where it can be done. */
  jump?: number;
  /** Rows of `rewardConfig`. */
  pool_id?: number[];
}

/** What the mini-game platform has players do stands in a window of its own, which knows how. */
export const isOfPlatform = ({ task_type }: GradedTask): boolean =>
  task_type >= TaskType.done_favorite && task_type <= TaskType.done_serviceGetReward;

/** Names of rooms by their level. */
const room_levels = ['', '普通场', '精英场', '土豪场', '大师场', '至尊场'];

/** What the task is at, taken as a whole. */
export function standingOf({ status }: GradedTask): number {
  if (status.includes(Grade.OPEN)) return Grade.OPEN;
  return status.includes(Grade.RUNNING) ? Grade.RUNNING : Grade.CLAIMED;
}

/** The grade that can be claimed; -1 for none. */
export const openGrade = ({ status }: GradedTask): number => status.indexOf(Grade.OPEN);

/** The grade that the player is at. */
const currentGrade = ({ status }: GradedTask) => status.findIndex((one) => one !== Grade.CLAIMED);

const ORDER: number[] = [Grade.OPEN, Grade.RUNNING, Grade.CLAIMED];

/** What can be claimed first, what is done last. */
export function inOrder(tasks: readonly GradedTask[]): GradedTask[] {
  return ORDER.flatMap((standing) => tasks.filter((task) => standingOf(task) === standing));
}

export function countsOf(task: GradedTask): { progress: number; target: number } {
  const { param_a = [], task_type, progress = 0 } = task;
  const unit = task_type === Kind.SECOND_COINS ? globalData.ratio : 1;
  return { progress: progress * unit, target: (param_a[Math.max(0, currentGrade(task))] ?? 0) * unit };
}

/** Where a task that is done shows its last reward, and all that was reached. */
export function asShown(task: GradedTask): GradedTask {
  if (standingOf(task) !== Grade.CLAIMED) return task;
  return { ...task, param_a: [task.progress], pool_id: task.pool_id?.slice(-1) };
}

/** Of `rewardConfig`, for the grade that the player is at. */
export const rewardIdOf = (task: GradedTask) => task.pool_id?.[Math.max(0, currentGrade(task))];

/** Whether the words of the task say how far the player is. */
export const tellsCount = ({ task_type }: GradedTask): boolean =>
  task_type === Kind.WIN_WITH_HAND || task_type === Kind.WIN_ON_TILE;

export function textOf(task: GradedTask): string {
  const { task_type, task_des, param_b = 0, param_c = 0, param_d = 0 } = task;
  if (!tellsCount(task)) return task_des;
  const game = param_b ? (D.gameInfo[param_b]?.name ?? param_b) : '任意玩法';
  const room = param_c ? D.roomRule[param_c] : undefined;
  const level = room ? room_levels[room.roomlve] || param_c : '任意场次';
  const what = task_type === Kind.WIN_ON_TILE ? paiText(param_d) : handName(param_b, param_d);
  const { progress, target } = countsOf(task);
  return `${game}${level}胡${what}${progress}/${target}次`;
}

/** Where the tasks have titles of their own, which stand above the words. */
export function titledTextOf(task: GradedTask): string {
  const text = textOf(task);
  return tellsCount(task) && task.task_des ? `${task.task_des}\n${text}` : text;
}

function handName(game: number, kind: number): string {
  const row = rowsOf(D.gameHuType).find(({ gameId, huType }) => huType === kind && (!game || gameId === game));
  return row?.huDesc ?? String(kind);
}
