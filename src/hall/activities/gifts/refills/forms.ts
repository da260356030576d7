/*
 * Registers the layers of the three refill windows, and gives `bundle` a function that imports
 * their classes only when called.
 */
import { bundle } from '../../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../../ui/forms/UI_CONFIG.ts';

const layer = LAYER.window + 1;

registerForms('hall_gifts_refills', {
  uiActInfinitePlay: { layer },
  uiActLimitlessGift: { layer },
  uiActLimitlessGift_Get: { layer: LAYER.popup },
});
bundle('hall_gifts_refills', () => import('./windows.ts'));
