import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { showRulesOnce } from '../../table/client/coinRoom.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import { mjTools } from '../../table/mjTools.ts';
import type { View } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import type { gameDesk_zzq } from './gameDesk_zzq.ts';
import { MOVE_CODE, type Move } from './Market.ts';
import type { MarketBoard } from './MarketBoard.ts';
import { type messages, requests } from './messages.ts';
import { zzqData } from './zzqData.ts';

/** How long the server may take to respond to a move, in seconds. After that, the whole table is requested. */
const RESPONSE_TIMEOUT = 5;

/**
 * Client for the game in which players buy tiles at a market. Most moves are shown immediately, and taken back if the
 * server refuses them.
 */
export class zzqClient extends mjClientBase {
  private lastId = 0;
  private readonly sent = new Map<number, { move: Move; stop: Stop }>();
  /**
   * While the whole table is being fetched, the id of the last move that was sent before; the response can't include
   * later moves. Otherwise null.
   */
  private lastIncludedId: number | null = null;
  /** The last result of a round that was shown, with the number of that round, as JSON. */
  shownResult = '';

  override load_game(): void {
    super.load_game();
    this.align();
  }

  override unload_game(): void {
    this.dropMoves(this.lastId);
    super.unload_game();
  }

  override get data(): zzqData {
    return tableData(zzqData);
  }

  override get board(): MarketBoard {
    return this.data.board;
  }

  get market(): gameDesk_zzq {
    return this.gameDesk as unknown as gameDesk_zzq;
  }

  override enterGoldGame(): void {
    showForm('UiGameUser');
    showRulesOnce(() => this.startGame());
  }

  /**
   * Doesn't announce a ticket price like other tables. This game has none: its rooms have their stake in `roomticket`.
   */
  protected override onMatched(): void {
    hub.uiManager.get_loaded_ui('UiGameMain')?.setBtnMeunVisible(true);
  }

  /** False while opponents are still being looked for. `deskID` may then still be that of the last game. */
  get isPlaying(): boolean {
    return globalData.deskStateType === DeskState.playing;
  }

  /** Requests the hand with which a player ended the last round. */
  showPlayer(view: View): boolean {
    if (this.isPlaying) {
      this.sendGameRequest(requests, requests.LAST_HAND, {
        pSite: globalData.mySite,
        playersite: mjTools.index_2_site(view),
      });
    }
    return true;
  }

  /** Makes a move. Returns false if it isn't possible, for example because opponents are still being looked for. */
  move(move: Move): boolean {
    if (!this.isPlaying || !this.data.moves.tryMove(move)) return false;

    this.lastId++;
    const callbackid = this.lastId;
    const stop = clock.after(1000 * RESPONSE_TIMEOUT, () => this.handleTimeout());
    this.sent.set(callbackid, { move, stop });
    this.sendGameRequest(requests, requests.MOVE, { callbackid, ...move });
    this.align();

    return true;
  }

  /** Requests the whole table because the response to a move is missing, unless it is already being fetched. */
  private handleTimeout(): void {
    const isTableRequested = this.lastIncludedId !== null;
    if (!isTableRequested) this.requestFullTable();
  }

  /** Applies the server's response to a move. Ignores it if the move is no longer awaited. */
  receiveResponse({ callbackid, ret, optIdx1 }: MessageOf<typeof messages.MOVE_REPLY>): void {
    const sentMove = this.sent.get(callbackid);
    if (!sentMove) return;

    const { move, stop } = sentMove;
    stop();
    this.sent.delete(callbackid);

    const isDone = ret === 0;
    // `optIdx1` is only the position of a merged tile if the move was a merge.
    const marketAfterMove = this.data.moves.answer(move, isDone, optIdx1);
    if (move.act === MOVE_CODE.merge) this.board.handAfterMerge = [...marketAfterMove.hand];
  }

  override requestFullTable(): void {
    this.lastIncludedId = this.lastId;
    super.requestFullTable();
  }

  /**
   * Called when the whole table has arrived. Moves that were sent before it was requested are either included in it or
   * lost, so they are dropped. The server still responds to later moves.
   */
  restore(): void {
    this.dropMoves(this.lastIncludedId ?? this.lastId);
    this.lastIncludedId = null;
    for (const { move } of this.sent.values()) this.data.moves.resume(move);
  }

  /** Forgets all moves up to this id. Their responses are no longer awaited. */
  private dropMoves(lastId: number): void {
    for (const [id, { stop }] of this.sent) {
      if (id > lastId) continue;
      stop();
      this.sent.delete(id);
    }
  }
}
