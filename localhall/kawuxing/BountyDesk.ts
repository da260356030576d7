import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { FLAGGED_ANSWER_LAYOUT, readRequest } from '../../src/table/protocol/requests.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { BountyHand } from './BountyHand.ts';
import { KwxDesk } from './KwxDesk.ts';

/** Messages that everybody has to see before the hand goes on: a new bounty, and a planted flag. */
const AWAITED_MESSAGES: readonly number[] = [317, 318];
const OPERATIONS_END = 300;
/** Maximum time to wait until everybody has seen such a message, in seconds. */
const MAX_WAIT = 8;

export class BountyDesk extends KwxDesk {
  declare hand: BountyHand;
  /** Id of the last such message, if no player was asked to act since it was sent; otherwise 0. */
  private pendingMessage = 0;

  protected override sendRedacted(id: number, message: any, to?: Seat): void {
    super.sendRedacted(id, message, to);
    if (AWAITED_MESSAGES.includes(id)) this.pendingMessage = id;
  }

  /** The first bounty is revealed before the first discard. */
  protected override begin(): void {
    this.hand.reveal();
    this.runOnceSeen(() => super.begin());
  }

  protected override askAll(): void {
    if (this.hand.outcome) super.askAll();
    else this.runOnceSeen(() => super.askAll());
  }

  private runOnceSeen(next: () => void): void {
    const { pendingMessage } = this;
    this.pendingMessage = 0;
    if (pendingMessage) this.waitForAll(pendingMessage, MAX_WAIT, next);
    else next();
  }

  /** The flag in the answer shows whether the player means the red five or a plain one. */
  override hear(seat: Seat, id: number, bytes: Uint8Array): void {
    const isAnswer = id >= Opt_Enum_MJ.OPT_CHU_PAI && id < OPERATIONS_END;
    const answer = isAnswer ? readRequest(id, bytes, { [id]: FLAGGED_ANSWER_LAYOUT }) : null;
    this.hand.wantedFlag = (answer as { paiFlgArr: number[] } | null)?.paiFlgArr[0] ?? 0;
    super.hear(seat, id, bytes);
  }
}
