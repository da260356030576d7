import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_achieve', {
  UiAchieveMain: {},
  uiAchieveLevel: {},
  // The banner for achievements is on the notice layer, because it also appears in the middle of a game.
  uiAchieveTip: { layer: LAYER.notice, showMask: false },
});
bundle('hall_achieve', () => import('./windows.ts'));
