/*
 * Registers the display options of two windows, and leaves their code to a dynamic import.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('ui_gold', {
  UiGoldMain: { showMask: false, covers: true },
  UiGoldCollection: { showMask: false, covers: true },
});

bundle('ui_gold', () => import('./windows.ts'));
