import { drawFrom } from '../draw.ts';
import type { Prop } from '../handlers/bagItems.ts';
import { card } from '../tables/card.ts';

/**
 * Different cards of this street and those before, the rare ones seldom; the last has so many stars at least, if there
 * is one.
 */
export function drawTownCards(street: number, count: number, leastStars = 1): Prop[] {
  const drawn: number[] = [];
  for (let at = 0; at < count; at++) {
    const open = card.rows.filter(({ Id, condition }) => condition <= street && !drawn.includes(Id));
    const fine = open.filter(({ star }) => star >= leastStars);
    if (open.length) drawn.push(oneOf(at < count - 1 || !fine.length ? open : fine));
  }
  return drawn.map((prop_id) => ({ prop_id, prop_num: 1 }));
}

/** A card of one star comes five times as often as one of five. */
function oneOf(cards: typeof card.rows): number {
  const lots = cards.flatMap(({ Id, star }) => Array<number>(6 - star).fill(Id));
  return drawFrom(lots);
}
