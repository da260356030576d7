import { sum } from '../../src/core/tools/sum.ts';
import type { HandScores } from '../../src/core/wire/hall/coinRooms.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { common } from '../../src/table/protocol/common.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { MessageId } from '../../src/table/protocol/TableMessages.ts';
import { nameToAnnounce } from '../../src/table/screens/winSigns.ts';
import type { Payment } from './BloodHand.ts';
import type { Hand } from './Hand.ts';
import { MahjongDesk, UNCONFIRMED } from './MahjongDesk.ts';

/** How long the hand pauses when a payment is shown, in seconds. */
const PAYMENT_PAUSE = 2;

/** A desk where payments are made during the hand, and not only at its end. */
export class PayingDesk extends MahjongDesk {
  /** `payments` still have to be made. Absent in games whose desks calculate the payments themselves. */
  declare hand: Hand & { readonly payments?: Payment[] };
  protected override readonly phases = {
    beforePlay: [this.deal, this.turnUpWildTile],
    afterMove: [this.makePayments, this.reportNextTurn],
    afterPlay: [this.revealHands],
  };
  protected readonly reportedPayments: { scores: readonly number[]; extradata: string; names: readonly string[] }[] =
    [];
  /** The gains and losses of each seat so far. */
  protected readonly totals = this.desk.players.map(() => 0);
  /** Messages that begin the next turn. They are only sent after the payments for the last move. */
  protected readonly nextTurnIds: readonly number[] = [common.OPT_MO_PAI];
  /** Functions that send the delayed messages about the next turn, in order. */
  readonly delayedReports: (() => void)[] = [];

  /** Makes all payments for the last move, one after another. */
  protected makePayments(next: () => void): void {
    const { payments = [] } = this.hand;
    if (payments.length) this.payNext(payments, () => this.makePayments(next));
    else next();
  }

  /** Removes the next payment from the list and makes it. Calls `next` when everybody has had time to see it. */
  protected payNext(payments: Payment[], next: () => void): void {
    this.pay(payments.shift()!);
    this.waitForAll(UNCONFIRMED, PAYMENT_PAUSE, next);
  }

  protected reportNextTurn(next: () => void): void {
    this.sendDelayedReports();
    next();
  }

  /** Delays messages about the next turn until the payments for the last move have been shown. */
  protected override sendRedacted(id: MessageId, message: any, to?: Seat): void {
    const isBeforePayment = this.nextTurnIds.includes(id) && !!this.hand.payments?.length;
    const mustWait = isBeforePayment || this.delayedReports.length > 0;
    if (mustWait) this.delayedReports.push(() => super.sendRedacted(id, message, to));
    else super.sendRedacted(id, message, to);
  }

  /** The list already takes the next draw into account, so it must not arrive before it. */
  protected override sendReadyOptions(seat: Seat): void {
    if (this.delayedReports.length) this.delayedReports.push(() => super.sendReadyOptions(seat));
    else super.sendReadyOptions(seat);
  }

  private sendDelayedReports(): void {
    for (const send of this.delayedReports.splice(0)) send();
  }

  /** The whole table already contains the next draw, so the draw can't be reported to this player later. */
  protected override sendWholeTable(seat: Seat): void {
    this.sendDelayedReports();
    super.sendWholeTable(seat);
  }

  protected pay(payment: Payment): void {
    const { code, to, names } = payment;
    const scores = this.transferCoins([payment]);
    const extradata = this.desk.players.map((_, seat) => (seat === to ? nameToAnnounce(names) : '')).join();
    this.reportedPayments.push({ scores, extradata, names });
    this.sendPayment(scores, { score_type: code, extradata });
  }

  paymentHistory() {
    return this.reportedPayments;
  }

  /**
   * Transfers the coins. Nobody pays more than they have: a player who can't pay all others in full pays each of them
   * the same share. `laterPayments` aren't made yet, but they have to be paid with the same coins. Returns what each seat
   * has actually won or lost.
   */
  protected transferCoins(payments: readonly Payment[], laterPayments: readonly Payment[] = []): number[] {
    const { totals } = this;
    const previousTotals = [...totals];

    for (const [index, { scores, to }] of payments.entries()) {
      const unpaidPayments = [...payments.slice(index), ...laterPayments];
      for (const seat of scores.keys()) {
        const paidCoins = this.affordablePart(seat, unpaidPayments);
        totals[seat]! -= paidCoins;
        totals[to]! += paidCoins;
      }
    }

    // Players who doubled win twice as much.
    const changes = totals.map((total, seat) => this.desk.payoutOf(seat, total - previousTotals[seat]!));
    for (const [seat, change] of changes.entries()) totals[seat] = previousTotals[seat]! + change;

    return changes;
  }

  /** Returns how many coins the player pays for the first of these payments, so that enough is left for the others. */
  private affordablePart(seat: Seat, payments: readonly Payment[]): number {
    const owedCoins = payments.map(({ scores }) => Math.max(0, -scores[seat]! * this.desk.stake));
    const allOwedCoins = sum(owedCoins);
    const affordableCoins = this.affordableCoins(seat, allOwedCoins);
    if (affordableCoins === allOwedCoins) return owedCoins[0]!;
    return Math.floor((affordableCoins * owedCoins[0]!) / allOwedCoins);
  }

  /** Returns how many of the owed coins the player can pay. */
  protected affordableCoins(seat: Seat, owedCoins: number): number {
    const availableCoins = Math.max(0, this.coinsOf(seat));
    return Math.min(owedCoins, availableCoins);
  }

  /** The server gives a player coins. They are reported with the next payment. */
  protected addCoins(seat: Seat, coins: number): void {
    this.totals[seat]! += coins;
  }

  /** Reports a payment that has been made. `changes` is what each seat has won or lost. */
  protected sendPayment(
    changes: readonly number[],
    extraFields: { score_type: number; extradata: string; players2?: HandScores['players2'] },
  ): void {
    const { desk } = this;
    const balances = desk.players.map((_, seat) => this.coinsOf(seat));

    // Payments at the end of the hand are part of the sums that are recorded then.
    if (!this.hand.outcome) this.record.add([{ operCode: common.OPT_RESULT, pSite: 0, scores: [...changes] }]);

    const isTournament = !!desk.plan.place.match_entry_id;
    if (isTournament) {
      const users = desk.players.map((id, seat) => ({
        app_user_id: id,
        change_score: changes[seat]!,
        cur_score: balances[seat]!,
      }));
      desk.broadcast(Hall.tournamentScoresChanged, { app_user_list: users });
    }

    const isCoinRoom = !!desk.room;
    if (!isCoinRoom) return;

    desk.broadcastBalances(balances);

    const newlyBrokeSeats = this.registerBrokePlayers();
    // Clients show these notes next to each amount, so separate payments contain them, too.
    const notes = desk.players.map((user_id, seat) => ({
      is_double: Number(desk.doubled.includes(user_id)),
      is_kick: Number(newlyBrokeSeats.includes(seat)),
    }));

    desk.broadcast(Hall.coinsPaid, {
      desk_id: desk.id,
      is_over: 0,
      ...extraFields,
      players: desk.players.map((user_id, seat) => ({
        user_id,
        real_score: changes[seat]!,
        cur_score: balances[seat]! - changes[seat]!,
        ...notes[seat],
        is_over: Number(this.canLeave(seat)),
        ...this.paymentFields(seat),
      })),
      players2: extraFields.players2?.map((payment) => payment.map((player, seat) => ({ ...player, ...notes[seat] }))),
    });
  }

  /**
   * Called after each payment. Games in which the others wait for players without coins override this. They return the
   * seats that have just lost their last coins.
   */
  protected registerBrokePlayers(): Seat[] {
    return [];
  }

  protected override coinsOf(seat: Seat): number {
    return super.coinsOf(seat) + this.totals[seat]!;
  }

  /** Additional fields for a seat in the message about a payment. */
  protected paymentFields(_seat: Seat): object {
    return {};
  }

  /** Whether a player may leave for another desk, as winners can. */
  protected canLeave(seat: Seat): boolean {
    return this.hand.winners.includes(seat);
  }

  protected override scores(): number[] {
    return this.totals;
  }

  runningScores(): readonly number[] {
    return this.totals;
  }
}
