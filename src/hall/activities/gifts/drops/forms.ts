/*
 * Registers the windows of this folder with their layers and loads their code on demand.
 */
import { bundle } from '../../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../../ui/forms/UI_CONFIG.ts';

const layer = LAYER.window + 1;

registerForms('hall_gifts_drops', {
  uiActTofraGift: { layer },
  uiActTofraGiftCode: { layer: LAYER.popup },
  uiActAirddropGift: { layer },
  uiActC10Airdrop: { layer },
});
// `uiActTofraGift` has a second address, so both lead to the same module.
for (const address of ['hall_gifts_drops', 'ui_act://uiActTofraGift']) bundle(address, () => import('./windows.ts'));
