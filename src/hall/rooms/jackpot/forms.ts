/*
 * Registers the jackpot windows with their layers and ties their bundle to a loader that imports
 * `windows.ts` dynamically.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('ui_jackpot', {
  uijackpot: { layer: LAYER.window, showMask: false },
  uijackpotnotes: { layer: LAYER.dialog },
  uijackpotrule: { layer: LAYER.window },
});

bundle('ui_jackpot', () => import('./windows.ts'));
