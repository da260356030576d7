import { Hall } from '../../src/core/wire/hallMessages.ts';
import { deskOf } from '../Desk.ts';
import { type Call, type Handlers, refuse } from '../handler.ts';
import { huntOf } from '../hunts.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { RoomError } from '../tables/roomErrors.ts';

/** The value of `is_online` for a lost connection; 1 means connected. */
const OFFLINE = 2;

/**
 * Notifies the desk when a player connects or disconnects. The hand goes on without a player who loses the connection.
 */
export const events: PlayerEvents = {
  entered: (hall, player) => deskOf(hall, player)?.handleConnection(player, true),
  left: (hall, player) => deskOf(hall, player)?.handleConnection(player, false),
};

/** Sends a chat message to everybody at the player's desk. */
function sendChat({ hall, player, fields }: Call<'chatAtDesk'>): object {
  const desk = deskOf(hall, player);
  if (!desk) return refuse(RoomError.NO_SUCH_DESK);
  const { content, msg_type: is_emo_id } = fields;
  desk.broadcast(Hall.deskChatReceived, { sender_id: player.user_id, content, emo_id: 0, is_emo_id });
  return {};
}

export const handlers: Handlers = {
  chatAtDesk: sendChat,

  // The state of all seats. A player who reconnects requests it without a callback id and gets a push message.
  getDeskState: ({ hall, player, head }) => {
    const desk = deskOf(hall, player);
    if (!desk) return refuse(RoomError.NO_SUCH_DESK);
    const answer = {
      extradata: desk.paymentHistory.map(({ extradata }) => extradata),
      players: desk.players.map((user_id, seat) => ({
        user_id,
        is_double: desk.doubled.includes(user_id) ? 1 : 0,
        is_online: !hall.players.find(user_id) || hall.isOnline(user_id) ? 1 : OFFLINE,
        revive_coin_num: 0,
        state: desk.game?.coinStatusOf?.(seat) ?? 0,
        ...huntOf(desk, user_id),
        details: desk.paymentHistory.map(({ scores }) => ({ score_type: 0, score: scores[seat]!, grade_score: 0 })),
      })),
    };
    if (!head.CallbackId) hall.push(player.user_id, Hall.getDeskState, { ret: 1, err_id: 0, ...answer });
    if (!desk.isPlaying) desk.plan.sendLastResult?.(player.user_id);
    return answer;
  },

  // Called when a player without coins gives up.
  admitDefeat: ({ hall, player }) => {
    deskOf(hall, player)?.admitDefeat(player);
    return {};
  },
};
