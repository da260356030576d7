/*
 * Lists the recent coin-room hands of one player, by default the client's own user. Opening the
 * form stores the user id, prepares the list and the note, and starts the request; renewing or
 * retrying repeats the request for the same id. Hands from unknown rooms are dropped before the
 * rows are filled. The quick start button starts a game and then hides the form.
 */
import { globalData } from '../../../../core/state/GlobalData.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { AudioName } from '../../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../../ui/forms/UiFrmBase.ts';
import { answerNote } from '../../../../ui/kit/elements/answerNote.ts';
import { btn, closeBtn } from '../../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../../ui/kit/elements/dialog.ts';
import { list } from '../../../../ui/kit/elements/lists.ts';
import { startQuickGame } from '../../../widgets/startQuickGame.ts';
import { filterKnownRooms, recordItem, showRecord } from './recordItem.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    UiGoldRecord: UiGoldRecord;
  }
}

const layout = dialog(
  { size: [860, 600], title: '战绩' },
  {
    'scrollView@ListView': list({ at: [0, 10], size: [780, 404], item: recordItem }),
    'note@AnswerNote': answerNote('暂无战绩'),
    'btn_fast@': btn('快速开始', { at: [0, -242], size: [240, 66] }),
    'btnClose@': closeBtn(),
  },
);

/** A player's most recent hands in coin rooms. */
@window('hall_gold_records://UiGoldRecord', layout)
export class UiGoldRecord extends formOf(layout) {
  /**
   * Optional action for the next time the form has finished hiding. It is used for one closing
   * only.
   */
  onHideCallBack: (() => void) | null = null;
  private uid = 0;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    this.note.retried.on(() => void this.showRecords());
    UIEventListener.Get(this.btn_fast).Click(() => {
      startQuickGame();
      this.hide();
    }, AudioName.btnclose);
  }

  override reload(target?: { target_user_id: number }): void {
    this.uid = target?.target_user_id ?? globalData.myUid;
    // Hidden at a table, because a quick start would take the player away from it.
    this.btn_fast.active = hub.scenceManager.isInHall();
    // The user id identifies the list's content, here and in `showRecords`. The list is told about
    // it before its count is passed to the note.
    this.scrollView.expectContent(this.uid);
    this.note.showState('loading', this.scrollView.count);
    void this.showRecords();
  }

  override renew(): void {
    void this.showRecords();
  }

  private async showRecords(): Promise<void> {
    // Taken before the request, so that the check after it can tell whether the answer still
    // belongs to this opening. An outdated answer must not replace the hands of another player.
    const isCurrent = this.trackOpening();
    const response = await hub.goldRecordService.getFightHistory({ target_user_id: this.uid });
    if (!isCurrent()) return;
    if (!response) return this.note.showState('failed', this.scrollView.count);

    // The note gets the count after filtering. If all 5 hands come from unknown rooms, it gets 0,
    // just as for an empty history.
    const records = filterKnownRooms(response.game_record_list);
    this.note.showState('loaded', records.length);
    this.scrollView.show(this.uid, records, showRecord);
  }

  /**
   * The field is cleared after the callback has run, so a callback must not set its own successor
   * from inside.
   */
  override onPlayHideEnd(): void {
    this.onHideCallBack?.();
    this.onHideCallBack = null;
  }
}
