/*
 * Shows one page for either the daily or the weekly tasks, with a chest on top that opens for
 * collected points. reload stores the type, and refreshTaskData uses it for the request, the list
 * and the red dot. Rewards of tasks and of the chest go through the same claim method, which sends
 * an event on success and then loads everything again, so the page shows the states from the
 * server and doesn't work them out itself.
 */
import { D } from '../../../../core/config/D.ts';
import { listen_method } from '../../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { OneAtATime } from '../../../../core/tools/OneAtATime.ts';
import { successOrShowFailure } from '../../../../core/tools/replies.ts';
import { withWaitingOverlay } from '../../../../core/tools/withWaitingOverlay.ts';
import { ClaimState } from '../../../../core/wire/ClaimState.ts';
import type { Chest } from '../../../../core/wire/hall/makeTenPages.ts';
import { Hall } from '../../../../core/wire/hallMessages.ts';
import { pictureAt } from '../../../../engine/assets/pictures.ts';
import type { Node } from '../../../../engine/Node.ts';
import { taskService } from '../../../../hall/activities/tasks/TaskService.ts';
import { type ListedTask, listedTasks } from '../../../../hall/activities/tasks/taskOrder.ts';
import { hub } from '../../../../hub.ts';
import { request } from '../../../../net/request.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { formOf } from '../../../../ui/forms/UiFrmBase.ts';
import { answerNote } from '../../../../ui/kit/elements/answerNote.ts';
import { group, image, text } from '../../../../ui/kit/elements/basic.ts';
import { btn } from '../../../../ui/kit/elements/buttons.ts';
import { progress } from '../../../../ui/kit/elements/inputs.ts';
import { list } from '../../../../ui/kit/elements/lists.ts';
import { badge } from '../../../../ui/kit/elements/marks.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { tray } from '../../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { PAGE_SIZE } from '../../../../ui/rules/activityPage.ts';
import { showGifts } from '../../../shared/showGifts.ts';
import { propsOfRow, showTenTask, tenTask } from './tenTask.ts';

declare module '../../../../core/events/Events.ts' {
  interface Events {
    on_c10_task_change: [];
    on_hide_c10ttl_task_center: [];
  }
}

/** Types of tasks. */
export const DAILY = 8;
export const WEEKLY = 10;
/**
 * For the daily and the weekly tasks: the number of their red dot, and the text that tells when their points are reset.
 */
const PERIODS = {
  [DAILY]: { dot: 30, note: '每日24：00活跃值重置' },
  [WEEKLY]: { dot: 32, note: '每周日24：00活跃值重置' },
};

/**
 * The claim button, the text for an unreached chest and the badge for a claimed one share this
 * place. showChest makes at most one of them visible.
 */
const sideStyle = { at: [352, -4], size: [120, 54] } as const;

export const taskPage = group(
  { size: PAGE_SIZE },
  {
    chest: tray(
      { at: [0, 196], size: [848, 104] },
      {
        'note@Label': text('', { at: [-404, -30], anchor: [0, 0.5], fontSize: 20, color: INK.second }),
        'points@Label': text('', { at: [-404, 26], anchor: [0, 0.5], font: 'text', fontSize: 24, weight: 900 }),
        'bar@ProgressBar': progress({ at: [-248, 0], size: [312, 20], light: true }),
        'box@Sprite': image(null, { at: [-36, 0], size: [88, 88] }),
        'gifts@': autoLayout({ at: [128, 0], layout: { spacingX: 10 } }, {}),
        'btn_get@': btn('领取', sideStyle),
        'btn_notget@': text('未达成', { ...sideStyle, fontSize: 24, weight: 700, color: INK.faded }),
        'btn_alreadyget@': badge('已领取', 'bronze', { at: sideStyle.at }),
      },
    ),
    'view@ListView': list({ at: [-6, -54], size: [820, 386], item: tenTask, gap: 8 }),
    'none@AnswerNote': answerNote('暂时没有任务', { at: [-6, -54] }),
  },
);

/** The daily or weekly tasks of the make-ten game, and the chest for their points. */
export class c10ttlEveryDayTask extends formOf(taskPage) {
  /**
   * Remembered from reload, because a retry, a share or a claim refreshes the page later without
   * passing a type.
   */
  private type: keyof typeof PERIODS = DAILY;
  /**
   * Shared by the task rewards and the chest, so the chest can't be opened while a task's reward
   * is still being claimed, and the other way round.
   */
  private readonly claims = new OneAtATime();

  override init(node: Node): void {
    super.init(node);
    this.none.retried.on(() => void this.refreshTaskData());
    UIEventListener.withSharedCooldown(this.btn_alreadyget).Click(() => hub.UiToast.showToast('该奖励已经领取'));
  }

  override reload(type: keyof typeof PERIODS): void {
    // The type has to be set first, since refreshTaskData reads it for its request. The chest is
    // then emptied, so that the points of the other type don't stay visible until the reply
    // arrives.
    this.type = type;
    this.note.text = PERIODS[type].note;
    this.showChest(0, []);
    this.view.expectContent(type);
    this.none.showState('loading', this.view.count);
    void this.refreshTaskData();
  }

  @listen_method(EventName.on_share_success)
  on_share_success(): void {
    if (this.node.activeInTree) void this.refreshTaskData();
  }

  async refreshTaskData(): Promise<void> {
    const isCurrent = this.trackOpening();
    const response = await taskService.getTaskStates({ task_type: this.type });
    if (!isCurrent()) return;
    if (!response) {
      // The chest isn't touched here: it stays empty after reload, or keeps what the last
      // successful load has drawn.
      this.none.showState('failed', this.view.count);
      return;
    }

    const tasks = listedTasks(response.task_list, D.taskList);
    // A reply without chests is treated as an empty list, which gives a bar at 0 and no chest
    // buttons.
    const chests = response.active_point_list ?? [];
    this.none.showState('loaded', tasks.length);
    this.draw(tasks, response.active_point, chests);

    // Remove the red dot once there is nothing left to claim.
    const isChestReady = chests[0]?.status === ClaimState.CLAIMABLE;
    const isTaskReady = tasks.some(({ status }) => status === ClaimState.CLAIMABLE);
    // The dot is only ever cleared here, never set, and only the one of the current type. A
    // claimable task or chest leaves it as it is.
    if (!isChestReady && !isTaskReady) hub.redPointHelper.setModuleValChange(PERIODS[this.type].dot, 0);
  }

  private draw(tasks: ListedTask[], points = 0, chests: readonly Chest[] = []): void {
    this.view.show(this.type, tasks, (node, task) =>
      showTenTask(node, task, {
        // The reply is turned into a boolean, because claim only needs to know whether to send its
        // event. The task list itself comes from the next load.
        claim: () => void this.claim(async () => !!(await taskService.getTaskReward({ task_id: task.id }))),
        goTo: () => eventMananger.sendEvent(EventName.on_hide_c10ttl_task_center),
      }),
    );
    this.showChest(points, chests);
  }

  /**
   * Also called by reload with no points and no chests, so each step has to cope with a missing
   * first chest.
   */
  private showChest(points: number, chests: readonly Chest[]): void {
    // The progress bar covers all chests.
    const maxPoints = chests.reduce((sum, { id }) => sum + (D.activePoint[id]?.activeRank ?? 0), 0);
    // The text isn't capped, unlike the bar. With chests of 50 and 100 points, 200 points read
    // 200/150.
    this.points.text = `活跃值 ${points}/${maxPoints}`;
    // With the same 150 in total, 60 points fill 0.4 of the bar and 200 points fill it completely.
    // Without chests the total is 0, and the test avoids dividing by it.
    this.bar.progress = maxPoints ? Math.min(1, points / maxPoints) : 0;

    // The first one is the next to open, or the last one if all have been opened.
    const [nextChest] = chests;
    // Undefined without a chest. It then equals none of the three states, which hides the button,
    // the text and the badge.
    const status = nextChest?.status;
    this.box.picture = pictureAt(status ? 'art://item-box-open' : 'art://item-box-closed');
    this.btn_get.active = status === ClaimState.CLAIMABLE;
    this.btn_notget.active = status === ClaimState.NOT_YET;
    this.btn_alreadyget.active = status === ClaimState.CLAIMED;

    // A chest that has no row in the local table shows no gifts and adds 0 to the total, but its
    // state is still shown.
    const chestRow = nextChest && D.activePoint[nextChest.id];
    showGifts(this.gifts, chestRow ? propsOfRow(chestRow) : [], 78);
    // The handler holds on to the id of this chest, so it is set on each draw. Without a chest
    // there is nothing to set, and the button is hidden.
    if (nextChest) UIEventListener.Get(this.btn_get).Click(() => void this.claim(() => this.openChest(nextChest.id)));
  }

  private async openChest(active_id: number): Promise<boolean> {
    const response = successOrShowFailure(await withWaitingOverlay(request(Hall.openTaskChest, { active_id })));
    if (response) hub.UiPropRewards.showProp({ props: response.rewards });
    // A failed request gives false, so claim sends no event, yet it still loads the page again.
    return !!response;
  }

  /**
   * Runs a claim, unless another one is still running. Then loads the tasks again in any case, because the reward may
   * have been given although the reply got lost.
   */
  private async claim(claimReward: () => Promise<boolean>): Promise<void> {
    if (this.claims.isBusy) return;
    // The event depends on success, but the refresh below doesn't. The page may have been hidden
    // during the claim, in which case the event is still sent and only the refresh is skipped.
    if (await this.claims.run(claimReward)) eventMananger.sendEvent(EventName.on_c10_task_change);
    if (this.node.activeInTree) await this.refreshTaskData();
  }
}
