import { common } from '../../src/table/protocol/common.ts';
import { requests } from '../../src/table/protocol/requests.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { randomBelow } from '../random.ts';
import type { Hand } from './Hand.ts';
import { PayingDesk } from './PayingDesk.ts';

/** A desk where players can raise their stake before the deal. */
export class RaisingDesk extends PayingDesk {
  declare hand: Hand & {
    raises: number[];
    /** The seats that still have to choose their raise, for a player who reconnects. */
    undecidedSeats: readonly Seat[];
  };

  /** The highest raise that players can choose in this game. */
  protected readonly maxRaise: number = 3;

  protected chooseRaises(next: () => void): void {
    this.sendAll(common.DING_ZHUANG, { zhuangsite: this.hand.banker });
    this.askTogether(this.seats, {
      ask: (seat) => this.sendTo(seat, common.OPT_JIA_PIAO, {}),
      defaultAnswer: (seat) => (this.desk.isBot(seat) ? randomBelow(this.maxRaise + 1) : 0),
      onAllAnswered: (raises) => {
        this.hand.raises = raises;
        this.sendAll(common.OPT_NOTICE_PIAO, { piaoArr: raises });
        next();
      },
    });
  }

  override handleRequest(seat: Seat, id: number, bytes: Uint8Array): void {
    if (id !== requests.OPT_JIA_PIAO) {
      super.handleRequest(seat, id, bytes);
      return;
    }
    const raise = requests.readRequest(requests.OPT_JIA_PIAO, bytes);
    const isValidRaise = !!raise && raise.piao >= 0 && raise.piao <= this.maxRaise;
    if (isValidRaise) this.sharedQuestion?.submit(seat, raise.piao);
  }

  protected override replayData() {
    return { ...super.replayData(), ...this.withRaises(this.hand.raises) };
  }

  protected override sendWholeTable(seat: Seat): void {
    this.hand.undecidedSeats = this.seats.filter((other) => this.sharedQuestion?.isOpen(other));
    super.sendWholeTable(seat);
  }
}
