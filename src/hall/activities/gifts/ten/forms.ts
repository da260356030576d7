/*
 * Registers two windows one layer above `LAYER.window` and loads their code by a dynamic import.
 */
import { bundle } from '../../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../../ui/forms/UI_CONFIG.ts';

const layer = LAYER.window + 1;

registerForms('hall_gifts_ten', { uiActC10NewGift: { layer }, uiActC10WeekCard: { layer } });
bundle('hall_gifts_ten', () => import('./windows.ts'));
