import { ShopType } from '../../../core/constants/shopGoods.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { navTo } from '../../../core/tools/navigation.ts';
import { ClaimState } from '../../../core/wire/ClaimState.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { clipped, group, image, text } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { INK } from '../../../ui/kit/palette.ts';
import type { ListView } from '../../../ui/list/ListView.ts';
import { PAGE_SIZE } from '../../../ui/rules/activityPage.ts';
import { type ActivityParms, activityFormOf, type ClaimReply } from '../base/ActivityForm.ts';
import { activityWindow, ruleBtn } from '../base/activityWindow.ts';
import { type GradedTask, openGrade, sortTasks, taskText, titledTaskText } from './gradedTasks.ts';
import { TokenShop, tokenShop } from './TokenShop.ts';
import { showTask, taskRow } from './taskRow.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActEveryDayTask: uiActEveryDayTask;
    uiActEveryDayTask_UserBack: uiActEveryDayTask_UserBack;
  }
}

const [width, height] = PAGE_SIZE;
const BANNER_HEIGHT = 150;
const HEADER_HEIGHT = 52;

const taskList = (listHeight: number) =>
  list({ at: [-8, (listHeight - height) / 2], size: [828, listHeight], item: taskRow, empty: '暂时没有任务' });

const page = group(
  { size: PAGE_SIZE },
  {
    // The banner above the tasks. Its picture is as large as the whole page, so only a strip of it is shown.
    'strip@': clipped(
      { at: [0, (height - BANNER_HEIGHT) / 2], size: [width, BANNER_HEIGHT], hidden: true },
      { 'bg_act@Sprite': image(null, { at: [0, -30], size: PAGE_SIZE }) },
    ),
    'head@': group(
      {},
      {
        words: text('完成任务即可领取奖励', { at: [-414, 0], anchor: [0, 0.5], color: INK.second }),
        'btn_conversion@': btn('灯会商店', { at: [270, 0], size: [170, 46], color: 'red' }),
        'btn_rule@': ruleBtn({ at: [394, 0] }),
      },
    ),
    'tasks@ListView': taskList(height - HEADER_HEIGHT),
    'tasksBelow@ListView': taskList(height - HEADER_HEIGHT - BANNER_HEIGHT),
    'root_s@': tokenShop('灯会商店', 'art://item-festival'),
  },
);

export interface TasksData {
  task_list?: GradedTask[];
  page_type?: number;
  /** URL of a picture that is shown above the tasks. */
  banner?: string;
}

/**
 * The `page_type` of tasks that reward players with tokens. Their page has a button for the shop where the tokens are
 * spent.
 */
const SHOP_PAGE_TYPE = 5;
/** Maximum number of tasks that are visible without scrolling, and therefore don't have to be sorted. */
const MAX_UNSORTED_TASKS = 3;

/** The tasks of an activity, each with its reward and a button that leads to the task. */
class TaskPage extends activityFormOf(page) {
  declare currDetailData: TasksData;
  protected readonly textOf: (task: GradedTask) => string = taskText;
  private shop!: TokenShop;

  override init(node: Node): void {
    super.init(node);
    this.shop = new TokenShop(this.root_s, ShopType.TaskShop, globalData.MJLestivalItemID);
    UIEventListener.Get(this.btn_conversion).Click(() => void this.shop.open());
  }

  override reload(parms: ActivityParms): void {
    this.shop.close();
    super.reload(parms);
  }

  override renew(): void {
    super.renew();
    // The shop stays open, but its goods may have changed, too.
    if (this.root_s.active) void this.shop.open();
  }

  @listen_method(EventName.on_refresh_activity)
  on_refresh_activity(actId: number): void {
    if (this.isRunning && actId === this.parms.act_id) void this.refresh();
  }

  protected override draw(data: TasksData): void {
    const { page_type, banner = '' } = data;
    this.btn_conversion.active = page_type === SHOP_PAGE_TYPE;
    this.showBanner(banner);
    this.tasks.node.active = !banner;
    this.tasksBelow.node.active = !!banner;
    this.showTasks(banner ? this.tasksBelow : this.tasks, this.orderTasks(data));
  }

  protected orderTasks({ task_list = [] }: TasksData): readonly GradedTask[] {
    return sortTasks(task_list);
  }

  /** Shows a picture above the tasks, or nothing if the URL is empty. */
  private showBanner(url: string): void {
    const top = (height - HEADER_HEIGHT) / 2;
    this.strip.active = !!url;
    this.head.y = url ? top - BANNER_HEIGHT : top;
    if (url) void hub.util_ui.setStatic(this.bg_act, { url });
  }

  private showTasks(view: ListView, tasks: readonly GradedTask[]): void {
    const actions = {
      textOf: this.textOf,
      claim: (task: GradedTask) => void this.claimTask(task),
      goTo: (link: number) => this.goTo(() => navTo(link)),
      toPlatform: () => this.goTo(() => showForm('uiacttask', { act_id: this.parms.act_id })),
    };
    view.show('tasks', tasks, (node, task) => showTask(node, task, actions));
  }

  protected override keepsRedDot({ task_list = [] }: TasksData): boolean {
    return task_list.some(({ status }) => status.includes(ClaimState.CLAIMABLE));
  }

  /** The response doesn't contain the tasks, so they are fetched again. */
  protected override onClaimed({ reward = [] }: ClaimReply): void {
    if (reward.length) hub.UiPropRewards.showProp({ props: reward });
    void this.refresh();
  }

  private async claimTask(task: GradedTask): Promise<void> {
    await this.claim({ task_id: task.task_id, grade: openGrade(task) });
  }

  private goTo(openTarget: () => unknown): void {
    hub.activityManager.clearTaskShowList();
    openTarget();
    this.leave();
  }
}

@activityWindow('hall_acttasks://uiActEveryDayTask', { title: '福利任务' }, page)
export class uiActEveryDayTask extends TaskPage {}

const hostedAt = 'ui_act://uiActEveryDayTask_UserBack';

@activityWindow('hall_acttasks://uiActEveryDayTask_UserBack', { title: '回归任务', hostedAt }, page)
export class uiActEveryDayTask_UserBack extends TaskPage {}

@window('ui_act://prefab/uiacttasknew', page, 'UiActTaskNew')
export class UiActTaskNew extends TaskPage {
  protected override readonly textOf = titledTaskText;

  /** Keeps a short list in the server's order, so that no task moves after a claim. */
  protected override orderTasks(data: TasksData): readonly GradedTask[] {
    const { task_list = [], page_type } = data;
    const isShort = task_list.length <= MAX_UNSORTED_TASKS && page_type !== SHOP_PAGE_TYPE;
    return isShort ? task_list : super.orderTasks(data);
  }
}
