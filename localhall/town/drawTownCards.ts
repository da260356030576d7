import type { Prop } from '../handlers/bagItems.ts';
import { randomItem } from '../random.ts';
import { card } from '../tables/card.ts';

/**
 * Draws `count` different collectible cards that belong to the given street or an earlier one. Cards with more stars
 * are rarer. The last card has at least `minStars` stars, if such a card is available.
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

/** Returns the ID of a random card. A card with one star is five times as likely as a card with five stars. */
function drawCard(cards: typeof card.rows): number {
  const weightedIds = cards.flatMap(({ Id, star }) => Array<number>(MAX_STARS + 1 - star).fill(Id));
  return randomItem(weightedIds);
}
