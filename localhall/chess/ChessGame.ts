import {
  BLACK,
  colorOf,
  KIND,
  kindOf,
  moved,
  opening,
  otherColor,
  type Position,
  RED,
} from '../../src/chess/position.ts';
import { isInCheck, legalMoves, type Move, movesOf } from '../../src/chess/rules.ts';

/** How a game ends, as its players are told. */
export const END = {
  repeated: 1,
  resigned: 2,
  timeOut: 3,
  mate: 4,
  noMove: 5,
  noCapture: 6,
  noAttackers: 7,
  tooLong: 8,
} as const;

export interface Outcome {
  type: number;
  /** Null for a draw. */
  winner: number | null;
}

/** A move as it was played. */
export interface Played extends Move {
  piece: number;
  /** 0 when it took nothing. */
  taken: number;
  /** The position before. */
  before: Position;
  /** The opponent's king was in check afterwards. */
  isCheck: boolean;
}

/** Why a move is refused. */
export type Refusal = 'wrong' | 'inCheck' | 'perpetual';

/** The same position for the fifth time ends the game; nobody may bring it about by checking for ever. */
const REPEATED = 5;
const CHECKED = 4;
/** Moves of both players. */
export const MOST_WITHOUT_CAPTURE = 128;
export const MOST_MOVES = 400;

const CAN_ATTACK: readonly number[] = [KIND.rook, KIND.knight, KIND.cannon, KIND.pawn];

/** The referee of one game: what lies on the board, who may do what, and how it ends. */
export class ChessGame {
  readonly played: Played[] = [];
  outcome: Outcome | null = null;

  constructor(
    public position: Position = opening(),
    /** Who is to move. */
    public color = RED,
  ) {}

  refusalOf({ from, to }: Move): Refusal | null {
    const { position, color } = this;
    if (colorOf(position[from] ?? 0) !== color || !movesOf(position, from).includes(to)) return 'wrong';
    const after = moved(position, from, to);
    if (isInCheck(after, color)) return 'inCheck';
    return this.isPerpetual(after) ? 'perpetual' : null;
  }

  /** The moves among which the player has to choose. */
  get choices(): Move[] {
    return legalMoves(this.position, this.color).filter(
      ({ from, to }) => !this.isPerpetual(moved(this.position, from, to)),
    );
  }

  play({ from, to }: Move): Played {
    const { position, color } = this;
    const after = moved(position, from, to);
    const move = {
      from,
      to,
      piece: position[from]!,
      taken: position[to]!,
      before: position,
      isCheck: isInCheck(after, otherColor(color)),
    };
    this.played.push(move);
    Object.assign(this, { position: after, color: otherColor(color) });
    this.outcome = this.judge();
    return move;
  }

  /** Takes moves back, the last one first. */
  takeBack(count: number): Played[] {
    const taken = this.played.splice(-count).reverse();
    const first = taken.at(-1);
    if (first) Object.assign(this, { position: first.before, color: colorOf(first.piece), outcome: null });
    return taken;
  }

  resign(color: number, type: number = END.resigned): void {
    this.outcome = { type, winner: otherColor(color) };
  }

  /** How often the position has stood on the board with the same player to move. */
  get repetitions(): number {
    return this.timesOf(this.position, this.color).length;
  }

  get withoutCapture(): number {
    return this.played.length - 1 - this.played.findLastIndex(({ taken }) => taken);
  }

  private judge(): Outcome | null {
    const { position, color } = this;
    if (!this.choices.length) {
      return { type: isInCheck(position, color) ? END.mate : END.noMove, winner: otherColor(color) };
    }
    const draw = (type: number) => ({ type, winner: null });
    if (!position.some((code) => CAN_ATTACK.includes(kindOf(code)))) return draw(END.noAttackers);
    if (this.repetitions >= REPEATED) return draw(END.repeated);
    if (this.withoutCapture >= MOST_WITHOUT_CAPTURE) return draw(END.noCapture);
    return this.played.length >= MOST_MOVES ? draw(END.tooLong) : null;
  }

  /** The numbers of moves after which the position stood there, with that colour to move. */
  private timesOf(position: Position, color: number): number[] {
    const history = [...this.played.map(({ before }) => before), this.position];
    // Every second position has the same player to move.
    const first = (history.length - 1 + (color === this.color ? 0 : 1)) % 2;
    const isSame = (other: Position) => position.every((piece, place) => piece === other[place]);
    return history.flatMap((one, at) => (at % 2 === first && isSame(one) ? [at] : []));
  }

  /** Whether the player would repeat a position once too often, having given check with every move since it first stood. */
  private isPerpetual(after: Position): boolean {
    const { color } = this;
    const times = this.timesOf(after, otherColor(color));
    if (times.length < CHECKED - 1 || !isInCheck(after, otherColor(color))) return false;
    return this.played.slice(times[0]).every(({ piece, isCheck }) => colorOf(piece) !== color || isCheck);
  }
}

/** Seats by colour: red has the first one. */
export const seatOf = (color: number): number => color - RED;
export const colorOfSeat = (seat: number): number => (seat ? BLACK : RED);
