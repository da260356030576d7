import type { Prop } from '../../../core/wire/Prop.ts';

export const StageState = { OPEN: 1, CLAIMED: 2 } as const;

interface Stage {
  /** Invited players that it takes, those of the stages before counted. */
  goal: number;
  status: number;
  items?: Prop[];
  /** Who was invited, from the first stage on. */
  uids?: number[];
}

export interface InvitationData {
  total_num: number;
  task_list: Stage[];
}

/** The stage that the player is at, with places for those whom it takes beyond the stage before. */
export function stageOf({ total_num, task_list }: InvitationData) {
  const isOver = ({ goal, status }: Stage) => total_num >= goal && status === StageState.CLAIMED;
  const open = task_list.findIndex((stage) => !isOver(stage));
  const index = open < 0 ? task_list.length - 1 : open;
  const stage = task_list[index];
  if (!stage) return null;
  const before = task_list[index - 1];
  const known = before?.uids?.length ?? 0;
  const base = before?.goal ?? 0;
  return {
    ...stage,
    index,
    isFinished: open < 0,
    places: stage.goal - base,
    count: total_num - base,
    invited: (stage.uids ?? []).slice(known),
  };
}
