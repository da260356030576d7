import { clock, type Stop } from '../../src/engine/clock.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { chooseDiscard, chooseMove } from './ComputerPlayer.ts';
import { type Choice, type Hand, isSameChoice } from './Hand.ts';

const { OPT_CHU_PAI, OPT_GUO } = Opt_Enum_MJ;

/**
 * Values of `flgAuto`: the client makes the move automatically, makes it if the player doesn't answer, or recommends
 * it.
 */
const [FORCED, SILENT, ADVICE] = [1, 2, 10];

interface Question {
  /** The moves that the hand has offered. */
  choices: readonly Choice[];
  /** The player's answer has to contain this number. */
  number: number;
  askedAt: number;
  stop: Stop;
  isRenewed?: boolean;
}

/** The questions that players are being asked, and their time limits. */
export class Questions {
  private readonly open = new Map<Seat, Question>();
  /** The seats that have been asked, in the order of the questions' numbers. */
  private readonly askedSeats: Seat[] = [];

  /** `answerLater` answers for a seat when its time is over. */
  constructor(private readonly answerLater: (seat: Seat, askedAt: number) => Stop) {}

  at(seat: Seat): Question | undefined {
    return this.open.get(seat);
  }

  /** Whether the seat has ever been asked the question with this number. */
  wasAsked(seat: Seat, number: number): boolean {
    return this.askedSeats[number - 1] === seat;
  }

  ask(seat: Seat, choices: readonly Choice[]): void {
    const since = clock.now();
    const number = this.askedSeats.push(seat);
    this.open.set(seat, { choices, number, askedAt: since, stop: this.answerLater(seat, since) });
  }

  /**
   * Called if auto-play changes or the player reconnects: the time limit is set again, but the question stays the same.
   */
  restartTimer(seat: Seat): void {
    const question = this.open.get(seat);
    if (!question) return;
    question.stop();
    question.stop = this.answerLater(seat, question.askedAt);
  }

  /** Gives players the full time again if their client shows it after a reconnect, but only once per question. */
  restartTimerOnce(seat: Seat): void {
    const question = this.open.get(seat);
    if (!question || question.isRenewed) return;
    question.isRenewed = true;
    question.askedAt = clock.now();
    this.restartTimer(seat);
  }

  /** Closes questions that the hand no longer waits for. Their seats may already be asked something else. */
  closeOutdated(open: ReadonlyMap<Seat, readonly Choice[]>): void {
    this.close((seat) => open.get(seat) !== this.at(seat)!.choices);
  }

  close(shouldClose: (seat: Seat) => boolean = () => true): void {
    for (const [seat, { stop }] of [...this.open]) {
      if (!shouldClose(seat)) continue;
      stop();
      this.open.delete(seat);
    }
  }
}

/**
 * The move for a player who doesn't answer: a win if possible, otherwise passing or discarding the drawn tile. A wild
 * tile is kept if the player can discard another one.
 */
export function defaultChoice(hand: Hand, seat: Seat): Choice {
  const choices = hand.openChoices.get(seat)!;
  const win = choices.find(({ code }) => hand.isWinningMove(code));
  if (win) return win;

  const drawn = hand.board.seats[seat]!.drawn[0]?.value;
  const discards = choices.flatMap(({ code, tiles }) => (code === OPT_CHU_PAI ? tiles : []));
  if (drawn !== undefined && discards.includes(drawn)) {
    const isWild = hand.board.wild.includes(drawn);
    const discard = isWild ? discardAfterWildDraw(hand, seat, discards) : drawn;
    return { code: OPT_CHU_PAI, tiles: [discard] };
  }

  const otherChoice = choices.find(({ code }) => code === OPT_GUO) ?? choices.at(-1)!;
  if (otherChoice.code !== OPT_CHU_PAI) return otherChoice;

  // The player can't discard the drawn tile, for example because another player's revealed hand waits for it.
  return { code: OPT_CHU_PAI, tiles: [chooseDiscard(hand, seat, hand.valuesOf(seat), discards)] };
}

/**
 * Chooses the discard for a player who has drawn a wild tile. They keep it, unless the best move in this game is to
 * discard it, for example because a hand with several wild tiles can't win.
 */
function discardAfterWildDraw(hand: Hand, seat: Seat, discards: number[]): number {
  const bestMove = hand.findBestMove(seat);
  if (bestMove?.code === OPT_CHU_PAI) return bestMove.tiles[0]!;
  return chooseDiscard(hand, seat, hand.valuesOf(seat), discards);
}

/** The options in `OPT_OPERLIST`. `silentChoice` is the move made if the player doesn't answer. */
export function optionsFor(hand: Hand, seat: Seat, silentChoice: Choice): object[] {
  const bestChoice = chooseMove(hand, seat);
  const flagOf = (choice: Choice) => {
    const isSilent = isSameChoice(choice, silentChoice);
    if (isSilent && hand.isMoveForced(seat)) return FORCED;
    // Clients also make this move for a player who doesn't answer, unless another one is marked as `SILENT`.
    const isBestDiscard = choice.code === OPT_CHU_PAI && isSameChoice(choice, bestChoice);
    if (isBestDiscard) return ADVICE;
    return isSilent ? SILENT : 0;
  };

  return hand.openChoices.get(seat)!.map((choice) => ({
    operCode: choice.code,
    flgAuto: flagOf(choice),
    paiArr: choice.tiles.map((paiVal) => ({ paiVal, paiflg: hand.flagInChoice(choice, paiVal) })),
  }));
}
