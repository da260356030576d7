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
import { dot } from '../../../ui/kit/elements/rewards.ts';
import type { ListView } from '../../../ui/list/ListView.ts';
import { taskService } from './TaskService.ts';
import { showTask, taskItem } from './taskItem.ts';
import { listedTasks } from './taskOrder.ts';

const tasks = () => list({ at: [-6, -66], size: [1010, 416], item: taskItem });

const layout = dialog(
  { size: [1094, 604], title: '任务' },
  {
    'togGroup@ToggleContainer': tabs(['每日任务', '每周任务', '成长任务'], { at: [0, 184], tab: [190, 50] }),
    'day_redPoint@': dot({ at: [-112, 206], hidden: true }),
    'week_redPoint@': dot({ at: [88, 206], hidden: true }),
    'grown_redPoint@': dot({ at: [288, 206], hidden: true }),
    'scrollView0@ListView': tasks(),
    'scrollView1@ListView': tasks(),
    'scrollView2@ListView': tasks(),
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
    this.togGroup.chosen.on(() => void this.refresh({ toTop: true }));
    this.note.retried.on(() => void this.refresh());
  }

  override reload(): void {
    void this.refresh({ toTop: true });
  }

  override renew(): void {
    void this.refresh();
  }

  private get lists(): ListView[] {
    return [this.scrollView0, this.scrollView1, this.scrollView2];
  }

  /** Called when another player has signed in, who must not see the tasks of the previous one. */
  @listen_method(EventName.on_account_change)
  on_account_change(): void {
    for (const list of this.lists) list.setAdapterV2([], () => {});
  }

  /**
   * Loads the tasks of the selected tab and shows them. By default, the list keeps its scroll position, so that a
   * player who has just claimed a reward can go on from there.
   */
  @listen_method(EventName.on_refresh_taskItemList)
  async refresh({ toTop = false } = {}): Promise<void> {
    const { lists } = this;
    const tab = this.togGroup.current;
    const taskType = tab + 1;
    const visibleList = lists[tab]!;

    for (const list of lists) list.node.active = list === visibleList;
    // Scrolls now and not when the tasks have arrived, because the player may already be reading the old ones.
    if (toTop) visibleList.scrollView?.scrollToTop();
    this.note.showState('loading', visibleList.count);

    const isCurrent = this.trackOpening('list');
    const reply = await taskService.getTaskStates({ task_type: taskType });
    if (!isCurrent()) return;

    if (reply) {
      const tasks = listedTasks(reply.task_list, D.taskList);
      visibleList.setAdapterV2(tasks, (node, _i, task) => showTask(node, task, taskType), false);
    }

    this.note.showState(reply ? 'loaded' : 'failed', visibleList.count);
  }
}
