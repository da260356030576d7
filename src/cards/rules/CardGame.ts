import { BIG_JOKER, type CardId, cardValue, FIRST_VALUE, faceOfValue, LAST_VALUE, SMALL_JOKER } from './cardIds.ts';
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

/** The parts of the card ranking that change from hand to hand. */
export interface Ranks {
  /** The face that ranks above the ace, 2 to 14; 0 if there is none. */
  level: number;
  wild: readonly CardId[];
}

/** The play that the next one has to beat. */
export interface PlayToBeat {
  res: number;
  num: number;
  /** Face of the lowest card in a run, or rank of the cards in other patterns. */
  minpai: number;
  site: number;
}

/** A card in a message: its value and, for a wild card, the value that it stands for. */
export interface SentCard {
  paiVal: number;
  paifrom: number;
}

/** The rules of a card game, shared by client and server. */
export interface CardGame {
  seats: number;
  /** Whether the banker named by the server plays alone against all others. If not, the banker only deals or leads. */
  isBankerAlone: boolean;
  /** Number of cards dealt to each player. */
  deal: number;
  /** The values of all cards in the game. */
  pack: readonly number[];
  analyser: HandAnalyser;
  /** The face printed on a card with this value. */
  printed(value: number): number;
  /** Converts a card to the form that the analysers need. */
  recordOf(id: CardId, ranks: Ranks): pokerCardRecord;
  /** Returns the value to send for a wild card, which says what it stands for. */
  valueToSend(rank: number, code: number, ranks: Ranks): number;
  /** Whether a wild card can stand for this value. If absent, it can stand for any. */
  canStandFor?(value: number): boolean;
  /** Returns the start of a play (see `PlayToBeat.minpai`), judging by its first card. */
  startOf(first: SentCard, code: number, ranks: Ranks): number;
  /** Chooses one of several ways to read the same cards. If absent, the player is asked. */
  prefer?(ways: readonly pokerPlay[]): pokerPlay;
  /** The value that an answer contains for a card that stands for itself. Most games need none. */
  plain?(value: number): number;
  /** Chooses the play during auto-play, in games where that isn't the cheapest answer. */
  trustee?(hand: pokerCardRecord[], last: PlayToBeat | null): pokerPlay | null;
}

type PlayingCards = Pick<CardGame, 'printed' | 'recordOf' | 'valueToSend' | 'canStandFor' | 'startOf'>;

/** `printedOf` converts a face in a message to the printed one; `rankOf` returns the rank of a printed face. */
function playingCards(
  printedOf: (face: number) => number,
  rankOf: (face: number, ranks: Ranks) => number,
  sentFace: (rank: number, code: number, ranks: Ranks) => number,
): PlayingCards {
  const printed = (value: number) => printedOf(faceOfValue(value));
  return {
    printed,
    recordOf: (id, ranks) => {
      const face = printed(cardValue(id));
      return { val: id, realval: rankOf(face, ranks), lai: Number(ranks.wild.includes(id)), laival: 0, face };
    },
    // In messages a two is sent as the highest face, and an ace never as a one.
    valueToSend: (rank, code, ranks) => {
      const face = sentFace(rank, code, ranks);
      return 4 * ({ 1: 14, 2: 15 }[face] ?? face);
    },
    canStandFor: (value) => value >= FIRST_VALUE && faceOfValue(value) < SMALL_JOKER,
    startOf: ({ paiVal, paifrom }, code, ranks) => {
      const face = printed(paifrom > 0 ? paifrom : paiVal);
      // A run only starts with an ace if the ace is its lowest card.
      return isRun(code) ? (face === 14 ? 1 : face) : rankOf(face, ranks);
    },
  };
}

const PACK = Array.from({ length: LAST_VALUE - FIRST_VALUE + 1 }, (_, at) => FIRST_VALUE + at);

export const doudizhu: CardGame = {
  seats: 3,
  isBankerAlone: true,
  deal: 17,
  pack: PACK,
  analyser: pokerHandAnalyzer,
  ...playingCards(
    (face) => face,
    (face) => face,
    (rank) => rank,
  ),
};

export const guandan: CardGame = {
  seats: 4,
  isBankerAlone: false,
  deal: 27,
  pack: [...PACK, ...PACK],
  analyser: GuandanAlgorithm,
  ...playingCards(
    (face) => (face === 15 ? 2 : face),
    (face, { level }) => (face === level ? 15 : face),
    (rank, code, { level }) => (!isRun(code) && rank === 15 ? level : rank),
  ),
};

export const recordsOf = (game: CardGame, ranks: Ranks, ids: readonly CardId[]): pokerCardRecord[] =>
  ids.map((id) => game.recordOf(id, ranks));

/** All ways in which exactly these cards can be played now. */
export function possiblePlays(game: CardGame, cards: pokerCardRecord[], last: PlayToBeat | null): pokerPlay[] {
  if (!last) return game.analyser.checkPokerHands(cards);
  const { res, num, minpai } = last;
  return game.analyser
    .beginCueFilter(res, num, minpai, cards, false)
    .filter((play) => sizeOfPlay(play) === cards.length);
}

/** Converts a play to the cards of a message. */
export const toSentCards = (game: CardGame, ranks: Ranks, play: pokerPlay): SentCard[] =>
  cardsOf(play).map(({ val, laival }) => ({
    paiVal: cardValue(val),
    paifrom: laival > 0 ? game.valueToSend(laival, play.res, ranks) : 0,
  }));

/** Returns what the next play has to beat. The first of `cards` is the lowest one of the main part. */
export function playToBeat(
  game: CardGame,
  ranks: Ranks,
  res: number,
  cards: readonly SentCard[],
  site: number,
): PlayToBeat {
  return { res, num: cards.length, minpai: game.startOf(cards[0]!, res, ranks), site };
}

/** Returns the play to make for a player who doesn't choose; null is a pass. */
export function autoAnswer(
  game: CardGame,
  hand: pokerCardRecord[],
  last: PlayToBeat | null,
  { spares = false, wanted = [] as readonly number[], keepsBombs = false } = {},
): pokerPlay | null {
  const { analyser } = game;
  if (!last) {
    const fullHandPlays = analyser.checkPokerHands(hand);
    const bestPlay =
      fullHandPlays.find(({ res }) => checkOperBomb(res)) ??
      fullHandPlays.find(({ res }) => wanted.includes(res)) ??
      fullHandPlays[0];
    return bestPlay ?? analyser.autoDiscard(hand) ?? analyser.checkPokerHands(hand.slice(-1))[0]!;
  }
  const hints = analyser.beginCueFilter(last.res, last.num, last.minpai, hand, false);
  const finishingPlays = hints.filter((play) => sizeOfPlay(play) === hand.length);
  const finishingPlay = finishingPlays.find(({ res }) => checkOperBomb(res)) ?? finishingPlays[0];
  if (finishingPlay || spares) return finishingPlay ?? null;
  return hints.find(({ res }) => !keepsBombs || !checkOperBomb(res)) ?? null;
}

/**
 * Whether a turn has only one possible outcome: playing the last card, playing a hand that is one bomb, or an
 * unavoidable pass. `jokersOut` is true if nobody can have a rocket (a bomb of jokers) any more.
 */
export function isForced(
  game: CardGame,
  hand: pokerCardRecord[],
  last: PlayToBeat | null,
  jokersOut: boolean,
): boolean {
  if (!last) {
    if (hand.length === 1) return true;
    const fullHandPlays = game.analyser.checkPokerHands(hand);
    return fullHandPlays.length === 1 && checkOperBomb(fullHandPlays[0]!.res);
  }
  if (canBeat(game, hand, last)) return false;
  const { res, num, minpai } = last;
  const { _2_w, _1_0, _2_0, _3_0, _4_y } = pokerHandType;
  if (res === _2_w) return true;
  if (hand.length === 1) return num > 1 || (res === _1_0 && minpai === BIG_JOKER);
  if (!jokersOut) return false;
  if (res === _4_y && minpai === 15) return true;
  const sameSizePattern = { 2: _2_0, 3: _3_0 }[hand.length];
  return !!sameSizePattern && (num > hand.length || (res === sameSizePattern && minpai === 15));
}

export const canBeat = ({ analyser }: CardGame, hand: pokerCardRecord[], { res, num, minpai }: PlayToBeat): boolean =>
  analyser.beginCueFilter(res, num, minpai, hand, false).length > 0;
