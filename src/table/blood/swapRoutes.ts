import type { Seat } from '../protocol/seats.ts';

/** How tiles go round: to the next lower seat that takes part, across, or to the next higher one. */
export type Way = 'clockwise' | 'across' | 'counter';

/** What the die says; 0 where none is thrown. Two players exchange whatever it shows. */
export function wayOf(die: number, seats: number): Way {
  if (seats === 2) return 'across';
  if (seats === 3) return die <= 3 ? 'clockwise' : 'counter';
  if (die === 1 || die === 2) return 'clockwise';
  return die === 3 || die === 4 ? 'across' : 'counter';
}

const STEPS: Record<Way, (seats: number) => number> = {
  clockwise: (seats) => seats - 1,
  across: (seats) => Math.floor(seats / 2),
  counter: () => 1,
};

/** Who gets the tiles of a seat. */
export function receiverOf(seat: Seat, die: number, seats: readonly Seat[]): Seat {
  const ring = [...seats].sort((a, b) => a - b);
  const at = ring.indexOf(seat);
  return ring[(at + STEPS[wayOf(die, ring.length)](ring.length)) % ring.length]!;
}
