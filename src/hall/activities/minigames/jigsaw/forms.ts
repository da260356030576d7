/*
 * Registers the jigsaw window one layer above ordinary windows and loads its module under either
 * of two addresses.
 */
import { bundle } from '../../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_jigsaw', { uiActJigsawEncounter: { layer: LAYER.window + 1 } });
for (const address of ['hall_jigsaw', 'ui_act://uiActJigsawEncounter']) {
  bundle(address, () => import('./uiActJigsawEncounter.ts'));
}
