import { D, rowsOf } from '../../core/config/D.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    voice: VoiceRow;
  }
}
declare module '../../core/state/dress.ts' {
  interface ItemDressRow {
    dressPreview?: string;
  }
}

export interface VoiceRow {
  voiceid: number;
  gameid: number;
  dressId: number;
  /** The digits in the names of the voice's clips: the speaker, and the style. */
  type: [number, number];
}

/** Voices that every player has. */
export const STANDARD = 1;
export const DIALECT = 2;
/** Skins with higher ids are voices. They date from the time before players chose a voice for each game. */
const FIRST_VOICE_DRESS = 700_000;

export interface Voices {
  all: number[];
  owned: number[];
  used: number;
}

interface Player {
  game: number;
  hasDialect: boolean;
  prefersDialect: boolean;
  voicePack: number;
}

/** Returns the voices of a game, those that the player owns, and the one in use. */
export function voicesOf(
  { game, hasDialect, prefersDialect, voicePack }: Player,
  { owned_voice, used_voice }: { owned_voice?: Record<number, number[]>; used_voice?: Record<number, number> },
): Voices {
  const standard = hasDialect ? [STANDARD, DIALECT] : [STANDARD];
  const packs = rowsOf(D.voice).filter(({ gameid }) => gameid === game);
  const bought =
    voicePack > FIRST_VOICE_DRESS ? packs.find(({ dressId }) => dressId === voicePack)?.voiceid : undefined;
  const owned = owned_voice?.[game] ?? (bought ? [bought] : []);
  // The record contains 0 if the player has chosen no voice.
  const used = used_voice?.[game] || bought || (hasDialect && prefersDialect ? DIALECT : STANDARD);
  return {
    all: [...standard, ...packs.map(({ voiceid }) => voiceid)],
    owned: [...new Set([...standard, ...owned])].sort((a, b) => a - b),
    used,
  };
}
