/*
 * Registers the two chain windows one layer above `LAYER.window` and imports their code on demand,
 * whichever of three addresses is requested.
 */
import { bundle } from '../../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../../ui/forms/UI_CONFIG.ts';

const layer = LAYER.window + 1;

registerForms('hall_gifts_sequence', {
  uiActSequenceBuy: { layer },
  uiActSequenceGift: { layer },
});
for (const address of ['hall_gifts_sequence', 'ui_act://uiActSequenceBuy', 'ui_act://uiActSequenceGift']) {
  bundle(address, () => import('./windows.ts'));
}
