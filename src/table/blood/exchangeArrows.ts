import { group, image } from '../../ui/kit/elements/basic.ts';
import type { Kids } from '../../ui/kit/layout.ts';
import { mjTools } from '../mjTools.ts';
import type { Seat } from '../protocol/seats.ts';
import { receiverOf, swapDirectionOf } from './swapRoutes.ts';

const MIDDLE = [0, 80] as const;
/** Directions from the middle of the table to each player on the screen, starting with the one at the bottom. */
const DIRECTIONS = [
  [0, -1],
  [1, 0],
  [0, 1],
  [-1, 0],
] as const;
/**
 * How far arrows are from the middle of the table: the two parallel arrows between two players, and arrows between
 * neighboring players.
 */
const [ARROW_GAP, CORNER_DISTANCE] = [42, 130];

const directionOf = (seat: Seat) => DIRECTIONS[mjTools.site_2_index(seat)]!;

/**
 * Returns arrows that show who gives tiles to whom in an exchange: one picture if all four players take part, otherwise
 * one arrow from each giver to the receiver.
 */
export function exchangeArrows(die: number, seats: readonly Seat[]) {
  const hasAllPlayers = seats.length > 3;
  if (hasAllPlayers) {
    return image(`art://tiles/swap-${swapDirectionOf(die, seats.length)}`, { at: MIDDLE, size: [300, 300] });
  }

  // Two players exchange with each other, so their arrows are parallel.
  const sideOffset = seats.length === 2 ? ARROW_GAP : 0;
  const arrows: Kids = {};
  for (const giver of seats) {
    const receiver = receiverOf(giver, die, seats);
    arrows[`from${giver}`] = arrowBetween(directionOf(giver), directionOf(receiver), sideOffset);
  }

  return group({ at: MIDDLE, size: [300, 300] }, arrows);
}

type Direction = readonly [x: number, y: number];

/** An arrow halfway between two sides of the table, moved to its right by `sideOffset`. */
function arrowBetween([fromX, fromY]: Direction, [toX, toY]: Direction, sideOffset: number) {
  // The way from the giver to the receiver.
  const [wayX, wayY] = [toX - fromX, toY - fromY];
  const wayLength = Math.hypot(wayX, wayY);

  // Halfway between neighbors is a corner of the table. Halfway between opposite players is the middle, (0, 0).
  const [halfwayX, halfwayY] = [CORNER_DISTANCE * (fromX + toX), CORNER_DISTANCE * (fromY + toY)];

  // (wayY, -wayX) points to the right of the way.
  const centerX = halfwayX + (sideOffset * wayY) / wayLength;
  const centerY = halfwayY - (sideOffset * wayX) / wayLength;

  // The picture shows an arrow that points down, so it is turned by a further 90 degrees.
  const angle = 90 + (Math.atan2(wayY, wayX) * 180) / Math.PI;

  return image('art://tiles/mark-arrow', { at: [centerX, centerY], size: [110, 110], angle });
}
