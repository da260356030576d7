/*
 * Registers the three forms of `ui_hzxl` with their layers and imports their window classes
 * through a dynamic import.
 */
import { bundle } from '../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

registerForms('ui_hzxl', {
  uigamehzxlHuType: { layer: LAYER.table + 4, showMask: false },
  uigamehzxlBtns: { layer: LAYER.table + 1, showMask: false },
  uigamehzxlLiuShui: { layer: LAYER.dialog },
});

bundle('ui_hzxl', () => import('./windows.ts'));
