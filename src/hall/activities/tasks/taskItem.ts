import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { linkCaption, navTo } from '../../../core/tools/navigation.ts';
import { ClaimState } from '../../../core/wire/ClaimState.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { setText, text } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { progress } from '../../../ui/kit/elements/inputs.ts';
import { badge } from '../../../ui/kit/elements/marks.ts';
import { rewardCell } from '../../../ui/kit/elements/rewards.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { showReward } from '../../widgets/rewardCells.ts';
import { showTaskBackground } from '../../widgets/taskBackground.ts';
import { taskService } from './TaskService.ts';
import { type ListedTask, progressRatio } from './taskOrder.ts';

declare module '../../../core/events/Events.ts' {
  interface Events {
    on_refresh_taskItemList: [];
    on_task_change: [type: number, status: 2];
  }
}

/** The buttons and marks for each state of a task, at this x position in its row. */
export function taskButtons(x: number) {
  const labelStyle = { at: [x, 0], fontSize: 24, weight: 700 } as const;
  return {
    'getBtn@': btn('领取', { at: [x, 0], size: [148, 58] }),
    'goTo@': btn('前往', { at: [x, 0], size: [148, 58], color: 'jade' }),
    'cannotGet@': text('未完成', { ...labelStyle, color: INK.faded }),
    'haveGot@': badge('已领取', 'bronze', { at: [x, 0] }),
  } as const;
}

export function showTaskButtons(
  { getBtn, goTo, cannotGet, haveGot }: Record<'getBtn' | 'goTo' | 'cannotGet' | 'haveGot', Node>,
  { status, row }: ListedTask,
  handlers: { claim: () => void; goTo: () => void },
): void {
  getBtn.active = status === ClaimState.CLAIMABLE;
  UIEventListener.Get(getBtn).Click(handlers.claim);

  haveGot.active = status === ClaimState.CLAIMED;

  // An unfinished task shows a button that leads to where it can be done, or a plain text if there is no such place.
  const isRunning = status === ClaimState.NOT_YET;
  const link = row.goto ?? 0;
  const hasLink = link > 0;
  cannotGet.active = isRunning && !hasLink;
  goTo.active = isRunning && hasLink;
  setText(goTo, linkCaption(link));
  // Ignores a quick second tap. Once a reward is claimed, the next task moves up, so a second tap on 领取 would hit this
  // button and leave the window.
  UIEventListener.withSharedCooldown(goTo).Click(() => {
    navTo(link);
    handlers.goTo();
  });
}

export const taskItem = rowCard(
  { size: [1010, 92] },
  {
    'iconBg@': rewardCell({ side: 76, at: [-450, 0] }),
    'conditionLabel@Label': text('', { at: [-42, 18], size: [700, 34], align: 'left', fit: 'shrink', weight: 700 }),
    'barBack@ProgressBar': progress({ at: [-202, -19], size: [380, 22], light: true }),
    'progressLabel@Label': text('', { at: [8, -19], anchor: [0, 0.5], fontSize: 20, color: INK.second }),
    ...taskButtons(404),
  },
);

interface TaskActions {
  /** Shows the reward of the task in this cell of its row. */
  reward(cell: Node): void;
  claim(): void;
  /** Called after the player has been taken to where the task can be done. */
  goTo(): void;
}

export function fillTask(node: Node, task: ListedTask, { reward, ...handlers }: TaskActions): void {
  const { row } = task;
  const parts = fieldsOf(node, taskItem);

  showTaskBackground(node, task.status);
  parts.barBack.progress = Math.min(1, progressRatio(task));
  parts.progressLabel.text = `${task.progress} / ${row.Parameter1}`;
  parts.conditionLabel.text = row.taskDes;
  reward(parts.iconBg);
  showTaskButtons(parts, task, handlers);
}

/** Shows a task in a row. `type` is the kind of task: 1 daily, 2 weekly, 3 growth. */
export function showTask(node: Node, task: ListedTask, type: number): void {
  const { itemId = [], itemCount = [] } = task.row;
  fillTask(node, task, {
    reward: (cell) => showReward(cell, { prop_id: itemId[0] ?? 0, prop_num: itemCount[0] ?? 0 }),
    claim: () => void claim(task.id, type),
    goTo: () => {
      // Closing this window normally reopens the one before it, which would cover the place where the task can be done.
      hub.uiManager.get_loaded_ui('UiHallTask')?.setFrom(null);
      hub.uiManager.HideFrm('UiHallTask');
    },
  });
}

async function claim(task_id: number, type: number): Promise<void> {
  const reply = await taskService.getTaskReward({ task_id });
  if (reply) eventMananger.sendEvent(EventName.on_task_change, type, ClaimState.CLAIMED);
  // Refreshes the list even if the response was lost, because the reward may have been given.
  eventMananger.sendEvent(EventName.on_refresh_taskItemList);
}
