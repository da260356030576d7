/*
 * Registers the settings window and ties its bundle to a dynamic import.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_settings', { UiHallSetting: {} });
bundle('hall_settings', () => import('./UiHallSetting.ts'));
