/*
 * Shows the achievements and lets the player claim their rewards. Opening, renewing, a retry and a
 * finished claim all lead to refreshAchieveData, which fetches the states, reduces them to one
 * task per requirement and draws the list. A successful claim is also announced by an event, so
 * that other code can react to it.
 */
import { D } from '../../../../core/config/D.ts';
import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { OneAtATime } from '../../../../core/tools/OneAtATime.ts';
import type { Node } from '../../../../engine/Node.ts';
import { taskService } from '../../../../hall/activities/tasks/TaskService.ts';
import { type ListedTask, listedTasks } from '../../../../hall/activities/tasks/taskOrder.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../../ui/forms/UiFrmBase.ts';
import { answerNote } from '../../../../ui/kit/elements/answerNote.ts';
import { closeBtn } from '../../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../../ui/kit/elements/dialog.ts';
import { list } from '../../../../ui/kit/elements/lists.ts';
import { showTenTask, tenTask } from './tenTask.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlAchieve: c10ttlAchieve;
  }
}

declare module '../../../../core/events/Events.ts' {
  interface Events {
    on_c10_achieve_change: [];
  }
}

const ACHIEVEMENT_TYPE = 9;

const layout = dialog(
  { size: [900, 600], title: '成就' },
  {
    'view@ListView': list({ at: [-6, -32], size: [820, 466], item: tenTask, gap: 8 }),
    'note@AnswerNote': answerNote('暂时没有成就'),
    'btnClose@': closeBtn(),
  },
);

/** Leaves out achievements that count the same thing as an earlier one. */
function firstOfKind(tasks: readonly ListedTask[]): ListedTask[] {
  // The set grows while filter runs from front to back, so the order of the tasks decides which
  // one stays. Requirements 5, 5, 7 keep the first and third task. Tasks without a requirement
  // share the key undefined, so only the first of them remains.
  const seenRequirements = new Set<number | undefined>();
  return tasks.filter(({ row: { requirement } }) => {
    const isFirst = !seenRequirements.has(requirement);
    seenRequirements.add(requirement);
    return isFirst;
  });
}

/** Long-term achievements of the make-ten game. */
@window('ui_c10pages://c10ttlAchieve', layout)
export class c10ttlAchieve extends formOf(layout) {
  private readonly claims = new OneAtATime();

  override init(node: Node): void {
    super.init(node);
    this.note.retried.on(() => void this.refreshAchieveData());
  }

  override reload(): void {
    this.note.showState('loading', this.view.count);
    void this.refreshAchieveData();
  }

  override renew(): void {
    void this.refreshAchieveData();
  }

  async refreshAchieveData(): Promise<void> {
    // Must precede the request, since the check after it tells whether the reply still belongs to
    // this opening.
    const isCurrent = this.trackOpening();
    const response = await taskService.getTaskStates({ task_type: ACHIEVEMENT_TYPE });
    if (!isCurrent()) return;
    if (!response) {
      this.note.showState('failed', this.view.count);
      return;
    }

    const achievements = listedTasks(response.task_list, D.taskList);
    // The count is taken before firstOfKind. That makes no difference to an empty list, as at
    // least one task remains of any list that has some.
    this.note.showState('loaded', achievements.length);
    this.view.show('achievements', firstOfKind(achievements), (node, task) =>
      showTenTask(node, task, { claim: () => void this.claim(task.id), goTo: () => this.hide() }),
    );
  }

  /** Loads the list again in any case, because the reward may have been given although the reply got lost. */
  private async claim(task_id: number): Promise<void> {
    // A click during a running claim is ignored entirely: it is not queued and loads nothing.
    if (this.claims.isBusy) return;
    const isClaimed = await this.claims.run(() => taskService.getTaskReward({ task_id }));
    // Sent before the list is loaded again, and even if the window has been closed while the claim
    // was running.
    if (isClaimed) eventMananger.sendEvent(EventName.on_c10_achieve_change);
    if (this.node.active) await this.refreshAchieveData();
  }
}
