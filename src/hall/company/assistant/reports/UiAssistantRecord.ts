/*
 * Fetches the played hands and the list of assistants side by side when the window opens, then
 * fills one list with headings and hands. `reload` sets up the list and the loading note at once;
 * `loadRecords` replaces both when the replies are in. The requested id only decides whose group
 * comes first: both requests are sent with 0, and hands of other assistants in the reply are
 * listed too.
 */
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../../ui/forms/UiFrmBase.ts';
import { answerNote } from '../../../../ui/kit/elements/answerNote.ts';
import { closeBtn } from '../../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../../ui/kit/elements/dialog.ts';
import { list } from '../../../../ui/kit/elements/lists.ts';
import { assistantService } from '../service/assistantService.ts';
import { entryCell, showEntry } from './entryCell.ts';
import { sortGames, withHeadings } from './games.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    UiAssistantRecord: UiAssistantRecord;
  }
}

const layout = dialog(
  { size: [920, 620], title: '派遣战绩' },
  {
    'scrollView@ListView': list({ at: [-8, -31], size: [832, 490], item: entryCell, gap: 8 }),
    'obj_empty@AnswerNote': answerNote('暂无战绩', { at: [0, -20] }),
    'btnClose@': closeBtn(),
  },
);

/** Lists the hands that the player's assistants have played while they were sent out. */
@window('hall_assistant_reports://UiAssistantRecord', layout)
export class UiAssistantRecord extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
  }

  override reload({ assistant_id }: { assistant_id: number }): void {
    this.scrollView.expectContent(assistant_id);
    this.obj_empty.showState('loading', this.scrollView.count);
    void this.loadRecords(assistant_id);
  }

  private async loadRecords(firstAssistant: number): Promise<void> {
    // Taken before the first `await`, so that a late reply for an earlier opening can't overwrite
    // the list or hide the window.
    const isCurrent = this.trackOpening();
    const [records, assistants] = await Promise.all([
      assistantService.getBattleRecord({ assistant_id: 0 }),
      assistantService.getAssistantInfo({ a_type: 0 }),
    ]);
    if (!isCurrent()) return;

    // Only a missing reply closes the window. A reply without hands goes on, and ends with the
    // note for an empty list.
    if (!records) {
      hub.UiToast.showToast('获取战绩失败');
      this.hide();
      return;
    }

    // Without the list of assistants, the hands are still shown, but no stars.
    const starsByKind: Record<number, number> = {};
    for (const { assistant_id: kind, star_lv } of assistants?.assistant_arr ?? []) starsByKind[kind] = star_lv;

    const entries = withHeadings(sortGames(records.assistant_record, firstAssistant));
    this.scrollView.show(firstAssistant, entries, (node, entry) => showEntry(node, entry, starsByKind));
    // The count includes headings, but a heading exists only together with a hand, so it is 0
    // exactly when there are no hands.
    this.obj_empty.showState('loaded', entries.length);
  }
}
