import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_newPlayer', {
  UiNewPlayerGift: {},
  UiHallGuideFour: {},
  // Gifts stand before the welcome, which waits for them.
  UiNewGift: { layer: LAYER.popup },
  uiNewPlayerActivity: { layer: LAYER.popup },
});
bundle('hall_newPlayer', () => import('./windows.ts'));
