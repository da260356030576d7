import { ByteBuffer } from '../../src/core/wire/ByteBuffer.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { readBody } from '../../src/table/protocol/layouts.ts';
import { FLAGGED_ANSWER_LAYOUT } from '../../src/table/protocol/requests.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { MessageId } from '../../src/table/protocol/TableMessages.ts';
import { bounty } from '../../src/variants/kawuxing/bounty/messages.ts';
import { type Choice, OPERATIONS_END } from '../mahjong/Hand.ts';
import type { BountyHand } from './BountyHand.ts';
import { KwxDesk } from './KwxDesk.ts';

/**
 * Messages that all players have to see before the hand goes on: a new bounty (a tile value that doubles wins), and a
 * flag (a special tile) that a player has laid aside.
 */
const AWAITED_MESSAGES: readonly number[] = [bounty.BOUNTIES, bounty.PLANTED_FLAG];
/** Maximum time to wait until all players have seen a new bounty or flag, in seconds. */
const MAX_WAIT = 8;

export class BountyDesk extends KwxDesk {
  declare hand: BountyHand;
  protected override readonly phases = {
    beforePlay: [this.chooseRaises, this.deal, this.reportEqualDice, this.revealBounty],
    afterMove: [this.waitUntilSeen, this.reportChangedWaits],
    afterPlay: [this.showWinEffects, this.revealHands, this.showResult],
  };
  /** Id of the message that all players have to see before the next one is asked to act; 0 if there is none. */
  private pendingMessage = 0;
  private isFirstTurnAnnounced = false;

  protected override sendRedacted(id: MessageId, message: any, to?: Seat): void {
    super.sendRedacted(id, message, to);
    if (AWAITED_MESSAGES.includes(id)) this.pendingMessage = id;
  }

  /** Reveals the first bounty (a tile value that doubles wins). */
  private revealBounty(next: () => void): void {
    this.hand.revealBounty();
    this.waitUntilSeen(next);
  }

  /** Does nothing yet, because the banker may first have to lay flags (special tiles) aside; see `askPlayer`. */
  protected override announceFirstTurn(): void {}

  protected override askPlayer(seat: Seat, choices: readonly Choice[]): void {
    if (!this.isFirstTurnAnnounced && !this.hand.isMoveForced(seat)) {
      this.isFirstTurnAnnounced = true;
      super.announceFirstTurn();
    }
    super.askPlayer(seat, choices);
  }

  /** Waits until everybody has seen a new bounty or flag. */
  private waitUntilSeen(next: () => void): void {
    const { pendingMessage } = this;
    this.pendingMessage = 0;
    if (pendingMessage && !this.hand.outcome) this.waitForAll(pendingMessage, MAX_WAIT, next);
    else next();
  }

  /** The flag in the answer tells whether the player has chosen the red five or a plain one. */
  override handleRequest(seat: Seat, id: number, bytes: Uint8Array): void {
    const isAnswer = id >= Opt_Enum_MJ.OPT_CHU_PAI && id < OPERATIONS_END;
    const answer = isAnswer && bytes.length ? readBody(FLAGGED_ANSWER_LAYOUT, new ByteBuffer(bytes)) : null;
    this.hand.wantedFlag = answer?.paiFlgArr[0] ?? 0;
    super.handleRequest(seat, id, bytes);
    // Otherwise, the desk would also discard the red five of the next player for whom it makes a move.
    this.hand.wantedFlag = 0;
  }
}
