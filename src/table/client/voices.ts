import { globalData } from '../../core/state/GlobalData.ts';
import { registerSounds, type SpokenRow } from '../../engine/sound/sounds.ts';
import { tileName } from '../board/notation.ts';
import { DIALECT_PHRASES, type Phrase, SICHUAN_PHRASES } from '../chat/phrases.ts';
import type { MjSoundBase } from './MjSoundBase.ts';

const DIGITS = '零一二三四五六七八九';
/**
 * Sounds to play if a tile or a call can't be spoken. They differ from those with which the tiles arrive on the table,
 * because these follow a moment later.
 */
const [TILE_SOUND, CALL_SOUND] = ['mj-tile-pick', 'mj-meld'];
const [WOMAN_PITCH, MAN_PITCH] = [1.25, 0.85];
/** First part of the clip names of chat phrases. */
const CHAT_KIND = '2';
/** Languages in clip names. Bought voices have others, and speak only the phrases in dialect. */
const [STANDARD, DIALECT] = ['2', '1'];

/** Spoken announcements, such as "碰" for a pong, by clip number. */
const SPOKEN_CALLS: Record<number, string | undefined> = {
  51: '吃',
  52: '碰',
  53: '杠',
  200: '飘财',
  107: '听',
  114: '补花',
  500: '胡',
};

/**
 * Creates a function that finds the text for a clip name. Names consist of kind, sex, language and number: `1_2_2_52_1`
 * is a woman's "碰". Names like `2_...` are chat phrases, where women have the sex 8 or, in some dialects, 2. Phrases in
 * `dialect` are numbered from `first`, but those of bought voices from 0. All others depend on the current game.
 */
export const createSpeechLookup =
  (dialect: readonly Phrase[], first = 0) =>
  (name: string): SpokenRow | null => {
    const [kind, sex, language, numberText] = name.split('_');
    const number = Number(numberText);
    const isWoman = sex === '2' || sex === '8';
    const pitch = isWoman ? WOMAN_PITCH : MAN_PITCH;

    if (kind === CHAT_KIND) {
      const dialectIndex = language === DIALECT ? number - first : number;
      const phrase = language === STANDARD ? globalData.gameData?.chatDc[0][number] : dialect[dialectIndex];
      return phrase ? { say: phrase.str, file: 'ui-message', pitch } : null;
    }

    const call = (globalData.gameSound as MjSoundBase | undefined)?.wordFor(number) || SPOKEN_CALLS[number];
    return call ? { say: call, file: CALL_SOUND, pitch } : { say: spokenTileName(number), file: TILE_SOUND, pitch };
  };

const spokenTileName = (tile: number) => tileName(tile).replace(/\d/, (digit) => DIGITS[Number(digit)]!);

registerSounds({
  'audio_normal://*': createSpeechLookup(DIALECT_PHRASES),
  'audio_tianjmj://*': createSpeechLookup(DIALECT_PHRASES),
  'audio_xuezdd://*': createSpeechLookup(SICHUAN_PHRASES, 1),
});
