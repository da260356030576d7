import { bundle } from '../../../engine/assets/bundles.ts';
import { registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('ui_act', { uiActBtnCollectNew: {} });
bundle('ui_act://uiActBtnCollectNew', () => import('./uiActBtnCollectNew.ts'));
bundle('ui_act://uiActBtnCollect', () => import('./uiActBtnCollect.ts'));
// Separate bundles, so that loading a button doesn't load the windows of all activities.
for (const folder of ['btnEntarce', 'actBtn', 'freeCoin']) {
  bundle(`ui_act://prefab/${folder}`, () => import('./buttons.ts'));
}
