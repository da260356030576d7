import { bundle } from '../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

const layer = LAYER.window;

registerForms('battle_offers', {
  uiActHZStart: { layer },
  // It stays open when something has been bought: that shows above it.
  uiActGameArtifact: { layer },
  uiActStartGodCard: { layer: LAYER.dialog },
  uiGamebgbjgBuyTip: { layer: LAYER.dialog },
  uiGamebgbjgpochangift: { layer: LAYER.dialog },
  uigamebgbjgjiabei: { layer, showMask: false },
  uigamebgbjgjiafan: { layer, showMask: false },
  uiPropRewards_Pelm: { layer: LAYER.popup },
});
bundle('battle_offers', () => import('./windows.ts'));
