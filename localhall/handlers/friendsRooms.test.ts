import { expect, test } from 'vitest';
import { HallServer } from '../HallServer.ts';
import { handlers } from './friendsRooms.ts';

test('a player who wants to play on after their friend has left the new room gets a room of their own', () => {
  const hall = new HallServer();
  const [friend, player] = ['a', 'b'].map((name) => hall.players.createPlayer('guest', name));
  const request = (id: 116001 | 116003 | 116004 | 116019, sender: typeof player, fields: object) =>
    (handlers[id] as any)({ hall, player: sender, fields });
  const { bf_id } = request(116001, friend, { game_id: 4041, user_num: 2, rule: [] });
  request(116003, friend, { bf_id });
  const next = request(116019, friend, { bf_id });
  request(116003, friend, next);
  expect(request(116004, player, request(116019, player, { bf_id }))).toMatchObject({ owner_id: player!.user_id });
});
