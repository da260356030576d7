import type { Prop } from '../handlers/bagItems.ts';
import { randomItem } from '../random.ts';
import { card } from '../tables/card.ts';

/**
 * Draws different cards of this street and earlier ones; the more stars a card has, the rarer it is. The last card has
 * at least `minStars` stars, if there is such a card.
 */
export function drawTownCards(street: number, count: number, minStars = 1): Prop[] {
  const drawn: number[] = [];
  for (let index = 0; index < count; index++) {
    const available = card.rows.filter(({ Id, condition }) => condition <= street && !drawn.includes(Id));
    const withStars = available.filter(({ star }) => star >= minStars);
    if (available.length) drawn.push(drawCard(index < count - 1 || !withStars.length ? available : withStars));
  }
  return drawn.map((prop_id) => ({ prop_id, prop_num: 1 }));
}

/** A card with one star is five times as likely as one with five. */
function drawCard(cards: typeof card.rows): number {
  const weighted = cards.flatMap(({ Id, star }) => Array<number>(6 - star).fill(Id));
  return randomItem(weighted);
}
