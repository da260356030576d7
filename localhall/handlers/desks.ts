import { Hall } from '../../src/core/wire/hallMessages.ts';
import { type Desk, deskOf } from '../Desk.ts';
import { type Call, type Handlers, refuse } from '../handler.ts';
import { huntOf } from '../hunts.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { RoomError } from '../tables/roomErrors.ts';

/** Values of `is_online`. */
const [ONLINE, OFFLINE] = [1, 2];

/** Notifies the desk when a player connects or disconnects. */
export const events: PlayerEvents = {
  entered: (hall, player) => deskOf(hall, player)?.handleConnection(player, true),
  left: (hall, player) => deskOf(hall, player)?.handleConnection(player, false),
};

/** The state of all seats, and all payments of the current hand. */
function deskStateOf(desk: Desk) {
  const { hall, paymentHistory } = desk;
  const isOnline = (uid: number) => {
    const isBot = !hall.players.find(uid);
    return isBot || hall.isOnline(uid);
  };

  return {
    extradata: paymentHistory.map(({ extradata }) => extradata),
    players: desk.players.map((user_id, seat) => ({
      user_id,
      is_double: desk.doubled.includes(user_id) ? 1 : 0,
      is_online: isOnline(user_id) ? ONLINE : OFFLINE,
      revive_coin_num: 0,
      state: desk.game?.coinStatusOf?.(seat) ?? 0,
      ...huntOf(desk, user_id),
      details: paymentHistory.map(({ scores }) => ({ score_type: 0, score: scores[seat]!, grade_score: 0 })),
    })),
  };
}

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

  getDeskState: ({ hall, player, head }) => {
    const desk = deskOf(hall, player);
    if (!desk) return refuse(RoomError.NO_SUCH_DESK);

    const state = deskStateOf(desk);
    // A player who reconnects sends the request without a callback id, and expects a push message.
    if (!head.CallbackId) hall.push(player.user_id, Hall.getDeskState, { ret: 1, err_id: 0, ...state });
    if (!desk.isPlaying) desk.plan.sendLastResult?.(player.user_id);

    return state;
  },

  // Called when a player without coins gives up.
  admitDefeat: ({ hall, player }) => {
    deskOf(hall, player)?.admitDefeat(player);
    return {};
  },
};
