/*
 * Registers the sale windows on one common layer and ties their bundle addresses to a single
 * dynamic import.
 */
import { bundle } from '../../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../../ui/forms/UI_CONFIG.ts';

const layer = LAYER.window + 1;

registerForms('hall_gifts_sale', {
  uiActHotSale: { layer },
  uiActHotSale_Panic: { layer },
  uiActRevengeGift: { layer },
});
for (const address of ['hall_gifts_sale', 'ui_act://uiActHotSale']) bundle(address, () => import('./windows.ts'));
