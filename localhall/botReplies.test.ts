/*
 * Runs a hall server on a virtual clock to check how bots answer chat phrases and thrown items.
 * `sitWithBots` opens a desk and spies on what the hall pushes. Each `send` then passes one
 * request to its handler, lets time pass and returns what reached the first player: their own
 * message first, then a bot's reply if there is one.
 */
import { expect, test, vi } from 'vitest';
import { PHRASES as CHESS_PHRASES } from '../src/chess/phrases.ts';
import { Hall } from '../src/core/wire/hallMessages.ts';
import { setClock, VirtualClock } from '../src/engine/clock.ts';
import { COMMON_PHRASES } from '../src/table/chat/phrases.ts';
import { deskOf } from './Desk.ts';
import { HallServer } from './HallServer.ts';
import { isBot, openDesk } from './handlers/coinDesks.ts';

/** Seats players with bots. `send` returns the chat messages and thrown items that the first player then receives. */
function sitWithBots(playerCount: number, room = 1001) {
  const time = setClock(new VirtualClock());
  const hall = new HallServer();
  const players = Array.from({ length: playerCount }, (_, index) => hall.players.createPlayer('guest', `${index}`));
  const player = players[0]!;
  openDesk(hall, room, players);
  const bot = deskOf(hall, player)!.players.find(isBot)!;

  const push = vi.spyOn(hall, 'push');
  const send = async (name: 'chatAtDesk' | 'throwItemAtDesk', fields: object) => {
    // Without this, the messages of an earlier `send` would be returned again.
    push.mockClear();
    hall.handlers[name]!({ hall, player, fields } as never);
    // This has to exceed the reply delay of 3000 ms. After less time, the reply would be missing,
    // and the desk would still count as waiting and ignore the next request.
    await time.pass(4000);
    const isNews = (message: unknown) => message === Hall.deskChatReceived || message === Hall.itemThrownAtDesk;
    const received = push.mock.calls.filter(([uid, message]) => uid === player.user_id && isNews(message));
    return received.map(([, , content]) => content);
  };
  return { player, bot, send };
}

test('bots reply to a player’s phrase, and throw back what is thrown at them', async () => {
  const { player, bot, send } = sitWithBots(1);

  expect(await send('chatAtDesk', { content: '{}', msg_type: 2 })).toEqual([
    expect.objectContaining({ sender_id: player.user_id }),
    expect.objectContaining({ sender_id: expect.toSatisfy(isBot), content: expect.stringContaining('quickChat') }),
  ]);
  // Sender and target swap places in the reply, while the item stays the same.
  expect(await send('throwItemAtDesk', { target_user_id: bot, goods_id: 170 })).toEqual([
    { sender_id: player.user_id, target_user_id: bot, goods_id: 170 },
    { sender_id: bot, target_user_id: player.user_id, goods_id: 170 },
  ]);
});

test.each([
  ['chess', 1601, CHESS_PHRASES],
  ['the card game with mahjong tiles', 1411, COMMON_PHRASES],
])('in %s, bots reply with phrases of that table, so that its voice says what is written', async (_, room, phrases) => {
  const { send } = sitWithBots(1, room);
  const [, reply] = await send('chatAtDesk', { content: '{}', msg_type: 2 });
  const { quickChat, audioId } = JSON.parse((reply as { content: string }).content);
  // Text and voice are compared as a pair, since a phrase with the `audioId` of another one would
  // pass two separate checks.
  expect(phrases).toContainEqual({ str: quickChat, audioId });
});

test('bots don’t reply to phrases when several players sit at the desk', async () => {
  const { send } = sitWithBots(2);
  // The one message is the player's own.
  expect(await send('chatAtDesk', { content: '{}', msg_type: 2 })).toHaveLength(1);
});
