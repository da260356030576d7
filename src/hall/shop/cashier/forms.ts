import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

// Written out, so that other builds leave the code behind.
if (import.meta.env?.MODE !== 'production') {
  registerForms('hall_cashier', { UiTestCashier: { layer: LAYER.dialog } });
  bundle('hall_cashier', () => import('./UiTestCashier.ts'));
}
