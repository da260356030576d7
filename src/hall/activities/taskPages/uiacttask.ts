/*
 * Shows one card for each supported platform task and lets the player do the task or claim its
 * reward. Drawing picks the tasks from the activity's data and gives each card handlers that
 * depend on the task's state. A tap claims, opens a guide or starts a customer service chat, while
 * the subscription dialog already opens on the press. Subscribing and the chat end in a report to
 * the server followed by a claim, and a claim's reply triggers a refresh, so the cards show the
 * new state.
 */
import { D } from '../../../core/config/D.ts';
import { TaskType, WxGuideStep } from '../../../core/constants/platformTasks.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { showNoReply } from '../../../core/tools/errorMessages.ts';
import { format } from '../../../core/tools/numbers.ts';
import { ClaimState } from '../../../core/wire/ClaimState.ts';
import { pictureAt } from '../../../engine/assets/pictures.ts';
import { env } from '../../../engine/env.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { SharePointType } from '../../../net/share/SharePointType.ts';
import { getTaskByTaskType } from '../../../services/activity/platformTasks.ts';
import { rewardOf } from '../../../services/player/items.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { group, heading, image, text } from '../../../ui/kit/elements/basic.ts';
import { badge, dot } from '../../../ui/kit/elements/marks.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { activityFormOf, type ClaimReply } from '../base/ActivityForm.ts';
import { activityWindow } from '../base/activityWindow.ts';
import { type GradedTask, openGrade, taskState } from './gradedTasks.ts';
import type { TasksData } from './TaskPage.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiacttask: uiacttask;
  }
}

const taskCard = card(
  { size: [190, 270] },
  {
    'icon@Sprite': image(null, { at: [0, 52], size: [104, 104] }),
    'desc@Label': heading('', { at: [0, -28], align: 'center', fontSize: 26 }),
    'count@Label': text('', { at: [0, -66], fontSize: 21, weight: 700, color: INK.warning }),
    'over@': badge('已完成', 'bronze', { at: [0, -104] }),
    'select@': dot({ edge: { right: 4, top: 4 } }),
  },
);

const page = group({ size: [860, 340] }, { 'buttons@': autoLayout({ layout: { spacingX: 20 } }, {}) });

/** Text and icon for each kind of task, in the order in which they are shown. */
const TASK_LOOKS: Record<number, { caption: string; icon: string }> = {
  [TaskType.done_favorite]: { caption: '收藏游戏', icon: 'item-exp-star' },
  [TaskType.done_subscribe]: { caption: '订阅消息', icon: 'menu-notice' },
  [TaskType.done_addToDesktop]: { caption: '添加到桌面', icon: 'menu-gift' },
  [TaskType.done_serviceGetReward]: { caption: '联系客服', icon: 'menu-service' },
};

/** The reminder to which the player subscribes for a task: the id of a row in `subscribe`. */
const TEMPLATE_ID = 8;
/**
 * Task types without an entry here are started by the platform's own dialog or chat instead of a
 * guide.
 */
const GUIDES: Record<number, number | undefined> = {
  [TaskType.done_favorite]: WxGuideStep.favorite,
  [TaskType.done_addToDesktop]: WxGuideStep.addToDesktop,
};

/** Tasks that players do on the mini-game platform, such as adding the game to their favorites. */
@activityWindow('hall_acttasks://uiacttask', { title: '福利任务' }, page)
export class uiacttask extends activityFormOf(page) {
  /**
   * Only narrows the type. Without `declare`, this could become a real field that resets the value
   * set by the base class to undefined.
   */
  declare currDetailData: TasksData;

  @listen_method(EventName.on_refresh_activity)
  on_refresh_activity(actId: number): void {
    // The event carries the id of the activity that changed, so refreshes for other activities are
    // ignored.
    if (this.isRunning && actId === this.parms.act_id) void this.refresh();
  }

  protected override draw({ task_list = [] }: TasksData): void {
    // Keys that are whole numbers are listed in ascending order, so the task type numbers decide
    // the order of the cards, not the order of the entries.
    const knownTypes = Object.keys(TASK_LOOKS).map(Number);
    // There is at most one card per type. If the list has two tasks of a type, the later one is
    // shown; types without a task get no card, and unknown types are dropped.
    const shownTasks = knownTypes
      .map((type) => task_list.findLast(({ task_type }) => task_type === type))
      .filter((task) => task !== undefined);
    repeat(this.buttons, taskCard, shownTasks, (button, task) => this.drawTask(button, task));
  }

  /** The response doesn't contain the tasks, so they are fetched again. */
  protected override onClaimed({ reward = [] }: ClaimReply): void {
    if (reward.length) hub.UiPropRewards.showProp({ props: reward });
    void this.refresh();
  }

  private drawTask(button: Node, task: GradedTask): void {
    const parts = fieldsOf(button, taskCard);
    const state = taskState(task);
    // The entry exists because `draw` only passes on tasks whose type is a key of `TASK_LOOKS`.
    const { caption, icon } = TASK_LOOKS[task.task_type]!;

    parts.desc.text = caption;
    parts.icon.picture = pictureAt(`art://${icon}`);
    parts.select.active = state === ClaimState.CLAIMABLE;
    parts.over.active = state === ClaimState.CLAIMED;

    // The card has room for one reward, so only the first item of the first grade is shown.
    const [prop] = rewardOf(task.pool_id?.[0]);
    const item = prop && D.itemList[prop.prop_id];
    if (item) parts.count.text = `${format(prop.prop_num)}${item.itemUnit ?? ''}${item.itemName}`;

    const listener = UIEventListener.Get(button);
    listener.Click(() => this.onTap(task, state));

    // The platform shows its subscription dialog only in response to a touch, so it is requested as soon as the card is
    // pressed.
    const requestDialog = (isPressed: boolean) => {
      if (isPressed) this.on_dingyue();
    };
    const needsDialog = state === ClaimState.NOT_YET && task.task_type === TaskType.done_subscribe;
    // Set to null in the other states, so that a press handler from an earlier drawing can't
    // remain on the card.
    listener.onPress = needsDialog ? requestDialog : null;
  }

  private onTap(task: GradedTask, state: number): void {
    const { task_id, task_type } = task;
    const guide = GUIDES[task_type];
    // Claiming comes before the guide, so a finished favorites task pays out instead of explaining
    // itself again. With the states [2, 1], for example, grade 1 is claimed. An unfinished
    // subscription task matches no branch, because the press has already handled it.
    if (state === ClaimState.CLAIMABLE) void this.claim({ task_id, grade: openGrade(task) });
    else if (guide) showForm('UiWxGuide', { step: guide });
    else if (state === ClaimState.NOT_YET && task_type === TaskType.done_serviceGetReward) this.on_kefu();
  }

  private on_dingyue(): void {
    const template = D.subscribe[TEMPLATE_ID]?.templateID;
    // Does nothing outside the mini-game platform or if the table has no template for the
    // reminder.
    if (!env.miniGame || !template) return;
    hub.miniGame.requestSubscribeMessage({ tmplIds: [template] }, (response) => {
      if (response) void this.report(TaskType.done_subscribe);
    });
  }

  /** Opens a chat with customer service, where the player can send a card that is prepared here. */
  private on_kefu(): void {
    const share = env.miniGame && hub.shareHelper.getShareConfig(SharePointType.type_2);
    if (!share) return;

    // The share's own parameters come last, so they win if they have the same names.
    const query = { card_type: 'getReward', actid: this.parms.act_id, ...share.query };
    hub.miniGame.openCustomerServiceConversation({
      is_fast_send_card: true,
      title: share.title,
      img_url: share.imageUrl,
      query,
      callback: (result) => {
        if (result) void this.report(TaskType.done_serviceGetReward);
      },
    });
  }

  /** Reports to the server that a task is done, then claims its reward. */
  private async report(type: number): Promise<void> {
    // The task and its grade are looked up before the report, and the same grade is claimed
    // afterwards. Without a matching task or grade, nothing is sent.
    const { task, grade } = getTaskByTaskType(this.currDetailData, type);
    if (!task || grade < 0) return;
    const reply = await hub.activityService.reportTaskDone(this.parms.act_id, type);
    // Only an undefined reply counts as no answer and shows the message. Any other falsy reply
    // ends here silently, without a claim.
    if (reply === undefined) showNoReply();
    if (reply) await this.claim({ task_id: task.task_id, grade });
  }
}
