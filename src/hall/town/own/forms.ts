/*
 * Registers the windows of `ui_town` and a loader for their code.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('ui_town', {
  UiCityMain: { covers: true },
  UiTownUp: {},
});

bundle('ui_town', () => import('./windows.ts'));
