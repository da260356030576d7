/*
 * Registers the exchange windows and their layers up front, while their code is imported only when
 * the bundle's loader runs.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_exchange', {
  UiDuiHuanLayer: {},
  UiDuiHuanConfirm: { layer: LAYER.dialog },
  UiDuiHuanAddress: { layer: LAYER.dialog },
  UiDuiHuanRecord: { layer: LAYER.dialog },
  UiPhoneCharge: { layer: LAYER.dialog },
});

bundle('hall_exchange', () => import('./windows.ts'));
