import {
  ACE,
  BIG_JOKER,
  BIG_JOKER_VALUE,
  type CardId,
  cardValue,
  FIRST_VALUE,
  faceOfValue,
  highFace,
  SMALL_JOKER,
  TWO,
  valueOfCard,
} from './cardIds.ts';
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

/** The highest rank below the jokers: that of the two or, in Guandan, of the level. */
const HIGHEST_PLAIN_RANK = 15;

/** The parts of the card ranking that change from hand to hand. */
export interface Ranks {
  /** The face that ranks above the ace in Guandan, 2 to 14; 0 in other games. */
  level: number;
  wild: readonly CardId[];
}

/** The play that the next one has to beat. */
export interface PlayToBeat {
  /** Code of the pattern. */
  res: number;
  /** Number of cards. */
  num: number;
  /**
   * For a run, the printed face of its lowest card. For other patterns, the rank of their cards: their strength in this
   * hand.
   */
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
  printedFace(value: number): number;
  /** Converts a card to the form that the analyzers need. */
  recordOf(id: CardId, ranks: Ranks): pokerCardRecord;
  /** Returns the value to send for a wild card: that of the card that it stands for. */
  valueToSend(rank: number, code: number, ranks: Ranks): number;
  /** Whether a wild card can stand for this value. If absent, it can stand for any. */
  canStandFor?(value: number): boolean;
  /**
   * Returns the number by which a play is compared with others of its pattern (see `PlayToBeat.minpai`), judging by its
   * first card.
   */
  startOf(first: SentCard, code: number, ranks: Ranks): number;
  /** Chooses one of several patterns that the same cards form. If absent, the player is asked. */
  choosePattern?(readings: readonly pokerPlay[]): pokerPlay;
  /**
   * The value to send in addition to a card's own if the card doesn't stand for another one in this pattern. Most games
   * don't need it.
   */
  plainValue?(value: number, code: number): number;
  /** Whether nobody with this number of cards could beat the play. If absent, the rules for playing cards apply. */
  isUnbeatable?(last: PlayToBeat, cardCount: number): boolean;
  /** Chooses the play for a player who is on auto-play or has run out of time. If absent, `autoAnswer` chooses it. */
  chooseAutoPlay?(hand: pokerCardRecord[], last: PlayToBeat | null): pokerPlay | null;
}

type CardConversions = Pick<CardGame, 'printedFace' | 'recordOf' | 'valueToSend' | 'canStandFor' | 'startOf'>;

/** How the faces and ranks of playing cards differ from game to game. */
interface FaceRules {
  /** Converts a face in a message to the printed one. */
  toPrintedFace(face: number): number;
  /** Returns the rank of a printed face. */
  rankOf(printedFace: number, ranks: Ranks): number;
  /** Returns the face to send for a card of this rank. */
  faceOfRank(rank: number, code: number, ranks: Ranks): number;
}

/** Returns the functions that convert cards between the form in messages and the form that the analyzers need. */
function playingCards({ toPrintedFace, rankOf, faceOfRank }: FaceRules): CardConversions {
  const printedFace = (value: number) => toPrintedFace(faceOfValue(value));
  return {
    printedFace,
    recordOf: (id, ranks) => {
      const face = printedFace(cardValue(id));
      const isWild = ranks.wild.includes(id);
      return { val: id, realval: rankOf(face, ranks), lai: isWild ? 1 : 0, laival: 0, face };
    },
    valueToSend: (rank, code, ranks) => valueOfCard(highFace(faceOfRank(rank, code, ranks)), 'spade'),
    canStandFor: (value) => value >= FIRST_VALUE && faceOfValue(value) < SMALL_JOKER,
    startOf: ({ paiVal, paifrom }, code, ranks) => {
      const isWild = paifrom > 0;
      const face = printedFace(isWild ? paifrom : paiVal);
      if (!isRun(code)) return rankOf(face, ranks);

      // As the first card of a run, an ace counts as 1, although it is usually higher than a king.
      return face === ACE ? 1 : face;
    },
  };
}

const PACK = Array.from({ length: BIG_JOKER_VALUE - FIRST_VALUE + 1 }, (_, index) => FIRST_VALUE + index);

export const doudizhu: CardGame = {
  seats: 3,
  isBankerAlone: true,
  deal: 17,
  pack: PACK,
  analyser: pokerHandAnalyzer,
  ...playingCards({ toPrintedFace: (face) => face, rankOf: (face) => face, faceOfRank: (rank) => rank }),
};

export const guandan: CardGame = {
  seats: 4,
  isBankerAlone: false,
  deal: 27,
  pack: [...PACK, ...PACK],
  analyser: GuandanAlgorithm,
  ...playingCards({
    toPrintedFace: (face) => (face === TWO ? 2 : face),
    rankOf: (face, { level }) => (face === level ? HIGHEST_PLAIN_RANK : face),
    faceOfRank: (rank, code, { level }) => (!isRun(code) && rank === HIGHEST_PLAIN_RANK ? level : rank),
  }),
};

export const recordsOf = (game: CardGame, ranks: Ranks, ids: readonly CardId[]): pokerCardRecord[] =>
  ids.map((id) => game.recordOf(id, ranks));

/** Returns the patterns that exactly these cards form and that can be played now. */
export function possiblePlays(game: CardGame, cards: pokerCardRecord[], last: PlayToBeat | null): pokerPlay[] {
  if (!last) return game.analyser.checkPokerHands(cards);
  return playsThatBeat(game, cards, last).filter((play) => sizeOfPlay(play) === cards.length);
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

/** How `autoAnswer` chooses a play. */
interface AnswerOptions {
  /** True if the last play is only beaten with the player's last cards. */
  sparesLast?: boolean;
  /** Patterns that are preferred when the player leads with their last cards, unless these form a bomb. */
  wantedCodes?: readonly number[];
  /** True if the player only beats the last play with a bomb when it consists of their last cards. */
  keepsBombs?: boolean;
}

/** Chooses a play for a bot, or for a player who doesn't choose one; null is a pass. */
export function autoAnswer(
  game: CardGame,
  hand: pokerCardRecord[],
  last: PlayToBeat | null,
  options: AnswerOptions = {},
): pokerPlay | null {
  return last ? chooseAnswer(game, hand, last, options) : chooseLead(game, hand, options);
}

const isBomb = ({ res }: pokerPlay) => checkOperBomb(res);

/** Chooses a lead: the whole hand if it forms a single play, otherwise the play that `autoDiscard` recommends. */
function chooseLead({ analyser }: CardGame, hand: pokerCardRecord[], { wantedCodes = [] }: AnswerOptions): pokerPlay {
  const finishingPlays = analyser.checkPokerHands(hand);
  const bomb = finishingPlays.find(isBomb);
  const wantedPlay = finishingPlays.find(({ res }) => wantedCodes.includes(res));
  const finishingPlay = bomb ?? wantedPlay ?? finishingPlays[0];
  if (finishingPlay) return finishingPlay;

  const lead = analyser.autoDiscard(hand);
  if (lead) return lead;

  // If the hand has only wild cards, one of them is played.
  const lastCard = hand.slice(-1);
  return analyser.checkPokerHands(lastCard)[0]!;
}

/** Chooses a play that beats the last one: the whole hand if possible, otherwise the cheapest play. Null is a pass. */
function chooseAnswer(
  game: CardGame,
  hand: pokerCardRecord[],
  last: PlayToBeat,
  { sparesLast = false, keepsBombs = false }: AnswerOptions,
): pokerPlay | null {
  const plays = playsThatBeat(game, hand, last);

  const finishingPlays = plays.filter((play) => sizeOfPlay(play) === hand.length);
  const finishingPlay = finishingPlays.find(isBomb) ?? finishingPlays[0];
  if (finishingPlay) return finishingPlay;
  if (sparesLast) return null;

  const allowedPlays = keepsBombs ? plays.filter((play) => !isBomb(play)) : plays;
  const cheapestPlay = allowedPlays[0];
  return cheapestPlay ?? null;
}

/**
 * Whether the player has no choice, so that the client moves for them at once: they lead with only a single card or a
 * bomb left, or nobody with their number of cards could beat the last play. In all other cases, an immediate pass would
 * reveal something about their hand. `jokersOut` is true if nobody can have a rocket (a bomb of jokers) any more.
 */
export function isForced(
  game: CardGame,
  hand: pokerCardRecord[],
  last: PlayToBeat | null,
  jokersOut: boolean,
): boolean {
  if (last) {
    const isLastUnbeatable = game.isUnbeatable?.(last, hand.length) ?? isUnbeatable(last, hand.length, jokersOut);
    return isLastUnbeatable && !canBeat(game, hand, last);
  }

  if (hand.length === 1) return true;
  const wholeHandPlays = game.analyser.checkPokerHands(hand);
  return wholeHandPlays.length === 1 && isBomb(wholeHandPlays[0]!);
}

/** Whether nobody with this number of cards could beat the play. */
function isUnbeatable({ res, num, minpai }: PlayToBeat, cardCount: number, jokersOut: boolean): boolean {
  const { _2_w: rocket, _1_0: single, _2_0: pair, _3_0: triple, _4_y: hardBomb } = pokerHandType;
  if (res === rocket) return true;

  // Two cards or more could be a rocket, which beats all other plays.
  const isSingleCard = cardCount === 1;
  const mayHaveRocket = !isSingleCard && !jokersOut;
  if (mayHaveRocket) return false;

  // Four cards or more could be a bomb, which only the highest bomb withstands.
  const isHighest = minpai === HIGHEST_PLAIN_RANK;
  if (cardCount >= 4) return res === hardBomb && isHighest;

  // Fewer cards can only be a single, a pair or a triple.
  const needsMoreCards = num > cardCount;
  if (needsMoreCards) return true;
  if (isSingleCard) return res === single && minpai === BIG_JOKER;
  const setOfSameSize = cardCount === 2 ? pair : triple;
  return res === setOfSameSize && isHighest;
}

/**
 * Returns the plays that beat the last one, the cheapest first, without singles and sets that would be taken from a
 * bomb.
 */
const playsThatBeat = ({ analyser }: CardGame, hand: pokerCardRecord[], { res, num, minpai }: PlayToBeat) =>
  analyser.beginCueFilter(res, num, minpai, hand, false);

export const canBeat = (game: CardGame, hand: pokerCardRecord[], last: PlayToBeat): boolean =>
  playsThatBeat(game, hand, last).length > 0;
