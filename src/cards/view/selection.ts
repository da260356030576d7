import type { CardId } from '../rules/cardIds.ts';
import type { HandAnalyser } from '../rules/HandAnalyser.ts';
import { cardsOf, type pokerCardRecord } from '../rules/patterns.ts';

/** Minimum number of dragged cards for selecting a whole pattern, such as a straight, instead of single cards. */
const MIN_PATTERN_CARDS = 5;

/**
 * Returns which cards are raised after a drag. A long drag selects the best pattern among the dragged and the already
 * raised cards (see `selectPokerTip`). Any other drag toggles each card.
 */
export function raisedAfterDrag(
  analyser: HandAnalyser,
  hand: readonly pokerCardRecord[],
  dragged: readonly CardId[],
  raised: ReadonlySet<CardId>,
): Set<CardId> {
  const isLong = dragged.length >= MIN_PATTERN_CARDS;
  const addsCards = dragged.some((id) => !raised.has(id));
  if (isLong && addsCards) {
    const touchedIds = new Set([...dragged, ...raised]);
    const touchedCards = hand.filter(({ val }) => touchedIds.has(val));
    const pattern = analyser.selectPokerTip(touchedCards);
    if (pattern) return new Set(cardsOf(pattern).map(({ val }) => val));
  }

  const newRaised = new Set(raised);
  for (const id of dragged) {
    if (newRaised.has(id)) newRaised.delete(id);
    else newRaised.add(id);
  }

  return newRaised;
}
