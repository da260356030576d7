import { expect, test } from 'vitest';
import { HallServer } from '../../../localhall/HallServer.ts';
import { events, handlers } from '../../../localhall/handlers/beastRooms.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { type BallState, ballDisplay } from './ballRules.ts';

const defaults: BallState = { held: 2, needed: 3, isOpen: false, winnings: 0 };

test.each<[string, Partial<BallState>, opensRoom: boolean, count: string, share: number, tip: string, stays?: true]>([
  ['some of the balls', {}, false, '2/3', 2 / 3, '集齐可开启宝藏'],
  ['all of the balls', { held: 3 }, true, '已集齐', 1, '可从大厅【神兽宝藏】进入游戏'],
  ['an open room during a hand', { isOpen: true }, false, '开启中', 1, '可从大厅【神兽宝藏】进入游戏'],
  ['an open room after the hand', { isOpen: true }, true, '进入宝藏', 1, '集齐可开启宝藏'],
  ['coins to claim in the room', { isOpen: true, winnings: 500 }, true, '进入宝藏', 1, '当前可领500金币', true],
])('shows the right text on the ball for %s', (_, change, opensRoom, count, share, tip, stays) => {
  expect(ballDisplay({ ...defaults, ...change }, opensRoom)).toEqual({ count, share, tip, tipStays: !!stays });
});

test('winning a third hand in a room with a beast opens the beast’s room', () => {
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const pushed: any[] = [];
  hall.push = (_, message, content) => void (message.id === Hall.beastBallsWon.id && pushed.push(content));
  for (const score of [5, -5, 5, 5]) events.played!(hall, player, { room: 1013 } as never, score);
  expect(pushed.map(({ ball_num, limit_num }) => `${ball_num}/${limit_num}`)).toEqual(['1/3', '2/3', '3/3']);
  const { data } = handlers.getBeastRooms!({ hall, player, fields: {} } as never) as any;
  expect(data[2001].active).toBe(1);
});
