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

// Makes these bundles known without a function that loads their code, because that code is already part of the client
// when it starts.
for (const name of ['hall_start', 'game', 'ab_effect', 'plist_res', 'spine_ui']) bundle(name);
