/*
 * Registers the two surprise windows one layer above `LAYER.window` and imports their code on
 * demand.
 */
import { bundle } from '../../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../../ui/forms/UI_CONFIG.ts';

const layer = LAYER.window + 1;

registerForms('hall_gifts_surprises', { uiActThreeDaysGift: { layer }, uiActSurpriseGift: { layer } });
bundle('hall_gifts_surprises', () => import('./windows.ts'));
