/*
 * Registers both account level windows and the dynamic import that loads their code.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_account', { UiAccount: {}, uiaccountlevelup: { layer: LAYER.popup } });
bundle('hall_account', () => import('./windows.ts'));
