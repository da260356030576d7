/**
 * Three numberings that must not be mixed up. The brands let plain numbers in, but no number of another kind.
 * The server's seat, from 0; the place on the screen, 0 at the bottom and then to the right; the wind, from the east.
 */
export type Seat = number & { readonly of?: 'seat' };
export type View = number & { readonly of?: 'view' };
export type Wind = number & { readonly of?: 'wind' };

/** By number of seats and owner: where seats 0, 1, … are seen. With three players the place opposite stays empty. */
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

/** -1 for a seat that the table does not have. */
export const viewOf = (seat: Seat, seats: number, owner: Seat): View => VIEWS[seats]?.[owner]?.[seat] ?? -1;

/** -1 for a place where nobody sits. */
export const seatAt = (view: View, seats: number, owner: Seat): Seat => VIEWS[seats]?.[owner]?.indexOf(view) ?? -1;

/** The same on every player's screen. Of two players the second one sits opposite, in the west. */
export const windOf = (seat: Seat, seats: number): Wind =>
  seat < 0 || seat >= seats ? -1 : seats === 2 ? 2 * seat : Number(seat);

/** What the desk shows there, whether somebody sits there or not. */
export function windAt(view: View, seats: number, owner: Seat): Wind {
  const seat = seatAt(view, seats, owner);
  if (seat >= 0) return windOf(seat, seats);
  // Among three nobody has the north. Before the players sit down the own side is the first one.
  return seats === 3 ? 3 : (Math.max(0, windOf(owner, seats)) + view) % 4;
}
