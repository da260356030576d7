/*
 * Checks how market games cope with absent, reconnecting and broke players. The first two tests
 * install a virtual clock before creating the desk, so `advance` runs its timers without real
 * waiting.
 */
import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { requests } from '../../src/table/protocol/requests.ts';
import { beginHand, localDesk } from '../../testing/localDesk.ts';
import { HallServer } from '../HallServer.ts';

test('the first market game of a player who has left before the deal is played by bots', () => {
  const time = setClock(new VirtualClock());
  const hall = new HallServer();
  const { user_id } = hall.players.createPlayer('guest', 'a');
  const desk = localDesk({ gameId: 4119, players: [user_id, 2, 3, 4] }, hall);

  desk.isBot = () => true;
  desk.beginHand();
  // Outlasts the ready and start limits, 20 + 8 seconds, so the deal has happened.
  time.advance(60_000);
  const { players } = desk.game as any;
  expect(players.every(({ market }: any) => market.hand.length > 0)).toBe(true);
  desk.stop();
});

test('nobody waits for a player who reconnects at the beginning of a market game', () => {
  const time = setClock(new VirtualClock());
  const desk = localDesk({ gameId: 4119 });
  desk.beginHand();
  // Reconnecting also confirms `OPT_INIT`, so round 1 needn't wait out the 8-second start limit.
  for (const id of [requests.OPT_READY, requests.OPT_RECONECT]) desk.game!.handleRequest(0, id, new Uint8Array());
  time.advance(100);
  expect((desk.game as any).round).toBe(1);
  desk.stop();
});

test('a player who has run out of coins comes last, even if nobody else has a winning hand', () => {
  const { game } = beginHand({ gameId: 4119, balance: () => 100 });
  // 100 - 100 leaves 0 coins, ranked as -1 point, below the others' 0: rank 1 + 3.
  game.players[0].wonCoins = -100;
  expect(game.settleRound().map(({ rank }: any) => rank)).toEqual([4, 1, 1, 1]);
});
