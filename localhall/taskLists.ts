import { today } from './days.ts';
import type { Prop } from './handlers/bagItems.ts';
import { own, type Player } from './Players.ts';
import { rewardOf } from './rewards.ts';

export interface Task {
  task_id: number;
  /** As in `TaskType`, or what the text tells of. */
  task_type: number;
  task_des: string;
  /** Target and reward of each grade. */
  param_a: number[];
  pool_id: number[];
  param_b?: number;
  param_c?: number;
  param_d?: number;
  jump?: number;
  /** Hands that count for it. */
  counts?: 'played' | 'won';
  /** How far a new player is, and which grades he has claimed. */
  first?: { progress: number; claimed: number[] };
}

export interface TaskList {
  isDaily?: boolean;
  tasks: Task[];
}

export interface Kept {
  progress: number;
  claimed: number[];
}

interface KeptList {
  day: number;
  /** Not the player's first day with it. */
  isRenewed?: boolean;
  tasks: Record<number, Kept>;
}

/** Of every grade: 0 begun, 1 to be claimed, 2 claimed. */
export const gradesOf = ({ progress, claimed }: Kept, { param_a }: Task): number[] =>
  param_a.map((target, grade) => (claimed.includes(grade) ? 2 : Number(progress >= target)));

/** Tasks of activities, by the activity's id: how far players are, and what they have claimed. */
export class TaskLists {
  constructor(private readonly lists: Record<number, TaskList>) {}

  /** As the client reads them. */
  shown(player: Player, actId: number) {
    return this.tasksOf(actId).map(({ first, counts, ...task }) => {
      const { progress } = this.keptOf(player, actId, { ...task, first });
      return { jump: 0, ...task, status: this.statusOf(player, actId, task), progress };
    });
  }

  allStatus(player: Player, actId: number): number[] {
    return this.tasksOf(actId).flatMap((task) => this.statusOf(player, actId, task));
  }

  claimable(player: Player, actId: number): number {
    return this.allStatus(player, actId).filter((status) => status === 1).length;
  }

  /** The task and the reward that a claim earns; null when there is nothing to be had. */
  claim(player: Player, actId: number, taskId = 0, grade = 0): { task: Task; reward: Prop[] } | null {
    const task = this.tasksOf(actId).find(({ task_id }) => task_id === taskId);
    if (!task || this.statusOf(player, actId, task)[grade] !== 1) return null;
    this.keptOf(player, actId, task).claimed.push(grade);
    return { task, reward: rewardOf(task.pool_id[grade]) };
  }

  finish(player: Player, actId: number, task: Task): void {
    this.keptOf(player, actId, task).progress = task.param_a.at(-1)!;
  }

  /** A hand is over. */
  played(player: Player, score: number): void {
    for (const [actId, { tasks }] of Object.entries(this.lists)) {
      const counted = tasks.filter(({ counts }) => counts === 'played' || (counts === 'won' && score > 0));
      for (const task of counted) this.keptOf(player, Number(actId), task).progress++;
    }
  }

  private tasksOf(actId: number): Task[] {
    return this.lists[actId]?.tasks ?? [];
  }

  private keptOf(player: Player, actId: number, { task_id, first }: Task): Kept {
    const all = own<Record<number, KeptList>>(player, 'activityTasks', () => ({}));
    if (!all[actId]) all[actId] = { day: today(), tasks: {} };
    else if (this.lists[actId]!.isDaily && all[actId].day !== today())
      all[actId] = { day: today(), isRenewed: true, tasks: {} };
    const { isRenewed, tasks } = all[actId];
    const begun = { progress: 0, claimed: [] };
    tasks[task_id] ??= isRenewed ? begun : structuredClone(first ?? begun);
    return tasks[task_id];
  }

  private statusOf(player: Player, actId: number, task: Task): number[] {
    return gradesOf(this.keptOf(player, actId, task), task);
  }
}
