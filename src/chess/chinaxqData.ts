import { mjDataBase } from '../table/client/mjDataBase.ts';
import { type ChessBoard, emptyChess } from './ChessBoard.ts';
import type { Piece } from './position.ts';

/** What the chess table knows of the running game. */
export class chinaxqData extends mjDataBase {
  override board: ChessBoard = emptyChess();
  /** The own piece that was touched. */
  curSelectQiziData: Piece | null = null;

  override init(): void {
    super.init(2);
    this.board = emptyChess();
    this.curSelectQiziData = null;
  }
}
