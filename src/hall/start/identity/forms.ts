/*
 * Registers the identity window as a popup and loads its code through a dynamic import.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_identity', { uiVerify: { layer: LAYER.popup } });
bundle('hall_identity', () => import('./uiVerify.ts'));
