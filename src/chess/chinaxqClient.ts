import { globalData } from '../core/state/GlobalData.ts';
import { tableData } from '../core/state/openTable.ts';
import { mjClientBase } from '../table/client/mjClientBase.ts';
import type { Draft } from '../table/protocol/layouts.ts';
import type { MessageId } from '../table/protocol/TableMessages.ts';
import type { ChessBoard } from './ChessBoard.ts';
import { chinaxqData } from './chinaxqData.ts';
import { requests } from './messages.ts';
import { columnOf, pieceAt, rowOf } from './position.ts';

/** Client of the chess table. Like a mahjong table, it handles messages one at a time. */
export class chinaxqClient extends mjClientBase {
  override get data(): chinaxqData {
    return tableData(chinaxqData);
  }

  override get board(): ChessBoard {
    return this.data.board;
  }

  /** Whether the player can move now. */
  get canMove(): boolean {
    const { canMoveSite, isPauseTime } = this.board;
    return globalData.mySite >= 0 && canMoveSite === globalData.mySite && !isPauseTime;
  }

  private sendOwnRequest<L>(id: MessageId<L>, draft: Draft<NoInfer<L>>): void {
    this.sendGameRequest(requests, id, draft);
  }

  /** Only acknowledges the steps that the chess server waits for. */
  override acknowledge(id: number): void {
    const awaited = [requests.SEATS_BY_DICE, requests.STARTING_PIECES, requests.Opt_END];
    const request = awaited.find((other) => other === id);
    if (request) this.sendOwnRequest(request, { over: 1 });
  }

  /** Sends a request to take back a move or to end in a draw, or resigns. */
  send_cmd_131(launchType: number): void {
    this.sendOwnRequest(requests.REQUEST, { site: globalData.mySite, launchType });
  }

  /** Answers the opponent's request with `AGREED` or `REFUSED`. */
  send_cmd_132(launchType: number, choessVal: number): void {
    this.sendOwnRequest(requests.ANSWER, { site: globalData.mySite, launchType, choessVal });
  }

  /** Sends a move. */
  cmd_230(from: number, to: number): void {
    const { allChessData: position, operIndex } = this.board;
    const piece = pieceAt(position, from);
    const chessArr = [piece.X_AXIS, piece.Y_AXIS, columnOf(to), rowOf(to), piece.Val, piece.Color];

    const isCapture = !!position[to];
    if (isCapture) {
      const captured = pieceAt(position, to);
      chessArr.push(captured.X_AXIS, captured.Y_AXIS, captured.Val, captured.Color);
    }

    this.sendOwnRequest(requests.MOVE, { site: globalData.mySite, operIndex, chessArr });
  }
}
