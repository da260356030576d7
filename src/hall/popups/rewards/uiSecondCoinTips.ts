import type { Node } from '../../../engine/Node.ts';
import { hallTipLayout, UiHallTip } from '../../../ui/common/UiHallTip.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { element, group, withComponent } from '../../../ui/kit/elements/basic.ts';
import { balancePill } from '../../../ui/kit/elements/rewards.ts';
import { buildNode, fieldsOf } from '../../../ui/kit/layout.ts';
import { UserBeanComp } from '../../widgets/UserBeanComp.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiSecondCoinTips: uiSecondCoinTips;
  }
}

const capsules = { gold: balancePill('art://item-coin', { size: [190, 42], plus: false }) };
const coins = withComponent(group({ at: [0, -76], size: [190, 42] }, capsules), 'UserBeanComp', UserBeanComp, () => ({
  canClick: false,
}));
const layout = element(hallTipLayout.place, (node) => {
  hallTipLayout.build(node);
  buildNode(coins, 'compUserBeans@', fieldsOf(node, hallTipLayout).root);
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
