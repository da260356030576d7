/*
 * Shows the bounty pass as two pages, levels and tasks, drawn from data that `hub.bountyManager`
 * loads and keeps. Opening the window loads the header and the chosen page, accepting data up to
 * `MAX_AGE` old; renewing it does the same with an age of 0. The chosen page and task group are
 * stored in the manager, so a renewal returns to them. Replies may arrive late, so each load calls
 * `trackOpening()` before it waits and checks the result before it draws. Events about purchases
 * and claims then redraw the levels or reload the tasks.
 */
import { D } from '../../../../core/config/D.ts';
import { listen_method } from '../../../../core/events/EventHelper.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { formatTime_obj } from '../../../../core/tools/times.ts';
import { withWaitingOverlay } from '../../../../core/tools/withWaitingOverlay.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import type { WindowName } from '../../../../ui/forms/Forms.ts';
import { showForm } from '../../../../ui/forms/showForm.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../../ui/forms/UiFrmBase.ts';
import { answerNote } from '../../../../ui/kit/elements/answerNote.ts';
import { group, iconOf, text } from '../../../../ui/kit/elements/basic.ts';
import { btn, closeBtn, roundBtn } from '../../../../ui/kit/elements/buttons.ts';
import { countDownTo } from '../../../../ui/kit/elements/countDownTo.ts';
import { dialog } from '../../../../ui/kit/elements/dialog.ts';
import { tabs } from '../../../../ui/kit/elements/inputs.ts';
import { list } from '../../../../ui/kit/elements/lists.ts';
import { dot } from '../../../../ui/kit/elements/marks.ts';
import { setNumber } from '../../../../ui/kit/elements/rewards.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../../../ui/kit/elements/surfaces.ts';
import { priceBtn, showPrice } from '../../../widgets/priceBtn.ts';
import { showHelp } from '../../../widgets/showHelp.ts';
import { fillTask, taskItem } from '../../tasks/taskItem.ts';
import { type ListedTask, listedTasks } from '../../tasks/taskOrder.ts';
import { levelBar, showLevel } from '../track/levelBar.ts';
import { claimableLevels, Track } from '../track/levels.ts';
import { passTrack } from '../track/PassTrack.ts';

const CARD_NAME = '赏金令';
const ACTION_BUTTON = { size: [220, 64] } as const;
const RULES_ID = 3012;
const DAY_SECONDS = 86_400;
/** How long loaded rewards and tasks are reused, in seconds. */
const MAX_AGE = 30;
/**
 * These values are also the positions of the buttons in `tabview`, because the chosen index goes
 * straight to `showPage`. Both orders must change together.
 */
const Tab = { LEVELS: 0, TASKS: 1 } as const;
/** Sent instead of a task's id to claim the rewards of all tasks. */
const ALL_TASKS = 0;

const layout = dialog(
  { size: [1152, 636], title: CARD_NAME },
  {
    'tabview@ToggleContainer': tabs(['等级奖励', '赏金任务'], { at: [-374, 210], tab: [160, 52] }),
    'reward_redPoint@': dot({ at: [-384, 232], hidden: true }),
    'task_redPoint@': dot({ at: [-214, 232], hidden: true }),
    level: levelBar({ at: [32, 210], scale: 0.93 }),
    time: darkPanel(
      { at: [342, 210], size: [288, 44], radius: 20 },
      { 'leftTime@Label': text('', { size: [256, 30], fit: 'shrink', fontSize: 20, color: '#ffffff' }) },
    ),
    'btn_rule@': roundBtn('art://glyph-help', { at: [522, 210], size: [48, 48] }),
    'levels@': group(
      {},
      {
        'track@PassTrack': passTrack({ at: [0, -16], size: [1092, 384], paid: CARD_NAME }),
        'actions@': autoLayout(
          { at: [546, -256], anchor: [1, 0.5], size: [10, 64], layout: { spacingX: 18 }, hidden: true },
          {
            'btn_buy_card@': priceBtn(ACTION_BUTTON),
            'btn_getAll@': btn('一键领取', ACTION_BUTTON),
          },
        ),
        'note@AnswerNote': answerNote('暂时没有奖励', { at: [0, -16] }),
      },
    ),
    'tasks@': group(
      {},
      {
        'toggleContainer@ToggleContainer': tabs(['每日', '每周', '成长'], { at: [-291, 146], tab: [140, 48] }),
        'daily_redPoint@': dot({ at: [-376, 166], hidden: true }),
        'week_redPoint@': dot({ at: [-226, 166], hidden: true }),
        'growth_redPoint@': dot({ at: [-76, 166], hidden: true }),
        'btn_getall@': btn('一键领取', { at: [424, 146], size: [170, 52], hidden: true }),
        'list@ListView': list({ at: [-6, -90], size: [1010, 396], item: taskItem }),
        'retErrNode@AnswerNote': answerNote('暂时没有任务', { at: [-6, -90] }),
      },
    ),
    'btn_close@': closeBtn(),
  },
);

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    UiBountyMain: UiBountyMain;
  }
}

interface OpenOptions {
  /**
   * A value of `Tab`, counted from 0.
   */
  tabIndex?: number;
  /**
   * The group of tasks, counted from 1. It is stored even if the window opens on the levels, and
   * applies once the player turns to the tasks.
   */
  subIndex?: number;
  /** The window that reopens when the bounty pass closes. */
  fromUiName?: WindowName;
}

/** The bounty pass: its levels, and the tasks that raise the player's level. */
@window('hall_passes://UiBountyMain', layout)
export class UiBountyMain extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    UIEventListener.Get(this.btn_rule).Click(() => showHelp(RULES_ID));
    UIEventListener.Get(this.btn_buy_card).Click(() => showForm('UiBountyBuy'));
    UIEventListener.Get(this.btn_getAll).Click(() => this.claimAllLevels());
    // This button belongs to the tasks page; `btn_getAll`, which differs only in one capital
    // letter, claims the levels.
    UIEventListener.Get(this.btn_getall).Click(() => void hub.bountyManager.getTaskReward(ALL_TASKS));
    // The player's tap has already moved the tab, so only the page has to follow, without
    // `openTab`.
    this.tabview.chosen.on((_, tab) => {
      this.showPage(tab);
    });

    // Toggles are counted from 0 and task groups from 1, so the third toggle, with index 2, opens
    // group 3.
    this.toggleContainer.chosen.on((_, index) => this.switchTaskGroup(index + 1));
    this.retErrNode.retried.on(() => void this.loadTasks(0));
    // The levels also depend on the player's level from the header, so a retry loads both again.
    this.note.retried.on(() => this.renew());
  }

  override reload({ tabIndex = Tab.LEVELS, subIndex = 1, fromUiName }: OpenOptions = {}): void {
    // This must be set before `openTab`, because `loadTasks` reads the group from the manager.
    hub.bountyManager.currSubIndex = subIndex;

    if (fromUiName) {
      hub.uiManager.HideFrm(fromUiName);
      this.setFrom(fromUiName);
    }

    this.toggleContainer.chooseSilently(subIndex - 1);
    void this.loadHeader(MAX_AGE);
    this.openTab(tabIndex);
  }

  override renew(): void {
    void this.loadHeader(0);
    this.showPage(hub.bountyManager.currTabIndex, 0);
  }

  /** Called when another player has signed in, who must not see the progress of the previous one. */
  @listen_method(EventName.on_account_change)
  on_account_change(): void {
    // `actions.active` also records whether levels have been drawn. Clearing it makes the next
    // `loadLevels` scroll to the player's level again, even with a `maxAge` of 0.
    this.actions.active = this.track.node.active = false;
  }

  // ---- the header

  @listen_method(EventName.on_bounty_refreshexp)
  on_bounty_refreshexp(): void {
    if (this.node.active) void this.loadHeader(0);
  }

  /**
   * Loads the player's level and the end of the season. The reply itself only tells whether that
   * worked; the values are read from the manager afterwards. After a failure the header stays as
   * it was.
   */
  private async loadHeader(maxAge: number): Promise<void> {
    const isCurrent = this.trackOpening();
    const reply = await hub.bountyManager.getCommonStates(maxAge);
    if (!reply || !isCurrent()) return;

    const { user, currEndTime, isAtTopLevel } = hub.bountyManager;
    showLevel(this, { level: user.user_lv, exp: user.current_exp, need: user.next_exp, isTop: isAtTopLevel });

    // The season is only reported as ended one second later, so that its last second is shown as 0.
    countDownTo(this, this.leftTime, currEndTime + 1, { write: (seconds) => timeLeftText(seconds - 1) });
    // The track shows the player's level too. The header and the rewards load side by side and
    // either can finish first, so this call draws nothing while the states of the rewards are
    // still absent.
    this.drawLevels();
  }

  // ---- pages

  @listen_method(EventName.on_bounty_showrewardtab)
  on_bounty_showrewardtab(): void {
    if (this.node.active) this.openTab(Tab.LEVELS);
  }

  /**
   * Opens a page from code, where the tab button has to be moved as well.
   */
  private openTab(tab: number): void {
    this.tabview.chooseSilently(tab);
    this.showPage(tab);
  }

  /**
   * Remembers the page for `renew`, makes it the visible one of the two and loads its content.
   */
  private showPage(tab: number, maxAge = MAX_AGE): void {
    hub.bountyManager.currTabIndex = tab;
    this.levels.active = tab === Tab.LEVELS;
    this.tasks.active = tab === Tab.TASKS;
    if (tab === Tab.LEVELS) void this.loadLevels(maxAge);
    else void this.loadTasks(maxAge);
  }

  /**
   * Loads what the track needs, draws it and scrolls to the player's level, unless this is a
   * renewal of levels already on display.
   */
  private async loadLevels(maxAge: number): Promise<void> {
    const { bountyManager } = hub;
    const isCurrent = this.trackOpening();
    // After a reconnect, the player keeps seeing the levels to which they have scrolled.
    const isRenewed = maxAge === 0 && this.actions.active;

    // The window scrolls to the player's level, so it needs that level in addition to the states of the rewards.
    const requests = Promise.all([bountyManager.getRewardStates(maxAge), bountyManager.getCommonStates(MAX_AGE)]);
    const replies = await withWaitingOverlay(requests, undefined, isCurrent);
    if (!isCurrent()) return;

    // One failed request is enough to count as a failure, since the track needs both replies.
    const isLoaded = !replies.includes(null);
    if (isLoaded) {
      this.drawLevels();
      if (!isRenewed) this.track.goToFocus();
    }

    // The second argument tells the note whether levels are on display, from this load or an
    // earlier one.
    this.note.showState(isLoaded ? 'loaded' : 'failed', this.actions.active);
  }

  @listen_method([EventName.on_bounty_buy, EventName.on_bounty_rewardstatechanged])
  drawLevels(): void {
    const { bountyManager } = hub;
    // Events can arrive while the window is closed or before any states are loaded; then there is
    // nothing to draw.
    if (!this.node.active || !bountyManager.currRewardState.length) return;

    const { user, levels, hasCard, currGoodsInfo: goods } = bountyManager;
    this.actions.active = this.track.node.active = true;
    // The card is offered only to players who don't have it, and only if its goods are known.
    this.btn_buy_card.active = !hasCard && !!goods;
    if (goods) showPrice(this.btn_buy_card, goods, { after: '解锁' });

    const { user_lv, current_exp, next_exp } = user;
    // With 30 of 120 experience the progress is 0.25, and with 150 of 120 it is capped at 1. A
    // `next_exp` of 0 gives 0 instead of a division by zero.
    this.track.show({
      levels,
      playerLevel: user_lv,
      progressToNextLevel: next_exp ? Math.min(1, current_exp / next_exp) : 0,
      isPaid: hasCard,
      hints: { buy: `解锁${CARD_NAME}后可领取奖励`, play: '完成任务提升等级可继续领奖' },
      claim: ({ id }, rewardTrack) => void bountyManager.getSeasonReward(rewardTrack, [id]),
    });
  }

  /**
   * Claims the free and paid rewards of all claimable levels in one request, whereas a tap on the
   * track claims one level on one track. An empty list is answered with a toast and sends nothing.
   */
  private claimAllLevels(): void {
    const ids = claimableLevels(hub.bountyManager.levels).map(({ id }) => id);
    if (ids.length) void hub.bountyManager.getSeasonReward(Track.BOTH, ids);
    else hub.UiToast.showToast('暂无可领取的奖励');
  }

  @listen_method(EventName.on_bounty_taskstatechanged)
  on_bounty_taskstatechanged(): void {
    if (this.tasks.activeInTree) void this.loadTasks(0);
  }

  /** Switches to another group of tasks, counted from 1. */
  private switchTaskGroup(group: number): void {
    // The group changes before the load starts, which also makes a load still waiting for the
    // previous group discard its reply.
    hub.bountyManager.currSubIndex = group;
    void this.loadTasks(MAX_AGE);
  }

  /**
   * Loads and lists the tasks of the current group. If the player turns from group 1 to group 2
   * during the request, the reply for group 1 finds 2 in the manager and is dropped, so it can't
   * replace the newer list.
   */
  private async loadTasks(maxAge: number): Promise<void> {
    const isCurrent = this.trackOpening();
    const requestedGroup = hub.bountyManager.currSubIndex;
    this.list.expectContent(requestedGroup);
    this.retErrNode.showState('loading', this.list.count);

    const reply = await hub.bountyManager.getTaskStates(maxAge);
    const isOtherGroupShown = requestedGroup !== hub.bountyManager.currSubIndex;
    if (!isCurrent() || isOtherGroupShown) return;

    if (reply) {
      // The button is hidden in the layout and appears with the first list that loads.
      this.btn_getall.active = true;
      const tasks = listedTasks(reply.task_list, D.taskList);
      this.list.show(requestedGroup, tasks, (node, task) => this.showTaskRow(node, task));
    }

    // After a failure the list isn't touched, and its count tells the note whether rows are still
    // there.
    this.retErrNode.showState(reply ? 'loaded' : 'failed', this.list.count);
  }

  private showTaskRow(node: Node, task: ListedTask): void {
    fillTask(node, task, {
      reward: (cell) => showExperience(cell, task.row.taskValue ?? 0),
      claim: () => void hub.bountyManager.getTaskReward(task.id),
      goTo: () => {
        // Some tasks, such as sharing, are done before the stored list expires.
        hub.bountyManager.clearTaskCache();
        // The window from which the pass was opened would otherwise reopen on closing, so it has
        // to be forgotten before `hide()`.
        this.setFrom(null);
        this.hide();
      },
    });
  }
}

function showExperience(cell: Node, amount: number): void {
  setNumber(cell, amount);
  void hub.util_ui.setStatic(iconOf(cell), { url: 'art://item-experience' });
}

/** Returns the text for the time left; a negative number of seconds means that the season has ended. */
function timeLeftText(seconds: number): string {
  // The caller subtracts the extra second of the countdown, so 0 still shows a time and -1 is the
  // first value after the end.
  if (seconds < 0) return '活动已结束';
  const { dd, hh, mm, ss } = formatTime_obj(seconds);
  // From 86,400 seconds on, only the days are shown: 90,000 seconds appear as one day, without the
  // remaining hour. Below that, hours, minutes and seconds are shown.
  const timeLeft = seconds >= DAY_SECONDS ? `${dd}天` : `${hh}小时${mm}分${ss}秒`;
  return `距离活动结束: ${timeLeft}`;
}
