/*
 * Registers the four forms of the `ui_match` bundle with their layers, and gives the bundle a
 * loader that imports their classes.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('ui_match', {
  UiGameMatching: { layer: LAYER.window, showMask: false },
  uigivingsuibei: { layer: LAYER.dialog },
  uihalldoubletip: { layer: LAYER.question },
  UiHallLoading: { layer: LAYER.loading, showMask: false },
});

bundle('ui_match', () => import('./windows.ts'));
