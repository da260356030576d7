/*
 * Registers the forms of `ui_blood` and ties that name to a dynamic import, so `windows.ts` loads
 * only when the callback runs.
 */
import { bundle } from '../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

const overTable = { layer: LAYER.table + 3, showMask: false };

registerForms('ui_blood', {
  UiGamexuezhuansz: overTable,
  UiGamexuezdingq: overTable,
  uiGamexuezuserflg: overTable,
  UiGamexzResult: { layer: LAYER.dialog },
});

bundle('ui_blood', () => import('./windows.ts'));
