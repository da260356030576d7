import { bundle } from '../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../forms/UI_CONFIG.ts';
import './windows.ts';

/** Forms that every part of the client uses. They load with the first screen. */
registerForms('ui_common', {
  UiMask: { layer: LAYER.loading, showMask: false },
  UiWaiting: { layer: LAYER.loading, showMask: false },
  UiToast: { layer: LAYER.notice, showMask: false },
  UiHallTip: { layer: LAYER.question },
  UiCommonToast: { layer: LAYER.notice, showMask: false },
  uiGameShare: { layer: LAYER.dialog },
  uiClickAnim: { layer: LAYER.touch, showMask: false },
});

bundle('ui_common');
