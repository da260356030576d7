import { registerSounds } from '../../engine/sound/sounds.ts';
import { hub } from '../../hub.ts';

registerSounds({
  'audio_c10://peng_pai': 'puzzle-match',
  'audio_c10://combo_*': (step) => `puzzle-combo-${step}`,
  'audio_c10://select': 'puzzle-select',
  'audio_c10://blocked': 'puzzle-blocked',
  'audio_c10://shuffle': 'puzzle-shuffle',
  'audio_c10://game_daojishi': 'ui-countdown-urgent',
});

export const playSound = (name: string): void => hub.AudioHelper.Self?.playClip(`audio_c10://${name}`);
