import { registerSounds } from '../../../../engine/sound/sounds.ts';

/** Pitch of each character's voice. Small characters have high ones. */
const PITCH: Record<string, number | undefined> = { cat: 1.3, panda: 0.8, fox: 1.1, rabbit: 1.5 };

// At "audio_assistant://cat/你好", the cat says "你好".
registerSounds({
  'audio_assistant://*': (name) => {
    const [character = '', say = ''] = name.split('/');
    return { say, pitch: PITCH[character], file: 'ui-message' };
  },
});
