import { BIG_JOKER, type CardId, cardValue, faceOf } from './cardIds.ts';
import { GuandanAlgorithm } from './GuandanAlgorithm.ts';
import type { HandAnalyser } from './HandAnalyser.ts';
import {
  cardsOf,
  checkOperBomb,
  isRun,
  type pokerCardRecord,
  pokerHandType,
  type pokerPlay,
  sizeOfPlay,
} from './patterns.ts';
import { pokerHandAnalyzer } from './pokerHandAnalyzer.ts';

/** What changes from hand to hand in what cards count. */
export interface Ranks {
  /** The face that counts above the ace, 2 to 14; 0 for none. */
  level: number;
  wild: readonly CardId[];
}

/** The play that the next one has to beat. */
export interface Beaten {
  res: number;
  num: number;
  /** Where it starts. */
  minpai: number;
  site: number;
}

/** A card on its way: its value, and for a wild card the value that it stands for. */
export interface SentCard {
  paiVal: number;
  paifrom: number;
}

/** The rules of a card game, for both sides of the table. */
export interface CardGame {
  seats: number;
  /** Cards that everybody gets. */
  deal: number;
  packs: number;
  analyser: HandAnalyser;
  /** What is printed on a card whose face travels as `face`. */
  printed(face: number): number;
  /** What a printed face counts. */
  rankOf(face: number, ranks: Ranks): number;
}

export const doudizhu: CardGame = {
  seats: 3,
  deal: 17,
  packs: 1,
  analyser: pokerHandAnalyzer,
  printed: (face) => face,
  rankOf: (face) => face,
};

export const guandan: CardGame = {
  seats: 4,
  deal: 27,
  packs: 2,
  analyser: GuandanAlgorithm,
  printed: (face) => (face === 15 ? 2 : face),
  rankOf: (face, { level }) => (face === level ? 15 : face),
};

export function recordOf(game: CardGame, ranks: Ranks, id: CardId): pokerCardRecord {
  const face = game.printed(faceOf(id));
  return { val: id, realval: game.rankOf(face, ranks), lai: Number(ranks.wild.includes(id)), laival: 0, face };
}

export const recordsOf = (game: CardGame, ranks: Ranks, ids: readonly CardId[]): pokerCardRecord[] =>
  ids.map((id) => recordOf(game, ranks, id));

/** All ways in which exactly these cards can be played now. */
export function readings(game: CardGame, cards: pokerCardRecord[], last: Beaten | null): pokerPlay[] {
  if (!last) return game.analyser.checkPokerHands(cards);
  const { res, num, minpai } = last;
  return game.analyser
    .beginCueFilter(res, num, minpai, cards, false)
    .filter((play) => sizeOfPlay(play) === cards.length);
}

/** A play as it travels. Twos are the highest face there, and an ace is never a one. */
export function sent(game: CardGame, { level }: Ranks, play: pokerPlay): SentCard[] {
  const sentFace = (rank: number) => {
    const face = game === guandan && !isRun(play.res) && rank === 15 ? level : rank;
    return { 1: 14, 2: 15 }[face] ?? face;
  };
  return cardsOf(play).map(({ val, laival }) => ({
    paiVal: cardValue(val),
    paifrom: laival > 0 ? 4 * sentFace(laival) : 0,
  }));
}

/** What has to be beaten after somebody's play, whose first card is the lowest of its main part. */
export function beatenBy(game: CardGame, ranks: Ranks, res: number, cards: readonly SentCard[], site: number): Beaten {
  const { paiVal, paifrom } = cards[0]!;
  const face = game.printed(paifrom > 0 ? Math.ceil(paifrom / 4) : faceOf(2 * paiVal));
  const inRun = isRun(res);
  // No run begins with an ace but one in which it is the lowest card.
  const minpai = inRun ? (face === 14 ? 1 : face) : game.rankOf(face, ranks);
  return { res, num: cards.length, minpai, site };
}

/** What somebody plays who doesn't choose: null is a pass. */
export function autoAnswer(
  game: CardGame,
  hand: pokerCardRecord[],
  last: Beaten | null,
  { spares = false, wanted = [] as readonly number[], keepsBombs = false } = {},
): pokerPlay | null {
  const { analyser } = game;
  if (!last) {
    const whole = analyser.checkPokerHands(hand);
    const best =
      whole.find(({ res }) => checkOperBomb(res)) ?? whole.find(({ res }) => wanted.includes(res)) ?? whole[0];
    return best ?? analyser.autoDiscard(hand) ?? analyser.checkPokerHands(hand.slice(-1))[0]!;
  }
  const hints = analyser.beginCueFilter(last.res, last.num, last.minpai, hand, false);
  const finishing = hints.filter((play) => sizeOfPlay(play) === hand.length);
  const end = finishing.find(({ res }) => checkOperBomb(res)) ?? finishing[0];
  if (end || spares) return end ?? null;
  return hints.find(({ res }) => !keepsBombs || !checkOperBomb(res)) ?? null;
}

/**
 * A turn that can end in one way only: the last card, a hand that is one bomb, or a pass that nothing can avoid.
 * `jokersOut` is true when no rocket can be left.
 */
export function isForced(game: CardGame, hand: pokerCardRecord[], last: Beaten | null, jokersOut: boolean): boolean {
  if (!last) {
    if (hand.length === 1) return true;
    const whole = game.analyser.checkPokerHands(hand);
    return whole.length === 1 && checkOperBomb(whole[0]!.res);
  }
  if (canBeat(game, hand, last)) return false;
  const { res, num, minpai } = last;
  const { _2_w, _1_0, _2_0, _3_0, _4_y } = pokerHandType;
  if (res === _2_w) return true;
  if (hand.length === 1) return num > 1 || (res === _1_0 && minpai === BIG_JOKER);
  if (!jokersOut) return false;
  if (res === _4_y && minpai === 15) return true;
  const same = { 2: _2_0, 3: _3_0 }[hand.length];
  return !!same && (num > hand.length || (res === same && minpai === 15));
}

export const canBeat = ({ analyser }: CardGame, hand: pokerCardRecord[], { res, num, minpai }: Beaten): boolean =>
  analyser.beginCueFilter(res, num, minpai, hand, false).length > 0;
