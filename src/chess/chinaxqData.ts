import { mjDataBase } from '../table/client/mjDataBase.ts';
import { type ChessBoard, emptyChessBoard } from './ChessBoard.ts';
import { PHRASES } from './phrases.ts';
import type { Piece } from './position.ts';

/** State of the current game at the chess table. */
export class chinaxqData extends mjDataBase {
  override chatDc: mjDataBase['chatDc'] = [PHRASES, []];
  override board: ChessBoard = emptyChessBoard();
  /** The player's own piece that is selected. */
  curSelectQiziData: Piece | null = null;

  override init(): void {
    super.init(2);
    this.board = emptyChessBoard();
    this.curSelectQiziData = null;
  }
}
