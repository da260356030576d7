/*
 * Registers the VIP windows for the `hall_vip` bundle, whose code is imported dynamically.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_vip', { UiHallGuiZuVip: {}, uihallvip: {}, uihallvipnew: {} });

bundle('hall_vip', () => import('./windows.ts'));
