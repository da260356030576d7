import { registerSounds } from '../../engine/sound/sounds.ts';

const BASE = 'ui_game_base://hunancs/static/sound';

/** The box of opened tiles, and how often birds double: the beginning, each step, and the last one. */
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
