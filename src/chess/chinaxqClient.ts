import { globalData } from '../core/state/GlobalData.ts';
import { mjClientBase } from '../table/client/mjClientBase.ts';
import type { Draft } from '../table/protocol/layouts.ts';
import { gameRequest } from '../table/protocol/requests.ts';
import type { ChessBoard } from './ChessBoard.ts';
import type { chinaxqData } from './chinaxqData.ts';
import { requests } from './messages.ts';
import { columnOf, pieceAt, rowOf } from './position.ts';

type Requests = typeof requests;

/** Client of the chess table. It queues messages like every table, with moves in place of tiles. */
export class chinaxqClient extends mjClientBase {
  override load_game(): void {
    super.load_game('gameDesk_chinaxq');
  }

  override get data(): chinaxqData {
    return globalData.gameData as chinaxqData;
  }

  override get board(): ChessBoard {
    return this.data.board;
  }

  /** Whether the player can move now. */
  get canMove(): boolean {
    const { canOpt, isPauseTime } = this.board;
    return globalData.mySite >= 0 && canOpt === globalData.mySite && !isPauseTime;
  }

  private sendOwnRequest<Id extends keyof Requests>(id: Id, draft: Draft<Requests[Id]>): void {
    this.send(gameRequest(id, requests[id] as Requests[Id], draft));
  }

  /** Only acknowledges the steps that this server waits for. Other tables acknowledge more of them. */
  override acknowledge(id: number): void {
    if (id === 103 || id === 110 || id === 502) this.sendOwnRequest(id, { over: 1 });
  }

  /** Sends a request to take back a move or to end in a draw, or resigns. */
  send_cmd_131(launchType: number): void {
    this.sendOwnRequest(131, { site: globalData.mySite, launchType });
  }

  send_cmd_132(launchType: number, choessVal: number): void {
    this.sendOwnRequest(132, { site: globalData.mySite, launchType, choessVal });
  }

  cmd_230(from: number, to: number): void {
    const { allChessData: position, operIndex } = this.board;
    const { X_AXIS, Y_AXIS, Val, Color } = pieceAt(position, from);
    const capturedPiece = position[to] ? Object.values(pieceAt(position, to)) : [];
    const chessArr = [X_AXIS, Y_AXIS, columnOf(to), rowOf(to), Val, Color, ...capturedPiece];
    this.sendOwnRequest(230, { site: globalData.mySite, operIndex, chessArr });
  }
}
