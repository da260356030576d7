import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { me } from '../../services/player/me.ts';
import type { Phrase } from './phrases.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    quickChattavo: PhraseRow;
  }
}
declare module '../settings/voices.ts' {
  interface VoiceRow {
    /** Rows of `quickChattavo` with the phrases of this voice. */
    ShortcutId?: readonly number[] | null;
  }
}

interface PhraseRow {
  chat: string;
  audioId: number;
  /** 1: spoken in the regional dialect. */
  is_dialect?: number | null;
}

/** The first two voices of a game are available to everybody. Voices that are skins have ids above `FIRST_DRESS`. */
const [COMMON_VOICES, FIRST_DRESS_VOICE] = [2, 700_000];

/**
 * Returns the phrases of the voice that the player uses in this game: the one chosen for it, or else the one for all
 * games. Empty for common voices.
 */
export function ownPhrases(): Phrase[] {
  const { voice_pack, voice_pack_v2 } = me();
  const gameVoice = voice_pack_v2?.[globalData.gameID];
  const hasPhrases = gameVoice ? gameVoice > COMMON_VOICES : voice_pack > FIRST_DRESS_VOICE;
  const ids = (hasPhrases && D.voice[gameVoice || voice_pack]?.ShortcutId) || [];
  return ids.flatMap((id) => {
    const row = D.quickChattavo[id];
    return row ? { str: row.chat, audioId: row.audioId } : [];
  });
}
