import { globalData } from '../../../../core/state/GlobalData.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { AudioName } from '../../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../../ui/forms/UiFrmBase.ts';
import { group } from '../../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../../ui/kit/elements/dialog.ts';
import { emptyNote } from '../../../../ui/kit/elements/emptyNote.ts';
import { list } from '../../../../ui/kit/elements/lists.ts';
import { known, recordItem, showRecord } from './recordItem.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    UiGoldRecord: UiGoldRecord;
  }
}

const layout = dialog(
  { size: [860, 600], title: '战绩' },
  {
    'scrollView@ListView': list({ at: [0, 10], size: [780, 404], item: recordItem }),
    'obj_empty@': group({ hidden: true }, { cat: emptyNote('暂无战绩') }),
    'btn_fast@': btn('快速开始', { at: [0, -242], size: [240, 66] }),
    'btnClose@': closeBtn(),
  },
);

/** The last hands that somebody played in coin rooms. */
@window('hall_gold_records://UiGoldRecord', layout)
export class UiGoldRecord extends formOf(layout) {
  onHideCallBack: (() => void) | null = null;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    UIEventListener.Get(this.btn_fast).Click(() => {
      void hub.deskManager.checkAndEnterGameByRoomId(hub.deskManager.gethallFastGame());
      this.hide();
    }, AudioName.btnclose);
  }

  override reload(whose?: { target_user_id: number }): void {
    void this.showRecords(whose?.target_user_id ?? globalData.myUid);
  }

  private async showRecords(uid: number): Promise<void> {
    const still = this.opening();
    const reply = await hub.goldRecordService.getFightHistory({ target_user_id: uid });
    if (!still()) return;
    const records = known(reply?.game_record_list);
    this.obj_empty.active = !records.length;
    this.scrollView.setAdapterV2(records, (node, _index, record) => showRecord(node, record));
  }

  override onPlayHideEnd(): void {
    this.onHideCallBack?.();
    this.onHideCallBack = null;
  }
}
