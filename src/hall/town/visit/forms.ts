import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('ui_townvisit', {
  uitownmain: { layer: LAYER.hall + 1, covers: true },
  UiCityOther: { layer: LAYER.hall + 2, covers: true },
  UiTownOther: { layer: LAYER.hall + 2, covers: true },
});

bundle('ui_townvisit', () => import('./windows.ts'));
