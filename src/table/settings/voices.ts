import { D, rowsOf } from '../../core/config/D.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    voice: VoiceRow;
  }
}

export interface VoiceRow {
  voiceid: number;
  gameid: number;
  dressId: number;
  /** The digits in the names of the voice's audio clips: the speaker, and the style. */
  type: [number, number];
}

/** Ids of the voices that players don't have to buy. Not every game has the dialect. */
export const STANDARD_VOICE = 1;
export const DIALECT_VOICE = 2;
/**
 * Skins with higher ids are voices. Players could equip them before it was possible to choose a voice for each game.
 */
const FIRST_VOICE_DRESS = 700_000;

export interface Voices {
  all: number[];
  owned: number[];
  used: number;
}

interface VoicePreferences {
  game: number;
  hasDialect: boolean;
  prefersDialect: boolean;
  voicePack: number;
}

/** Returns the voices of a game, those that the player owns, and the one in use. */
export function voicesOf(
  { game, hasDialect, prefersDialect, voicePack }: VoicePreferences,
  record: { owned_voice?: Record<number, number[]>; used_voice?: Record<number, number> },
): Voices {
  const standardVoices = hasDialect ? [STANDARD_VOICE, DIALECT_VOICE] : [STANDARD_VOICE];
  const voicesForSale = rowsOf(D.voice).filter(({ gameid }) => gameid === game);

  // The record may have no list for this game. The player then owns at most the voice that they have equipped.
  const equippedVoice = equippedVoiceOf(voicesForSale, voicePack);
  const boughtVoices = record.owned_voice?.[game] ?? (equippedVoice ? [equippedVoice] : []);

  // The record contains 0 if the player has chosen no voice.
  const chosenVoice = record.used_voice?.[game];
  const preferredStandardVoice = hasDialect && prefersDialect ? DIALECT_VOICE : STANDARD_VOICE;

  return {
    all: [...standardVoices, ...voicesForSale.map(({ voiceid }) => voiceid)],
    owned: [...new Set([...standardVoices, ...boughtVoices])].sort((a, b) => a - b),
    used: chosenVoice || equippedVoice || preferredStandardVoice,
  };
}

/** Returns the voice that the player has equipped as a skin, from the time before voices were chosen for each game. */
function equippedVoiceOf(voices: readonly VoiceRow[], equippedSkin: number): number | undefined {
  const isVoice = equippedSkin > FIRST_VOICE_DRESS;
  return isVoice ? voices.find(({ dressId }) => dressId === equippedSkin)?.voiceid : undefined;
}
