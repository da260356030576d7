import { D } from '../../core/config/D.ts';
import { mjDataBase } from '../../table/client/mjDataBase.ts';
import { Moves, type Prices } from './Market.ts';
import { emptyMarketBoard, type MarketBoard } from './MarketBoard.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    behaviorCost: Prices & { id: number };
  }
}

/** Its table has one row. */
const prices = (): Prices => Object.values(D.behaviorCost)[0]!;

/** What the market knows of the running game. */
export class zzqData extends mjDataBase {
  override board: MarketBoard = emptyMarketBoard();
  moves = new Moves(this.board.market, prices());

  override init(): void {
    super.init(4);
    this.board = emptyMarketBoard();
    this.moves = new Moves(this.board.market, prices());
  }
}
