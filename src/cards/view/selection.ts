import type { CardId } from '../rules/cardIds.ts';
import type { HandAnalyser } from '../rules/HandAnalyser.ts';
import { cardsOf, type pokerCardRecord } from '../rules/patterns.ts';

/** From so many cards on a drag means a pattern. */
const PATTERN = 5;

/**
 * What is raised after a finger went over cards: a long drag raises the pattern that is meant, together with what was
 * raised already; any other turns each of them round.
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
    dragged.length >= PATTERN && isNew ? analyser.selectPokerTip(hand.filter(({ val }) => touched.has(val))) : null;
  if (meant) return new Set(cardsOf(meant).map(({ val }) => val));
  const after = new Set(raised);
  for (const id of dragged) if (!after.delete(id)) after.add(id);
  return after;
}
