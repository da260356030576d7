/*
 * Runs the friend room handlers against a real `HallServer` and checks their replies, without a
 * client or a network. Rooms are kept per hall, so the new hall before each test starts without
 * any, and requests build on each other: a room must be created before it can be joined, left or
 * reopened. What one request returns is often passed on as the fields of the next. Seats, bots and
 * thrown items go through `hall.handlers`, because the handlers imported here don't cover them.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { Seats } from '../../src/core/wire/hall/friendsRooms.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { HallServer } from '../HallServer.ts';
import type { Player } from '../Players.ts';
import { FriendsError } from '../tables/friendsErrors.ts';
import { handlers } from './friendsRooms.ts';
import { botProfileOf } from './userOthers.ts';

const [GUANDAN, BLOOD, CHESS] = [4124, 4041, 4003];
let hall: HallServer;
let friend: Player;
let player: Player;

beforeEach(() => {
  hall = new HallServer();
  friend = hall.players.createPlayer('guest', 'a');
  player = hall.players.createPlayer('guest', 'b');
});

/**
 * The cast skips the type check of the fields, so tests can pass incomplete requests or a whole
 * reply. A refusal is returned like any other answer and is recognised by its `err_id`.
 */
const request = (
  name:
    | 'createFriendRoom'
    | 'joinFriendRoom'
    | 'leaveFriendRoom'
    | 'getFriendRoom'
    | 'getOwnFriendRooms'
    | 'reopenFriendRoom',
  sender: Player,
  fields: object,
) => (handlers[name] as any)({ hall, player: sender, fields });

test('a player who wants to play on after their friend has left the new room gets a room of their own', () => {
  const { bf_id } = request('createFriendRoom', friend, { game_id: BLOOD, user_num: 4, rule: [] });
  // Joining needs the room number as well as the id. Only members can read it, so the friend asks
  // for the room and the reply serves as the join request.
  request('joinFriendRoom', player, request('getFriendRoom', friend, { bf_id }));
  for (const member of [friend, player]) request('leaveFriendRoom', member, { bf_id });

  const next = request('reopenFriendRoom', friend, { bf_id });
  request('leaveFriendRoom', friend, next);
  // The friend was alone in the next room, so leaving ended it and the player has to get another
  // one. `getFriendRoom` only answers members, so this also shows that the player has entered it.
  expect(request('getFriendRoom', player, request('reopenFriendRoom', player, { bf_id }))).toMatchObject({
    owner_id: player.user_id,
  });
});

test('only players who were in a friend room can play on in its next room', () => {
  const { bf_id } = request('createFriendRoom', friend, { game_id: BLOOD, user_num: 4, rule: [] });
  request('leaveFriendRoom', friend, { bf_id });
  expect(request('reopenFriendRoom', player, { bf_id })).toMatchObject({ err_id: FriendsError.NO_SUCH_ROOM });
  expect(request('reopenFriendRoom', friend, { bf_id })).toMatchObject({ bf_id: expect.any(Number) });
});

test('a guest who has left a friend room still finds it in their list, but not once it has ended', () => {
  const { bf_id } = request('createFriendRoom', friend, { game_id: BLOOD, user_num: 4, rule: [] });
  const listedRooms = () => request('getOwnFriendRooms', player, { page: 0 }).room_list.map((room: any) => room.bf_id);
  expect(listedRooms(), 'before they have joined').toEqual([]);

  request('joinFriendRoom', player, request('getFriendRoom', friend, { bf_id }));
  request('leaveFriendRoom', player, { bf_id });
  expect(listedRooms(), 'after they have left').toEqual([bf_id]);

  // The friend is the last member, so the room ends here. Until then it stayed open and could be
  // entered again.
  request('leaveFriendRoom', friend, { bf_id });
  expect(listedRooms(), 'after the room has ended').toEqual([]);
});

test('bots go on in the next room with the players, and keep the friends’ seats free', () => {
  const { bf_id } = request('createFriendRoom', friend, { game_id: BLOOD, user_num: 4, rule: [] });
  request('joinFriendRoom', player, request('getFriendRoom', friend, { bf_id }));
  // Bots are invited only after both friends have joined, because a new member removes the bots
  // from a waiting room.
  const inviteBot = () => hall.handlers.reportFriendRoomShared!({ hall, player: friend, fields: { bf_id } } as never);
  inviteBot();
  inviteBot();
  for (const member of [friend, player]) request('leaveFriendRoom', member, { bf_id });

  for (const member of [friend, player]) {
    const fields = request('reopenFriendRoom', member, { bf_id });
    const { room_user } = hall.handlers.getFriendSeats!({ hall, player: member, fields } as never) as Seats;
    // The two occupied seats are the bots', as no friend has taken one. When the second friend
    // enters, the bots are removed and seated again: 4 seats minus 2 members leaves room for both.
    expect(room_user.filter(({ uid }) => uid)).toHaveLength(2);
  }
});

test('bots in a friend room have different names', () => {
  const countNames = () => {
    const { bf_id } = request('createFriendRoom', friend, { game_id: BLOOD, user_num: 4, rule: [] });
    const call = { hall, player: friend, fields: { bf_id } } as never;
    for (const _ of '123') hall.handlers.reportFriendRoomShared!(call);

    const { room_user } = hall.handlers.getFriendSeats!(call) as Seats;
    // The friend has to leave before the next round, since a player who is still in a room can't
    // create another.
    request('leaveFriendRoom', friend, { bf_id });
    const bots = room_user.filter(({ uid }) => uid);
    // Digits are dropped, so names that differ only in their number count as the same. Three
    // different names must remain in each of the 15 rooms.
    return new Set(bots.map(({ uid }) => botProfileOf(uid).name.replace(/\d+/, ''))).size;
  };
  expect(Array.from({ length: 15 }, countNames)).toEqual(Array(15).fill(3));
});

test.each([GUANDAN, BLOOD])('friends can only play game %i with as many players as it needs', (game_id) => {
  const create = (user_num: number) => request('createFriendRoom', friend, { game_id, user_num, rule: [] });
  expect(create(2)).toMatchObject({ err_id: FriendsError.WRONG_ROOM });
  expect(create(4)).toMatchObject({ bf_id: expect.any(Number) });
});

test('friends can’t create a room without any hands', () => {
  // `ju_shu` is always passed, because a missing value would count as 1 hand.
  const create = (ju_shu: number) =>
    request('createFriendRoom', friend, { game_id: GUANDAN, user_num: 4, ju_shu, rule: [] });
  expect(create(0)).toMatchObject({ err_id: FriendsError.WRONG_ROOM });
  expect(create(1)).toMatchObject({ bf_id: expect.any(Number) });
});

test('friends who watch a game of chess also see what its players throw at each other', () => {
  const onlooker = hall.players.createPlayer('guest', 'c');
  const { bf_id } = request('createFriendRoom', friend, { game_id: CHESS, user_num: 2, rule: [] });
  const room = request('getFriendRoom', friend, { bf_id });
  // Three members fit in this room for 2 because chess may be watched; other games would refuse
  // the third as full.
  for (const other of [player, onlooker]) request('joinFriendRoom', other, room);
  for (const [bf_site, sender] of [friend, player].entries())
    hall.handlers.takeFriendSeat!({ hall, player: sender, fields: { bf_id, bf_site, ip: '' } } as never);

  const push = vi.spyOn(hall, 'push');
  const thrown = { goods_id: 177, target_user_id: player.user_id };
  hall.handlers.throwItemInFriendRoom!({ hall, player: friend, fields: { bf_id, ...thrown } } as never);
  // The thrower is included: everybody in the room gets the same message.
  for (const { user_id } of [friend, player, onlooker])
    expect(push).toHaveBeenCalledWith(user_id, Hall.itemThrownAtDesk, { sender_id: friend.user_id, ...thrown });
});
