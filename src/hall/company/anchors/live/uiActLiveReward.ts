import { listen_method } from '../../../../core/events/EventHelper.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { ClaimState } from '../../../../core/wire/ClaimState.ts';
import { env } from '../../../../engine/env.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { group, image, leftAligned, setText, text } from '../../../../ui/kit/elements/basic.ts';
import { list } from '../../../../ui/kit/elements/lists.ts';
import { card } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { PAGE_SIZE } from '../../../../ui/rules/activityPage.ts';
import { activityFormOf, type ClaimReply } from '../../../activities/base/ActivityForm.ts';
import { activityWindow, ruleBtn } from '../../../activities/base/activityWindow.ts';
import {
  type GradedTask,
  openGrade,
  sortTasks,
  taskState,
  toShownTask,
} from '../../../activities/taskPages/gradedTasks.ts';
import { showTask, taskRow } from '../../../activities/taskPages/taskRow.ts';
import { liveTimeWords } from './liveTasks.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActLiveReward: uiActLiveReward;
  }
}

const page = group(
  { size: PAGE_SIZE },
  {
    today: card(
      { at: [-8, 182], size: [828, 124] },
      {
        streamer: image('art://face-06', { at: [-346, 0], size: [92, 92] }),
        'des@Label': text('', { at: [-280, 28], ...leftAligned(620, 34), weight: 700 }),
        'day_time@Label': text('', { at: [-280, -22], ...leftAligned(300, 32), fontSize: 22, color: INK.second }),
        'day_ju@Label': text('', { at: [40, -22], ...leftAligned(260, 32), fontSize: 22, color: INK.second }),
        'btn_rule@': ruleBtn({ at: [374, 24] }),
      },
    ),
    'task_view@ListView': list({ at: [-8, -68], size: [828, 362], item: taskRow, empty: '暂时没有任务' }),
  },
);

export interface LiveData {
  des?: string;
  /** Number of hands played today while streaming, and seconds streamed today. */
  day_ju?: number;
  day_time?: number;
  task_list?: GradedTask[];
}

const hostedAt = 'ui_act://uiActLiveReward';

/** Rewards for streaming the game. */
@activityWindow('hall_anchors://uiActLiveReward', { title: '直播奖励', hostedAt }, page)
export class uiActLiveReward extends activityFormOf(page) {
  declare currDetailData: LiveData;
  /**
   * Buttons that start a stream. Their taps are handled during the mini-game platform's own touch event, because the
   * platform starts a stream only then.
   */
  private readonly startButtons = new Set<Node>();

  override onPlayHideEnd(): void {
    super.onPlayHideEnd();
    for (const button of this.startButtons) hub.wechatClickManager.removeEvent(button);
    this.startButtons.clear();
  }

  @listen_method(EventName.on_live_end)
  onLiveEnd(): void {
    if (this.isRunning) void this.refresh();
  }

  @listen_method(EventName.on_act_redpoint_refresh)
  onNews(actId: number): void {
    if (this.isRunning && actId === this.parms.act_id) void this.refresh();
  }

  protected override draw({ des = '', day_ju = 0, day_time = 0, task_list = [] }: LiveData): void {
    this.des.text = des;
    this.day_ju.text = `今日直播局数：${day_ju}`;
    this.day_time.text = liveTimeWords(day_time);
    this.task_view.show('tasks', sortTasks(task_list), (node, task) => this.showLiveTask(node, task));

    // Updates the red dot, because a stream that has just ended may have unlocked rewards. A task has several grades,
    // each with a reward of its own.
    const grades = task_list.flatMap(({ status }) => status);
    const claimableCount = grades.filter((grade) => grade === ClaimState.CLAIMABLE).length;
    this.setRedDotCount(claimableCount);
  }

  /** The reward itself arrives as a push message. */
  protected override onClaimed(_reply: ClaimReply): void {
    void this.refresh();
  }

  /** Shows a task as in other lists, except that its button starts a stream instead of opening a window. */
  private showLiveTask(node: Node, task: GradedTask): void {
    const claim = () => void this.claim({ task_id: task.task_id, grade: openGrade(task) });
    showTask(node, toShownTask(task), { claim, goTo: () => {} });

    // Only mini-game platforms can start a stream. Elsewhere, the row just says that the task isn't complete.
    const { btn_togame: startButton, btn_notget: incompleteLabel } = fieldsOf(node, taskRow);
    const isIncomplete = taskState(task) === ClaimState.NOT_YET;
    const canStartStream = isIncomplete && env.miniGame;
    startButton.active = canStartStream;
    incompleteLabel.active = isIncomplete && !canStartStream;
    if (canStartStream) this.connectStartButton(startButton);
  }

  private connectStartButton(button: Node): void {
    setText(button, '去直播');
    this.startButtons.add(button);
    hub.wechatClickManager.addEvent(button, startLive, this.task_view.node);
  }
}

function startLive(): void {
  if (hub.liveHelper.isLiveing) hub.UiToast.showToast('当前正在直播');
  else hub.liveHelper.startLive();
}
