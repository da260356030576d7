/*
 * Registers the divine-beast windows with their layers, and ties their bundle to a dynamic import
 * of the code behind them.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('ui_shenshou', {
  uiShenshouRoom: {},
  uiShenshouRecord: { layer: LAYER.dialog },
  uiShenshouRule: { layer: LAYER.dialog },
  uigameslreasure: { layer: LAYER.dialog },
  uiShenShouTip: { layer: LAYER.question },
});

bundle('ui_shenshou', () => import('./windows.ts'));
