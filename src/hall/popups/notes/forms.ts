import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_popups', {
  uiMergeNotice: { layer: LAYER.popup },
  UiMulitBuy: { layer: LAYER.popup },
  UigpsTip: { layer: LAYER.dialog },
  uiAdvertisingPopup: { layer: LAYER.popup },
  // Placed in front of the windows that have a button for feedback.
  UiHallFeedback: { layer: LAYER.popup + 1 },
  uiPrivacyManagement: { layer: LAYER.popup },
});
bundle('hall_popups', () => import('./windows.ts'));
