/*
 * Registers two windows one layer above `LAYER.window` and ties two bundle addresses to one module
 * that is imported on demand.
 */
import { bundle } from '../../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../../ui/forms/UI_CONFIG.ts';

const layer = LAYER.window + 1;

registerForms('hall_turntiles', { uiActGoldGod: { layer }, uiActHaiLao: { layer } });
for (const address of ['hall_turntiles', 'ui_act://uiActHaiLao']) bundle(address, () => import('./windows.ts'));
