/*
 * Checks that jackpots pay out moderately over many simulated hands, and that the lobby's list of
 * pools leaves out no mahjong room.
 */
import { expect, test } from 'vitest';
import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import type { RoomPools } from '../../src/services/rooms/prizePools.ts';
import { mahjongRooms } from '../../testing/mahjongRooms.ts';
import { HallServer } from '../HallServer.ts';
import { kinds } from './jackpots.ts';

test('jackpots bring players less than what a typical hand wins or costs', () => {
  const [room, stake, hands] = [1002, 500, 20_000];
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const before = player.user.gold_bean;
  const jackpots = kinds[ActiveType.ActTypeBlessingBigReward]!;
  // Only the sign of the score matters. The pool fills with the 15th hand, which is lost here, so
  // the 16th wins the prize and the cycle restarts. A prize averages roughly 18 stakes including
  // bonuses, or about 1.1 per hand.
  for (let hand = 0; hand < hands; hand++) jackpots.played!(hall, player, { room } as never, hand % 2 ? 1 : -1);

  const stakesPerHand = (player.user.gold_bean - before) / stake / hands;
  expect(stakesPerHand).toBeGreaterThan(0);
  expect(stakesPerHand).toBeLessThan(2);
});

test('every mahjong game has a jackpot', () => {
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const room_ids = [...mahjongRooms.values()];
  const { data } = kinds[ActiveType.ActTypeBlessingBigReward]!;
  // Rooms without a pool are filtered out of this reply, so one would be missing below.
  const { room_list } = data(player, {} as never, { hall, fields: { room_ids } } as never) as RoomPools;
  expect(room_list.map(({ room_id }) => room_id)).toEqual(room_ids);
});
