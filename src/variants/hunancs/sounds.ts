import { registerSounds } from '../../engine/sound/sounds.ts';

const BASE = 'ui_game_base://hunancs/static/sound';

/**
 * Sounds of the window with tiles turned up after a kong, and of counting the birds (bonus tiles): the start, each
 * step, and the last step.
 */
export const SOUND = {
  boxIn: `${BASE}/in`,
  boxOut: `${BASE}/out`,
  count: `${BASE}/xu`,
  step: `${BASE}/d`,
  last: `${BASE}/d...`,
};

registerSounds({
  [SOUND.boxIn]: 'ui-box-open',
  [SOUND.boxOut]: 'ui-window-close',
  [SOUND.count]: 'ui-wheel-tick',
  [SOUND.step]: 'ui-countdown-tick',
  [SOUND.last]: 'ui-star',
});
