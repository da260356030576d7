/*
 * Registers the reward windows with their layers, and ties their bundle to a dynamic import, so
 * registering alone doesn't load the window code.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_player', {
  UiPropRewards: { layer: LAYER.popup },
  UiPropRewards_Vip: { layer: LAYER.popup },
  uiPanicReward: { layer: LAYER.popup },
  UiVipLevelUpNew: { layer: LAYER.popup },
  uiviplevelup: { layer: LAYER.popup },
  uiSecondCoinTips: { layer: LAYER.dialog },
});
bundle('hall_player', () => import('./windows.ts'));
