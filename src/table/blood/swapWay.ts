import { group, image } from '../../ui/kit/elements/basic.ts';
import { mjTools } from '../mjTools.ts';
import type { Seat } from '../protocol/seats.ts';
import { wayOf } from './swapRoutes.ts';

const MIDDLE = [0, 80] as const;
/** From there towards each place at the table. */
const TOWARDS = [
  [0, -1],
  [1, 0],
  [0, 1],
  [-1, 0],
] as const;
/** How far two arrows lie beside each other, and from the middle where they lead round a corner. */
const [APART, CORNER] = [42, 130];

/** Arrows over the table for tiles that go round; between two players they go to and fro. */
export function showWay(die: number, seats: readonly Seat[]) {
  const [one, other] = seats.map((seat) => TOWARDS[mjTools.site_2_index(seat)]!);
  if (seats.length !== 2 || !one || !other) {
    return image(`art://tiles/swap-${wayOf(die, seats.length)}`, { at: MIDDLE, size: [300, 300] });
  }
  const [x, y] = [other[0] - one[0], other[1] - one[1]];
  // The drawing points down.
  const angle = 90 + (Math.atan2(y, x) * 180) / Math.PI;
  const length = Math.hypot(x, y);
  const arrow = (side: 1 | -1) =>
    image('art://tiles/mark-arrow', {
      at: [(side * APART * y) / length, (-side * APART * x) / length],
      size: [110, 110],
      angle: side > 0 ? angle : angle + 180,
    });
  const corner = [one[0] + other[0], one[1] + other[1]].map((part) => part * CORNER);
  return group(
    { at: [MIDDLE[0] + corner[0]!, MIDDLE[1] + corner[1]!], size: [300, 300] },
    { to: arrow(1), fro: arrow(-1) },
  );
}
