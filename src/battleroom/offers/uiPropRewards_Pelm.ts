import { layout, UiPropRewards } from '../../hall/popups/rewards/UiPropRewards.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiPropRewards_Pelm: uiPropRewards_Pelm;
  }
}

/** Window that shows what the player has received in the battle rooms. */
@window('battle_offers://uiPropRewards_Pelm', layout)
export class uiPropRewards_Pelm extends UiPropRewards {}
