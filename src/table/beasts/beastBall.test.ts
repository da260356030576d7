/*
 * Checks the texts of the beast ball display for several states of a player's count, and then uses
 * the local hall server to check how balls are won and how opened rooms are listed. The display
 * cases pass plain values to `ballDisplay` and need no server. The other cases each create a new
 * `HallServer` with one guest and call its event and request handlers directly.
 */
import { expect, test } from 'vitest';
import { HallServer } from '../../../localhall/HallServer.ts';
import { events, handlers, openBeastRoom } from '../../../localhall/handlers/beastRooms.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { type BallState, ballDisplay } from './ballRules.ts';

const defaults: BallState = { held: 2, needed: 3, isOpen: false, winnings: 0 };

test.each<[string, Partial<BallState>, opensRoom: boolean, count: string, share: number, tip: string, stays?: true]>([
  [
    'shows how many balls the player has won, and how many open the divine beast room',
    {},
    false,
    '2/3',
    2 / 3,
    '集齐可开启宝藏',
  ],
  [
    'shows when the player has won enough balls to open the divine beast room',
    { held: 3 },
    true,
    '已集齐',
    1,
    '可从大厅【神兽宝藏】进入游戏',
  ],
  [
    'during a hand, shows that the divine beast room is open',
    { isOpen: true },
    false,
    '开启中',
    1,
    '可从大厅【神兽宝藏】进入游戏',
  ],
  [
    'after a hand, shows that the player can enter the open divine beast room',
    { isOpen: true },
    true,
    '进入宝藏',
    1,
    '集齐可开启宝藏',
  ],
  [
    'shows how many coins from the divine beast room the player can claim',
    { isOpen: true, winnings: 500 },
    true,
    '进入宝藏',
    1,
    '当前可领500金币',
    true,
  ],
])('%s', (_, change, opensRoom, count, share, tip, stays) => {
  // An omitted last entry has to become `false` here, because `toEqual` doesn't accept `undefined`
  // where the display returns `false`.
  expect(ballDisplay({ ...defaults, ...change }, opensRoom)).toEqual({ count, share, tip, tipStays: !!stays });
});

test('a player who wins three hands in a coin room has enough balls to open its divine beast room', () => {
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const pushed: any[] = [];

  hall.push = (_, message, content) => void (message.id === Hall.beastBallsWon.id && pushed.push(content));
  // The hand with a score of -5 adds no ball and pushes no count, so four hands lead to only three
  // messages.
  for (const score of [5, -5, 5, 5]) events.played!(hall, player, { room: 1013 } as never, score);
  expect(pushed.map(({ ball_num, limit_num }) => `${ball_num}/${limit_num}`)).toEqual(['1/3', '2/3', '3/3']);

  const { data } = handlers.getBeastRooms!({ hall, player, fields: {} } as never) as any;
  expect(data[2001].active).toBe(1);
});

test('the list of opened divine beast rooms begins with the latest one', () => {
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  // Room 2002 is opened last and has the higher number, so a list in the order of opening or of
  // ascending numbers would fail.
  for (const room of [2001, 2002]) openBeastRoom(player, room);
  const { data } = handlers.getBeastRoomRecords!({ hall, player, fields: {} } as never) as any;
  expect(data.map(({ room_id }: { room_id: number }) => room_id)).toEqual([2002, 2001]);
});
