/*
 * Names the sounds of the element cards and, on import, registers what is played for each name.
 */
import { registerSounds } from '../../engine/sound/sounds.ts';

/** Sounds of the element cards. */
export const flhsAudio = {
  get_skill: 'audio_flhs://getskill',
  use_feng: 'audio_flhs://usefeng',
  use_lin: 'audio_flhs://uselin',
  use_fenglin: 'audio_flhs://usefenglin',
  use_shan: 'audio_flhs://useshan',
  use_huo_fly: 'audio_flhs://usehuofly',
  use_huo_bao: 'audio_flhs://usehuobao',
  times_change: 'audio_flhs://timeschange',
} as const;

// `use_feng` and `use_fenglin` share a sound but have separate entries, so one can change without
// the other.
registerSounds({
  [flhsAudio.get_skill]: 'ui-card-flip',
  [flhsAudio.use_feng]: 'mj-wind',
  [flhsAudio.use_lin]: 'ui-page-turn',
  [flhsAudio.use_fenglin]: 'mj-wind',
  [flhsAudio.use_shan]: 'mj-thunder',
  [flhsAudio.use_huo_fly]: 'ui-firework',
  [flhsAudio.use_huo_bao]: 'card-bomb',
  [flhsAudio.times_change]: 'ui-star',
});
