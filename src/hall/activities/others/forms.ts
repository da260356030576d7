/*
 * Puts three popups one layer above ordinary windows and lets three addresses load the same
 * windows module, only once requested.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

const layer = LAYER.window + 1;

registerForms('hall_actothers', { UiActPullNew: { layer }, uiActSecondCoin: { layer }, uiActSinglePicture: { layer } });
for (const address of ['hall_actothers', 'ui_act://uiactpullnew', 'ui_act://prefab/uiactsharegift']) {
  bundle(address, () => import('./windows.ts'));
}
