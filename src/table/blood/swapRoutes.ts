import type { Seat } from '../protocol/seats.ts';

/** Where exchanged tiles go: to the next lower seat that takes part, across, or to the next higher one. */
type SwapDirection = 'clockwise' | 'across' | 'counter';

/**
 * Returns the direction of the exchange for this throw of the die; `die` is 0 if none is thrown. Two players always
 * exchange with each other.
 */
export function swapDirectionOf(die: number, seatCount: number): SwapDirection {
  if (seatCount === 2) return 'across';
  if (seatCount === 3) return die <= 3 ? 'clockwise' : 'counter';
  if (die === 1 || die === 2) return 'clockwise';
  return die === 3 || die === 4 ? 'across' : 'counter';
}

/** How many seats further the receiver of exchanged tiles sits, for this number of seats. */
const SEAT_STEPS: Record<SwapDirection, (seatCount: number) => number> = {
  clockwise: (seatCount) => seatCount - 1,
  across: (seatCount) => Math.floor(seatCount / 2),
  counter: () => 1,
};

/** Returns the seat that receives the tiles given away by `seat`. `seats` lists all who take part in the exchange. */
export function receiverOf(seat: Seat, die: number, seats: readonly Seat[]): Seat {
  const sortedSeats = [...seats].sort((a, b) => a - b);
  const seatCount = sortedSeats.length;
  const steps = SEAT_STEPS[swapDirectionOf(die, seatCount)](seatCount);
  return sortedSeats[(sortedSeats.indexOf(seat) + steps) % seatCount]!;
}
