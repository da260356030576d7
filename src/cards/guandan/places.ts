export const partnerOf = (seat: number): number => (seat + 2) % 4;

/**
 * Factor of a hand, by the place (2 to 4) in which the winner's partner finished. The first entry is for a partner who
 * still has cards and so is last.
 */
const PARTNER_FACTORS = [1, 0, 3, 2, 1];

/**
 * Returns the factor of a hand. `places` contains the place in which each seat got rid of its cards; 0 for a seat that
 * didn't.
 */
export function handFactor(places: readonly number[]): number {
  const winner = places.indexOf(1);
  const partnerPlace = places[partnerOf(winner)] ?? 0;
  return PARTNER_FACTORS[partnerPlace]!;
}
