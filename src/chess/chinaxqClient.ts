import { globalData } from '../core/state/GlobalData.ts';
import { mjClientBase } from '../table/client/mjClientBase.ts';
import type { Draft } from '../table/protocol/layouts.ts';
import { ownRequest } from '../table/protocol/requests.ts';
import type { ChessBoard } from './ChessBoard.ts';
import type { chinaxqData } from './chinaxqData.ts';
import { requests } from './messages.ts';
import { columnOf, pieceAt, rowOf } from './position.ts';

type Requests = typeof requests;

/** Plays the chess table: the same queue as at every table, with moves in place of tiles. */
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

  /** Whether it is the player who is to move. */
  get mayMove(): boolean {
    const { canOpt, isPauseTime } = this.board;
    return globalData.mySite >= 0 && canOpt === globalData.mySite && !isPauseTime;
  }

  private tell<Id extends keyof Requests>(id: Id, draft: Draft<Requests[Id]>): void {
    this.send(ownRequest(id, requests[id] as Requests[Id], draft));
  }

  /** Some steps that all tables have are not awaited here. */
  override acknowledge(id: number): void {
    if (id === 103 || id === 110 || id === 502) this.tell(id, { over: 1 });
  }

  /** Regret, draw or resignation. */
  send_cmd_131(launchType: number): void {
    this.tell(131, { site: globalData.mySite, launchType });
  }

  send_cmd_132(launchType: number, choessVal: number): void {
    this.tell(132, { site: globalData.mySite, launchType, choessVal });
  }

  cmd_230(from: number, to: number): void {
    const { allChessData: position, operIndex } = this.board;
    const { X_AXIS, Y_AXIS, Val, Color } = pieceAt(position, from);
    const taken = position[to] ? Object.values(pieceAt(position, to)) : [];
    const chessArr = [X_AXIS, Y_AXIS, columnOf(to), rowOf(to), Val, Color, ...taken];
    this.tell(230, { site: globalData.mySite, operIndex, chessArr });
  }
}
