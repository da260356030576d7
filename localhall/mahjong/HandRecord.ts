import type { Seat } from '../../src/table/protocol/seats.ts';
import type { ReplayOper } from '../../src/table/replay/replayFile.ts';
import type { Choice } from './Hand.ts';
import { answerReplaySteps, offerReplaySteps } from './record.ts';

/** Records what happens in a hand, for its replay. */
export class HandRecord {
  readonly steps: ReplayOper[] = [];

  add(steps: readonly ReplayOper[]): void {
    this.steps.push(...steps);
  }

  addOffer(seat: Seat, choices: readonly Choice[]): void {
    this.add(offerReplaySteps(seat, choices));
  }

  /** Records an answer before its consequences, and removes it again if it is refused. */
  recordAnswer(seat: Seat, code: number, carryOut: () => boolean): boolean {
    const previousLength = this.steps.length;
    this.add(answerReplaySteps(seat, code));
    const isAccepted = carryOut();
    if (!isAccepted) this.steps.length = previousLength;
    return isAccepted;
  }
}
