import { activeCards, type HandCards } from './handCards.ts';
import type { Pay } from './payments.ts';

/** A sum, and the items that have contributed to it. */
export interface ScoreLine {
  sum: number;
  items: readonly number[];
}

/** Ids of two items. Their pictures stand for all cards that raise wins, and for all that reduce losses. */
const [CRITICAL, REDUCTION] = [100301, 100305];

/** The parts of a payment that the player's items have added, with the items whose pictures are shown next to them. */
function bonusesOf(pay: Pay, cards: HandCards): ScoreLine[] {
  const bonuses = [
    { sum: pay.blessing_hit_gold, items: [pay.gold_num > 0 ? CRITICAL : REDUCTION] },
    { sum: pay.criticalhit_gold, items: [pay.criticalhit_goodsid] },
    // Negative if a winner's card has raised this player's loss. That isn't shown separately, because the pictures would
    // be those of the player's own cards.
    { sum: Math.max(0, pay.extra_gold_double), items: activeCards(cards).map(({ item }) => item) },
  ];
  return bonuses.filter(({ sum }) => sum);
}

const sumLines = (lines: readonly ScoreLine[]): ScoreLine => ({
  sum: lines.reduce((sum, line) => sum + line.sum, 0),
  items: [...new Set(lines.flatMap(({ items }) => items))],
});

/** Splits a settlement into the plain amount, what the player's items add to it, and what insurance gives back. */
function splitPayment(pay: Pay, cards: HandCards): ScoreLine[] {
  const bonus = sumLines(bonusesOf(pay, cards));

  // An insured loss appears twice: as the loss itself, and as the same amount that the insurance gives back.
  const insuredCoins = pay.playouts_gold;
  const plainAmount = insuredCoins ? -insuredCoins : pay.gold_num - bonus.sum;

  const lines: ScoreLine[] = [
    { sum: plainAmount, items: [] },
    bonus,
    { sum: insuredCoins, items: [pay.playouts_goodsid] },
  ];

  return lines.filter(({ sum }) => sum);
}

/** The lines that show a player's settlement. Several settlements at once are shown as one total. */
export function scoreLinesFor(pays: readonly Pay[], cards: HandCards): ScoreLine[] {
  if (pays.length === 1) return splitPayment(pays[0]!, cards);

  const total = pays.reduce((sum, { gold_num }) => sum + gold_num, 0);
  const { items } = sumLines(pays.flatMap((pay) => splitPayment(pay, cards)));
  const hasNothingToShow = !total && !items.length;

  return hasNothingToShow ? [] : [{ sum: total, items }];
}
