/*
 * Registers the four guide windows of `hall_school` and the bundle that imports their code
 * dynamically.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_school', {
  uiGuide: { covers: true },
  uiAdvanceGuide: {},
  uiGuidePic: {},
  uiGuidelTip: {},
});
bundle('hall_school', () => import('./windows.ts'));
