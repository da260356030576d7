import { bundle } from '../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

const layer = LAYER.window;

registerForms('battle_offers', {
  // Without this window, the player couldn't start the next hand. `showMask` would let a later tap cancel it.
  uiActHZStart: { layer, showMask: false },
  // The window that sells cards stays open after a purchase, so its layer has to be below that of the window with the
  // received goods.
  uiActGameArtifact: { layer },
  uiActStartGodCard: { layer: LAYER.dialog },
  uiGamebgbjgBuyTip: { layer: LAYER.dialog },
  uiGamebgbjgpochangift: { layer: LAYER.dialog },
  uigamebgbjgjiabei: { layer, showMask: false },
  uigamebgbjgjiafan: { layer, showMask: false },
  uiPropRewards_Pelm: { layer: LAYER.popup },
});
bundle('battle_offers', () => import('./windows.ts'));
