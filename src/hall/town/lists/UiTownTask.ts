/*
 * Shows the daily tasks as rows that have either a button or a mark for being done. The rows are
 * built once in `init` from the fixed task table, and `reload` then only switches their state
 * according to the time stamps passed on opening. Renewal fetches fresh stamps and feeds them
 * through the same `reload`. Both loops go through the table in the same order, which is what
 * links a row to its task.
 */
import { isToday } from '../../../core/tools/today.ts';
import type { TaskStamps } from '../../../core/wire/hall/town.ts';
import { pictureAt } from '../../../engine/assets/pictures.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { image, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { badge } from '../../../ui/kit/elements/marks.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { TaskRequest } from '../rules/tasks.ts';
import { TOWN_TASKS, type TownTask } from './townTasks.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiTownTask: UiTownTask;
  }
}

const taskRow = rowCard(
  { size: [720, 76] },
  {
    'icon@Sprite': image(null, { at: [-312, 0], size: [56, 56] }),
    'words@Label': text('', { at: [-268, 0], anchor: [0, 0.5], weight: 700 }),
    'goBtn@': btn('前往', { at: [276, 0], size: [136, 54], color: 'jade' }),
    'done@': badge('已完成', 'bronze', { at: [276, 0] }),
  },
);

const layout = dialog(
  { size: [800, 612], title: '小镇任务' },
  {
    'rows@': autoLayout({ at: [0, -10], layout: { kind: 'column', spacingY: 12 } }, {}),
    hint: text('全部完成后，点【任务】领取奖励', { at: [0, -256], fontSize: 22, color: INK.second }),
    'closeBtn@': closeBtn(),
  },
);

/** Lists the town's daily tasks, with a button that leads to each. */
@window('ui_town_lists://UiTownTask', layout)
export class UiTownTask extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    // The children of `rows` end up in the order of `TOWN_TASKS`. `reload` finds them by index, so
    // no other child may be put among them.
    repeat(this.rows, taskRow, TOWN_TASKS, (node, task) => {
      const { icon, words, goBtn } = fieldsOf(node, taskRow);
      icon.picture = pictureAt(task.icon);
      words.text = task.words;
      UIEventListener.Get(goBtn).Click(() => this.gotoBtn(task));
    });
  }

  override reload(stamps: TaskStamps): void {
    for (const [index, task] of TOWN_TASKS.entries()) {
      // Stamps are in seconds, while `isToday` is given milliseconds. A stamp of 0 becomes the
      // start of 1970, so a task that was never done counts as open.
      const lastDone = 1000 * stamps[task.stamp];
      const isDone = isToday(lastDone);

      const { goBtn, done } = fieldsOf(this.rows.children[index]!, taskRow);
      done.active = isDone;
      goBtn.active = !isDone;
    }
  }

  /** Fetches the tasks again, because all of them are open again on a new day. */
  override async renew(): Promise<void> {
    // Taken before the request, so that stamps arriving for an earlier opening don't overwrite the
    // rows.
    const isCurrent = this.trackOpening();
    const tasks = await hub.townBaseManager.checkTownTask(TaskRequest.FETCH);
    if (typeof tasks === 'object' && isCurrent()) this.reload(tasks);
  }

  private gotoBtn(task: TownTask): void {
    // Hides the list first, because the task may open the guide or a question, which should not
    // compete with this dialog.
    this.hide();
    task.go();
  }
}
