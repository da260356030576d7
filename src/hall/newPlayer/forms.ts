import { bundle } from '../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

registerForms('hall_newPlayer', {
  UiNewPlayerGift: {},
  UiHallGuideFour: {},
  // Kept on this layer so that gifts open in front of the welcome window, which waits until they are closed.
  UiNewGift: { layer: LAYER.popup },
  uiNewPlayerActivity: { layer: LAYER.popup },
});
bundle('hall_newPlayer', () => import('./windows.ts'));
