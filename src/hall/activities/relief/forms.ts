/*
 * Registers the two relief windows one layer above `LAYER.window` and loads the relief code on
 * demand.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

const layer = LAYER.window + 1;

registerForms('hall_relief', { UiActSubsidy: { layer }, uiActSubsidy_bgbjg: { layer } });
for (const address of ['hall_relief', 'ui_act://uiactpicture_subsidy']) bundle(address, () => import('./windows.ts'));
