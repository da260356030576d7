import type { HandRules, Pattern } from './HandRules.ts';
import { isPlane, isRun, type pokerCardRecord, pokerHandType, type pokerPlay } from './patterns.ts';

const { _1_0, _3_1, _3_2, _4_2, _4_4 } = pokerHandType;
const SETS_WITH_KICKERS = [_3_1, _3_2, _4_2, _4_4];
/** The value that a wild kicker gets if no unused value is left. */
const FALLBACK_VALUE = 3;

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
/** Returns the number of wild cards. */
export const getLaiNum = (cards: Cards): number => cards.filter(({ lai }) => lai > 0).length;

export function groupByRank(cards: Cards): pokerCardRecord[][] {
  const groups = new Map<number, pokerCardRecord[]>();
  for (const card of cards) groups.set(card.realval, [...(groups.get(card.realval) ?? []), card]);
  return [...groups.values()];
}

/**
 * Finds the cards of a pattern that starts with this value, and its kickers. Returns null if some are missing, or if
 * the same cards are better read in another way.
 */
export function matePai(rules: HandRules, pattern: Pattern, start: number, cards: Cards): pokerPlay | null {
  const { code, kickers } = pattern;
  const remaining = [...cards];

  const main = takeMainCards(rules, pattern, start, remaining);
  if (!main || isAmbiguous(rules, code, main, remaining)) return null;
  if (!kickers) return createPlay(code, main, [], start);

  const kickerCards = chooseKickers(rules, kickers, main, remaining);
  if (!kickerCards || isLargerSet(code, main, kickerCards)) return null;
  return createPlay(code, main, kickerCards, start);
}

/** Removes the cards of a pattern from `remaining` and returns them without kickers, or null if some are missing. */
function takeMainCards(
  rules: HandRules,
  pattern: Pattern,
  start: number,
  remaining: pokerCardRecord[],
): pokerCardRecord[] | null {
  const main: pokerCardRecord[] = [];
  for (const value of valuesOf(pattern, start)) {
    const mayBeWild = getLaiNum(main) < pattern.maxWild;
    const card = isInPais(rules, pattern.code, value, remaining, mayBeWild);
    if (!card) return null;
    main.push(card);
  }

  return main;
}

/** Chooses kickers among the remaining cards. Wild ones stand for values that the main part doesn't have. */
function chooseKickers(
  { wildKickerValues, lowestJoker }: HandRules,
  { kind, count }: NonNullable<Pattern['kickers']>,
  main: Cards,
  remaining: Cards,
): pokerCardRecord[] | null {
  const usedValues = new Set(main.map((card) => card.laival || card.realval));
  const freeValues = wildKickerValues.filter((value) => !usedValues.has(value));
  if (kind === 'singles') return checkDan(remaining, count, freeValues, lowestJoker);
  return checkDuizi(remaining, count, freeValues, lowestJoker);
}

/** Returns the value of each card of a pattern: equal ones in a set, and rising from group to group in a run. */
function valuesOf({ code, size, groups }: Pattern, start: number): number[] {
  const cardCount = size * groups;
  return Array.from({ length: cardCount }, (_, index) => (isRun(code) ? start + Math.floor(index / size) : start));
}

/** Whether the kickers of a set have the same value as the set. Then the cards form a larger set. */
function isLargerSet(code: number, main: Cards, kickers: Cards): boolean {
  const isSame = (index: number) => kickers[index]!.realval === main[0]!.realval;
  if (code === _3_1 || code === _3_2) return isSame(0);
  if (code === _4_2) return isSame(0) && isSame(1);
  // The kickers are two pairs.
  return code === _4_4 && isSame(0) && isSame(2);
}

/**
 * Removes a card for a value from `remaining` and returns it, or null if there is none. Natural cards are preferred.
 */
function isInPais(
  { ace = 1, lowestJoker }: HandRules,
  code: number,
  value: number,
  remaining: pokerCardRecord[],
  mayBeWild: boolean,
): pokerCardRecord | null {
  const isInRun = isRun(code);
  const isLowAce = isInRun && value === 1;
  const wantedRank = isLowAce ? ace : value;
  const canUseWild = mayBeWild && code !== _1_0 && value < lowestJoker;

  const isSuitable = (card: pokerCardRecord) => {
    // In a run, the printed face counts, not the rank that the card has in this hand.
    const rank = isInRun ? printedFace(card) : card.realval;
    return rank === wantedRank || (canUseWild && card.lai > 0);
  };

  // Natural cards are found first, because `remaining` ends with the wild ones.
  const index = remaining.findIndex(isSuitable);
  if (index < 0) return null;

  const card = remaining[index]!;
  remaining.splice(index, 1);
  const isWild = card.lai > 0;
  return isWild ? withWildValue(card, value) : card;
}

/**
 * Whether to reject a play with kickers because its main part, or all of the `remaining` cards, are wild. Such cards
 * could be read in many ways, so only a few of the readings are allowed.
 */
function isAmbiguous({ wildGroupValues }: HandRules, code: number, main: Cards, remaining: Cards): boolean {
  const isSetWithKickers = SETS_WITH_KICKERS.includes(code);
  const isPlaneWithKickers = isPlane(code) && code !== pokerHandType._3n0;
  if (!isSetWithKickers && !isPlaneWithKickers) return false;

  const firstCard = main[0]!;
  const isMainWild = getLaiNum(main) === main.length;
  if (isMainWild) {
    const allowedValues = isSetWithKickers ? wildGroupValues.sets : wildGroupValues.planes;
    return !allowedValues.includes(firstCard.laival);
  }

  const areOthersWild = getLaiNum(remaining) === remaining.length;
  if (!areOthersWild) return false;

  // Sets of certain values may have wild kickers, planes never.
  const isAllowedSet = isSetWithKickers && wildGroupValues.sets.includes(firstCard.realval);
  return !isAllowedSet;
}

/**
 * Sorts the cards that can be kickers: natural cards in groups of equal ones, the smallest and lowest group first, then
 * jokers and wild cards. Two or more jokers are left out, because they form a bomb.
 */
function doSplicePokers(cards: Cards, lowestJoker: number) {
  const wild = cards.filter(({ lai }) => lai);
  const natural = cards.filter(({ lai }) => !lai);

  const jokers = natural.filter(({ realval }) => realval >= lowestJoker);
  const areJokersBomb = jokers.length >= 2;

  const groups = groupByRank(natural.filter(({ realval }) => realval < lowestJoker));
  groups.sort((a, b) => a.length - b.length || a[0]!.realval - b[0]!.realval);

  return { groups, jokers: areJokersBomb ? [] : jokers, wild };
}

/**
 * Chooses single cards as kickers. Each wild card stands for the next value in `values`. Returns null if there aren't
 * enough cards.
 */
function checkDan(cards: Cards, count: number, values: number[], lowestJoker: number): pokerCardRecord[] | null {
  const { groups, jokers, wild } = doSplicePokers(cards, lowestJoker);
  const chosenCards = [...groups.flat(), ...jokers, ...wild].slice(0, count);
  if (chosenCards.length < count) return null;

  const freeValues = [...values];
  return chosenCards.map((card) => {
    if (!card.lai) return card;
    const value = freeValues.shift() ?? FALLBACK_VALUE;
    return withWildValue(card, value);
  });
}

/**
 * Chooses pairs as kickers: natural pairs first, then a single card with a wild one, then two wild cards. Two wild
 * cards stand for the next value in `values`. Returns null if there aren't enough cards.
 */
function checkDuizi(cards: Cards, count: number, values: number[], lowestJoker: number): pokerCardRecord[] | null {
  const { groups, wild } = doSplicePokers(cards, lowestJoker);
  const freeValues = [...values];
  const chosenCards: pokerCardRecord[] = [];

  while (chosenCards.length < 2 * count) {
    const pair = groups.find((group) => group.length >= 2);
    const single = groups.find((group) => group.length === 1);

    if (pair) {
      chosenCards.push(...pair.splice(0, 2));
    } else if (single && wild.length > 0) {
      const card = single.pop()!;
      chosenCards.push(card, withWildValue(wild.shift()!, card.realval));
    } else if (wild.length >= 2) {
      const value = freeValues.shift() ?? FALLBACK_VALUE;
      chosenCards.push(...wild.splice(0, 2).map((card) => withWildValue(card, value)));
    } else {
      return null;
    }
  }

  return chosenCards;
}
