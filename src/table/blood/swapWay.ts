import { group, image } from '../../ui/kit/elements/basic.ts';
import { mjTools } from '../mjTools.ts';
import type { Seat } from '../protocol/seats.ts';
import { receiverOf, swapDirectionOf } from './swapRoutes.ts';

const MIDDLE = [0, 80] as const;
/** Directions from the middle to each place at the table. */
const DIRECTIONS = [
  [0, -1],
  [1, 0],
  [0, 1],
  [-1, 0],
] as const;
/** Distance between two parallel arrows, and from the middle to arrows that lead round a corner. */
const [ARROW_GAP, CORNER_DISTANCE] = [42, 130];

const directionOf = (seat: Seat) => DIRECTIONS[mjTools.site_2_index(seat)]!;

/**
 * Returns the arrows above the table that show the exchange. If a player doesn't take part, there is one arrow from
 * each giver to the receiver.
 */
export function exchangeArrows(die: number, seats: readonly Seat[]) {
  if (seats.length > 3) {
    return image(`art://tiles/swap-${swapDirectionOf(die, seats.length)}`, { at: MIDDLE, size: [300, 300] });
  }
  const offset = seats.length === 2 ? ARROW_GAP : 0;
  const arrow = (seat: Seat) => {
    const [from, to] = [directionOf(seat), directionOf(receiverOf(seat, die, seats))];
    const [x, y] = [to[0] - from[0], to[1] - from[1]];
    const length = Math.hypot(x, y);
    return image('art://tiles/mark-arrow', {
      at: [
        CORNER_DISTANCE * (from[0] + to[0]) + (offset * y) / length,
        CORNER_DISTANCE * (from[1] + to[1]) - (offset * x) / length,
      ],
      size: [110, 110],
      // The arrow in the picture points down.
      angle: 90 + (Math.atan2(y, x) * 180) / Math.PI,
    });
  };
  return group({ at: MIDDLE, size: [300, 300] }, Object.fromEntries(seats.map((seat) => [`from${seat}`, arrow(seat)])));
}
