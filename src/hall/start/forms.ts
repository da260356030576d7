import { bundle } from '../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

/** The screens between page load and hall. */
registerForms('hall_start', {
  UiUpdater: { layer: LAYER.hall, showMask: false },
  UiPreload: { layer: LAYER.hall, showMask: false },
  uiLoginMain: { layer: LAYER.hall, showMask: false },
  uiPhoneLogin: { layer: LAYER.window },
});

bundle('hall_start', () => import('./windows.ts'));
// Code and drawings that other builds load apart; here they come with what uses them.
for (const name of ['game', 'ab_effect', 'plist_res', 'spine_ui']) bundle(name);
