/*
 * Runs StepBarrier on a virtual clock with a hall cut down to the members it reads. The first
 * group checks when a timeout logs a warning, the second how long a step waits for an offline
 * player. The clock has to be set before waitForAll, which starts its timers on it.
 */
import { expect, test, vi } from 'vitest';
import { setClock, VirtualClock } from '../src/engine/clock.ts';
import { log } from '../src/engine/log.ts';
import { common } from '../src/table/protocol/common.ts';
import type { Desk } from './Desk.ts';
import { StepBarrier } from './StepBarrier.ts';

const SEEN = common.OPT_DAOPAI;

test.each([
  ['logs a warning if a connected client doesn’t confirm that it has shown a step of the game', () => {}, true],
  [
    'logs no warning if the client confirms in time that it has shown a step of the game',
    (barrier: StepBarrier) => barrier.confirmSeat(0, SEEN),
    false,
  ],
  [
    'logs no warning if the client lost its connection before it could confirm a step of the game',
    (_: StepBarrier, player: { line: object }) => Object.assign(player, { line: {} }),
    false,
  ],
  [
    'logs no warning if the player left the table without confirming a step of the game',
    (_: StepBarrier, player: { place: object }) => Object.assign(player, { place: { desk_id: 0 } }),
    false,
  ],
])('%s', (_, act, isWarned) => {
  const time = setClock(new VirtualClock());
  const write = vi.spyOn(log, 'write').mockImplementation(() => {});
  // Without a `since`, the connection never counts as a recent login, so the barrier expects a
  // confirmation from it.
  const player = { user_id: 5, place: { desk_id: 7 }, line: {} };
  const hall = { players: { find: () => player }, connectionOf: () => player.line };
  const barrier = new StepBarrier({ id: 7, players: [5], plan: {}, isBot: () => false, hall } as unknown as Desk);
  const proceed = vi.fn();

  // Has to run before `act`, because it remembers each seat's connection and compares it by
  // identity at the timeout. A new `line` object or another desk id therefore prevents the
  // warning.
  barrier.waitForAll(SEEN, 4, proceed);
  act(barrier, player);
  time.advance(4000);
  expect([proceed.mock.calls.length, write.mock.calls.length > 0]).toEqual([1, isWarned]);
  write.mockRestore();
});

// Seat 0 confirms and user 6 on seat 1 is offline, so strangers continue at the first check after
// 2000 ms, while friends use up all 25 s.
test.each([
  ['strangers only wait a moment for a player who has lost the connection', false, 2000],
  ['friends wait longer for a player who has lost the connection', true, 25_000],
])('%s', (_, areFriends, waitingTime) => {
  const time = setClock(new VirtualClock());
  const hall = { players: { find: () => undefined }, isOnline: (uid: number) => uid === 5 };
  const desk = { id: 7, players: [5, 6], plan: { areFriends }, isBot: () => false, hall };
  const barrier = new StepBarrier(desk as unknown as Desk);
  const proceed = vi.fn();

  barrier.waitForAll(SEEN, 25, proceed);
  barrier.confirmSeat(0, SEEN);
  time.advance(waitingTime - 1);
  expect(proceed).not.toHaveBeenCalled();
  time.advance(1);
  expect(proceed).toHaveBeenCalledOnce();
});
