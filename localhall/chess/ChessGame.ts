import { END_CODES } from '../../src/chess/messages.ts';
import {
  colorOf,
  KIND,
  kindOf,
  movePiece,
  openingPosition,
  otherColor,
  type Position,
  RED,
} from '../../src/chess/position.ts';
import { isInCheck, legalMoves, type Move, targetsOf } from '../../src/chess/rules.ts';

interface Outcome {
  type: number;
  /** The winner's color; null for a draw. */
  winner: number | null;
}

/** A move that was played, with everything needed to take it back. */
export interface PlayedMove extends Move {
  piece: number;
  /** The captured piece; 0 if there was none. */
  taken: number;
  before: Position;
  /** Whether the opponent's king was in check afterwards. */
  isCheck: boolean;
}

export type Refusal = 'wrong' | 'inCheck' | 'perpetual';

/**
 * The game ends in a draw when the same position has occurred `DRAW_REPETITIONS` times. A player who gives check with
 * every move may not let a position occur `CHECK_REPETITIONS` times.
 */
export const DRAW_REPETITIONS = 5;
const CHECK_REPETITIONS = 4;
/**
 * The game ends in a draw after this many moves without a capture, or this many moves in all. The moves of both players
 * count.
 */
export const MAX_QUIET_MOVES = 128;
export const MAX_MOVES = 400;

const CAN_ATTACK: readonly number[] = [KIND.rook, KIND.knight, KIND.cannon, KIND.pawn];

/** The referee of one game: keeps the board, checks moves and decides how the game ends. */
export class ChessGame {
  readonly played: PlayedMove[] = [];
  outcome: Outcome | null = null;

  constructor(
    public position: Position = openingPosition(),
    /** The color whose turn it is. */
    public color = RED,
  ) {}

  refusalOf({ from, to }: Move): Refusal | null {
    const { position, color } = this;
    if (colorOf(position[from] ?? 0) !== color || !targetsOf(position, from).includes(to)) return 'wrong';
    const after = movePiece(position, from, to);
    if (isInCheck(after, color)) return 'inCheck';
    return this.isPerpetual(after) ? 'perpetual' : null;
  }

  /** All moves that the player may make. */
  get choices(): Move[] {
    return legalMoves(this.position, this.color).filter(
      ({ from, to }) => !this.isPerpetual(movePiece(this.position, from, to)),
    );
  }

  play({ from, to }: Move): PlayedMove {
    const { position, color } = this;
    const after = movePiece(position, from, to);
    const move = {
      from,
      to,
      piece: position[from]!,
      taken: position[to]!,
      before: position,
      isCheck: isInCheck(after, otherColor(color)),
    };

    this.played.push(move);
    this.position = after;
    this.color = otherColor(color);
    this.outcome = this.findOutcome();

    return move;
  }

  /** Takes moves back, the last one first. */
  takeBack(count: number): PlayedMove[] {
    const takenBack = this.played.splice(-count).reverse();
    const earliestMove = takenBack.at(-1);
    if (earliestMove) {
      this.position = earliestMove.before;
      this.color = colorOf(earliestMove.piece);
      this.outcome = null;
    }

    return takenBack;
  }

  resign(color: number, type: number = END_CODES.resigned): void {
    this.outcome = { type, winner: otherColor(color) };
  }

  /** How many times the current position has occurred with the same player to move. */
  get repetitions(): number {
    return this.occurrencesOf(this.position, this.color).length;
  }

  get quietMoves(): number {
    return this.played.length - 1 - this.played.findLastIndex(({ taken }) => taken);
  }

  private findOutcome(): Outcome | null {
    const { position, color } = this;
    if (!this.choices.length) {
      return { type: isInCheck(position, color) ? END_CODES.mate : END_CODES.noMove, winner: otherColor(color) };
    }

    const drawOutcome = (type: number) => ({ type, winner: null });
    if (!position.some((code) => CAN_ATTACK.includes(kindOf(code)))) return drawOutcome(END_CODES.noAttackers);
    if (this.repetitions >= DRAW_REPETITIONS) return drawOutcome(END_CODES.repeated);
    if (this.quietMoves >= MAX_QUIET_MOVES) return drawOutcome(END_CODES.noCapture);

    return this.played.length >= MAX_MOVES ? drawOutcome(END_CODES.tooLong) : null;
  }

  /**
   * Finds all positions of the game that equal this one and have the same color to move. Returns how many moves were
   * played before each of them.
   */
  private occurrencesOf(position: Position, color: number): number[] {
    const isSame = (other: Position) => position.every((piece, place) => piece === other[place]);

    const counts: number[] = [];
    for (const [movesBefore, { before, piece }] of this.played.entries()) {
      const colorToMove = colorOf(piece);
      if (colorToMove === color && isSame(before)) counts.push(movesBefore);
    }
    if (this.color === color && isSame(this.position)) counts.push(this.played.length);

    return counts;
  }

  /**
   * True if the move would repeat a position too often and the player has given check with every move since the
   * position first occurred.
   */
  private isPerpetual(after: Position): boolean {
    const { color } = this;
    const opponent = otherColor(color);
    const occurrences = this.occurrencesOf(after, opponent);
    const countWithThisMove = occurrences.length + 1;
    const isRepeatedTooOften = countWithThisMove >= CHECK_REPETITIONS;
    if (!isRepeatedTooOften || !isInCheck(after, opponent)) return false;

    const [movesBeforeFirst] = occurrences;
    const ownMovesSince = this.played.slice(movesBeforeFirst).filter(({ piece }) => colorOf(piece) === color);
    return ownMovesSince.every(({ isCheck }) => isCheck);
  }
}

/** The player on the first seat has red. */
export const seatOf = (color: number): number => color - RED;
