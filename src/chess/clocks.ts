import { clock } from '../engine/clock.ts';
import type { Seat } from '../table/protocol/seats.ts';

/** Whether the time limits apply to each move or to the whole game. */
export const CLOCK_MODE = { perMove: 0, perGame: 1 };

/**
 * The time that each player has left. The running clock is computed from its start time, so that it is right even in a
 * slow tab.
 */
export interface Clocks {
  /** One of `CLOCK_MODE`. */
  mode: number;
  /** Time left by seat, as of `since`. */
  seconds: number[];
  /** The seat whose clock is running; -1 if both are stopped. */
  running: Seat;
  /** When the times in `seconds` were taken, in milliseconds. */
  since: number;
}

export const stoppedClocks = (seconds = [0, 0]): Clocks => ({ mode: 0, seconds, running: -1, since: 0 });

/**
 * Returns the stopped clocks of a game. If `chessType` is 0, each move has its own time limit, and only the clock of the
 * player whose turn it is shows any time.
 */
export function clocksFor(chessType: number, turn: Seat, seconds: number[]): Clocks {
  if (chessType) return { ...stoppedClocks(seconds), mode: CLOCK_MODE.perGame };
  const secondsForMove = seconds.map((time, seat) => (seat === turn ? time : 0));
  return { ...stoppedClocks(secondsForMove), mode: CLOCK_MODE.perMove };
}

export const runningClocks = (clocks: Clocks, running: Seat): Clocks => ({ ...clocks, running, since: clock.now() });

export function secondsLeft({ seconds, running, since }: Clocks, seat: Seat): number {
  const usedSeconds = seat === running ? (clock.now() - since) / 1000 : 0;
  return Math.max(0, (seconds[seat] ?? 0) - usedSeconds);
}

/** Returns the clocks, stopped at their current time. */
export const pausedClocks = (clocks: Clocks): Clocks => ({
  ...clocks,
  seconds: clocks.seconds.map((_, seat) => secondsLeft(clocks, seat)),
  running: -1,
});

const twoDigits = (number: number) => String(number).padStart(2, '0');

/** Formats the time left. Minutes are never converted to hours. */
export function formatTime(seconds: number, mode: number): string {
  if (mode === CLOCK_MODE.perMove) return `${seconds}秒`;
  return `${twoDigits(Math.floor(seconds / 60))}分${twoDigits(Math.floor(seconds % 60))}秒`;
}
