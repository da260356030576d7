/*
 * Registers the windows of the hall_dan bundle with their layers, and imports their code only when
 * the bundle is loaded.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_dan', {
  uiDan: {},
  uiDanUpgrade: { layer: LAYER.window + 1 },
  uiDanSeasonRecord: { layer: LAYER.window + 1 },
  uiNewDan: { layer: LAYER.popup },
  uiNewSeason: { layer: LAYER.popup },
  uiDanInherit: { layer: LAYER.popup + 1 },
});

bundle('hall_dan', () => import('./windows.ts'));
