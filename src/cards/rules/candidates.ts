import type { HandRules, Row } from './HandRules.ts';
import { isRun, type pokerCardRecord, pokerHandType, type pokerPlay } from './patterns.ts';

const { _1_0, _3_1, _3_2, _4_2, _4_4, _3n1, _3n2 } = pokerHandType;

export type Cards = readonly pokerCardRecord[];

export const withWildValue = (card: pokerCardRecord, laival: number): pokerCardRecord => ({ ...card, laival });
export const printedFace = ({ face, realval }: pokerCardRecord) => face ?? realval;
export const createPlay = (
  res: number,
  main: pokerCardRecord[],
  other: pokerCardRecord[] = [],
  start?: number,
): pokerPlay => ({
  res,
  mainpai: main,
  otherpai: other,
  start: start ?? (main[0]!.laival || main[0]!.realval),
});
export const getLaiNum = (cards: Cards): number => cards.filter(({ lai }) => lai > 0).length;

export function groupByRank(cards: Cards): pokerCardRecord[][] {
  const groups = new Map<number, pokerCardRecord[]>();
  for (const card of cards) groups.set(card.realval, [...(groups.get(card.realval) ?? []), card]);
  return [...groups.values()];
}

/** Builds one candidate play, including its kickers, from the cards of a hand; null if some are missing. */
export function matePai(
  rules: HandRules,
  { oper, wild, other }: Row,
  start: number,
  values: readonly number[],
  cards: Cards,
): pokerPlay | null {
  const remaining = [...cards];
  const main: pokerCardRecord[] = [];
  for (const value of values) {
    const card = isInPais(rules, oper, value, remaining, getLaiNum(main) < wild);
    if (!card) return null;
    main.push(card);
  }
  if (isAmbiguous(rules, oper, main, remaining)) return null;
  if (!other) return createPlay(oper, main, [], start);
  const usedValues = new Set(main.map((card) => card.laival || card.realval));
  const freeValues = rules.kickers.filter((value) => !usedValues.has(value));
  const [kind, count] = other;
  const kickers =
    kind === 'singles'
      ? checkDan(remaining, count, freeValues, rules.joker)
      : checkDuizi(remaining, count, freeValues, rules.joker);
  if (!kickers) return null;
  const isSame = (index: number) => kickers[index]!.realval === main[0]!.realval;
  if ((oper === _3_1 || oper === _3_2) && isSame(0)) return null;
  if (oper === _4_2 && isSame(0) && isSame(1)) return null;
  if (oper === _4_4 && isSame(0) && isSame(2)) return null;
  return createPlay(oper, main, kickers, start);
}

/** Removes the card for a value from `remaining` and returns it. Natural cards are preferred. */
function isInPais(
  { ace = 1, joker }: HandRules,
  oper: number,
  value: number,
  remaining: pokerCardRecord[],
  mayStandIn: boolean,
): pokerCardRecord | null {
  const wantedRank = isRun(oper) && value === 1 ? ace : value;
  const canStandIn = mayStandIn && oper !== _1_0 && value < joker;
  const index = remaining.findIndex(
    (card) => (isRun(oper) ? printedFace(card) : card.realval) === wantedRank || (card.lai > 0 && canStandIn),
  );
  if (index < 0) return null;
  const [card] = remaining.splice(index, 1);
  return card!.lai > 0 ? withWildValue(card!, value) : card!;
}

/**
 * Whether a play has to be ruled out, because with only wild cards there would be many ways to read the same cards.
 * Only one of them counts.
 */
function isAmbiguous({ clear }: HandRules, oper: number, main: Cards, remaining: Cards): boolean {
  const isSet = [_3_1, _3_2, _4_2, _4_4].includes(oper);
  const isPlane = [_3n1, _3n2].includes(oper);
  const first = main[0]!;
  if (getLaiNum(main) === main.length) {
    return (isSet && !clear.sets.includes(first.laival)) || (isPlane && !clear.planes.includes(first.laival));
  }
  if (getLaiNum(remaining) < remaining.length) return false;
  return (isSet && !clear.sets.includes(first.realval)) || isPlane;
}

/** Possible kickers, single cards first. A pair of jokers is too valuable to be used. */
function doSplicePokers(cards: Cards, joker: number) {
  const natural = cards.filter(({ lai }) => !lai);
  const jokers = natural.filter(({ realval }) => realval >= joker);
  const groups = groupByRank(natural.filter(({ realval }) => realval < joker)).sort(
    (a, b) => a.length - b.length || a[0]!.realval - b[0]!.realval,
  );
  return { groups, jokers: jokers.length < 2 ? jokers : [], wild: cards.filter(({ lai }) => lai) };
}

function checkDan(cards: Cards, count: number, values: number[], joker: number): pokerCardRecord[] | null {
  const { groups, jokers, wild } = doSplicePokers(cards, joker);
  const chosenCards = [...groups.flat(), ...jokers, ...wild].slice(0, count);
  const freeValues = [...values];
  return chosenCards.length < count
    ? null
    : chosenCards.map((card) => (card.lai ? withWildValue(card, freeValues.shift() ?? 3) : card));
}

function checkDuizi(cards: Cards, count: number, values: number[], joker: number): pokerCardRecord[] | null {
  const { groups, wild } = doSplicePokers(cards, joker);
  const freeValues = [...values];
  const pairs: pokerCardRecord[] = [];
  while (pairs.length < 2 * count) {
    const pair = groups.find((group) => group.length >= 2);
    const single = !pair && wild.length > 0 && groups.find((group) => group.length === 1);
    if (pair) pairs.push(...pair.splice(0, 2));
    else if (single) pairs.push(single[0]!, withWildValue(wild.shift()!, single.pop()!.realval));
    else if (wild.length >= 2) {
      const value = freeValues.shift() ?? 3;
      pairs.push(...wild.splice(0, 2).map((card) => withWildValue(card, value)));
    } else return null;
  }
  return pairs;
}
