import { globalData } from '../../core/state/GlobalData.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { showRulesOnce } from '../../table/client/coins.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import { mjTools } from '../../table/mjTools.ts';
import type { View } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { gameDesk_zzq } from './gameDesk_zzq.ts';
import { ACT, type Move } from './Market.ts';
import type { MarketBoard } from './MarketBoard.ts';
import { type messages, requests } from './messages.ts';
import type { zzqData } from './zzqData.ts';

/** Seconds after which a silent server is asked for everything. */
const PATIENCE = 5;

/** Plays the market: what the player does shows at once, and holds when the server agrees. */
export class zzqClient extends mjClientBase {
  private lastId = 0;
  private readonly sent = new Map<number, { move: Move; stop: Stop }>();
  /** While the whole table is on its way: the last move that it can tell of. */
  private toldUpTo: number | null = null;

  override load_game(): void {
    super.load_game('gameDesk_zzq');
    this.align();
  }

  override unload_game(): void {
    this.forget(this.lastId);
    super.unload_game();
  }

  override get data(): zzqData {
    return globalData.gameData as zzqData;
  }

  override get board(): MarketBoard {
    return this.data.board;
  }

  get market(): gameDesk_zzq {
    return this.gameDesk as unknown as gameDesk_zzq;
  }

  override enterGoldGame(): void {
    hub.uiManager.getUiFrm('UiGameUser', (form) => form.show());
    showRulesOnce(() => this.startGame());
  }

  /** No ticket is taken here. */
  protected override onMatched(): void {
    hub.uiManager.get_loaded_ui('UiGameMain')?.setBtnMeunVisible(true);
  }

  /** The hand with which somebody ended the last round. */
  showPlayer(view: View): boolean {
    this.sendOwn(303, requests[303], { pSite: globalData.mySite, playersite: mjTools.index_2_site(view) });
    return true;
  }

  /** False when it can't be. */
  move(move: Move): boolean {
    if (!this.data.moves.make(move)) return false;
    const callbackid = ++this.lastId;
    const stop = clock.after(1000 * PATIENCE, () => this.toldUpTo === null && this.askAnew());
    this.sent.set(callbackid, { move, stop });
    this.sendOwn(301, requests[301], { callbackid, ...move });
    this.align();
    return true;
  }

  hearAnswer({ callbackid, ret, optIdx1 }: MessageOf<typeof messages, 301>): void {
    const sent = this.sent.get(callbackid);
    if (!sent) return;
    sent.stop();
    this.sent.delete(callbackid);
    const { hand } = this.data.moves.answer(sent.move, ret === 0, optIdx1);
    if (sent.move.act === ACT.merge) this.board.merged = [...hand];
  }

  override askAnew(): void {
    this.toldUpTo = this.lastId;
    super.askAnew();
  }

  /** The whole table has come: what was on its way when it was asked for is in it, or lost. The rest will be answered. */
  restore(): void {
    this.forget(this.toldUpTo ?? this.lastId);
    this.toldUpTo = null;
    for (const { move } of this.sent.values()) this.data.moves.resume(move);
  }

  private forget(upTo: number): void {
    for (const [id, { stop }] of this.sent) {
      if (id > upTo) continue;
      stop();
      this.sent.delete(id);
    }
  }
}
