import { type HandCards, laidCards } from './handCards.ts';
import type { Pay } from './payments.ts';

/** A sum, and the items that have made it what it is. */
export interface ScoreLine {
  sum: number;
  items: readonly number[];
}

/** The cards that raise wins, and those that lessen losses. */
const [CRITICAL, LESS] = [100301, 100305];

function bonusesOf(pay: Pay, cards: HandCards): ScoreLine[] {
  const bonuses = [
    { sum: pay.blessing_hit_gold, items: [pay.gold_num > 0 ? CRITICAL : LESS] },
    { sum: pay.criticalhit_gold, items: [pay.criticalhit_goodsid] },
    { sum: pay.extra_gold_double, items: laidCards(cards).map(({ item }) => item) },
  ];
  return bonuses.filter(({ sum }) => sum);
}

const total = (lines: readonly ScoreLine[]): ScoreLine => ({
  sum: lines.reduce((sum, line) => sum + line.sum, 0),
  items: [...new Set(lines.flatMap(({ items }) => items))],
});

/** One settlement from the plain stake down: what it would have been, what cards add, and what insurance gives back. */
function partsOf(pay: Pay, cards: HandCards): ScoreLine[] {
  const bonus = total(bonusesOf(pay, cards));
  const saved = pay.playouts_gold;
  const plain = { sum: saved ? -saved : pay.gold_num - bonus.sum, items: [] };
  return [plain, bonus, { sum: saved, items: [pay.playouts_goodsid] }].filter(({ sum }) => sum);
}

/** What is shown over a player for one settlement, or for several at once: then only what they come to. */
export function linesOf(pays: readonly Pay[], cards: HandCards): ScoreLine[] {
  const [first] = pays;
  if (pays.length === 1) return partsOf(first!, cards);
  const sum = pays.reduce((all, { gold_num }) => all + gold_num, 0);
  const items = total(pays.flatMap((pay) => partsOf(pay, cards))).items;
  return sum || items.length ? [{ sum, items }] : [];
}
