import { type Handlers, refuse } from '../handler.ts';
import { own, type Player } from '../Players.ts';
import { PlayerError } from '../tables/playerErrors.ts';
import { voice } from '../tables/voice.ts';

/** Voices that everybody has. */
const FREE = [1, 2];

const voicesOf = (player: Player) =>
  own(player, 'voices', (): { owned: Record<number, number[]>; used: Record<number, number> } => ({
    owned: {},
    used: {},
  }));

export const handlers: Handlers = {
  105011: ({ player }) => {
    const { owned: owned_voice, used: used_voice } = voicesOf(player);
    return { owned_voice, used_voice };
  },

  105012: ({ player, fields: { game_id, voice_id } }) => {
    const { owned, used } = voicesOf(player);
    const isKnown = FREE.includes(voice_id) || voice.rows.some(({ voiceid }) => voiceid === voice_id);
    if (!isKnown) return refuse(PlayerError.NO_SUCH_DRESS);
    if (!FREE.includes(voice_id) && !owned[game_id]?.includes(voice_id)) return refuse(PlayerError.NOT_YOURS);
    used[game_id] = voice_id;
    player.user.voice_pack_v2 = { ...used };
    return {};
  },
};
