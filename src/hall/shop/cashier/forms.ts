import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

// The condition is written out here so that production builds leave this code out.
if (import.meta.env?.MODE !== 'production') {
  registerForms('hall_cashier', { UiTestCashier: { layer: LAYER.dialog } });
  bundle('hall_cashier', () => import('./UiTestCashier.ts'));
}
