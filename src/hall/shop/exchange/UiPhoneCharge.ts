/*
 * Takes a phone number and uses up every valid voucher of one kind for it. The kind is remembered
 * when the window opens, but the number of vouchers is read from the bag each time it is needed,
 * so the text and the charge follow the bag. The window closes either after a successful charge or
 * when a bag change leaves no vouchers, whichever comes first.
 */
import { D } from '../../../core/config/D.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { OneAtATime } from '../../../core/tools/OneAtATime.ts';
import { successOrNull } from '../../../core/tools/replies.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { showFailedUse } from '../../../services/player/showFailedUse.ts';
import { showItemIcon } from '../../../services/player/showItemIcon.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { image, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../../ui/kit/elements/closeOnTap.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { input } from '../../../ui/kit/elements/inputs.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { phoneProblem } from './phoneProblem.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiPhoneCharge: UiPhoneCharge;
  }
}

const layout = dialog(
  { size: [680, 440], title: '话费充值', staysOpen: true },
  {
    'icon@Sprite': image(null, { at: [-236, 62], size: [112, 112] }),
    'phoneNum@EditBox': input({
      at: [66, 78],
      size: [430, 60],
      placeholder: '请输入要充值的手机号',
      kind: 'number',
      maxLength: 11,
    }),
    'info@Label': text('', { at: [66, 22], size: [430, 32], fit: 'shrink', fontSize: 20, color: INK.warning }),
    note: text('将一次用完全部同类话费券，请核对手机号', { at: [0, -50], fontSize: 20, color: INK.second }),
    'cancelBtn@': closeOnTap(btn('取消', { at: [-140, -142], size: [220, 70], color: 'jade' })),
    'confirmBtn@': btn('确定', { at: [140, -142], size: [220, 70] }),
    'btnClose@': closeBtn(),
  },
);

/** Redeems all of the player's top-up vouchers of one kind for phone credit. */
@window('hall_exchange://UiPhoneCharge', layout)
export class UiPhoneCharge extends formOf(layout) {
  /**
   * Item id of the voucher kind; 0 until the window has been opened for one.
   */
  private item = 0;
  private readonly charges = new OneAtATime();

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    UIEventListener.Get(this.confirmBtn).Click(() => void this.charge(), AudioName.btnclose);
  }

  override reload(item?: number): void {
    // Without an item, the kind and the text from the last call stay.
    if (item) this.setData(item);
  }

  setData(item: number): void {
    // Must be set before the text is built, because `count` reads it; otherwise the number would
    // be that of the previous kind.
    this.item = item;
    const { itemName = '', effectParameter = 0 } = D.itemList[item] ?? {};
    void showItemIcon(this.icon, item);
    // `effectParameter` is the value of one voucher in yuan: 3 vouchers of 10 give 30元 and "x3".
    // An item missing from the config gives 0元 and no name.
    this.info.text = `*共充值${effectParameter * this.count}元（${itemName}x${this.count}）`;
  }

  /** Clears the number, so that the next account doesn't see this player's phone number. */
  @listen_method(EventName.on_account_change)
  forget(): void {
    this.phoneNum.text = '';
  }

  /**
   * Updates the number of vouchers and closes the window when none are left, even if the response to a charge was lost.
   */
  @listen_method(EventName.on_bag_itemChange)
  on_bag_itemChange(): void {
    // A closed window ignores bag changes. `setData` counts the vouchers anew when the window is
    // opened for an item.
    if (!this.node.active) return;
    if (this.count) this.setData(this.item);
    else this.hide();
  }

  /**
   * Counts only the vouchers that the bag manager regards as valid.
   */
  private get count(): number {
    return hub.userBagManager.getValidItemCountById(this.item);
  }

  private async charge(): Promise<void> {
    // Read once, so that the number that was checked is the number sent, even if the field changes
    // during the request.
    const tel = this.phoneNum.text;
    const errorText = phoneProblem(tel);
    if (errorText) {
      hub.UiToast.showToast(errorText);
      return;
    }

    const isCurrent = this.trackOpening();
    // The count is read when the request is built, not when the window was opened, so vouchers
    // received in the meantime are used as well.
    const useAllVouchers = () => hub.userBagManager.useUp([{ prop_id: this.item, prop_num: this.count }], tel);
    const response = await this.charges.run(useAllVouchers);
    // Without a response, nothing is reported here. If the vouchers were used all the same, the
    // bag change closes the window.
    if (!response) return;
    if (!successOrNull(response)) return showFailedUse(response);

    // The player is told of the success in any case, but only the opening that made the charge is
    // closed, not a later one.
    hub.UiToast.showToast('使用成功');
    if (isCurrent()) this.hide();
  }
}
