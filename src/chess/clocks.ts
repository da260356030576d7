import { clock } from '../engine/clock.ts';
import type { Seat } from '../table/protocol/seats.ts';

/** What each player has left. The clock that runs counts from a moment, so that a slow tab still shows the time. */
export interface Clocks {
  /** 0: a time for each move; 1: one for the whole game. */
  mode: number;
  /** By seat, as of `since`. */
  seconds: number[];
  /** -1 when both stand. */
  running: Seat;
  /** Milliseconds. */
  since: number;
}

export const stoppedClocks = (seconds = [0, 0]): Clocks => ({ mode: 0, seconds, running: -1, since: 0 });

export const runningClocks = (clocks: Clocks, running: Seat): Clocks => ({ ...clocks, running, since: clock.now() });

export function secondsLeft({ seconds, running, since }: Clocks, seat: Seat): number {
  const used = seat === running ? (clock.now() - since) / 1000 : 0;
  return Math.max(0, (seconds[seat] ?? 0) - used);
}

/** The same clocks, standing. */
export const pausedClocks = (clocks: Clocks): Clocks => ({
  ...clocks,
  seconds: clocks.seconds.map((_, seat) => secondsLeft(clocks, seat)),
  running: -1,
});

const twoDigits = (number: number) => String(number).padStart(2, '0');

/** Minutes are never turned into hours. */
export function formatTime(seconds: number, mode: number): string {
  if (!mode) return `${seconds}秒`;
  return `${twoDigits(Math.floor(seconds / 60))}分${twoDigits(Math.floor(seconds % 60))}秒`;
}
