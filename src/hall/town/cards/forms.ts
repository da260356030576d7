/*
 * Registers the options of the card forms and ties their bundle to a deferred import.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('ui_town_cards', {
  UiMedal: {},
  UiCard: {},
  UiTownShop: {},
  UiGetCard: { layer: LAYER.popup - 1 },
});

bundle('ui_town_cards', () => import('./windows.ts'));
