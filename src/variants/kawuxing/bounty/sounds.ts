import { registerSounds } from '../../../engine/sound/sounds.ts';
import { hub } from '../../../hub.ts';
import { me } from '../../../services/player/me.ts';
import { BONDS } from './bonds.ts';

const SOUNDS = 'ui_game_base://xskwx/static/sound';
const WORDS: Record<string, string | undefined> = {
  ...Object.fromEntries(BONDS.map(({ name }, at) => [`jb${at}`, name])),
  paival55: '魏旗',
  paival56: '蜀旗',
  paival57: '吴旗',
};

registerSounds({
  [`${SOUNDS}/*`]: (path) => {
    const [sex, name] = path.split('/');
    const say = WORDS[name!];
    return say ? { say, file: 'mj-meld', pitch: sex === 'woman' ? 1.25 : 0.85 } : null;
  },
});

/** Plays an announcement in a voice of the user's own sex, whichever player it is about. */
export function announce(name: string): void {
  const { sex } = me();
  hub.AudioHelper.Self?.playClip(`${SOUNDS}/${sex === 2 ? 'woman' : 'man'}/${name}`);
}
