import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_achieve', {
  UiAchieveMain: {},
  uiAchieveLevel: {},
  // On the notice layer, because achievements are announced in the middle of a game.
  uiAchieveTip: { layer: LAYER.notice, showMask: false },
});
bundle('hall_achieve', () => import('./windows.ts'));
