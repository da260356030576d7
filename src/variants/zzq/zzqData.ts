import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { mjDataBase, type SeatMarks } from '../../table/client/mjDataBase.ts';
import { Moves, type Prices } from './Market.ts';
import { emptyMarketBoard, type MarketBoard } from './MarketBoard.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    behaviorCost: Prices & { id: number };
  }
}

/** Data of a running game at the market. */
export class zzqData extends mjDataBase {
  /** The table of prices has a single row. */
  readonly prices: Prices = Object.values(D.behaviorCost)[0]!;
  override readonly stakeColumn = 'roomticket';
  override board: MarketBoard = emptyMarketBoard();
  moves = new Moves(this.board.market, this.prices);

  override init(): void {
    super.init(4);
    this.board = emptyMarketBoard();
    this.moves = new Moves(this.board.market, this.prices);
  }

  override seatMarks(site: number): SeatMarks {
    const { market, ready, out } = this.board;
    // Some servers only tell the other players that this player is ready.
    const isReady = site === globalData.mySite ? market.isReady : ready[site];
    return { sign: isReady && !out[site] ? 'ready' : undefined, isOut: out[site] };
  }
}
