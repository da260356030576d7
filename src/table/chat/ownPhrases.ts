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
    /** Ids of the rows in `quickChattavo` with the chat phrases of this voice. */
    ShortcutId?: readonly number[] | null;
  }
}

interface PhraseRow {
  chat: string;
  audioId: number;
  /** 1 if the chat phrase is spoken in the regional dialect. */
  is_dialect?: number | null;
}

/** Highest id of the voices that every player has in a game. These have no phrases of their own. */
const LAST_COMMON_VOICE = 2;
/** Ids above this one belong to voices that players can buy and use in all games. */
const FIRST_DRESS_VOICE = 700_000;

/**
 * Returns the chat phrases of the voice that the player uses in this game: the one chosen for it, or else the one for
 * all games. The list is empty for voices that every player has, and in card games, which have no others.
 */
export function ownPhrases(): Phrase[] {
  if (globalData.getMjconfig()?.table?.isNotMahjong) return [];

  const { voice_pack: generalVoice, voice_pack_v2: voicesByGame } = me();
  const gameVoice = voicesByGame?.[globalData.gameID];
  if (gameVoice) return gameVoice > LAST_COMMON_VOICE ? phrasesOf(gameVoice) : [];
  return generalVoice > FIRST_DRESS_VOICE ? phrasesOf(generalVoice) : [];
}

/** Returns the chat phrases of a voice. Leaves out ids that the configuration doesn't have. */
function phrasesOf(voice: number): Phrase[] {
  const phraseIds = D.voice[voice]?.ShortcutId ?? [];
  return phraseIds.flatMap((id) => {
    const row = D.quickChattavo[id];
    return row ? { str: row.chat, audioId: row.audioId } : [];
  });
}
