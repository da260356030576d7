import type { Seat } from '../../src/table/protocol/seats.ts';
import type { ReplayOper } from '../../src/table/replay/replayFile.ts';
import type { Choice } from './Hand.ts';
import { chosen, offered } from './record.ts';

/** What has happened in a hand so far, for whoever watches it again. */
export class HandRecord {
  readonly steps: ReplayOper[] = [];

  add(steps: readonly ReplayOper[]): void {
    this.steps.push(...steps);
  }

  offer(seat: Seat, choices: readonly Choice[]): void {
    this.add(offered(seat, choices));
  }

  /** An answer stands before what it leads to. One that is refused leaves nothing. */
  answer(seat: Seat, code: number, take: () => boolean): boolean {
    const { length } = this.steps;
    this.add(chosen(seat, code));
    const isTaken = take();
    if (!isTaken) this.steps.length = length;
    return isTaken;
  }
}
