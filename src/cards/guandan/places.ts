export const partnerOf = (seat: number): number => (seat + 2) % 4;

/** By the place of the winner's partner, which may be the last. */
const TIMES = [1, 0, 3, 2, 1];

/** How often a hand counts when the players, by seat, got rid of their cards in these places; 0 for who didn't. */
export const timesFor = (places: readonly number[]): number => TIMES[places[partnerOf(places.indexOf(1))] ?? 0]!;
