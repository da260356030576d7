/*
 * Registers the windows for embedded web pages as popups without a mask, and leaves importing
 * their classes to the bundle's callback.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_web', {
  uiwebview: { layer: LAYER.popup, showMask: false },
  uiThirdH5Game: { layer: LAYER.popup, showMask: false, release: true },
  UiHtml: { layer: LAYER.popup, showMask: false },
});
bundle('hall_web', () => import('./windows.ts'));
