import { ANY_THREE } from '../../src/table/blood/swapKinds.ts';
import { numbersOf } from '../../src/table/flow/winKinds.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { FIRE, MOUNTAIN, USED } from '../../src/variants/flhs/cards.ts';
import { flhsKinds, OTHER_NAMES } from '../../src/variants/flhs/winKinds.ts';
import type { Payment } from '../mahjong/BloodHand.ts';
import { FlowDesk } from '../mahjong/FlowDesk.ts';
import { rowOf } from '../rowOf.ts';
import type { ElementHand } from './ElementHand.ts';

/** Seconds in which everybody sees his first cards. */
const DEALT = 6;
/** Part of a payment that fire adds, and that a mountain saves. */
const PART = 0.2;

/** The desk of the battle with elements. */
export class ElementDesk extends FlowDesk {
  declare hand: ElementHand;
  protected override readonly swapKind = rowOf(this.desk.room)?.exchange ?? ANY_THREE;
  /** What the last payment was changed by, by seat. */
  private used: number[] = [];

  protected override afterDeal(): void {
    this.await(320, DEALT, () => super.afterDeal());
    this.hand.dealCards();
  }

  protected override numbersOf(names: readonly string[]): number[] {
    const called = names.map((name) => OTHER_NAMES[name] ?? name).filter((name) => name !== '平胡');
    return [...numbersOf(['平胡'], flhsKinds), ...numbersOf(called, flhsKinds).slice(0, 1)];
  }

  /** Fire takes more of who has no mountain, and a mountain saves a part. */
  protected override transfer(payments: readonly Payment[]): number[] {
    const wins = payments.filter(({ code }) => code === Opt_Enum_MJ.OPT_HU);
    const sums = this.desk.players.map((_, seat) => wins.reduce((sum, { scores }) => sum + scores[seat]!, 0));
    this.used = sums.map((sum, seat) => this.hand.cardFor(seat, sum));
    for (const [seat, card] of this.used.entries()) if (card) this.hand.cards[seat]![card]!--;
    return super.transfer(payments.map((payment) => (wins.includes(payment) ? this.changed(payment) : payment)));
  }

  private changed({ scores, to, ...payment }: Payment): Payment {
    const isHot = this.used[to] === FIRE;
    const part = (seat: Seat) => (this.used[seat] === MOUNTAIN ? 1 - PART : isHot ? 1 + PART : 1);
    const paid = scores.map((score, seat) => (score < 0 ? score * part(seat) : 0));
    paid[to] = -paid.reduce((sum, score) => sum + score, 0);
    return { ...payment, to, scores: paid };
  }

  protected override paidWith(seat: Seat): object {
    return { is_pofeng: this.used[seat] ? USED + this.used[seat] : 0 };
  }

  protected override moreProgress(seat: Seat): object {
    const free_getSkillCount = this.hand.freeOf(seat);
    return { playerArr: this.hand.cards.map((finalTimes) => ({ finalTimes })), free_getSkillCount };
  }

  /** From the first cards on, also while tiles are exchanged. */
  get maySummon(): boolean {
    return this.hand.areCardsDealt && !this.hand.outcome;
  }
}
