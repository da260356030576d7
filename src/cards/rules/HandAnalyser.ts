import { type Cards, createPlay, getLaiNum, groupByRank, matePai, printedFace, withWildValue } from './candidates.ts';
import type { HandRules, Pattern } from './HandRules.ts';
import {
  BOMB,
  type BombKind,
  bombCode,
  bombKind,
  bombOrder,
  cardsOf,
  checkOperBomb,
  isRun,
  type pokerCardRecord,
  pokerHandType,
  type pokerPlay,
  sizeOfPlay,
} from './patterns.ts';

const { _1_0, _2_0, _3_0, _3_1, _3_2, _4_2, _4_4, _1n0, _2n0, _3n0, _3n1, _3n2 } = pokerHandType;
/** Singles, pairs and triples without kickers (cards played along with them). */
const PLAIN_SETS = [_1_0, _2_0, _3_0];
/** Minimum number of cards in a pattern that a drag over the hand selects. Bombs can be smaller. */
const MIN_DRAGGED_CARDS = 5;

/** Identifies the pattern of selected cards, finds plays that beat the last one, and chooses a lead. */
export class HandAnalyser {
  constructor(private readonly rules: HandRules) {}

  /**
   * Returns the patterns that all of these cards together can form. If they can form several runs of the same kind,
   * only the highest is returned.
   */
  checkPokerHands(hand: Cards): pokerPlay[] {
    const cards = orderArr(hand);
    if (!cards.length) return [];

    const bombs = this.getBombInPokerHands(cards).filter((bomb) => sizeOfPlay(bomb) === cards.length);
    const unambiguousBomb = bombs.find(({ res }) => this.rules.unambiguousBombs.includes(bombKind(res)!));
    if (unambiguousBomb) return [unambiguousBomb];

    const { loneWildValue } = this.rules;
    const isLoneWildCard = cards.length === 1 && cards[0]!.lai > 0;
    if (loneWildValue && isLoneWildCard) {
      const card = withWildValue(cards[0]!, loneWildValue);
      return [createPlay(_1_0, [card])];
    }

    const patterns = this.rules.patterns[cards.length] ?? [];
    const otherPlays = patterns.flatMap((pattern) => this.findPlays(pattern, cards));
    return filterResult([...bombs, ...otherPlays]);
  }

  /**
   * Returns the plays that beat the last one: first higher ones of the same pattern, then bombs. The last play is
   * described by its pattern, its number of cards and its lowest value (see `PlayToBeat`).
   */
  beginCue(lastCode: number, cardCount: number, lastStart: number, hand: Cards): pokerPlay[] {
    if (cardCount < 1 || cardCount > this.rules.maxCards) return [];

    const cards = orderArr(hand);
    const bombs = this.getBombInPokerHands(cards);

    // Only a stronger bomb beats a bomb.
    if (checkOperBomb(lastCode)) {
      return bombs.filter(({ res: code, start }) => {
        const isStrongerKind = bombOrder(code) > bombOrder(lastCode);
        const isHigherOfSameKind = code === lastCode && start > lastStart;
        return isStrongerKind || isHigherOfSameKind;
      });
    }

    const pattern = this.patternOf(lastCode, cardCount);
    const higherPlays = pattern ? this.findPlays(pattern, cards, lastStart + 1) : [];

    return [...higherPlays, ...bombs];
  }

  private patternOf(code: number, cardCount: number): Pattern | undefined {
    return this.rules.patterns[cardCount]?.find((pattern) => pattern.code === code);
  }

  /**
   * Returns how many cards of a play form its pattern. They come first; the others are kickers (cards played along with
   * it).
   */
  getPaiXingNums(code: number, count: number): number {
    const pattern = this.patternOf(code, count);
    return pattern ? pattern.size * pattern.groups : count;
  }

  /**
   * Returns suggestions for beating the last play, without singles and sets that would be taken from a bomb. Plays with
   * wild cards come last. `plain` also leaves out fours with kickers.
   */
  beginCueFilter(lastCode: number, cardCount: number, lastStart: number, hand: Cards, plain: boolean): pokerPlay[] {
    const cards = orderArr(hand);
    const allPlays = this.beginCue(lastCode, cardCount, lastStart, cards);
    const usefulPlays = allPlays.filter((play) => {
      const isFourWithKickers = play.res === _4_2 || play.res === _4_4;
      if (plain && isFourWithKickers) return false;
      return !this.breaksBomb(play, allPlays);
    });

    const wildCount = (play: pokerPlay) => getLaiNum(cardsOf(play));
    const wildPlays = usefulPlays.filter((play) => wildCount(play) > 0);
    wildPlays.sort(byKey(wildCount));

    // The plays that cost the hand the least come first.
    const naturalPlays = usefulPlays.filter((play) => wildCount(play) === 0);
    if (PLAIN_SETS.includes(lastCode)) {
      naturalPlays.sort(byKey((play) => checkDValue(lastCode, play.res, rankOf(play), cards)));
    } else if (isRun(lastCode)) {
      naturalPlays.sort(byKey((play) => runCost(play, allPlays)));
    }

    return [...naturalPlays, ...wildPlays];
  }

  /**
   * True if a play would take cards from a stronger bomb among `allPlays`. Ignores bombs with wild cards, and doesn't
   * check the play's kickers. Always false for runs and for fours with kickers.
   */
  private breaksBomb(play: pokerPlay, allPlays: readonly pokerPlay[]): boolean {
    const rank = rankOf(play);

    const isSingleJoker = play.res === _1_0 && rank >= this.rules.lowestJoker;
    const hasRocket = allPlays.some(({ res }) => this.rules.rockets.includes(res));
    if (isSingleJoker && hasRocket) return true;

    const isSet = [...PLAIN_SETS, _3_1, _3_2].includes(play.res);
    if (isSet && checkPaiIsBomb(rank, allPlays)) return true;

    return checkMoreYinZha(play.res, rank, allPlays);
  }

  /** Returns the pattern that the player most likely means by dragging over these cards. */
  selectPokerTip(hand: Cards): pokerPlay | null {
    const cards = orderArr(hand);

    // If all of the cards form a bomb, the player means the bomb.
    const wholeBomb = this.getBombInPokerHands(cards).find((play) => sizeOfPlay(play) === cards.length);
    if (wholeBomb) return wholeBomb;

    const patterns = range(MIN_DRAGGED_CARDS, cards.length)
      .flatMap((count) => this.rules.patterns[count] ?? [])
      .filter(({ code }) => !this.rules.notDragged.includes(code));
    const plays = patterns.flatMap((pattern) => this.findPlays(pattern, cards));

    const anchors = findAnchors(cards, this.rules.lowestJoker);
    let bestPlay: pokerPlay | null = null;
    for (const play of plays) {
      if (!bestPlay || isBetterTip(play, bestPlay, anchors)) bestPlay = play;
    }

    return bestPlay;
  }

  /** Selects the lead for a player who doesn't choose one; null if the hand has only wild cards. */
  autoDiscard(hand: Cards): pokerPlay | null {
    const cards = orderArr(hand);

    // Bombs are saved for later, so their cards aren't used for other plays.
    const isKept = ({ res }: pokerPlay) => bombKind(res) === BOMB.hard || this.rules.keptBombs.includes(res);
    const keptBombs = this.getBombInPokerHands(cards, true).filter(isKept);
    const keptRanks = new Set(keptBombs.map(rankOf));
    const keepsJokers = keptBombs.some(({ res }) => bombKind(res) === BOMB.jokers);
    const isInKeptBomb = ({ realval: rank }: pokerCardRecord) =>
      keptRanks.has(rank) || (keepsJokers && rank >= this.rules.lowestJoker);

    const freeCards = cards.filter((card) => !card.lai && !isInKeptBomb(card));
    if (freeCards.length > 0) return this.chooseLowestPlay(freeCards);

    // Only bombs and wild cards are left.
    const weakestBomb = keptBombs[0] ?? null;
    return weakestBomb;
  }

  /**
   * Returns the lowest play that these cards form: a single or a straight, a pair or a run of pairs, or a triple, which
   * takes a low single or pair along if possible.
   */
  private chooseLowestPlay(freeCards: pokerCardRecord[]): pokerPlay {
    const groups = groupByRank(freeCards).sort(byKey(([card]) => card!.realval));
    const singles = groups.filter(({ length }) => length === 1).flat();
    const pairs = groups.filter(({ length }) => length === 2).flat();
    const triple = groups.find(({ length }) => length >= 3)?.slice(0, 3);
    const plays: pokerPlay[] = [];

    const lowestSingle = singles.slice(0, 1);
    const straight = this.findLowestRun(singles, { code: _1n0, size: 1, minGroups: 5 });
    if (singles.length) plays.push(straight ?? createPlay(_1_0, lowestSingle));

    const lowestPair = pairs.slice(0, 2);
    const pairRun = this.findLowestRun(pairs, { code: _2n0, size: 2, minGroups: 3 });
    if (pairs.length) plays.push(pairRun ?? createPlay(_2_0, lowestPair));

    if (triple) {
      const singleRank = singles[0]?.realval ?? Number.POSITIVE_INFINITY;
      const pairRank = pairs[0]?.realval ?? Number.POSITIVE_INFINITY;
      // Cards of a run aren't used as kickers, and neither are two jokers, because they form a bomb.
      const takesSingle = singleRank < pairRank && !straight && this.patternOf(_3_1, 4);
      const takesPair = pairRank < singleRank && !pairRun && pairRank < this.rules.lowestJoker;

      if (takesSingle) plays.push(createPlay(_3_1, triple, lowestSingle));
      else if (takesPair) plays.push(createPlay(_3_2, triple, lowestPair));
      else plays.push(createPlay(_3_0, triple));
    }

    plays.sort(byKey(rankOf));
    return plays[0]!;
  }

  /**
   * Returns the longest allowed run that begins with the first of these cards, or null. The cards must be sorted by
   * rank.
   */
  private findLowestRun(
    cards: pokerCardRecord[],
    { code, size, minGroups }: { code: number; size: number; minGroups: number },
  ): pokerPlay | null {
    // The highest cards below the jokers, such as the twos, aren't used for runs.
    const highestPlainRank = this.rules.lowestJoker - 1;
    const firstOfGroups = cards.filter((_, index) => index % size === 0);
    const groupFaces = firstOfGroups.filter(({ realval }) => realval < highestPlainRank).map(printedFace);

    let consecutiveGroups = 1;
    while (groupFaces[consecutiveGroups] === groupFaces[0]! + consecutiveGroups) consecutiveGroups++;

    // Some games only allow runs of certain lengths.
    const allowedLengths = range(minGroups, consecutiveGroups).filter((groups) => this.patternOf(code, groups * size));
    const longest = allowedLengths.at(-1);
    return longest ? createPlay(code, cards.slice(0, longest * size)) : null;
  }

  /**
   * Returns bombs of every size, the weakest kinds first. With `largest`, each bomb that is part of a larger one of the
   * same kind is left out. `cards` must be sorted by `orderArr`.
   */
  getBombInPokerHands(cards: Cards, largest = false): pokerPlay[] {
    const wildCards = cards.filter(({ lai }) => lai);
    const naturalCards = cards.filter(({ lai }) => !lai);
    const jokers = naturalCards.filter(({ realval }) => realval >= this.rules.lowestJoker);
    const plainCards = naturalCards.filter(({ realval }) => realval < this.rules.lowestJoker);

    const wildAsPrinted = wildCards.map((card) => withWildValue(card, card.realval));
    const bombs = this.bombsOf(BOMB.wild, wildAsPrinted, { minCount: 4, largest });

    for (const equalCards of groupByRank(plainCards)) {
      bombs.push(...this.bombsOf(BOMB.hard, equalCards, { minCount: 4, largest }));

      // A soft bomb contains all of the equal cards and at least one wild card.
      const rank = equalCards[0]!.realval;
      const softCards = [...equalCards, ...wildCards.map((card) => withWildValue(card, rank))];
      const minCount = Math.max(4, equalCards.length + 1);
      bombs.push(...this.bombsOf(BOMB.soft, softCards, { minCount, largest }));
    }

    bombs.push(...this.bombsOf(BOMB.jokers, jokers, { minCount: 2, largest }));

    return bombs.sort(byKey(({ res }) => bombOrder(res)));
  }

  /**
   * Returns one bomb for each possible number of cards, always taken from the start of `cards`. With `largest`, only
   * returns the bomb that uses all of them.
   */
  private bombsOf(
    kind: BombKind,
    cards: pokerCardRecord[],
    { minCount, largest }: { minCount: number; largest: boolean },
  ): pokerPlay[] {
    const bombs: pokerPlay[] = [];
    const firstCount = largest ? Math.max(minCount, cards.length) : minCount;
    for (const count of range(firstCount, cards.length)) {
      const code = bombCode(count, kind);
      const exists = code >= 0 && !this.rules.missingBombs?.includes(code);
      if (exists) bombs.push(createPlay(code, cards.slice(0, count)));
    }

    return bombs;
  }

  /**
   * Returns the plays of one pattern that the cards contain, sorted by their lowest value. Plays that start below
   * `minStart` are left out.
   */
  private findPlays(pattern: Pattern, cards: Cards, minStart = 0): pokerPlay[] {
    const lowestStart = isRun(pattern.code) ? this.rules.minStart.run : this.rules.minStart.set;
    return range(Math.max(minStart, lowestStart), pattern.maxStart)
      .filter((start) => !pattern.excludedStarts?.includes(start))
      .map((start) => matePai(this.rules, pattern, start, cards))
      .filter((play) => play !== null);
  }
}

/** Returns the numbers from `first` to `last`; none if `last` is lower. */
const range = (first: number, last: number): number[] =>
  Array.from({ length: Math.max(0, last - first + 1) }, (_, index) => first + index);

const byKey =
  <T>(key: (item: T) => number) =>
  (a: T, b: T) =>
    key(a) - key(b);

/** Rank of the first card. */
const rankOf = ({ mainpai }: pokerPlay): number => mainpai[0]!.realval;

/** Sorts natural cards before wild ones, and each kind by id. */
export const orderArr = (cards: Cards): pokerCardRecord[] =>
  [...cards].sort((a, b) => Number(a.lai > 0) - Number(b.lai > 0) || a.val - b.val);

/** Keeps only the highest run of each kind. Among fours with two pairs, keeps only the lowest and the highest. */
function filterResult(plays: readonly pokerPlay[]): pokerPlay[] {
  // Planes with single cards and those with pairs count as the same kind.
  const kindsOfRuns = [[_1n0], [_2n0], [_3n0], [_3n1, _3n2]];
  const highestRuns: pokerPlay[] = [];
  for (const codes of kindsOfRuns) {
    const runs = plays.filter(({ res }) => codes.includes(res));
    const [highestRun] = runs.sort(byKey(({ start }) => -start));
    if (highestRun) highestRuns.push(highestRun);
  }

  // The plays are sorted by value, so the first of these fours is the lowest and the last is the highest.
  const foursWithPairs = plays.filter(({ res }) => res === _4_4);
  const foursBetween = foursWithPairs.slice(1, -1);

  const otherPlays = plays.filter((play) => !isRun(play.res) && !foursBetween.includes(play));
  return [...highestRuns, ...otherPlays];
}

/**
 * Sort key for bombs that beat a single, pair or triple. It is higher than the keys of all other plays, so that bombs
 * come last.
 */
const OTHER_PATTERN_KEY = 8;

/**
 * Sort key for plays that beat a single, pair or triple: how many other cards of the same value would stay in the hand.
 */
function checkDValue(lastCode: number, code: number, face: number, cards: Cards): number {
  if (code !== lastCode) return OTHER_PATTERN_KEY;
  const playedCount = { [_1_0]: 1, [_2_0]: 2, [_3_0]: 3 }[code] ?? 0;
  const heldCount = cards.filter(({ realval }) => realval === face).length;
  return heldCount - playedCount;
}

/** Sort key for plays that beat a run: other runs come first, then bombs, then runs that would break up a bomb. */
function runCost({ res, mainpai }: pokerPlay, allPlays: readonly pokerPlay[]): number {
  if (checkOperBomb(res)) return 0;
  return mainpai.some(({ realval }) => checkPaiIsBomb(realval, allPlays)) ? 1 : -1;
}

const isHardBomb = ({ res }: pokerPlay) => bombKind(res) === BOMB.hard;

/** Whether the plays contain a bomb of this value without wild cards. */
const checkPaiIsBomb = (face: number, plays: readonly pokerPlay[]): boolean =>
  plays.some((play) => isHardBomb(play) && rankOf(play) === face);

/**
 * True if the code stands for a bomb without wild cards, and this bomb is part of a larger one among the plays: for
 * example, four of five equal cards.
 */
const checkMoreYinZha = (code: number, face: number, plays: readonly pokerPlay[]): boolean =>
  bombKind(code) === BOMB.hard &&
  plays.some((play) => isHardBomb(play) && bombOrder(play.res) > bombOrder(code) && rankOf(play) === face);

/**
 * Returns the dragged cards that the selected pattern should contain: the lowest and the highest one, not counting
 * jokers. A wild card counts as the highest. Because it can have any value, the second-lowest card is then added.
 */
function findAnchors(cards: pokerCardRecord[], lowestJoker: number): pokerCardRecord[] {
  const isPlain = ({ lai, realval }: pokerCardRecord) => !lai && realval < lowestJoker;
  const [lowestCard, ...otherCards] = cards;
  const highestCard = otherCards.findLast((card) => card.lai > 0 || isPlain(card));
  if (!lowestCard || !highestCard) return [];

  const secondLowest = otherCards.find(isPlain);
  const isHighestWild = highestCard.lai > 0;
  if (isHighestWild && secondLowest) return [lowestCard, highestCard, secondLowest];
  return [lowestCard, highestCard];
}

/** Whether a play contains all of these cards. Any wild card can take the place of another one. */
const containsAll = (play: pokerPlay, wantedCards: readonly pokerCardRecord[]): boolean =>
  wantedCards.every((wanted) =>
    cardsOf(play).some((card) => (wanted.lai ? card.lai > 0 : card.realval === wanted.realval)),
  );

/**
 * Whether a play fits the dragged cards better than the best one so far. Plays with all `anchors` (the lowest and the
 * highest dragged card) are preferred, then longer plays, then straights.
 */
function isBetterTip(play: pokerPlay, bestPlay: pokerPlay, anchors: readonly pokerCardRecord[]): boolean {
  const hasAnchors = containsAll(play, anchors);
  const bestHasAnchors = containsAll(bestPlay, anchors);
  if (hasAnchors !== bestHasAnchors) return hasAnchors;

  const extraCards = sizeOfPlay(play) - sizeOfPlay(bestPlay);
  if (extraCards !== 0) return extraCards > 0;

  return play.res === _1n0;
}
