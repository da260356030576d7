/*
 * Registers two wheel forms one layer above `LAYER.window`, and leaves importing `windows.ts` to
 * the bundle's callback.
 */
import { bundle } from '../../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../../ui/forms/UI_CONFIG.ts';

const layer = LAYER.window + 1;

registerForms('hall_wheels', { uiActC10Wheel: { layer }, UiActLotteryWheel: { layer } });
bundle('hall_wheels', () => import('./windows.ts'));
