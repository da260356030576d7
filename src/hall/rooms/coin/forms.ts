import { bundle } from '../../../engine/assets/bundles.ts';
import { registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('ui_gold', { UiGoldMain: { showMask: false }, UiGoldCollection: { showMask: false } });

bundle('ui_gold', () => import('./windows.ts'));
