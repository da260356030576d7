import { type Cards, createPlay, getLaiNum, groupByRank, matePai, printedFace, withWildValue } from './candidates.ts';
import type { HandRules, Row } from './HandRules.ts';
import {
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

/** Identifies the pattern of selected cards, finds plays that beat the last one, and chooses a lead. */
export class HandAnalyser {
  constructor(private readonly rules: HandRules) {}

  /** All patterns that exactly these cards can form. */
  checkPokerHands(hand: Cards): pokerPlay[] {
    const cards = orderArr(hand);
    if (!cards.length) return [];
    const bombs = this.getBombInPokerHands(cards).filter((bomb) => sizeOfPlay(bomb) === cards.length);
    const alone = bombs.find(({ res }) => this.rules.alone.includes(bombKind(res)!));
    if (alone) return [alone];
    const { loneWild } = this.rules;
    if (loneWild && cards.length === 1 && cards[0]!.lai)
      return [createPlay(_1_0, [withWildValue(cards[0]!, loneWild)])];
    const rows = this.rules.rows[cards.length] ?? [];
    return filterResult([...bombs, ...rows.flatMap((row) => this.matches(row, cards))]);
  }

  /** All plays that beat the last one, from the weakest to the strongest. */
  beginCue(res: number, count: number, from: number, hand: Cards): pokerPlay[] {
    if (count < 1 || count > this.rules.most) return [];
    const cards = orderArr(hand);
    const bombs = this.getBombInPokerHands(cards);
    if (checkOperBomb(res)) {
      const order = bombOrder(res);
      return bombs.filter((bomb) => bombOrder(bomb.res) > order || (bomb.res === res && bomb.start > from));
    }
    const row = this.rowOf(res, count);
    return [...(row ? this.matches(row, cards, from + 1) : []), ...bombs];
  }

  private rowOf(code: number, count: number): Row | undefined {
    return this.rules.rows[count]?.find(({ oper }) => oper === code);
  }

  /** Number of a play's cards that form its pattern. They come first. */
  getPaiXingNums(code: number, count: number): number {
    const row = this.rowOf(code, count);
    return row ? row.size * row.groups : count;
  }

  /** The plays that beat the last one, the cheapest first; `plain` leaves out fours with kickers. */
  beginCueFilter(res: number, count: number, from: number, hand: Cards, plain: boolean): pokerPlay[] {
    const cards = orderArr(hand);
    const allPlays = this.beginCue(res, count, from, cards);
    const isBomb = (face: number) => checkPaiIsBomb(face, allPlays);
    const kept = allPlays.filter(({ res: code, mainpai: [first] }) => {
      const face = first!.realval;
      if (plain && (code === _4_2 || code === _4_4)) return false;
      if (code === _1_0 && face >= this.rules.joker && allPlays.some((play) => this.rules.rockets.includes(play.res)))
        return false;
      if ([_1_0, _2_0, _3_0, _3_1, _3_2].includes(code) && isBomb(face)) return false;
      return !checkMoreYinZha(code, face, allPlays);
    });
    const wildCount = (play: pokerPlay) => getLaiNum(cardsOf(play));
    const withoutWild = kept.filter((play) => !wildCount(play));
    if ([_1_0, _2_0, _3_0].includes(res)) {
      withoutWild.sort(byKey((play) => checkDValue(res, play.res, play.mainpai[0]!.realval, cards)));
    } else if (isRun(res)) {
      const size = GROUP_SIZES[res]!;
      withoutWild.sort(
        byKey(({ res: code, mainpai }) => {
          if (checkOperBomb(code)) return 0;
          return mainpai.some(({ realval }, at) => at % size === 0 && isBomb(realval)) ? 1 : -1;
        }),
      );
    }
    return [...withoutWild, ...kept.filter(wildCount).sort(byKey(wildCount))];
  }

  /** The pattern that the player most likely means by dragging over these cards. */
  selectPokerTip(hand: Cards): pokerPlay | null {
    const cards = orderArr(hand);
    const bomb = this.getBombInPokerHands(cards).find((play) => sizeOfPlay(play) === cards.length);
    if (bomb) return bomb;
    const coversAnchors = anchorChecker(cards, this.rules.joker);
    let choice: pokerPlay | null = null;
    for (let count = 5; count <= cards.length; count++) {
      for (const row of this.rules.rows[count] ?? []) {
        if (this.rules.vague.includes(row.oper)) continue;
        for (const play of this.matches(row, cards))
          if (!choice || isBetterTip(play, choice, coversAnchors)) choice = play;
      }
    }
    return choice;
  }

  /** Selects the lead for a player who doesn't choose one; null if the hand has only wild cards. */
  autoDiscard(hand: Cards): pokerPlay | null {
    const cards = orderArr(hand);
    const kept = this.getBombInPokerHands(cards, true).filter(
      ({ res }) => bombKind(res) === 'y' || this.rules.kept.includes(res),
    );
    const faces = new Set(kept.map(({ mainpai }) => mainpai[0]!.realval));
    const keepsJokers = kept.some(({ res }) => bombKind(res) === 'w');
    const isKept = (face: number) => faces.has(face) || (keepsJokers && face >= this.rules.joker);
    const free = cards.filter(({ lai, realval }) => !lai && !isKept(realval));
    return free.length ? this.lowest(free) : (kept[0] ?? null);
  }

  /**
   * The lowest play that the free cards form: a single or a straight, a pair or a run of pairs, or a triple with the
   * lower of a single and a pair.
   */
  private lowest(free: pokerCardRecord[]): pokerPlay {
    const lists: Record<number, pokerCardRecord[]> = { 1: [], 2: [], 3: [] };
    for (const group of groupByRank(free).sort(byKey(([card]) => card!.realval))) {
      const size = Math.min(3, group.length);
      lists[size]!.push(...group.slice(0, size));
    }
    const { 1: singles, 2: pairs, 3: triples } = lists as Record<1 | 2 | 3, pokerCardRecord[]>;
    const straight = this.runOf(singles, 1, 5);
    const pairRun = this.runOf(pairs, 2, 3);
    const leadOptions: pokerPlay[] = [];
    if (singles.length) leadOptions.push(straight ?? createPlay(_1_0, singles.slice(0, 1)));
    if (pairs.length) leadOptions.push(pairRun ?? createPlay(_2_0, pairs.slice(0, 2)));
    if (triples.length) {
      const [single, pair] = [singles[0]?.realval ?? 99, pairs[0]?.realval ?? 99];
      const three = triples.slice(0, 3);
      if (single < pair && !straight && this.lists(4, _3_1))
        leadOptions.push(createPlay(_3_1, three, singles.slice(0, 1)));
      else if (pair < single && !pairRun) leadOptions.push(createPlay(_3_2, three, pairs.slice(0, 2)));
      else leadOptions.push(createPlay(_3_0, three));
    }
    return leadOptions.reduce((best, play) => (play.mainpai[0]!.realval < best.mainpai[0]!.realval ? play : best));
  }

  private lists(count: number, code: number): boolean {
    return !!this.rules.rows[count]?.some(({ oper }) => oper === code);
  }

  /** The longest allowed run at the start of a list. */
  private runOf(list: pokerCardRecord[], size: number, least: number): pokerPlay | null {
    // The highest plain card can't be part of a run.
    const most = this.rules.joker - 1;
    const faceAt = (at: number) =>
      (list[at * size]?.realval ?? most) < most ? printedFace(list[at * size]!) : Number.NaN;
    let length = 1;
    while (faceAt(length) === faceAt(length - 1) + 1) length++;
    const code = size === 1 ? _1n0 : _2n0;
    while (length >= least && !this.lists(length * size, code)) length--;
    return length >= least ? createPlay(code, list.slice(0, length * size)) : null;
  }

  /** All bombs, the weakest first; `largest` leaves out parts of larger ones. Expects the order of `orderArr`. */
  getBombInPokerHands(cards: Cards, largest = false): pokerPlay[] {
    const bombs: pokerPlay[] = [];
    const addBomb = (count: number, kind: BombKind, mainpai: pokerCardRecord[]) => {
      const res = bombCode(count, kind);
      if (res >= 0 && !this.rules.missing?.includes(res)) bombs.push(createPlay(res, mainpai));
    };
    const bombSizes = (least: number, most: number) =>
      most < least ? [] : largest ? [most] : Array.from({ length: most - least + 1 }, (_, at) => least + at);
    const withoutWild = cards.filter(({ lai }) => !lai);
    const wild = cards.filter(({ lai }) => lai);
    for (const count of bombSizes(4, wild.length))
      addBomb(
        count,
        'l',
        wild.slice(0, count).map((card) => withWildValue(card, card.realval)),
      );
    for (const group of groupByRank(withoutWild.filter(({ realval }) => realval < this.rules.joker))) {
      const face = group[0]!.realval;
      for (const count of bombSizes(4, group.length)) addBomb(count, 'y', group.slice(0, count));
      for (const count of bombSizes(Math.max(4, group.length + 1), wild.length && group.length + wild.length)) {
        addBomb(count, 'r', [
          ...group,
          ...wild.slice(0, count - group.length).map((card) => withWildValue(card, face)),
        ]);
      }
    }
    const jokers = withoutWild.filter(({ realval }) => realval >= this.rules.joker);
    for (const count of bombSizes(2, jokers.length)) addBomb(count, 'w', jokers.slice(0, count));
    return bombs.sort(byKey(({ res }) => bombOrder(res)));
  }

  /** The plays of one pattern that the cards contain, the lowest first. */
  private matches(row: Row, cards: Cards, from = Number.NEGATIVE_INFINITY): pokerPlay[] {
    const inRun = isRun(row.oper);
    const plays: pokerPlay[] = [];
    for (let start = Math.max(from, this.rules.lowest[inRun ? 1 : 0]); start <= row.top; start++) {
      const values = Array.from({ length: row.size * row.groups }, (_, at) =>
        inRun ? start + Math.floor(at / row.size) : start,
      );
      if (row.without?.includes(start)) continue;
      const play = matePai(this.rules, row, start, values, cards);
      if (play) plays.push(play);
    }
    return plays;
  }
}

/** Number of cards in each group of a run, by kind of run. */
const GROUP_SIZES: Record<number, number> = { [_1n0]: 1, [_2n0]: 2, [_3n0]: 3, [_3n1]: 3, [_3n2]: 3 };

const byKey =
  <T>(key: (item: T) => number) =>
  (a: T, b: T) =>
    key(a) - key(b);

/** Sorts natural cards before wild ones, and each kind by id. */
export const orderArr = (cards: Cards): pokerCardRecord[] =>
  [...cards].sort((a, b) => Number(a.lai > 0) - Number(b.lai > 0) || a.val - b.val);

/** Keeps only the highest run of each kind, and of the fours with two pairs only the first and the last. */
function filterResult(plays: readonly pokerPlay[]): pokerPlay[] {
  const highestRuns = [[_1n0], [_2n0], [_3n0], [_3n1, _3n2]].flatMap((runCodes) => {
    const [first, ...others] = plays.filter(({ res }) => runCodes.includes(res));
    return first ? [others.reduce((best, play) => (play.start > best.start ? play : best), first)] : [];
  });
  const fours = plays.filter(({ res }) => res === _4_4);
  const isKept = (play: pokerPlay) => play.res !== _4_4 || play === fours[0] || play === fours.at(-1);
  return [...highestRuns, ...plays.filter((play) => !isRun(play.res) && isKept(play))];
}

/** Sort key: how many cards of this value would be left in the hand. Other patterns come last. */
function checkDValue(last: number, res: number, face: number, cards: Cards): number {
  if (last !== res) return 8;
  const playedCount = { [_1_0]: 1, [_2_0]: 2, [_3_0]: 3 }[last] ?? 0;
  return cards.filter(({ realval }) => realval === face).length - playedCount;
}

const isHardBomb = ({ res }: pokerPlay) => bombKind(res) === 'y';

const checkPaiIsBomb = (face: number, plays: readonly pokerPlay[]): boolean =>
  plays.some((play) => isHardBomb(play) && play.mainpai[0]!.realval === face);

const checkMoreYinZha = (code: number, face: number, plays: readonly pokerPlay[]): boolean =>
  bombKind(code) === 'y' &&
  plays.some((play) => isHardBomb(play) && bombOrder(play.res) > bombOrder(code) && play.mainpai[0]!.realval === face);

/**
 * Returns a function that checks whether a play contains the lowest and the highest of the dragged cards, jokers aside,
 * because the player surely means those.
 */
function anchorChecker(cards: pokerCardRecord[], joker: number): (play: pokerPlay) => boolean {
  const highCard = cards.slice(1).findLast(({ realval, lai }) => lai > 0 || realval < joker);
  if (!highCard) return () => false;
  const middle = highCard.lai
    ? cards.slice(1, cards.indexOf(highCard)).find(({ lai, realval }) => !lai && realval < joker)
    : undefined;
  const containsCard = (play: pokerPlay, wanted: pokerCardRecord) =>
    cardsOf(play).some((card) => (wanted.lai ? card.lai > 0 : card.realval === wanted.realval));
  return (play) => [cards[0]!, highCard, ...(middle ? [middle] : [])].every((card) => containsCard(play, card));
}

function isBetterTip(play: pokerPlay, best: pokerPlay, coversAnchors: (play: pokerPlay) => boolean): boolean {
  const [now, before] = [coversAnchors(play), coversAnchors(best)];
  if (now !== before) return now;
  const extraCards = sizeOfPlay(play) - sizeOfPlay(best);
  return extraCards > 0 || (extraCards === 0 && play.res === _1n0);
}
