/*
 * Registers the six forms of the cheap gifts one layer above `LAYER.window` and gives three bundle
 * addresses the same lazy import, so that `windows.ts` loads on demand.
 */
import { bundle } from '../../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../../ui/forms/UI_CONFIG.ts';

const layer = LAYER.window + 1;

registerForms('hall_gifts_cheap', {
  uiActDiscountGift: { layer },
  uiActCheapbean: { layer },
  uiActCheapGift: { layer },
  uiActCheapGift_JieRi: { layer },
  uiActCheapGift_ZQ: { layer },
  uiActCheapGift_UserBack: { layer },
});
for (const address of ['hall_gifts_cheap', 'ui_act://uiActCheapGift', 'ui_act://uiActCheapGift_UserBack']) {
  bundle(address, () => import('./windows.ts'));
}
