import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_endgame', {
  endgameLevelPanel: { layer: LAYER.window - 1 },
  endgameSettingPannel: {},
  endgameTeachingPannel: {},
  endgameMJDIYPannel: { layer: LAYER.window + 1 },
});

bundle('hall_endgame', () => import('./windows.ts'));
