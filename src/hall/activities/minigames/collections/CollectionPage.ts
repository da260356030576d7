/*
 * Shows an activity whose tasks are split into groups: a row of tabs, the selected group's tasks,
 * and a tray with the group's gift. `draw` limits the selected index to the groups that exist,
 * then draws the tabs, the group and the red dot. A tap on another tab changes `curTableIdx` and
 * calls `draw` again with the details already held, so it needs no request. Claims identify the
 * group by its position in the table. Two classes at the end register the same page as separate
 * windows.
 */
import { D } from '../../../../core/config/D.ts';
import { navTo } from '../../../../core/tools/navigation.ts';
import { sum } from '../../../../core/tools/sum.ts';
import { inOneLine, withBreak } from '../../../../core/tools/texts.ts';
import { formatDate } from '../../../../core/tools/times.ts';
import { ClaimState } from '../../../../core/wire/ClaimState.ts';
import type { Node } from '../../../../engine/Node.ts';
import { Sprite } from '../../../../engine/widgets/Sprite.ts';
import { Toggle } from '../../../../engine/widgets/Toggle.ts';
import { transformOf } from '../../../../engine/widgets/UITransform.ts';
import { hub } from '../../../../hub.ts';
import { AudioName } from '../../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { group, image, labelOf, text } from '../../../../ui/kit/elements/basic.ts';
import { btn } from '../../../../ui/kit/elements/buttons.ts';
import { progress, tab, tabLabels } from '../../../../ui/kit/elements/inputs.ts';
import { list } from '../../../../ui/kit/elements/lists.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { fitToRow, scroll } from '../../../../ui/kit/elements/scroll.ts';
import { tray } from '../../../../ui/kit/elements/surfaces.ts';
import { buildNode, fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { PAGE_SIZE } from '../../../../ui/rules/activityPage.ts';
import { withRedDot } from '../../../main/featureButtons.ts';
import { type ActivityParms, activityFormOf } from '../../base/ActivityForm.ts';
import { activityWindow, ruleBtn } from '../../base/activityWindow.ts';
import { sortTasks, titledTaskText } from '../../taskPages/gradedTasks.ts';
import { indentTask, showTask, taskRow } from '../../taskPages/taskRow.ts';
import { type CollectionData, type CollectionTask, claimableCount, gradeCount, type TaskGroup } from './collection.ts';

/** Added to a group's number in the request that claims the group's gift. */
const GIFT_OFFSET = 1000;

const groupTab = withRedDot(tab('', { size: [158, 64], fontSize: 20 }), 'redPoint', { edge: { right: 2, top: 2 } });

/**
 * The two gift buttons and the date share the right end of the tray; `drawGift` shows one of them,
 * depending on the gift's state.
 */
const page = group(
  { size: PAGE_SIZE },
  {
    'groups@ScrollView': scroll(
      { at: [-122, 218], size: [584, 72], horizontal: true, bar: false },
      { 'tabs@': autoLayout({ anchor: [0, 0.5], layout: { spacingX: 8 } }, {}) },
    ),
    'act_time@Label': text('', { at: [364, 218], anchor: [1, 0.5], fontSize: 20, align: 'right', color: INK.second }),
    'btn_rule@': ruleBtn({ at: [398, 218] }),
    'tasks@ListView': list({ at: [-8, 28], size: [828, 306], item: taskRow }),
    gift: tray(
      { at: [0, -192], size: [852, 112] },
      {
        'giftIcon@Sprite': image(null, { at: [-366, 0], size: [84, 84] }),
        'giftName@Label': text('', { at: [-308, 22], anchor: [0, 0.5], fontSize: 26, weight: 700 }),
        'bar@ProgressBar': progress({ at: [-148, -20], size: [320, 22] }),
        'points@Label': text('', { at: [26, -20], anchor: [0, 0.5], fontSize: 24, weight: 700 }),
        'btn_get_final_reward@': btn('领取大礼', { at: [310, 2], size: [200, 72] }),
        'btn_not_get_final_reward@': btn('领取大礼', { at: [310, 2], size: [200, 72], color: 'off' }),
        'giftDate@Label': text('', { at: [310, 0], fontSize: 24, weight: 700, color: INK.faded }),
      },
    ),
  },
);

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActCollection_JieRi: CollectionPage;
  }
}

/** Shows groups of tasks, each with a gift for players who have completed all of them. */
class CollectionPage extends activityFormOf(page) {
  declare currDetailData: CollectionData;
  protected override readonly defaultDetails: Partial<CollectionData> = { table: [] };
  protected override readonly givesFreeCoins = true;
  /**
   * Index of the selected group in `table`, counted from 0. It outlives a redraw, so the player
   * stays on the same tab when new details arrive.
   */
  curTableIdx = 0;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_get_final_reward).Click(() => this.claimGift());

    // This button looks switched off but still takes clicks, to tell the player what the gift
    // requires.
    UIEventListener.Get(this.btn_not_get_final_reward).Click(() => {
      // On a slow connection, the details may not have arrived yet.
      if (this.currActiveData) hub.UiToast.showToast(`完成所有${singleLineName(this.group)}任务后即可领取收集大礼`);
    });
  }

  /** Always fetches the details again, because hands played in the meantime may have completed tasks. */
  override reload(parms: ActivityParms): void {
    // Has to happen before `super.reload`, which receives the same object. The caller's object is
    // changed too.
    parms.detail_data = null;
    super.reload(parms);
  }

  protected override draw({ table }: CollectionData): void {
    // Both times are in seconds, while `formatDate` is given milliseconds.
    const { act_time1 = 0, act_time2 = 0 } = this.currActiveData!;
    this.act_time.text = formatDate('M月活动\n', 1000 * act_time1) + formatDate('截止yyyy.MM.dd结束', 1000 * act_time2);

    // There may be fewer groups than before.
    const lastIndex = Math.max(0, table.length - 1);
    // If the fourth tab was selected (index 3) and two groups are left, the index becomes 1. For
    // an empty table it is 0. This comes before the drawing, because `drawTab` and `group` read
    // the index.
    this.curTableIdx = Math.min(this.curTableIdx, lastIndex);
    repeat(this.tabs, groupTab, table, (node, taskGroup, index) => this.drawTab(node, taskGroup, index));
    fitToRow(this.groups, this.tabs);
    // With an empty table, `group` would be undefined.
    if (table.length) this.drawGroup(this.group);

    // Updates the red dot, because completing a group's last task also unlocks its gift, which servers don't announce.
    this.setRedDotCount(sum(table.map(claimableCount)));
  }

  /**
   * Relies on a table that isn't empty and on the index that `draw` has limited.
   */
  private get group(): TaskGroup {
    return this.currDetailData.table[this.curTableIdx]!;
  }

  private drawTab(node: Node, taskGroup: TaskGroup, index: number): void {
    const text = withBreak(taskGroup.task_name);
    // A name of five characters in one line keeps the font size 26; a sixth character or a line
    // break reduces it to 20.
    const isLong = text.includes('\n') || text.length > 5;
    for (const label of tabLabels(node)) label.assign({ text, fontSize: isLong ? 20 : 26 });
    fieldsOf(node, groupTab).redPoint.active = claimableCount(taskGroup) > 0;

    // The tab doesn't switch by itself, because `draw` shows the selected group.
    node.ensureComponent(Toggle).interactable = false;
    node.ensureComponent(Toggle).setSilently(index === this.curTableIdx);
    UIEventListener.forQuickTaps(node).Click(() => {
      if (index === this.curTableIdx) return;
      this.curTableIdx = index;
      // Draws all tabs again, because the one selected before has to be switched off as well.
      this.draw(this.currDetailData);
    }, AudioName.btnclick);
  }

  private drawGroup(taskGroup: TaskGroup): void {
    const actions = {
      textOf: titledTaskText,
      claim: (task: CollectionTask) => this.claimTask(task),
      goTo: (link: number) => this.goTo(link),
    };

    this.tasks.show(this.curTableIdx, sortTasks(taskGroup.task_list) as CollectionTask[], (node, task) => {
      // `showTask` fills the row as for other task pages. The two calls after it add what is
      // particular to collections: the date of the claim and the picture.
      showTask(node, task, actions);
      showDate(node, task);
      showIcon(node, task.url);
    });
    this.drawGift(taskGroup);
  }

  private drawGift(taskGroup: TaskGroup): void {
    // A gift without a row in the config gets an empty name and no picture.
    const gift = D.rewardConfig[taskGroup.final_reward];
    this.giftName.text = `收集大礼：${gift?.reward_name ?? ''}`;
    if (gift?.reward_icon) void hub.util_ui.setStatic(this.giftIcon, { url: gift.reward_icon }, null);
    else this.giftIcon.picture = null;

    // A missing status counts as not yet reached, so the grey button shows.
    const { all_task_status: status = ClaimState.NOT_YET, all_task_time: claimTime } = taskGroup;
    const isClaimed = status === ClaimState.CLAIMED;
    this.btn_get_final_reward.active = status === ClaimState.CLAIMABLE;
    this.btn_not_get_final_reward.active = status === ClaimState.NOT_YET;
    // `claimTime` is read only for a claimed gift, so it doesn't matter what it holds before that.
    this.giftDate.text = isClaimed ? formatDate('yyyy.MM.dd', 1000 * claimTime) : '';

    // The progress disappears once the gift is claimed.
    this.bar.node.active = !isClaimed;
    this.points.node.active = !isClaimed;
    const { all_task_point: points = 0 } = taskGroup;
    const total = gradeCount(taskGroup);
    // Without any grades the bar stays empty instead of dividing by zero. 6 points of 12 fill half
    // of it; more points than grades leave it full, while the label still shows the real number.
    this.bar.progress = total ? Math.min(1, points / total) : 0;
    this.points.text = `${points}/${total}`;
  }

  private claimTask(task: CollectionTask): void {
    void this.claim({ seven_type: this.groupNumber, seven_task_id: task.task_id });
  }

  private claimGift(): void {
    // For the second group this sends 1002, and no task id. A task of that group is claimed with 2
    // and its id.
    void this.claim({ seven_type: GIFT_OFFSET + this.groupNumber });
  }

  /** The number of the selected group in requests, counted from 1. */
  private get groupNumber(): number {
    return this.curTableIdx + 1;
  }

  private goTo(link: number): void {
    hub.activityManager.clearTaskShowList();
    navTo(link);
    this.leave();
  }
}

/** Shows on a claimed task when its last reward was claimed. */
function showDate(node: Node, task: CollectionTask): void {
  // Without a time, the button keeps the look that `showTask` gave it.
  if (!task.task_time) return;
  const { btn_alreadyget } = fieldsOf(node, taskRow);
  const date = labelOf(btn_alreadyget);
  date.text = formatDate('yyyy.MM.dd', 1000 * task.task_time);
  // Measured after the new text is set, so that the button fits the date, with 24 units to spare.
  transformOf(btn_alreadyget).width = transformOf(date.node).width + 24;
}

/**
 * The icon's width of 70 and a space of 8.
 */
const ICON_WIDTH = 78;
/** Name of the icon's node. */
const TASK_ICON = 'icon';
const taskIcon = image(null, { at: [-360, 0], size: [70, 70], hidden: true });

/** Shows the task's icon, if it has one, and makes room for it in front of the task's text. */
function showIcon(node: Node, url = ''): void {
  // The icon is built once per row and found by its name afterwards, so drawing a row again
  // doesn't add a second one.
  const icon = node.child(TASK_ICON) ?? buildNode(taskIcon, TASK_ICON, node);
  icon.active = !!url;
  if (url) void hub.util_ui.setStatic(icon.ensureComponent(Sprite), { url }, null);
  // The indent is also set back to 0, because the row may have shown a task with a picture before.
  indentTask(node, url ? ICON_WIDTH : 0);
}

/**
 * Group names may contain a line break, which would split the sentence in the toast.
 */
const singleLineName = ({ task_name }: TaskGroup) => inOneLine(task_name);

@activityWindow('hall_collections://uiActCollection_JieRi', { title: '集福' }, page)
export class uiActCollection_JieRi extends CollectionPage {}

/**
 * The same page under another address. It is registered with `window` directly, without the title
 * that the class above passes.
 */
@window('ui_act://uiActCollection', page, 'uiActCollection')
export class uiActCollection extends CollectionPage {}
