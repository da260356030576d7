/**
 * Three ways to number players, which must not be mixed up: `Seat` is the server's seat, starting with 0; `View` is the
 * position on the screen, with 0 at the bottom and 1 to its right; `Wind` starts with 0 for east.
 * The types accept plain numbers, but not each other's values.
 */
export type Seat = number & { readonly of?: 'seat' };
export type View = number & { readonly of?: 'view' };
export type Wind = number & { readonly of?: 'wind' };

/** Used instead of a player's position for what is shown in the middle of the screen and belongs to no player. */
export const MIDDLE_VIEW: View = 4;

/**
 * Position of each seat on the screen. The first key is the number of seats, the second one the seat that is shown at
 * the bottom (`owner`). With three players, the position at the top stays empty.
 */
const VIEWS: Record<number, readonly (readonly View[])[]> = {
  2: [
    [0, 2],
    [2, 0],
  ],
  3: [
    [0, 1, 3],
    [3, 0, 1],
    [1, 3, 0],
  ],
  4: [
    [0, 1, 2, 3],
    [3, 0, 1, 2],
    [2, 3, 0, 1],
    [1, 2, 3, 0],
  ],
};

/** Returns the position of a seat on the screen, or -1 if it has none. */
export const viewOf = (seat: Seat, seatCount: number, owner: Seat): View => VIEWS[seatCount]?.[owner]?.[seat] ?? -1;

/** Returns the seat at a position on the screen, or -1 if there is none. */
export const seatAt = (view: View, seatCount: number, owner: Seat): Seat =>
  VIEWS[seatCount]?.[owner]?.indexOf(view) ?? -1;

/**
 * Returns a seat's wind, which is the same on every player's screen. With two players, the second one sits opposite the
 * first, in the west.
 */
export function windOf(seat: Seat, seatCount: number): Wind {
  if (seat < 0 || seat >= seatCount) return -1;
  return seatCount === 2 ? 2 * seat : Number(seat);
}

const NORTH: Wind = 3;

/** Returns the wind that the desk shows at a position, whether or not a player sits there. */
export function windAt(view: View, seatCount: number, owner: Seat): Wind {
  const seat = seatAt(view, seatCount, owner);
  if (seat >= 0) return windOf(seat, seatCount);
  // With three players, the empty side of the desk is the north.
  if (seatCount === 3) return NORTH;

  // Before the players are seated, the player's own side counts as the first seat.
  const ownWind = Math.max(0, windOf(owner, seatCount));

  return (ownWind + view) % 4;
}
