/**
 * Three numberings that must not be mixed up. The brands let plain numbers in, but no number of another kind.
 * The server's seat, from 0; the place on the screen, 0 at the bottom and then to the right; the side of the desk.
 */
export type Seat = number & { readonly of?: 'seat' };
export type View = number & { readonly of?: 'view' };
export type Side = number & { readonly of?: 'side' };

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

/** By owner, the sides of the desk for three players: the one opposite the owner stays empty. */
const SIDES_OF_THREE: readonly (readonly Side[])[] = [
  [0, 1, 3],
  [0, 1, 2],
  [0, 2, 3],
];

/** -1 for a seat that the table does not have. */
export const viewOf = (seat: Seat, seats: number, owner: Seat): View => VIEWS[seats]?.[owner]?.[seat] ?? -1;

/** -1 for a place where nobody sits. */
export const seatAt = (view: View, seats: number, owner: Seat): Seat => VIEWS[seats]?.[owner]?.indexOf(view) ?? -1;

export function sideOf(seat: Seat, seats: number, owner: Seat): Side {
  if (seat < 0 || seat >= seats) return -1;
  if (seats === 2) return seat * 2;
  return seats === 3 ? (SIDES_OF_THREE[owner]?.[seat] ?? -1) : Number(seat);
}
