/*
 * Registers one window a layer above `LAYER.window` and loads its code by a dynamic import.
 */
import { bundle } from '../../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_gifts_treasury', { uiActTreasuryCome: { layer: LAYER.window + 1 } });
bundle('hall_gifts_treasury', () => import('./uiActTreasuryCome.ts'));
