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
  /** The digits of its clips: who speaks, and how. */
  type: [number, number];
}

/** Everybody has these. */
export const STANDARD = 1;
export const DIALECT = 2;
/** Voices that were bought before each game had its own. */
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

/** What can be heard at a game, and what the player has of it. */
export function voicesOf(
  { game, hasDialect, prefersDialect, voicePack }: Player,
  { owned_voice, used_voice }: { owned_voice?: Record<number, number[]>; used_voice?: Record<number, number> },
): Voices {
  const standard = hasDialect ? [STANDARD, DIALECT] : [STANDARD];
  const packs = rowsOf(D.voice).filter(({ gameid }) => gameid === game);
  const bought =
    voicePack > FIRST_VOICE_DRESS ? packs.find(({ dressId }) => dressId === voicePack)?.voiceid : undefined;
  const owned = owned_voice?.[game] ?? (bought ? [bought] : []);
  // 0 when none was chosen.
  const used = used_voice?.[game] || bought || (hasDialect && prefersDialect ? DIALECT : STANDARD);
  return {
    all: [...standard, ...packs.map(({ voiceid }) => voiceid)],
    owned: [...new Set([...standard, ...owned])].sort((a, b) => a - b),
    used,
  };
}
