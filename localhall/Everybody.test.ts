/*
 * Checks that a timed-out step still goes on, and that the log gets a warning just for a client
 * that could have answered. A stub desk with one human seat starts a step of 4 seconds on a
 * virtual clock, then the case changes the player or answers, and the time runs out.
 */
import { expect, test, vi } from 'vitest';
import { useClock, VirtualClock } from '../src/engine/clock.ts';
import { log } from '../src/engine/log.ts';
import type { Desk } from './Desk.ts';
import { Everybody } from './Everybody.ts';

const SEEN = 501;

test.each([
  ['is at the table but doesn’t answer', () => {}, true],
  ['has answered', (everybody: Everybody) => everybody.hear(0, SEEN), false],
  ['has lost the connection', (_: Everybody, player: { line: object }) => Object.assign(player, { line: {} }), false],
  [
    'has left the table',
    (_: Everybody, player: { place: object }) => Object.assign(player, { place: { desk_id: 0 } }),
    false,
  ],
])('logs a warning only if a client stays silent at the table: a player who %s (%s)', (_, act, isTold) => {
  const time = useClock(new VirtualClock());
  const write = vi.spyOn(log, 'write').mockImplementation(() => {});
  // `line` has no `since`, so the comparison with the clock is false and it counts as caught up.
  const player = { user_id: 5, place: { desk_id: 7 }, line: {} };
  const hall = { players: { find: () => player }, lineOf: () => player.line };
  const everybody = new Everybody({ id: 7, players: [5], plan: {}, isComputer: () => false, hall } as unknown as Desk);
  const go = vi.fn();
  everybody.await(SEEN, 4, go);
  act(everybody, player);
  time.advance(4000);
  expect([go.mock.calls.length, write.mock.calls.length > 0]).toEqual([1, isTold]);
  write.mockRestore();
});
