import { expect, test } from 'vitest';
import { HallServer } from '../HallServer.ts';
import { handlers } from './friendsRooms.ts';

test('a player who wants to play on after their friend has left the new room gets a room of their own', () => {
  const hall = new HallServer();
  const [friend, player] = ['a', 'b'].map((name) => hall.players.createPlayer('guest', name));
  const request = (
    name: 'createFriendRoom' | 'leaveFriendRoom' | 'getFriendRoom' | 'reopenFriendRoom',
    sender: typeof player,
    fields: object,
  ) => (handlers[name] as any)({ hall, player: sender, fields });
  const { bf_id } = request('createFriendRoom', friend, { game_id: 4040, user_num: 2, rule: [] });
  request('leaveFriendRoom', friend, { bf_id });
  const next = request('reopenFriendRoom', friend, { bf_id });
  request('leaveFriendRoom', friend, next);
  expect(request('getFriendRoom', player, request('reopenFriendRoom', player, { bf_id }))).toMatchObject({
    owner_id: player!.user_id,
  });
});
