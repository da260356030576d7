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
  const { owned_voice: ownedByGame, used_voice: chosenByGame } = record;
  const standardVoices = hasDialect ? [STANDARD_VOICE, DIALECT_VOICE] : [STANDARD_VOICE];
  const voiceRows = rowsOf(D.voice).filter(({ gameid }) => gameid === game);
  const boughtVoice =
    voicePack > FIRST_VOICE_DRESS ? voiceRows.find(({ dressId }) => dressId === voicePack)?.voiceid : undefined;
  const ownedVoices = ownedByGame?.[game] ?? (boughtVoice ? [boughtVoice] : []);
  const preferredStandardVoice = hasDialect && prefersDialect ? DIALECT_VOICE : STANDARD_VOICE;

  return {
    all: [...standardVoices, ...voiceRows.map(({ voiceid }) => voiceid)],
    owned: [...new Set([...standardVoices, ...ownedVoices])].sort((a, b) => a - b),
    // The record contains 0 if the player has chosen no voice.
    used: chosenByGame?.[game] || boughtVoice || preferredStandardVoice,
  };
}
