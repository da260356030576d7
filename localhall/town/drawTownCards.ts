import type { Prop } from '../handlers/bagItems.ts';
import { randomItem } from '../random.ts';
import { card } from '../tables/card.ts';

/**
 * Draws different cards of this street and earlier ones; the more stars a card has, the rarer it is. The last one has
 * at least `leastStars` stars, if there is such a card.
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

/** A card with one star is five times as likely as one with five. */
function oneOf(cards: typeof card.rows): number {
  const lots = cards.flatMap(({ Id, star }) => Array<number>(6 - star).fill(Id));
  return randomItem(lots);
}
