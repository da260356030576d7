/*
 * Tells the player in a dialog how many free doublings they have; it only informs, as the doubling
 * itself is used from the start buttons in `uigameDoubleStart`.
 */
import type { Node } from '../../engine/Node.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { image, rich } from '../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../ui/kit/elements/closeOnTap.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { INK } from '../../ui/kit/palette.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameDoubleunlockTips: uigameDoubleunlockTips;
  }
}

const layout = dialog(
  { size: [560, 420], title: '免费加倍' },
  {
    icon: image('art://item-double', { at: [0, 68], size: [110, 110] }),
    'lb_words@RichText': rich('', { at: [0, -36], size: [460, 80], fit: 'wrap', fontSize: 26 }),
    'btnok@': closeOnTap(btn('知道了', { at: [0, -136], size: [200, 72] })),
    'btnClose@': closeBtn(),
  },
);

/** Notice that the player can now double some hands for free. */
@window('ui_game_base://uigameDoubleunlockTips', layout)
export class uigameDoubleunlockTips extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
  }

  /**
   * `notifyUnlocked` passes the full number, having checked that none is used yet, so total and
   * remainder agree: 3 left of 3 shows 3次.
   */
  override reload(total: number): void {
    // The quoted words repeat the label of `btn_newPlayerDouble` in `startLayout.ts`, so change
    // both together.
    this.lb_words.text = `已解锁<color=${INK.warning}>${total}次</color>免费加倍，开局时点“免费加倍”即可使用`;
  }
}
