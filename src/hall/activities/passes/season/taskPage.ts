/*
 * Lays out and drives the task page of the season pass: two task lists behind tabs, a button that
 * unlocks the paid track and one that claims everything. The lists, the selected group and the red
 * dot counts live in `hub.qslManager`; the page keeps no copy and draws from there. `refresh`
 * fetches and then calls `draw`, while a tab change draws the stored lists at once and fetches
 * afterwards. Groups are numbered from 1 in the manager, but tabs and lists are indexed from 0.
 */
import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { EventName, EventUIBase } from '../../../../core/events/EventName.ts';
import { navTo } from '../../../../core/tools/navigation.ts';
import { ClaimState } from '../../../../core/wire/ClaimState.ts';
import type { Node } from '../../../../engine/Node.ts';
import { trackLatest } from '../../../../engine/trackLatest.ts';
import { hub } from '../../../../hub.ts';
import { PAID_TRACK } from '../../../../services/activity/passNames.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { answerNote } from '../../../../ui/kit/elements/answerNote.ts';
import { image, rich } from '../../../../ui/kit/elements/basic.ts';
import { btn } from '../../../../ui/kit/elements/buttons.ts';
import { tabLabels, tabs } from '../../../../ui/kit/elements/inputs.ts';
import { list } from '../../../../ui/kit/elements/lists.ts';
import { dot } from '../../../../ui/kit/elements/marks.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { card, darkPanel } from '../../../../ui/kit/elements/surfaces.ts';
import type { FieldsOf } from '../../../../ui/kit/layout.ts';
import { blinkHint } from '../../../widgets/blinkHint.ts';
import { type GradedTask, openGrade, sortTasks, taskState, titledTaskText } from '../../taskPages/gradedTasks.ts';
import { showTask, taskRow } from '../../taskPages/taskRow.ts';
import { showDaysLeft } from './daysTip.ts';
import { DAILY_TASKS } from './season.ts';

/**
 * The order matters: a title's index is also that of its tab and of its list in `draw`.
 */
const TITLES = ['每日任务', '挑战任务'];
/** Sent instead of a task's id to claim the rewards of all tasks. */
const ALL_TASKS = 0;
const ACTION_BUTTON = { size: [188, 54] } as const;

export const taskPage = card(
  { size: [1010, 560] },
  {
    'toggleContainer@ToggleContainer': tabs(TITLES, { at: [-280, 236], tab: [200, 52] }),
    'daily_redPoint@': dot({ at: [-290, 258], hidden: true }),
    'challenge_redPoint@': dot({ at: [-80, 258], hidden: true }),
    actions: autoLayout(
      { at: [484, 236], anchor: [1, 0.5], size: [10, 54], layout: { spacingX: 14 } },
      {
        'btn_buycard@': btn(`解锁${PAID_TRACK}`, { ...ACTION_BUTTON, color: 'jade' }),
        'btn_getall@': btn('一键领取', ACTION_BUTTON, {
          'taskFinger@': image('art://hand-pointing', { at: [72, -24], size: [64, 64] }),
        }),
      },
    ),
    'list@ListView': list({ at: [-8, -34], size: [828, 400], scale: 1.14, item: taskRow }),
    'retErrNode@AnswerNote': answerNote('暂时没有任务', { at: [0, -34] }),
    taskTip: darkPanel(
      { at: [0, -290], size: [300, 46], radius: 22 },
      { 'taskDays@RichText': rich('', { fontSize: 22 }) },
    ),
  },
);

/** The page with the tasks that raise the player's level in the season pass: daily ones, and harder ones. */
export class TaskPage {
  /**
   * `closeWindow` is called only when a task's link takes the player elsewhere.
   */
  constructor(
    private readonly form: FieldsOf<typeof taskPage>,
    private readonly closeWindow: () => void,
  ) {
    form.toggleContainer.chosen.on((_, index) => this.onToggle(index + 1));
    form.retErrNode.retried.on(() => void this.refresh());
    UIEventListener.Get(form.btn_buycard).Click(() => hub.qslManager.showBuyUI());
    UIEventListener.Get(form.btn_getall).Click(() => this.claimAll());
  }

  /** Fetches the tasks again and shows them. */
  async refresh(): Promise<void> {
    const { list, retErrNode } = this.form;
    // Another refresh can start while this one waits, for instance after a quick change of tabs. A
    // reply that is no longer current is dropped before it can redraw the list or change the note.
    const isCurrent = trackLatest(list);
    const reply = await hub.qslManager.getTaskStates();
    if (!isCurrent()) return;
    if (reply) this.draw();
    // Comes after `draw`, so that the count includes the rows just shown. If the fetch failed,
    // nothing was redrawn, and the count is that of the rows already there.
    retErrNode.showState(reply ? 'loaded' : 'failed', list.count);
  }

  draw(): void {
    const { qslManager } = hub;
    const { list, retErrNode, btn_buycard, btn_getall, taskFinger, taskDays } = this.form;
    const taskLists = [qslManager.currTaskList_1, qslManager.currTaskList_2];
    const selectedTab = qslManager.currSubIndex - 1;
    this.drawTabs(taskLists, selectedTab);

    const tasks = sortTasks(taskLists[selectedTab] ?? []);
    // With no tasks the note is left as it is, because an empty list can also mean that nothing
    // has been fetched yet. `refresh` settles it once the reply is in.
    if (tasks.length) retErrNode.showState('loaded', tasks.length);
    list.show(selectedTab, tasks, (node, task) => this.showRow(node, task));

    btn_buycard.active = !qslManager.isBuy;
    btn_getall.active = !qslManager.isGetAllTaskReward();
    blinkHint(taskFinger, qslManager.canShowFingerAnim('taskfinger'));
    showDaysLeft(taskDays);
  }

  /** Shows on each tab how many of its tasks have a claimed reward. */
  private drawTabs(taskLists: GradedTask[][], selectedTab: number): void {
    for (const [index, toggle] of this.form.toggleContainer.toggles.entries()) {
      const tasks = taskLists[index]!;
      // One claimed state is enough for a task to count, even if its other states are still open.
      // With two such tasks out of five, the caption ends in (2/5).
      const claimedCount = tasks.filter(({ status }) => status.includes(ClaimState.CLAIMED)).length;
      const caption = `${TITLES[index]}(${claimedCount}/${tasks.length})`;

      for (const label of tabLabels(toggle.node)) {
        label.assign({ text: caption, font: 'text', fontSize: 22, weight: 700 });
      }

      toggle.setSilently(index === selectedTab);
    }
  }

  /**
   * Neither `draw` nor `refresh` touches the dots, so the owner of the page has to call this when
   * the counts change.
   */
  showRedDots(): void {
    this.form.daily_redPoint.active = hub.qslManager.taskredpoint_1 > 0;
    this.form.challenge_redPoint.active = hub.qslManager.taskredpoint_2 > 0;
  }

  private showRow(node: Node, task: GradedTask): void {
    showTask(node, task, {
      textOf: titledTaskText,
      claim: () => void hub.qslManager.getTaskReward(task.task_id, openGrade(task)),
      goTo: (link) => {
        hub.activityManager.clearTaskShowList();
        navTo(link);
        this.closeWindow();
      },
    });
  }

  private onToggle(group: number): void {
    if (group === hub.qslManager.currSubIndex) return;

    // Has to be set before `draw`, which reads the selected group from the manager.
    hub.qslManager.currSubIndex = group;
    this.draw();
    void this.refresh();

    const tab = group === DAILY_TASKS ? 'task_daily' : 'task_challenge';
    eventMananger.sendEvent(EventName.on_uibase_event, EventUIBase.on_ui_click, 'uiQslMain', tab);
  }

  private claimAll(): void {
    const { qslManager } = hub;
    qslManager.setAnimFinger('taskfinger');
    // The hint disappears on a tap even if there turns out to be nothing to claim.
    blinkHint(this.form.taskFinger, false);

    // Both groups are searched, not just the visible one, because the request claims for all
    // tasks. Without a claimable one, no request is sent.
    const allTasks = [...qslManager.currTaskList_1, ...qslManager.currTaskList_2];
    const hasReward = allTasks.some((task) => taskState(task) === ClaimState.CLAIMABLE);
    if (hasReward) void qslManager.getTaskReward(ALL_TASKS);
    else hub.UiToast.showToast('暂无奖励，请努力完成任务');
  }
}
