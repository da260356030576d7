/*
 * Shows a single button with which a player can change tables before the hand has ended. A click
 * checks the client's state first. It then either shows a notice or closes the window and has the
 * client open the double-start layer.
 */
import { globalData } from '../../../core/state/GlobalData.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { ofOneHand } from '../../../table/families/ofOneHand.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { screen } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import type { BattleClient } from '../BattleClient.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiGamebgbjguserflg: uiGamebgbjguserflg;
  }
}

const layout = screen({ 'huanzhuo@': btn('换桌', { at: [430, -130], size: [180, 66], icon: 'art://glyph-refresh' }) });

/** Who has given up a hand needs not wait for its end. */
@window('ui_bgbjg://uiGamebgbjguserflg', layout)
export class uiGamebgbjguserflg extends ofOneHand(formOf(layout)) {
  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.huanzhuo).Click(() => this.changeDesk());
  }

  private changeDesk(): void {
    const client = globalData.gameClient as BattleClient;
    // Until `is_GoldFly` is set, a click only shows the notice, and the window stays open for
    // another try.
    if (!client.data.is_GoldFly) {
      hub.UiToast.showToast('游戏过程中不能退出');
      return;
    }
    // The settlement window's button for the next hand ends in the same call, after hiding this
    // window as well.
    this.hide();
    client.showDoubleStartLayer(true);
  }
}
