import type { Prop } from '../handlers/bagItems.ts';
import { randomItem } from '../random.ts';
import { card } from '../tables/card.ts';

/**
 * Draws different cards of this street and earlier ones; the more stars a card has, the rarer it is. The last card has
 * at least `minStars` stars, if there is such a card.
 */
export function drawTownCards(street: number, count: number, minStars = 1): Prop[] {
  const drawnIds: number[] = [];
  for (let index = 0; index < count; index++) {
    const available = card.rows.filter(({ Id, condition }) => condition <= street && !drawnIds.includes(Id));
    if (!available.length) break;
    const withEnoughStars = available.filter(({ star }) => star >= minStars);
    const isLastCard = index === count - 1;
    drawnIds.push(drawCard(isLastCard && withEnoughStars.length ? withEnoughStars : available));
  }
  return drawnIds.map((prop_id) => ({ prop_id, prop_num: 1 }));
}

const MAX_STARS = 5;

/** Returns the ID of a random card. One with one star is five times as likely as one with five. */
function drawCard(cards: typeof card.rows): number {
  const weightedIds = cards.flatMap(({ Id, star }) => Array<number>(MAX_STARS + 1 - star).fill(Id));
  return randomItem(weightedIds);
}
