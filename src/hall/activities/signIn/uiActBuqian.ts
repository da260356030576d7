/*
 * Shows the price of making up a missed day, as an item's picture, name and amount, and runs a
 * callback once the player agrees. `uiActMonthSign` opens it with the cost and that callback, and
 * `reload` fills the dialog from them.
 */
import { D } from '../../../core/config/D.ts';
import { format } from '../../../core/tools/numbers.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import { showItemIcon } from '../../../services/player/showItemIcon.ts';
import { questionButtons, questionFormOf } from '../../../ui/common/QuestionForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { image, text } from '../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { changingTitle, dialog } from '../../../ui/kit/elements/dialog.ts';
import { tray } from '../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../ui/kit/palette.ts';

const layout = dialog(
  { size: [560, 420], title: '' },
  {
    'title@Label': changingTitle(420),
    hint: text('补签需要消耗', { at: [0, 104], color: INK.second }),
    cost: tray(
      { at: [0, 6], size: [300, 132] },
      {
        'icon@Sprite': image(null, { at: [0, 16], size: [76, 76] }),
        'count@Label': text('', { at: [0, -44], weight: 700 }),
      },
    ),
    buttons: questionButtons(-140),
    'btnClose@': closeBtn(),
  },
);

interface MakeUpCost extends Prop {
  /**
   * Runs only when the player confirms, after the dialog has been hidden.
   */
  okCallBack(): void;
}

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActBuqian: uiActBuqian;
  }
}

/** Asks whether the player wants to pay for making up a missed day. */
@window('hall_signin://uiActBuqian', layout)
export class uiActBuqian extends questionFormOf(layout) {
  override reload({ prop_id, prop_num = 0, okCallBack }: Partial<MakeUpCost> = {}): void {
    super.reload();
    this.setTitle('补签');

    // Without a `prop_id`, the lookup uses id 0. If no row is found, the label is emptied, so that
    // no text from an earlier opening remains.
    const item = D.itemList[prop_id ?? 0];
    this.count.text = item ? `${item.itemName}x${format(prop_num, 0)}` : '';
    void showItemIcon(this.icon, prop_id ?? 0);
    // The listener captures this call's `okCallBack`, so it has to be set on each reload.
    this.setOkClickListener(() => {
      this.hide();
      okCallBack?.();
    });
  }
}
