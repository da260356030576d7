import { globalData } from '../../core/state/GlobalData.ts';
import { registerSounds, type SpokenRow } from '../../engine/sound/sounds.ts';
import { tileName } from '../board/notation.ts';
import { COMMON, DIALECT, type Phrase, SICHUAN } from '../chat/phrases.ts';
import type { MjSoundBase } from './MjSoundBase.ts';

const DIGITS = '零一二三四五六七八九';
const [TILE, EFFECT] = ['mj-tile-lay-2', 'mj-meld'];

/** By clip number: the spoken text, and the sound to play if there is no speech. */
const CALLS: Record<string, readonly [say: string, file: string] | undefined> = {
  51: ['吃', EFFECT],
  52: ['碰', EFFECT],
  53: ['杠', 'mj-kong'],
  200: ['飘财', EFFECT],
  107: ['听', EFFECT],
  114: ['补花', EFFECT],
  500: ['胡', 'mj-win'],
};

/**
 * Clips are named by kind, sex, language and number: `1_2_2_52_1` is a woman's "碰". Names like `2_...` are chat
 * phrases, where women have the sex 8.
 */
export const spokenIn =
  (dialect: readonly Phrase[], first = 0) =>
  (name: string): SpokenRow | null => {
    const [kind, sex, language, number] = name.split('_');
    const pitch = sex === '2' || sex === '8' ? 1.25 : 0.85;
    if (kind === '2') {
      const phrase = language === '1' ? dialect[Number(number) - first] : COMMON[Number(number)];
      return phrase ? { say: phrase.str, file: 'ui-message', pitch } : null;
    }
    const gameText = (globalData.gameSound as MjSoundBase | undefined)?.wordFor(Number(number));
    const [say, file] = gameText ? [gameText, EFFECT] : (CALLS[number!] ?? [spokenName(Number(number)), TILE]);
    return { say, file, pitch };
  };

const spokenName = (tile: number) => tileName(tile).replace(/\d/, (digit) => DIGITS[Number(digit)]!);

registerSounds({
  'audio_normal://*': spokenIn(DIALECT),
  'audio_tianjmj://*': spokenIn(DIALECT),
  'audio_xuezdd://*': spokenIn(SICHUAN, 1),
});
