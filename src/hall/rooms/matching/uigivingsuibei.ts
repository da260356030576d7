/*
 * Shows a dialog with a fixed gift and one button whose action comes from the caller. The click
 * handler attached in `init` reads the stored callback at the moment of the tap, so `reload` can
 * swap the action without attaching another handler.
 */
import type { Node } from '../../../engine/Node.ts';
import { showItemIcon } from '../../../services/player/showItemIcon.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { group, image, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uigivingsuibei: uigivingsuibei;
  }
}

/**
 * These values are for display: the dialog shows them but doesn't credit anything.
 */
const GIFT = { item: 7, count: 2000 };

const layout = dialog(
  { size: [560, 430], title: '送您礼物' },
  {
    reward_item: group(
      { at: [0, 20] },
      {
        'icon@Sprite': image(null, { at: [0, 20], size: [130, 130] }),
        'count@Label': text('', { at: [0, -72], fontSize: 34, weight: 900 }),
      },
    ),
    'btn_enter@': btn('去看看', { at: [0, -146], size: [220, 70] }),
    'btnClose@': closeBtn(),
  },
);

/** Announces a gift in the second currency; the caller passes in what the button does. */
@window('ui_match://uigivingsuibei', layout)
export class uigivingsuibei extends formOf(layout) {
  private _callback: (() => void) | null = null;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_enter).Click(() => this._callback?.());
  }

  /**
   * The first argument is ignored. Without a callback the field goes back to null, so the action
   * of an earlier opening can't run again.
   */
  override reload(_?: unknown, callback?: () => void): void {
    this._callback = callback ?? null;
    this.count.text = `×${GIFT.count}`;
    void showItemIcon(this.icon, GIFT.item);
  }
}
