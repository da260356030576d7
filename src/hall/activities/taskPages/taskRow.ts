import { linkCaption } from '../../../core/tools/navigation.ts';
import { ClaimState } from '../../../core/wire/ClaimState.ts';
import type { Node } from '../../../engine/Node.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import { rewardOf } from '../../../services/player/items.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { leftAligned, setText, text } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { progress } from '../../../ui/kit/elements/inputs.ts';
import { badge } from '../../../ui/kit/elements/marks.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { type FieldsOf, fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { showItemTip } from '../../widgets/itemTip.ts';
import { showRewards } from '../../widgets/rewardCells.ts';
import { showTaskBackground } from '../../widgets/taskBackground.ts';
import {
  type GradedTask,
  includesProgress,
  isPlatformTask,
  rewardIdOf,
  taskProgress,
  taskState,
  taskText,
} from './gradedTasks.ts';

/** The left end of a task's text and progress bar. */
const TEXT_LEFT = -396;
const TEXT_WIDTH = 388;
const BAR_WIDTH = 240;
const buttonLayout = { at: [328, 0], size: [148, 58] } as const;

export const taskRow = rowCard(
  { size: [828, 94] },
  {
    'name@Label': text('', { at: [TEXT_LEFT, 19], ...leftAligned(TEXT_WIDTH, 42), lineHeight: 1.15, weight: 700 }),
    'bar@ProgressBar': progress({ at: [TEXT_LEFT + BAR_WIDTH / 2, -20], size: [BAR_WIDTH, 20], light: true }),
    'progress@Label': text('', { at: [-144, -20], ...leftAligned(140, 26), fontSize: 20, color: INK.second }),
    'rewards@Layout': autoLayout(
      { at: [234, 0], anchor: [1, 0.5], size: [230, 74], layout: { spacingX: 8, align: 'end', fit: false } },
      {},
    ),
    'btn_get@': btn('领取', buttonLayout),
    'btn_togame@': btn('前往', { ...buttonLayout, color: 'jade' }),
    'btn_notget@': text('未完成', { at: buttonLayout.at, fontSize: 24, weight: 700, color: INK.faded }),
    'btn_alreadyget@': badge('已领取', 'bronze', { at: buttonLayout.at }),
  },
);

interface TaskActions {
  claim(task: GradedTask): void;
  goTo(link: number): void;
  /** Takes the player to where a task of the mini-game platform can be done. Only set by windows that support this. */
  toPlatform?(): void;
  /** Returns the text that describes the task. By default, it has no title. */
  textOf?(task: GradedTask): string;
}

/** Returns the function that takes the player to where the task can be done, or undefined if there is none. */
function linkOf(task: GradedTask, { goTo, toPlatform }: TaskActions): (() => void) | undefined {
  const { jump = 0 } = task;
  if (isPlatformTask(task) && toPlatform) return toPlatform;
  return jump > 0 ? () => goTo(jump) : undefined;
}

export function showTask(node: Node, task: GradedTask, actions: TaskActions): void {
  const { textOf = taskText } = actions;
  const parts = fieldsOf(node, taskRow);
  const { progress, target } = taskProgress(task);

  showTaskBackground(node, taskState(task));
  parts.name.text = textOf(task);
  parts.bar.progress = target ? progress / target : 0;
  parts.progress.text = includesProgress(task) ? '' : `${progress}/${target}`;
  showButtons(parts, task, actions);
  showTaskRewards(parts.rewards.node, task);
}

/** Makes a task's text and progress bar begin further to the right. Their right ends stay where they are. */
export function indentTask(node: Node, indent: number): void {
  const { name, bar } = fieldsOf(node, taskRow);
  const left = TEXT_LEFT + indent;
  name.node.x = left;
  transformOf(name.node).width = TEXT_WIDTH - indent;

  // The position of the bar is its middle, and that of its filling is the left end, measured from this middle.
  const barWidth = BAR_WIDTH - indent;
  bar.node.x = left + barWidth / 2;
  bar.bar!.x = -barWidth / 2;
  transformOf(bar.node).width = barWidth;
}

/** Shows the one button or text on the right that fits the state of the task. */
function showButtons(parts: FieldsOf<typeof taskRow>, task: GradedTask, actions: TaskActions): void {
  const { btn_get, btn_alreadyget, btn_togame, btn_notget } = parts;
  const state = taskState(task);
  const isRunning = state === ClaimState.NOT_YET;
  const openTask = linkOf(task, actions);

  btn_get.active = state === ClaimState.CLAIMABLE;
  btn_alreadyget.active = state === ClaimState.CLAIMED;
  btn_togame.active = isRunning && !!openTask;
  btn_notget.active = isRunning && !openTask;

  setText(btn_togame, linkCaption(task.jump ?? 0));

  UIEventListener.Get(btn_get).Click(() => actions.claim(task));
  UIEventListener.withSharedCooldown(btn_alreadyget).Click(() => hub.UiToast.showToast('该任务奖励已经领取'));
  // Ignores a quick second tap. Once a reward is claimed, the next task moves up, so a second tap on 领取 would hit this
  // button and leave the window.
  UIEventListener.withSharedCooldown(btn_togame).Click(() => openTask?.());
}

function showTaskRewards(container: Node, task: GradedTask): void {
  const props = rewardOf(rewardIdOf(task));
  showRewards(container, props, 74);
  for (const [index, prop] of props.entries()) {
    const cell = container.children[index]!;
    UIEventListener.Get(cell).Click(() => showItemTip(prop.prop_id, cell));
  }
}
