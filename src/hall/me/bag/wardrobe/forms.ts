/*
 * Registers two wardrobe windows in a bundle that a dynamic import supplies.
 */
import { bundle } from '../../../../engine/assets/bundles.ts';
import { registerForms } from '../../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_wardrobe', { uiBackpack_new: {}, uiBackpackBuyTips: {} });
bundle('hall_wardrobe', () => import('./windows.ts'));
