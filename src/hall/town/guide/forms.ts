/*
 * Registers the guide window on its own layer and ties its bundle to a dynamic import of the
 * window code.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('ui_town_guide', { UiTownGuide: { layer: LAYER.guide } });
bundle('ui_town_guide', () => import('./windows.ts'));
