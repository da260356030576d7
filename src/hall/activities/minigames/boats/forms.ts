/*
 * Registers both boat windows one layer above `LAYER.window`; one dynamically imported module
 * serves the two.
 */
import { bundle } from '../../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../../ui/forms/UI_CONFIG.ts';

const layer = LAYER.window + 1;

registerForms('hall_boats', { uiActBoat: { layer }, uiActBoatZQ: { layer } });
bundle('hall_boats', () => import('./uiActBoat.ts'));
