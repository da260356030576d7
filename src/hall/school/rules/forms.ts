/*
 * Assigns each rule window a layer at once, but leaves importing their code to the bundle's
 * callback.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_rules', {
  UiHallRule: { layer: LAYER.popup },
  uigameguidepop: { layer: LAYER.dialog },
  uigamepopui: { layer: LAYER.dialog },
  uigoldmainpop: { layer: LAYER.dialog },
});
bundle('hall_rules', () => import('./windows.ts'));
