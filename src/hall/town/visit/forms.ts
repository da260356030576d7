import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('ui_townvisit', {
  uitownmain: { layer: LAYER.hall + 1 },
  UiCityOther: { layer: LAYER.hall + 2 },
  UiTownOther: { layer: LAYER.hall + 2 },
});

bundle('ui_townvisit', () => import('./windows.ts'));
