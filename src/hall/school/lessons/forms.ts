import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_school', {
  uiGuide: { layer: LAYER.hall + 1, covers: true },
  uiAdvanceGuide: {},
  uiGuidePic: {},
  uiGuidelTip: {},
});
bundle('hall_school', () => import('./windows.ts'));
