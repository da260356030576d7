import { registerSounds } from '../../engine/sound/sounds.ts';
import { hub } from '../../hub.ts';

/** Sound effects of the game, by name. */
const mjxxl_audio = {
  fan_pai: 'ui-card-flip',
  peng_pai: 'puzzle-match',
  select: 'puzzle-select',
  shuffle: 'puzzle-shuffle',
  hu: 'mj-win',
  game_daojishi: 'ui-countdown-urgent',
  get_gold: 'coin-one',
} as const;

registerSounds(Object.fromEntries(Object.entries(mjxxl_audio).map(([name, file]) => [`audio_mjxxl://${name}`, file])));

export const playSound = (name: keyof typeof mjxxl_audio): void =>
  hub.AudioHelper.Self?.playClip(`audio_mjxxl://${name}`);
