import { globalData } from '../../core/state/GlobalData.ts';
import { registerSounds, type SpokenRow } from '../../engine/sound/sounds.ts';
import { tileName } from '../board/notation.ts';
import { COMMON_PHRASES, DIALECT_PHRASES, type Phrase, SICHUAN_PHRASES } from '../chat/phrases.ts';
import type { MjSoundBase } from './MjSoundBase.ts';

const DIGITS = '零一二三四五六七八九';
const [TILE_SOUND, MELD_SOUND] = ['mj-tile-lay-2', 'mj-meld'];

/** By clip number: the spoken text, and the sound to play if there is no speech. */
const SPOKEN_CALLS: Record<string, readonly [say: string, file: string] | undefined> = {
  51: ['吃', MELD_SOUND],
  52: ['碰', MELD_SOUND],
  53: ['杠', 'mj-kong'],
  200: ['飘财', MELD_SOUND],
  107: ['听', MELD_SOUND],
  114: ['补花', MELD_SOUND],
  500: ['胡', 'mj-win'],
};

/**
 * Clips are named by kind, sex, language and number: `1_2_2_52_1` is a woman's "碰". Names like `2_...` are chat
 * phrases, where women have the sex 8.
 */
export const createSpeechLookup =
  (dialect: readonly Phrase[], first = 0) =>
  (name: string): SpokenRow | null => {
    const [kind, sex, language, number] = name.split('_');
    const pitch = sex === '2' || sex === '8' ? 1.25 : 0.85;
    if (kind === '2') {
      const phrase = language === '1' ? dialect[Number(number) - first] : COMMON_PHRASES[Number(number)];
      return phrase ? { say: phrase.str, file: 'ui-message', pitch } : null;
    }
    const gameText = (globalData.gameSound as MjSoundBase | undefined)?.wordFor(Number(number));
    const [say, file] = gameText
      ? [gameText, MELD_SOUND]
      : (SPOKEN_CALLS[number!] ?? [spokenTileName(Number(number)), TILE_SOUND]);
    return { say, file, pitch };
  };

const spokenTileName = (tile: number) => tileName(tile).replace(/\d/, (digit) => DIGITS[Number(digit)]!);

registerSounds({
  'audio_normal://*': createSpeechLookup(DIALECT_PHRASES),
  'audio_tianjmj://*': createSpeechLookup(DIALECT_PHRASES),
  'audio_xuezdd://*': createSpeechLookup(SICHUAN_PHRASES, 1),
});
