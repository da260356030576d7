/*
 * Registers the pass windows and their layers under `hall_passes`, and gives that bundle a dynamic
 * import, so `windows.ts` isn't loaded together with this module.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

const layer = LAYER.window + 2;

registerForms('hall_passes', {
  UiQslMain: {},
  UiQslBuy: { layer },
  UiQslBuyLevel: { layer },
  UiQslBuyLevelAll: { layer },
  UiQslRewardPreview: { layer },
  UiQslPropReward: { layer: LAYER.popup },
  UiBountyMain: {},
  UiBountyBuy: { layer },
  UiBountyMainNew: {},
  UiBountyBuyNew: { layer },
  UiBountyRewards: { layer: LAYER.popup },
});
bundle('hall_passes', () => import('./windows.ts'));
