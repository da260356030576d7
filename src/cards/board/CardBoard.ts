import type { Seat } from '../../table/protocol/seats.ts';
import { type Beaten, type CardGame, type Ranks, recordsOf, type SentCard } from '../rules/CardGame.ts';
import { type CardId, faceOf, SMALL_JOKER } from '../rules/cardIds.ts';
import type { pokerCardRecord } from '../rules/patterns.ts';

/** What stands over a seat after a call or a pass. */
export type pokerOperShow = 'jiaodizhu' | 'bujiao' | 'qiangdizhu' | 'buqiang' | 'buchu';

export interface CardSeat {
  /** The player's own, or laid open. */
  cards: CardId[];
  count: number;
  /** The last play, how many of its cards make the pattern, and whether it had to beat another. */
  played: { res: number; cards: SentCard[]; main: number; follows: boolean } | null;
  word: pokerOperShow | null;
  isOpen: boolean;
  /** 0 plays himself, 1 lets the table play, 2 has to. */
  auto: number;
  /** As which one he got rid of his cards; 0 not yet. */
  place: number;
}

export interface Turn {
  seat: Seat;
  /** Two of these are questions to everybody's own seat: what to call, and what to give away. */
  kind: 'call' | 'grab' | 'give' | 'lead' | 'follow';
  /** Server time in seconds; 0 for now. */
  since: number;
}

/** Cards by face. */
export type Counts = Readonly<Record<number, number>>;

/** What lies on the table, as the server last told it. */
export interface CardBoard extends Ranks {
  own: Seat;
  seats: CardSeat[];
  landlord: Seat;
  /** Known when somebody has looked at them, or taken them. */
  bottom: CardId[];
  /** What the bottom cards are worth: number of their pattern, and multiple. */
  bonus: readonly [kind: number, times: number];
  multiple: number;
  /** The multiple is shown to the landlord as it is, before he is one. */
  isCalling: boolean;
  turn: Turn | null;
  /** When each seat was asked, as far as the whole table tells; server time in seconds. */
  asked: readonly number[];
  /** Number of the question that the player's answer repeats; -1 without one. */
  index: number;
  /** What the next play has to beat; null for a lead. */
  last: Beaten | null;
  /** At least one joker is gone. */
  jokerOut: boolean;
  /** Levels of the pairs of seats 0 and 2, 1 and 3. */
  levels: readonly [number, number] | null;
  /** For the last play: number from 1, and multiple. */
  task: readonly [kind: number, times: number] | null;
  isTaskDone: boolean;
  counter: { left: Counts; played: Counts } | null;
  /** 1 of the landlord, 2 of the farmers. */
  spring: number;
  isOver: boolean;
}

const emptySeat = (): CardSeat => ({
  cards: [],
  count: 0,
  played: null,
  word: null,
  isOpen: false,
  auto: 0,
  place: 0,
});

export const emptyCardBoard = (seats: number, own: Seat = -1): CardBoard => ({
  own,
  seats: Array.from({ length: seats }, emptySeat),
  landlord: -1,
  bottom: [],
  bonus: [0, 0],
  multiple: 1,
  isCalling: true,
  turn: null,
  asked: [],
  index: -1,
  last: null,
  jokerOut: false,
  level: 0,
  wild: [],
  levels: null,
  task: null,
  isTaskDone: false,
  counter: null,
  spring: 0,
  isOver: false,
});

export const ownSeat = (board: CardBoard): CardSeat | undefined => board.seats[board.own];

/** The turn while it is the player's. */
export const ownTurn = ({ turn, own, isOver }: CardBoard): Turn | null => (turn?.seat === own && !isOver ? turn : null);

/** The own hand as the analysers take it. */
export const ownRecords = (game: CardGame, board: CardBoard): pokerCardRecord[] =>
  recordsOf(game, board, ownSeat(board)?.cards ?? []);

/** The landlord plays for twice as much. */
export const shownMultiple = ({ multiple, landlord, own, isCalling }: CardBoard): number =>
  multiple * (landlord >= 0 && landlord === own && !isCalling ? 2 : 1);

/** From left to right: jokers, wild cards, those of the level, and the others from the highest down. */
export function inHand(game: CardGame, board: Ranks, cards: readonly CardId[]): CardId[] {
  const rank = new Map(
    recordsOf(game, board, cards).map(({ val, realval, lai }) => {
      const isJoker = faceOf(val) >= SMALL_JOKER;
      return [val, 1000 * (isJoker ? 90 + realval : lai ? 80 : realval) + val];
    }),
  );
  return [...cards].sort((a, b) => rank.get(b)! - rank.get(a)!);
}

/** Everybody plays against the landlord; without one, those opposite each other play together. */
export function areFriends({ landlord }: CardBoard, one: Seat, other: Seat): boolean {
  return landlord < 0 ? (one + other) % 2 === 0 : (one === landlord) === (other === landlord);
}

/** Who was the first without cards; -1 as long as nobody is. */
export const winnerOf = ({ seats, isOver }: CardBoard): Seat => {
  const first = seats.findIndex(({ place }) => place === 1);
  return first < 0 && isOver ? seats.findIndex(({ count }) => !count) : first;
};
