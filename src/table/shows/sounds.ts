/*
 * Registers three clips as soon as it is imported; `playSound` does nothing while there is no
 * `Self`.
 */
import { registerSounds } from '../../engine/sound/sounds.ts';
import { hub } from '../../hub.ts';

registerSounds({
  'table_shows://flip': 'ui-card-flip',
  'table_shows://box': 'ui-box-open',
  'table_shows://firework': 'ui-firework',
});

export function playSound(name: 'flip' | 'box' | 'firework'): void {
  hub.AudioHelper.Self?.playClip(`table_shows://${name}`);
}
