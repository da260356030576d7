import { globalData } from '../../core/state/GlobalData.ts';
import { registerSounds, type SpokenRow } from '../../engine/sound/sounds.ts';
import { tileName } from '../board/notation.ts';
import { COMMON_PHRASES, DIALECT_PHRASES, type Phrase, SICHUAN_PHRASES } from '../chat/phrases.ts';
import type { MjSoundBase } from './MjSoundBase.ts';

const DIGITS = '零一二三四五六七八九';
const [TILE_SOUND, MELD_SOUND] = ['mj-tile-lay-2', 'mj-meld'];
const [WOMAN_PITCH, MAN_PITCH] = [1.25, 0.85];
/** First part of the clip names of chat phrases. */
const CHAT_KIND = '2';
const DIALECT = '1';

/** A spoken text, and the sound to play if there is no speech. */
type SpokenCall = readonly [say: string, file: string];

/**
 * Spoken announcements, such as "碰" for a pong, by clip number. None is replaced by the sound of a kong or a win, because
 * the table plays that one itself a moment later.
 */
const SPOKEN_CALLS: Record<number, SpokenCall | undefined> = {
  51: ['吃', MELD_SOUND],
  52: ['碰', MELD_SOUND],
  53: ['杠', MELD_SOUND],
  200: ['飘财', MELD_SOUND],
  107: ['听', MELD_SOUND],
  114: ['补花', MELD_SOUND],
  500: ['胡', MELD_SOUND],
};

/**
 * Creates a function that finds the text for a clip name. Names consist of kind, sex, language and number: `1_2_2_52_1`
 * is a woman's "碰". Names like `2_...` are chat phrases, where women have the sex 8 or, in some dialects, 2. Phrases in
 * `dialect` are numbered from `first`.
 */
export const createSpeechLookup =
  (dialect: readonly Phrase[], first = 0) =>
  (name: string): SpokenRow | null => {
    const [kind, sex, language, numberText] = name.split('_');
    const number = Number(numberText);
    const isWoman = sex === '2' || sex === '8';
    const pitch = isWoman ? WOMAN_PITCH : MAN_PITCH;

    if (kind === CHAT_KIND) {
      const phrase = language === DIALECT ? dialect[number - first] : COMMON_PHRASES[number];
      return phrase ? { say: phrase.str, file: 'ui-message', pitch } : null;
    }

    const [say, file] = findCall(number);
    return { say, file, pitch };
  };

/** Returns the text for a clip number at the running game's table: a call or, if there is none, the name of a tile. */
function findCall(clipNumber: number): SpokenCall {
  const gameText = (globalData.gameSound as MjSoundBase | undefined)?.wordFor(clipNumber);
  if (gameText) return [gameText, MELD_SOUND];
  return SPOKEN_CALLS[clipNumber] ?? [spokenTileName(clipNumber), TILE_SOUND];
}

const spokenTileName = (tile: number) => tileName(tile).replace(/\d/, (digit) => DIGITS[Number(digit)]!);

registerSounds({
  'audio_normal://*': createSpeechLookup(DIALECT_PHRASES),
  'audio_tianjmj://*': createSpeechLookup(DIALECT_PHRASES),
  'audio_xuezdd://*': createSpeechLookup(SICHUAN_PHRASES, 1),
});
