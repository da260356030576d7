/*
 * Registers both windows one layer above `LAYER.window`, and gives their bundle a function that
 * imports the code.
 */
import { bundle } from '../../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../../ui/forms/UI_CONFIG.ts';

const layer = LAYER.window + 1;

registerForms('hall_boxes', { uiActChristmas: { layer }, uiActDigBox: { layer } });
bundle('hall_boxes', () => import('./windows.ts'));
