/*
 * Shows a streamer's levels in a dialog and passes each change on to the endgame manager. Rows
 * come from load, which asks the manager for the records and gives each row callbacks bound to its
 * record and number. The list is read again only after the manager has reported success: create
 * and clear call load themselves, while remove sends ENDGAME_DELETE, to which load listens.
 * Numbers are positions, so deleting one level renumbers those after it, and the entire list has
 * to be shown again.
 */
import { listen_method } from '../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { askToConfirm } from '../../../net/questions.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { answerNote } from '../../../ui/kit/elements/answerNote.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { endgameSettingItem, showSetting } from './endgameSettingItem.ts';
import type { endgameData } from './levels/endgameData.ts';
import { scrollToSelected } from './scrollToSelected.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    endgameSettingPannel: endgameSettingPannel;
  }
}

declare module '../../../core/events/Events.ts' {
  interface Events {
    ENDGAME_ADD: [];
    ENDGAME_DELETE: [];
  }
}

/** After a level has been created, the list scrolls to it if there are at least this many levels. */
const MIN_TO_SCROLL = 3;

const layout = dialog(
  { size: [1152, 636], title: '关卡设置' },
  {
    'ScrollView@ListView': list({ at: [-8, 16], size: [1072, 416], item: endgameSettingItem, gap: 8 }),
    'note@AnswerNote': answerNote('还没有关卡，点下面的按钮创建第一关', { at: [-8, 16] }),
    'btnCreateLevel@': btn('创建关卡', { at: [0, -246], size: [260, 72] }),
    'backBtn@': closeBtn(),
  },
);

/** Lets a streamer create, edit, clear and delete levels. */
@window('hall_endgame://endgameSettingPannel', layout)
export class endgameSettingPannel extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.note.retried.on(() => void this.load());
    UIEventListener.withSharedCooldown(this.btnCreateLevel).Click(() => void this.create());
  }

  override reload(): void {
    void this.load().then(() => scrollToSelected(this.ScrollView));
  }

  /** Updates the rows of the levels without scrolling. */
  @listen_method(['ENDGAME_DELETE', 'SAVE_EGMJDIY'])
  async load(): Promise<void> {
    // Events can call this method too, so an inactive window returns before it requests anything
    // or changes its note.
    if (!this.node.active) return;
    this.note.showState('loading', this.ScrollView.count);

    const isCurrent = this.trackOpening('levels');
    // The index list isn't fetched here, so the manager must already have it. For an empty list
    // the result is an empty array, which is truthy and therefore counts as loaded below.
    const records = await hub.endgameManager.getIdArrData(hub.endgameManager.canjuIdxArr ?? []);
    if (!isCurrent()) return;

    if (records) {
      this.ScrollView.show('levels', records, (cell, record, position) => this.showLevel(cell, record, position + 1));
    }

    // After a failure the earlier rows stay in the list, and the note gets their count along with
    // the state.
    this.note.showState(records ? 'loaded' : 'failed', this.ScrollView.count);
  }

  private showLevel(cell: Node, record: endgameData, number: number): void {
    showSetting(cell, record, number, {
      edit: () => showForm('endgameMJDIYPannel', record.idx, number),
      clear: () => void this.clear(record, number),
      remove: () => void this.remove(record, number),
    });
  }

  private async create(): Promise<void> {
    const isCurrent = this.trackOpening();
    const newLevel = await withWaitingOverlay(hub.endgameManager.newSaveData());
    if (!newLevel) {
      hub.UiToast.showToast('创建失败，请稍后重试');
      return;
    }

    // Sent before the check below, because the level exists on the service even if this window is
    // no longer current. Only loading and scrolling depend on the window.
    eventMananger.sendEvent('ENDGAME_ADD');
    if (!isCurrent()) return;

    await this.load();
    // The new level has the highest index and is therefore the last row. With two levels before,
    // the count is now 3 and the list scrolls.
    if (this.ScrollView.count >= MIN_TO_SCROLL) this.ScrollView.scrollView!.scrollToBottom(0.3);
  }

  private async clear(record: endgameData, number: number): Promise<void> {
    const hasTiles = record.myPoker.length > 0;
    if (hasTiles) {
      const isConfirmed = await confirmAction(`确定清空第${number}关的手牌吗？`, '清空');
      if (!isConfirmed) return;
    }

    const isDone = await withWaitingOverlay(hub.endgameManager.clearData(record.idx));
    hub.UiToast.showToast(isDone ? `关卡${number}清空成功！` : '清空失败，请稍后重试');
    // clearData saves an empty level under the same index, so the level keeps its number and only
    // its row changes.
    if (isDone) await this.load();
  }

  private async remove(record: endgameData, number: number): Promise<void> {
    const hasTiles = record.myPoker.length > 0;
    if (hasTiles) {
      const isConfirmed = await confirmAction(`确定删除第${number}关吗？`, '删除');
      if (!isConfirmed) return;
    }

    const isDone = await withWaitingOverlay(hub.endgameManager.delIdxData(record.idx));
    hub.UiToast.showToast(isDone ? `关卡${number}删除成功！` : '删除失败，请稍后重试');
    // By now the manager has dropped the index from its list, so the load started by this event
    // shows the remaining levels.
    if (isDone) eventMananger.sendEvent('ENDGAME_DELETE');
  }
}

/** Asks for confirmation, so that a single tap can't delete a hand. */
function confirmAction(message: string, ok: string): Promise<boolean> {
  return askToConfirm({ message, ok, cancel: '取消' });
}
