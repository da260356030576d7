import { clock, type Stop } from '../../src/engine/clock.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { decide } from './ComputerPlayer.ts';
import { type Choice, type Hand, isSame } from './Hand.ts';

const { OPT_CHU_PAI, OPT_GUO, OPT_HU } = Opt_Enum_MJ;

/** How far an option may be taken without the player: by itself, when he is silent, or as advice. */
const [FORCED, SILENT, ADVICE] = [1, 2, 10];

interface Question {
  /** What the hand has offered. */
  choices: readonly Choice[];
  /** An answer has to name it. */
  index: number;
  since: number;
  stop: Stop;
  isRenewed?: boolean;
}

/** Who is asked at the moment, and until when. */
export class Questions {
  private readonly open = new Map<Seat, Question>();
  private index = 0;

  /** `answerLater` answers for a seat that is asked since then when its time is over. */
  constructor(private readonly answerLater: (seat: Seat, since: number) => Stop) {}

  at(seat: Seat): Question | undefined {
    return this.open.get(seat);
  }

  ask(seat: Seat, choices: readonly Choice[]): void {
    const since = clock.now();
    this.open.set(seat, { choices, index: ++this.index, since, stop: this.answerLater(seat, since) });
  }

  /** Somebody else answers from now on, or he who was away; the question stays the same. */
  timeAnew(seat: Seat): void {
    const question = this.open.get(seat);
    if (!question) return;
    question.stop();
    question.stop = this.answerLater(seat, question.since);
  }

  /** For who sees all of his time again: he has it, but only once. */
  renew(seat: Seat): void {
    const question = this.open.get(seat);
    if (!question || question.isRenewed) return;
    Object.assign(question, { isRenewed: true, since: clock.now() });
    this.timeAnew(seat);
  }

  /** Closes what the hand doesn't wait for any more; a seat may be asked something else already. */
  settle(open: ReadonlyMap<Seat, readonly Choice[]>): void {
    this.close((seat) => open.get(seat) !== this.at(seat)!.choices);
  }

  close(isOver: (seat: Seat) => boolean = () => true): void {
    for (const [seat, { stop }] of [...this.open]) {
      if (!isOver(seat)) continue;
      stop();
      this.open.delete(seat);
    }
  }
}

/** What is done for a player who does not answer: he wins if he can, else he passes or discards what he drew. */
export function silentChoice(hand: Hand, seat: Seat): Choice {
  const choices = hand.open.get(seat)!;
  const win = choices.find(({ code }) => code === OPT_HU);
  if (win) return win;
  const drawn = hand.board.seats[seat]!.drawn[0]?.value;
  const discard = choices.find(({ code, tiles }) => code === OPT_CHU_PAI && tiles[0] === drawn);
  return discard ?? choices.find(({ code }) => code === OPT_GUO) ?? choices.at(-1)!;
}

/** The options of message 500; `silent` is what happens without an answer. */
export function optionsFor(hand: Hand, seat: Seat, silent: Choice): object[] {
  const advice = decide(hand, seat);
  const flagOf = (choice: Choice) => {
    if (isSame(choice, silent)) return hand.isForced(seat) ? FORCED : SILENT;
    return choice.code === OPT_CHU_PAI && isSame(choice, advice) ? ADVICE : 0;
  };
  return hand.open.get(seat)!.map((choice) => ({
    operCode: choice.code,
    flgAuto: flagOf(choice),
    paiArr: choice.tiles.map((paiVal) => ({ paiVal, paiflg: hand.flagIn(choice, paiVal) })),
  }));
}
