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

// Nobody gets past the start without its windows. The others are code and drawings that other builds load apart.
for (const name of ['hall_start', 'game', 'ab_effect', 'plist_res', 'spine_ui']) bundle(name);
