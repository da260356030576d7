/*
 * Registers the shop windows and their layers up front, while their code is imported only when the
 * bundle's loader runs.
 */
import { bundle } from '../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

registerForms('hall_shop', {
  uiShoppingMallEx: {},
  uiShoppingMall: {},
  uiSecondary_new: { layer: LAYER.popup },
  uiSecondary: { layer: LAYER.popup },
  PayCashDialog: { layer: LAYER.dialog },
});

bundle('hall_shop', () => import('./windows.ts'));
