import { phrases as CARD_PHRASES } from '../../src/cards/chat/phrases.ts';
import { PHRASES as CHESS_PHRASES } from '../../src/chess/phrases.ts';
import { ChatType, Connection } from '../../src/core/wire/hall/coinRooms.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { COMMON_PHRASES, type Phrase } from '../../src/table/chat/phrases.ts';
import { replyLater } from '../botReplies.ts';
import { type Desk, deskOf } from '../Desk.ts';
import { type Call, type Handlers, refuse } from '../handler.ts';
import { huntOf } from '../hunts.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { randomItem } from '../random.ts';
import { RoomError } from '../tables/roomErrors.ts';
import { isBot } from './coinDesks.ts';
import { botProfileOf } from './userOthers.ts';

const CARD_REPLIES = CARD_PHRASES.slice(1, 5);
/**
 * Phrases with which bots reply, by game id, and those for all other games. Each table only speaks its own phrases. These
 * make sense at any time during a hand.
 */
const REPLIES: Record<number, readonly Phrase[] | undefined> = {
  1001: CARD_REPLIES,
  4124: CARD_REPLIES,
  4003: CHESS_PHRASES.slice(4),
};
const COMMON_REPLIES = COMMON_PHRASES.slice(4);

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
      is_online: isOnline(user_id) ? Connection.ONLINE : Connection.OFFLINE,
      revive_coin_num: 0,
      state: desk.game?.coinStatusOf?.(seat) ?? 0,
      ...huntOf(desk, user_id),
      details: paymentHistory.map(({ scores }) => ({ score_type: 0, score: scores[seat]!, grade_score: 0 })),
    })),
  };
}

/** Returns the chat message with which a bot replies to a phrase, in the format of the client. */
function phraseFrom(bot: number, { plan }: Desk): string {
  const { str: quickChat, audioId } = randomItem(REPLIES[plan.gameId] ?? COMMON_REPLIES);
  return JSON.stringify({ quickChat, audioId, sex: botProfileOf(bot).sex });
}

/**
 * Lets one of the bots at the desk reply to a chat message, with the same emote or with a phrase of its own. Bots stay
 * silent if there are several players, who probably talk to each other.
 */
export function letBotReply(
  desk: Desk,
  { content, msg_type }: { content: string; msg_type: number },
  send: (bot: number, content: string) => void,
): void {
  const bots = desk.players.filter(isBot);
  const isAloneWithBots = bots.length > 0 && bots.length === desk.players.length - 1;
  if (!isAloneWithBots) return;

  const bot = randomItem(bots);
  replyLater(desk, () => send(bot, msg_type === ChatType.EMOTE ? content : phraseFrom(bot, desk)));
}

/** Sends a chat message to everybody at the player's desk. */
function sendChat({ hall, player, fields }: Call<'chatAtDesk'>): object {
  const desk = deskOf(hall, player);
  if (!desk) return refuse(RoomError.NO_SUCH_DESK);

  const send = (sender_id: number, content: string) =>
    desk.broadcast(Hall.deskChatReceived, { sender_id, content, emo_id: 0, is_emo_id: fields.msg_type });
  send(player.user_id, fields.content);
  letBotReply(desk, fields, send);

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
