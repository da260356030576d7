/*
 * Asks for a six-digit code and hands the digits to whoever opened the window. The callback and
 * the title arrive with each `reload`, while the listener on the pad is attached in `init`.
 */
import type { Node } from '../../../engine/Node.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { changingTitle, dialog } from '../../../ui/kit/elements/dialog.ts';
import { sixDigits } from '../../widgets/sixDigits.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiInputNumber: uiInputNumber;
  }
}

const HEIGHT = 600;
const layout = dialog(
  { size: [620, HEIGHT], title: '' },
  {
    'title@Label': changingTitle(HEIGHT, { fontSize: 36 }),
    'pad@SixDigits': sixDigits({ at: [0, -30] }),
    'btnClose@': closeBtn(),
  },
);

/** Input for a six-digit code. It stays open after the last digit, because the code may be wrong. */
@window('ui_bf_record://uiInputNumber', layout)
export class uiInputNumber extends formOf(layout) {
  private onEntered: (digits: string) => void = () => {};

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    // The arrow function looks up `onEntered` at the time of the call. Passing the field's value
    // directly would keep the empty default and miss the callback set by `reload`.
    this.pad.entered.on((digits) => this.onEntered(digits));
  }

  override reload(onEntered: (digits: string) => void, title: string): void {
    this.onEntered = onEntered;
    this.title.text = title;
    this.pad.clear();
  }
}
