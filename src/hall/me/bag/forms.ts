/*
 * Registers two windows under `hall_bag`, and a dynamic import for that bundle.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_bag', { uiBackpack: {}, UiHallBag: {} });
bundle('hall_bag', () => import('./windows.ts'));
