/*
 * Gives the bonds and flags spoken announcements: `announce` requests a path made of voice and
 * clip name, and the handler registered here turns it into words and a pitch.
 */
import { registerSounds } from '../../../engine/sound/sounds.ts';
import { hub } from '../../../hub.ts';
import { me } from '../../../services/player/me.ts';
import { BONDS } from './bonds.ts';

const BASE_PATH = 'ui_game_base://xskwx/static/sound';
/**
 * Keys count from 0 but bond ids from 1, so `jb0` is the bond with id 1.
 */
const SPOKEN_TEXTS: Record<string, string | undefined> = {
  ...Object.fromEntries(BONDS.map(({ name }, at) => [`jb${at}`, name])),
  paival55: '魏旗',
  paival56: '蜀旗',
  paival57: '吴旗',
};

registerSounds({
  [`${BASE_PATH}/*`]: (path) => {
    const [sex, name] = path.split('/');
    const say = SPOKEN_TEXTS[name!];
    return say ? { say, file: 'mj-meld', pitch: sex === 'woman' ? 1.25 : 0.85 } : null;
  },
});

/** Plays an announcement in a voice of the user's own sex, whichever player it is about. */
export function announce(name: string): void {
  const { sex } = me();
  hub.AudioHelper.Self?.playClip(`${BASE_PATH}/${sex === 2 ? 'woman' : 'man'}/${name}`);
}
