/*
 * Registers the layer of each form in `hall_anchors` and ties three addresses to one module.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

const layer = LAYER.window + 1;

registerForms('hall_anchors', {
  uiAnchorMain: { layer },
  uiAnchorFansClub: { layer },
  uiAnchorFansClubInfo: { layer },
  uiAnchorTips: { layer: LAYER.dialog },
  uiActSnipeZB: { layer },
  uiActSnipeRecord: { layer: layer + 1 },
  SnipePopDialog: { layer: LAYER.popup },
  uiSnipeSubsidy: { layer: LAYER.popup },
  uiActLiveReward: { layer },
});
// The import is wrapped in a function, so running this loop doesn't by itself load `windows.ts`.
for (const address of ['hall_anchors', 'ui_act://prefab/uiactanchor', 'ui_act://uiActLiveReward']) {
  bundle(address, () => import('./windows.ts'));
}
