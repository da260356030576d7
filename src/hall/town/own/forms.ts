import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('ui_town', {
  UiCityMain: { layer: LAYER.hall + 1, covers: true },
  UiTownUp: {},
});

bundle('ui_town', () => import('./windows.ts'));
