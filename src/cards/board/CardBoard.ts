import type { Seat } from '../../table/protocol/seats.ts';
import { type CardGame, type PlayToBeat, type Ranks, recordsOf, type SentCard } from '../rules/CardGame.ts';
import { type CardId, faceOf, SMALL_JOKER } from '../rules/cardIds.ts';
import type { pokerCardRecord } from '../rules/patterns.ts';

/** Text shown at a seat after a call or a pass. */
export type pokerOperShow = 'jiaodizhu' | 'bujiao' | 'qiangdizhu' | 'buqiang' | 'buchu';

/** The last play of a seat. */
export interface SeatPlay {
  /** Code of the play's pattern, such as a pair or a straight. */
  res: number;
  cards: SentCard[];
  /** How many cards form the play's pattern. They come first; the others are kickers (cards played along with it). */
  main: number;
  /** Whether the play had to beat another one. */
  follows: boolean;
}

export interface CardSeat {
  /** Only known for the player's own hand and for hands that are laid open. */
  cards: CardId[];
  count: number;
  played: SeatPlay | null;
  word: pokerOperShow | null;
  isOpen: boolean;
  /** 0: the player plays, 1: auto-play, 2: forced auto-play. */
  auto: number;
  /** The place in which the player finished, 1 for the first one without cards; 0 while they still have some. */
  place: number;
}

export interface Turn {
  seat: Seat;
  /** With 'give', all players give away cards at the same time. The turn then belongs to the player's own seat. */
  kind: 'call' | 'grab' | 'give' | 'lead' | 'follow';
  /** When the turn began, in server seconds; 0 means now. */
  since: number;
}

/** Number of cards by face. */
export type Counts = Readonly<Record<number, number>>;

/** The state of the table, including the player's own moves that the server hasn't confirmed yet. */
export interface CardBoard extends Ranks {
  own: Seat;
  seats: CardSeat[];
  landlord: Seat;
  /** The bottom cards, which are known once the player has looked at them or somebody has taken them. */
  bottom: CardId[];
  /** By how much the bottom cards raise the stake. Their patterns are numbered from 1. */
  bonus: { pattern: number; factor: number };
  multiple: number;
  /** True during the calls, when the multiplier isn't doubled for the landlord yet. */
  isCalling: boolean;
  turn: Turn | null;
  /** When each seat's turn began, in server seconds. Empty unless a restored table includes these times. */
  asked: readonly number[];
  /** Number of the question, which the player's answer has to repeat; -1 without a question. */
  index: number;
  /** The play that the next one has to beat; null if the next player leads. */
  last: PlayToBeat | null;
  /** True once at least one joker has been played. */
  jokerOut: boolean;
  /** Levels of the two teams: seats 0 and 2, seats 1 and 3. */
  levels: readonly [number, number] | null;
  /** Task for the last play of the hand. `LAST_HAND_TASKS` are numbered from 1. */
  task: { number: number; factor: number } | null;
  isTaskDone: boolean;
  counter: { left: Counts; played: Counts } | null;
  /** A spring is a shut-out: 1 if the landlord has made one, 2 if the farmers have. */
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
  bonus: { pattern: 0, factor: 0 },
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

/** The current turn if it is the player's, otherwise null. */
export const ownTurn = ({ turn, own, isOver }: CardBoard): Turn | null => (turn?.seat === own && !isOver ? turn : null);

/** The player's hand in the form that the analyzers need. */
export const ownRecords = (game: CardGame, board: CardBoard): pokerCardRecord[] =>
  recordsOf(game, board, ownSeat(board)?.cards ?? []);

/** The multiplier as the player sees it. For the landlord it is doubled, except during the calls. */
export function shownMultiple({ multiple, landlord, own, isCalling }: CardBoard): number {
  const isLandlord = landlord >= 0 && landlord === own;
  return isLandlord && !isCalling ? 2 * multiple : multiple;
}

/** Where wild cards and jokers are in the hand, compared with the ranks of other cards. */
const [WILD_ORDER, JOKER_ORDER] = [80, 90];

function orderInHand({ val, realval, lai }: pokerCardRecord): number {
  if (faceOf(val) >= SMALL_JOKER) return JOKER_ORDER + realval;
  return lai ? WILD_ORDER : realval;
}

/**
 * Sorts cards as shown from left to right: jokers, wild cards, cards of the level, then the others from highest to
 * lowest. Cards of equal rank are sorted by id.
 */
export function sortForHand(game: CardGame, board: Ranks, cards: readonly CardId[]): CardId[] {
  const records = recordsOf(game, board, cards);
  records.sort((a, b) => orderInHand(b) - orderInHand(a) || b.val - a.val);
  return records.map(({ val }) => val);
}

/**
 * Whether two seats are on the same team. Everybody else plays against the landlord; without a landlord, opposite seats
 * are partners.
 */
export function areTeammates({ landlord }: CardBoard, firstSeat: Seat, secondSeat: Seat): boolean {
  const areOpposite = (firstSeat + secondSeat) % 2 === 0;
  if (landlord < 0) return areOpposite;
  return (firstSeat === landlord) === (secondSeat === landlord);
}

/** The player who got rid of their cards first; -1 while everybody has some. */
export function winnerOf({ seats, isOver }: CardBoard): Seat {
  const firstFinisher = seats.findIndex(({ place }) => place === 1);
  if (firstFinisher >= 0) return firstFinisher;
  if (!isOver) return -1;

  // In some games, the hand ends as soon as one player has no cards left. In these games, `place` isn't used.
  return seats.findIndex(({ count }) => count === 0);
}
