/*
 * Shows the tasks of the selected tab and keeps them up to date. Opening the window, renewing it,
 * changing the tab, retrying and the refresh event lead to `refresh`, which asks `taskService` for
 * the tasks, has `listedTasks` filter and sort them, and lets `showTask` fill the rows. A claim in
 * a row sends the refresh event, which brings control back here.
 */
import { D } from '../../../core/config/D.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import type { Node } from '../../../engine/Node.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { answerNote } from '../../../ui/kit/elements/answerNote.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { tabs } from '../../../ui/kit/elements/inputs.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { dot } from '../../../ui/kit/elements/marks.ts';
import { taskService } from './TaskService.ts';
import { showTask, taskItem } from './taskItem.ts';
import { listedTasks } from './taskOrder.ts';

const layout = dialog(
  { size: [1094, 604], title: '任务' },
  {
    'togGroup@ToggleContainer': tabs(['每日任务', '每周任务', '成长任务'], { at: [0, 184], tab: [190, 50] }),
    'day_redPoint@': dot({ at: [-112, 206], hidden: true }),
    'week_redPoint@': dot({ at: [88, 206], hidden: true }),
    'grown_redPoint@': dot({ at: [288, 206], hidden: true }),
    'tasks@ListView': list({ at: [-6, -66], size: [1010, 416], item: taskItem }),
    'note@AnswerNote': answerNote('暂时没有任务', { at: [-6, -66] }),
    'btnClose@': closeBtn(),
  },
);

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiHallTask: UiHallTask;
  }
}

/** The window with the daily, weekly and growth tasks. */
@window('hall_tasks://UiHallTask', layout)
export class UiHallTask extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_up;
    this.togGroup.chosen.on(() => void this.refresh());
    this.note.retried.on(() => void this.refresh());
  }

  override reload(): void {
    void this.refresh();
  }

  override renew(): void {
    void this.refresh();
  }

  /** Loads the tasks of the selected tab and shows them. */
  @listen_method(EventName.on_refresh_taskItemList)
  async refresh(): Promise<void> {
    // Tabs count from 0 and task types from 1, so the weekly tab at index 1 asks for type 2.
    const taskType = this.togGroup.current + 1;
    this.tasks.expectContent(taskType);
    this.note.showState('loading', this.tasks.count);

    // Has to be taken before the request, so that the check after it can tell whether this load
    // still counts. Otherwise a slow reply for one tab could replace the list of another.
    const isCurrent = this.trackOpening('list');
    const reply = await taskService.getTaskStates({ task_type: taskType });
    if (!isCurrent()) return;

    // After a failed request the list isn't filled again; only the note changes.
    if (reply) {
      const tasks = listedTasks(reply.task_list, D.taskList);
      // The rows keep the type they were loaded with, so a claim reports that type even if the
      // player changes the tab meanwhile.
      this.tasks.show(taskType, tasks, (node, task) => showTask(node, task, taskType));
    }

    // The count is read again here because `show` may have changed it since the loading state was
    // set.
    this.note.showState(reply ? 'loaded' : 'failed', this.tasks.count);
  }
}
