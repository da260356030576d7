import type { Seat } from '../../src/table/protocol/seats.ts';
import type { ReplayOper } from '../../src/table/replay/replayFile.ts';
import { kkf } from '../../src/variants/kkf/messages.ts';
import { MESSAGE_RECORDERS } from '../../src/variants/kkf/recorded.ts';
import type { Desk } from '../Desk.ts';
import type { Hand, Wins } from '../mahjong/Hand.ts';
import { MahjongDesk } from '../mahjong/MahjongDesk.ts';
import { PayingDesk } from '../mahjong/PayingDesk.ts';
import type { Wall } from '../mahjong/Wall.ts';
import type { KkfHand } from './KkfHand.ts';
import { hasTopPattern } from './kinds.ts';
import { type PreviousHand, WINDS } from './SkinHand.ts';
import { worthMessage } from './worth.ts';

/** The result of the last hand at each desk. */
const lastResults = new WeakMap<Desk, PreviousHand>();

/** Adds to a desk class that hands are recorded in the format for replays with skin tiles (bonus tiles). */
const withSkins = <Base extends new (...args: any[]) => MahjongDesk>(base: Base) =>
  class extends base {
    declare hand: KkfHand;

    /** The end of the record tells whether a wind was wild. */
    protected override replayData() {
      const more = { IsFengLai: Number(WINDS.includes(this.hand.board.wild[0]!)) };
      return { kind: 'skins', more } as const;
    }

    /**
     * Messages about fans (scoring points), notices and the wild tile are recorded in a different format than moves.
     */
    protected override replayStepsOf(operCode: number, message: object): ReplayOper[] {
      const more = MESSAGE_RECORDERS[operCode]?.(message);
      return more ? [{ operCode, ...more }] : super.replayStepsOf(operCode, message);
    }
  };

/** Desk where a hand ends with the first win. What the next hand needs to know about it is kept for the same desk. */
export class KkfDesk extends withSkins(MahjongDesk) {
  protected override createHand(banker: Seat, wall: Wall): Hand {
    const hand = super.createHand(banker, wall) as KkfHand;
    hand.previousHand = lastResults.get(this.desk) ?? hand.previousHand;
    return hand;
  }

  protected override endHand(): void {
    const { board, outcome } = this.hand;
    // Not every game reports who won the previous hand with a pattern worth the maximum.
    const canReportTopWin = !!this.game.messages.layoutOf(kkf.MAXIMUM_WINNER);
    const isTopWin = canReportTopWin && hasTopPattern(outcome!.kinds);
    lastResults.set(this.desk, { wild: board.wild[0] ?? 0, topWinner: isTopWin ? outcome!.winner! : -1 });
    super.endHand();
  }

  protected override scores(): number[] {
    const { payments, board } = this.hand;
    return board.seats.map((_, seat) => payments.reduce((sum, { scores }) => sum + scores[seat]! * this.desk.stake, 0));
  }

  /** Tiles that were laid aside also count if nobody has won, so the result is reported then, too. */
  protected override reportWin(scores: number[]): Wins {
    const wins = super.reportWin(scores);
    if (!wins.size) this.sendResult([worthMessage(this.hand, wins)]);
    return wins;
  }
}

/** Desk where the others play on after a win, and winners are paid at once. */
export class KkfBattle extends withSkins(PayingDesk) {
  protected override reportWin(): Wins {
    const { wins } = this.hand;
    this.sendResult([worthMessage(this.hand, wins)]);
    return wins;
  }
}
