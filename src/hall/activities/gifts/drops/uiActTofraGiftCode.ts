/*
 * Sends the code that the player types to the server, for the activity that the dialog was opened
 * with. `reload` stores the activity's parameters and empties the field; `sendCode` reads both
 * when the button is clicked or the entry is confirmed. Success is only announced as an event:
 * `uiActTofraGift` listens for it, hides this dialog and fetches the new offer.
 */
import { TaskType } from '../../../../core/constants/platformTasks.ts';
import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { showNoReply } from '../../../../core/tools/errorMessages.ts';
import { OneAtATime } from '../../../../core/tools/OneAtATime.ts';
import { successOrNull } from '../../../../core/tools/replies.ts';
import { withWaitingOverlay } from '../../../../core/tools/withWaitingOverlay.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { readJsonText } from '../../../../services/shared/jsonText.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../../ui/forms/UiFrmBase.ts';
import { text } from '../../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../../ui/kit/elements/dialog.ts';
import { input } from '../../../../ui/kit/elements/inputs.ts';
import type { ActivityParms } from '../../base/ActivityForm.ts';
import type { AnchorGift } from './uiActTofraGift.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActTofraGiftCode: uiActTofraGiftCode;
  }
}
/**
 * The event has no arguments, because its listener fetches the changed details itself.
 */
declare module '../../../../core/events/Events.ts' {
  interface Events {
    on_tofra_gift_code_success: [];
  }
}

const layout = dialog(
  { size: [560, 350], title: '主播口令', staysOpen: true },
  {
    hint: text('输入主播的口令，礼包价格更低', { at: [0, 50] }),
    'edit@EditBox': input({
      at: [0, -18],
      size: [420, 60],
      placeholder: '请输入口令',
      maxLength: 100,
      align: 'center',
    }),
    'btnSure@': btn('确定', { at: [0, -110], size: [220, 76] }),
    'btnClose@': closeBtn(),
  },
);

/** Lets the player enter a streamer's code. */
@window('hall_gifts_drops://uiActTofraGiftCode', layout)
export class uiActTofraGiftCode extends formOf(layout) {
  private parms: ActivityParms = { act_id: 0 };
  private readonly codes = new OneAtATime();

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btnSure).Click(() => void this.sendCode());
    // Confirming the entry triggers the button's click, so both ways run the same handler.
    this.edit.entered.on(() => UIEventListener.Get(this.btnSure).click());
  }

  /**
   * Clears the field so that a code typed for an earlier opening isn't sent for this activity.
   */
  override reload(parms: ActivityParms): void {
    this.parms = parms;
    this.edit.text = '';
  }

  private async sendCode(): Promise<void> {
    const { act_id, detail_data } = this.parms;
    // The details are JSON text. If they are missing or `is_code` isn't 1, the code is sent;
    // otherwise the player gets a message and no request is made.
    const hasEnteredCode = readJsonText<AnchorGift>(detail_data?.act_data)?.is_code === 1;
    if (hasEnteredCode) {
      hub.UiToast.showToast('折扣已达活动上限,立即抢购吧!');
      return;
    }

    // Ignores further taps until the server has replied.
    const code = this.edit.text;
    // This is a function and not a started request, so nothing is sent until `codes.run` calls it.
    const sendRequest = () => hub.activityService.reportTaskDone(act_id, TaskType.done_TofraGift, { code });
    const reply = await this.codes.run(() => withWaitingOverlay(sendRequest()));
    // An undefined result is reported as a missing reply. For other replies the event is sent only
    // if `successOrNull` returns something, so a rejected code leaves the dialog open and the
    // offer unchanged.
    if (reply === undefined) showNoReply();
    else if (successOrNull(reply)) eventMananger.sendEvent(EventName.on_tofra_gift_code_success);
  }
}
