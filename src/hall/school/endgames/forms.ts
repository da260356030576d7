import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

/**
 * Levels in which a streamer explains a hand, called `canju` or `endgame` in the code. In the story for new players,
 * `canju` refers to the story's own hand.
 */
registerForms('hall_endgame', {
  endgameLevelPanel: { layer: LAYER.window - 1 },
  endgameSettingPannel: {},
  endgameTeachingPannel: {},
  endgameMJDIYPannel: { layer: LAYER.window + 1 },
});

bundle('hall_endgame', () => import('./windows.ts'));
