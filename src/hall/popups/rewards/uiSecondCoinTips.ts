import { findAsset } from '../../../engine/assets/assets.ts';
import type { Node } from '../../../engine/Node.ts';
import { UiHallTip } from '../../../ui/common/UiHallTip.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { element } from '../../../ui/kit/elements/basic.ts';
import { balancePill } from '../../../ui/kit/elements/rewards.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { UserBeanComp } from '../../widgets/UserBeanComp.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiSecondCoinTips: uiSecondCoinTips;
  }
}

const baseDialog = findAsset('prefab', 'ui_common://UiHallTip')!;
const coins = element({ at: [0, -76], size: [190, 42] }, (node) => {
  buildNode(balancePill('art://item-coin', { size: [190, 42], plus: false }), 'gold', node);
  node.addComponent(UserBeanComp, { canClick: false });
});
const layout = element(baseDialog.place, (node) => {
  baseDialog.build(node);
  buildNode(coins, 'compUserBeans@', node.child('root@')!);
});

/** A dialog that also shows the player's coins. */
@window('hall_player://uiSecondCoinTips', layout)
export class uiSecondCoinTips extends UiHallTip {
  declare compUserBeans: Node;

  /**
   * Shows or hides the player's coins. This stays in effect until the next call, even if the dialog is closed and
   * opened again.
   */
  setCoinVisible(isVisible: boolean): void {
    this.compUserBeans.active = isVisible;
  }
}
