import { bundle } from '../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';
import './windows.ts';

/** The screens between page load and hall. */
registerForms('hall_start', {
  UiUpdater: { layer: LAYER.hall, showMask: false },
  UiPreload: { layer: LAYER.hall, showMask: false },
  uiLoginMain: { layer: LAYER.hall, showMask: false },
  uiPhoneLogin: { layer: LAYER.window },
});

// No loaders are needed: the windows of the start are imported above, and the other bundles are separate files only in
// other builds.
for (const name of ['hall_start', 'game', 'ab_effect', 'plist_res', 'spine_ui']) bundle(name);
