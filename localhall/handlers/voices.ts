/*
 * Tells a client which voices a player owns and uses, and stores a new choice for a game.
 * Ownership isn't stored here: it is worked out for each request from the voice table and the
 * dresses that the player has. The used voices are kept in the player's data and copied to the
 * user on a change.
 */
import { type Handlers, refuse } from '../handler.ts';
import { type Player, playerData } from '../Players.ts';
import { PlayerError } from '../tables/playerErrors.ts';
import { voice } from '../tables/voice.ts';
import { hasDress } from './bagItems.ts';

/** Voices that every player has. */
const FREE_VOICES = [1, 2];

const usedVoicesOf = (player: Player) =>
  playerData(player, 'voices', (): { used: Record<number, number> } => ({ used: {} })).used;

/** The voices that the player owns as skins, by game. */
function ownedVoicesOf(player: Player): Record<number, number[]> {
  const owned: Record<number, number[]> = {};
  for (const { gameid, voiceid, dressId } of voice.rows) {
    if (hasDress(player, dressId)) owned[gameid] = [...(owned[gameid] ?? []), voiceid];
  }
  return owned;
}

export const handlers: Handlers = {
  getVoices: ({ player }) => ({ owned_voice: ownedVoicesOf(player), used_voice: usedVoicesOf(player) }),

  useVoice: ({ player, fields: { game_id, voice_id } }) => {
    const isFree = FREE_VOICES.includes(voice_id);
    const isKnown = isFree || voice.rows.some(({ voiceid }) => voiceid === voice_id);
    if (!isKnown) return refuse(PlayerError.NO_SUCH_DRESS);

    // Free voices pass for whatever game is sent, others only if owned for this `game_id`. Without
    // an entry there, the lookup gives undefined, which is refused.
    const isOwned = isFree || ownedVoicesOf(player)[game_id]?.includes(voice_id);
    if (!isOwned) return refuse(PlayerError.NOT_YOURS);

    const usedVoices = usedVoicesOf(player);
    usedVoices[game_id] = voice_id;
    player.user.voice_pack_v2 = { ...usedVoices };

    return {};
  },
};
