import { expect, test, vi } from 'vitest';
import { Hall } from '../src/core/wire/hallMessages.ts';
import { setClock, VirtualClock } from '../src/engine/clock.ts';
import { deskOf } from './Desk.ts';
import { HallServer } from './HallServer.ts';
import { isBot, openDesk } from './handlers/coinDesks.ts';

test('bots reply to a player’s phrase, and throw back what is thrown at them', async () => {
  const time = setClock(new VirtualClock());
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  openDesk(hall, 1001, [player]);
  const bot = deskOf(hall, player)!.players.find(isBot)!;

  const push = vi.spyOn(hall, 'push');
  const send = async (name: 'chatAtDesk' | 'throwItemAtDesk', fields: object) => {
    push.mockClear();
    hall.handlers[name]!({ hall, player, fields } as never);
    await time.pass(4000);
    const isNews = (message: unknown) => message === Hall.deskChatReceived || message === Hall.itemThrownAtDesk;
    return push.mock.calls.filter(([, message]) => isNews(message)).map(([, , content]) => content);
  };

  expect(await send('chatAtDesk', { content: '{}', msg_type: 2 })).toEqual([
    expect.objectContaining({ sender_id: player.user_id }),
    expect.objectContaining({ sender_id: expect.toSatisfy(isBot), content: expect.stringContaining('quickChat') }),
  ]);
  expect(await send('throwItemAtDesk', { target_user_id: bot, goods_id: 170 })).toEqual([
    { sender_id: player.user_id, target_user_id: bot, goods_id: 170 },
    { sender_id: bot, target_user_id: player.user_id, goods_id: 170 },
  ]);
});
