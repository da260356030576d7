import { draw } from '../draw.ts';
import type { Prop } from '../handlers/bagItems.ts';
import { card } from '../tables/card.ts';

/** Cards of this street and those before, the rare ones seldom; the last has so many stars at least, if there is one. */
export function drawTownCards(street: number, count: number, leastStars = 1): Prop[] {
  const open = card.rows.filter(({ condition }) => condition <= street);
  const fine = open.filter(({ star }) => star >= leastStars);
  return Array.from({ length: count }, (_, at) => ({
    prop_id: oneOf(at < count - 1 || !fine.length ? open : fine),
    prop_num: 1,
  }));
}

/** A card of one star comes five times as often as one of five. */
function oneOf(cards: typeof card.rows): number {
  const lots = cards.flatMap(({ Id, star }) => Array<number>(6 - star).fill(Id));
  return lots[draw(lots.length)]!;
}
