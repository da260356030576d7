/*
 * Registers the pet window and the bundle whose import loads it.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('ui_town_pets', { UiPet: {} });
bundle('ui_town_pets', () => import('./windows.ts'));
