import type { Seat } from '../../src/table/protocol/seats.ts';
import type { Payment } from './BloodHand.ts';
import type { Hand } from './Hand.ts';
import { MahjongDesk } from './MahjongDesk.ts';

/** Seconds until a payment was seen: the moves before it are shown first, on slow devices one frame after the other. */
export const LIMIT = { scores: 15 };

/** A desk at which coins change hands in the middle of a hand. */
export class PayingDesk extends MahjongDesk {
  declare hand: Hand & { readonly payments: Payment[] };
  protected readonly told: { scores: readonly number[]; extradata: string }[] = [];
  /** What each seat has won or lost so far. */
  protected readonly total = this.desk.players.map(() => 0);

  /** Nobody is asked before everybody has seen what the last move has cost. */
  protected override askAll(): void {
    const payment = this.hand.payments.shift();
    if (!payment) {
      super.askAll();
      return;
    }
    this.pay(payment);
    this.afterPayment(() => this.askAll());
  }

  /** Everybody sees what changes hands. */
  protected afterPayment(go: () => void): void {
    this.await(0, 2, go);
  }

  protected pay(payment: Payment): void {
    const { code, to, name } = payment;
    const [kind] = name.split(' ');
    const scores = this.transfer([payment]);
    const extradata = this.desk.players.map((_, seat) => (seat === to ? kind : '')).join();
    this.told.push({ scores, extradata });
    this.tellPayment(scores, { score_type: code, extradata });
  }

  /** Every payment so far. */
  history() {
    return this.told;
  }

  /** Moves the coins; nobody pays more than he has. Returns what that came to, by seat. */
  protected transfer(payments: readonly Payment[]): number[] {
    const { total } = this;
    const before = [...total];
    for (const { scores, to } of payments) {
      const lost = scores.map((score, seat) => Math.min(0, Math.max(score * this.desk.stake, -this.coinsOf(seat))));
      for (const [seat, loss] of lost.entries()) total[seat]! += loss;
      total[to]! -= lost.reduce((sum, loss) => sum + loss, 0);
    }
    const changes = total.map((sum, seat) => this.desk.worthOf(seat, sum - before[seat]!));
    for (const [seat, change] of changes.entries()) total[seat] = before[seat]! + change;
    return changes;
  }

  /** The house gives somebody coins, which he is told of with the next payment. */
  protected grant(seat: Seat, coins: number): void {
    this.total[seat]! += coins;
  }

  protected tellPayment(
    changes: readonly number[],
    more: { score_type: number; extradata: string; players2?: { real_score: number }[][] },
  ): void {
    const { desk } = this;
    const now = desk.players.map((_, seat) => this.coinsOf(seat));
    if (desk.plan.place.match_entry_id) {
      const users = desk.players.map((id, at) => ({ app_user_id: id, change_score: changes[at], cur_score: now[at] }));
      desk.tell(48210, { app_user_list: users });
    }
    if (!desk.room) return;
    desk.tell(13050, { type: 0, players: desk.players.map((user_id, seat) => ({ user_id, gold: now[seat] })) });
    desk.tell(13009, {
      desk_id: desk.id,
      is_over: 0,
      ...more,
      players: desk.players.map((user_id, seat) => ({
        user_id,
        real_score: changes[seat],
        cur_score: now[seat]! - changes[seat]!,
        is_double: Number(desk.doubled.includes(user_id)),
        is_kick: Number(this.isRuined(seat)),
        is_over: Number(this.mayGo(seat)),
        ...this.paidWith(seat),
      })),
    });
  }

  /** Whether that payment has taken the last coins of a seat that plays on. */
  protected isRuined(_seat: Seat): boolean {
    return false;
  }

  protected coinsOf(seat: Seat): number {
    return this.desk.plan.balance(seat) + this.total[seat]!;
  }

  /** What else is told of a seat with a payment. */
  protected paidWith(_seat: Seat): object {
    return {};
  }

  /** A winner may go to another desk. */
  protected mayGo(seat: Seat): boolean {
    return this.hand.winners.includes(seat);
  }

  protected override scores(): number[] {
    return this.total;
  }

  paid(): readonly number[] {
    return this.total;
  }
}
