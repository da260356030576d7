/*
 * Registers the four card windows one layer above `LAYER.window` and imports their code only when
 * one of two bundle addresses asks for it.
 */
import { bundle } from '../../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../../ui/forms/UI_CONFIG.ts';

const layer = LAYER.window + 1;

registerForms('hall_gifts_cards', {
  uiActDoubleCardPack: { layer },
  uiActDressExperience: { layer },
  uiActMonthCard: { layer },
  uiActSuperMonthCard: { layer },
});
for (const address of ['hall_gifts_cards', 'ui_act://uiActDressExperience']) {
  bundle(address, () => import('./windows.ts'));
}
