import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { screen } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigamehzxlBtns: uigamehzxlBtns;
  }
}

export const layout = screen({
  'btnLiushui@': btn('流水', {
    color: 'paper',
    size: [120, 50],
    fontSize: 24,
    icon: 'art://glyph-record',
    // The button is below the player's panel and two lines of badges, which are larger on a phone.
    at: [562, -93],
    edge: { right: 18 },
  }),
});

/** Button that opens the list of what the player has won and paid in the running hand. */
@window('ui_hzxl://uigamehzxlBtns', layout)
export class uigamehzxlBtns extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btnLiushui).Click(() => {
      showForm('uigamehzxlLiuShui');
    });
  }

  /** Shows the button only in coin rooms, because the list would stay empty elsewhere. */
  override reload(): void {
    this.btnLiushui.active = globalData.isForCoins();
  }
}
