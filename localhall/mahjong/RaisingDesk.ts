import { readRequest } from '../../src/table/protocol/requests.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { Choices } from '../Choices.ts';
import type { Payment } from './BloodHand.ts';
import type { Hand } from './Hand.ts';
import { thinking } from './MahjongDesk.ts';
import { PayingDesk } from './PayingDesk.ts';

/** Milliseconds for the answer. */
const PATIENCE = 16_000;
const [ASKS, TELLS] = [115, 116];

/** A desk at which everybody may raise his stake before the deal. */
export class RaisingDesk extends PayingDesk {
  declare hand: Hand & {
    readonly payments: Payment[];
    raises: number[];
    /** Who has still to say how far he raises, as told to who comes back. */
    choosing: readonly Seat[];
  };
  private raising: Choices | null = null;

  protected override beforeDeal(): void {
    const { players, plan } = this.desk;
    const patience = plan.areFriends ? Number.POSITIVE_INFINITY : PATIENCE;
    this.raising = new Choices([...players.keys()], {
      ask: (seat) => this.sendTo(seat, ASKS, {}),
      patience: (seat) => (this.playsFor(seat) ? thinking() : patience),
      silent: () => 0,
      done: (raises) => {
        this.hand.raises = raises;
        this.sendAll(TELLS, { piaoArr: raises });
        this.deal();
      },
    });
  }

  override hear(seat: Seat, id: number, bytes: Uint8Array): void {
    if (id !== ASKS) {
      super.hear(seat, id, bytes);
      return;
    }
    const request = readRequest(id, bytes) as { piao: number } | null;
    if (request) this.raising?.take(seat, request.piao);
  }

  protected override setTrustee(seat: Seat, on: boolean): void {
    super.setTrustee(seat, on);
    if (this.raising?.isOpen(seat)) this.raising.wait(seat);
  }

  protected override get choosingSince(): number | undefined {
    return this.raising?.since;
  }

  protected override restore(seat: Seat): void {
    this.hand.choosing = [...this.desk.players.keys()].filter((one) => this.raising?.isOpen(one));
    super.restore(seat);
    if (this.raising?.isOpen(seat)) this.sendTo(seat, ASKS, {});
  }

  override stop(): void {
    super.stop();
    this.raising?.stop();
  }
}
