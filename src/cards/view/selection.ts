import type { CardId } from '../rules/cardIds.ts';
import type { HandAnalyser } from '../rules/HandAnalyser.ts';
import { cardsOf, type pokerCardRecord } from '../rules/patterns.ts';

/** Minimum number of cards for a drag to select a pattern. */
const MIN_PATTERN_CARDS = 5;

/**
 * Returns which cards are raised after a drag. A long drag raises the pattern that is meant, including cards raised
 * before. Any other drag toggles each card.
 */
export function afterDrag(
  analyser: HandAnalyser,
  hand: readonly pokerCardRecord[],
  dragged: readonly CardId[],
  raised: ReadonlySet<CardId>,
): Set<CardId> {
  const touched = new Set([...dragged, ...raised]);
  const isNew = dragged.some((id) => !raised.has(id));
  const meant =
    dragged.length >= MIN_PATTERN_CARDS && isNew
      ? analyser.selectPokerTip(hand.filter(({ val }) => touched.has(val)))
      : null;
  if (meant) return new Set(cardsOf(meant).map(({ val }) => val));
  const after = new Set(raised);
  for (const id of dragged) if (!after.delete(id)) after.add(id);
  return after;
}
