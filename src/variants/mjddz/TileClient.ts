import { ownRecords, ownSeat, type Turn } from '../../cards/board/CardBoard.ts';
import { CardClient, TABLE } from '../../cards/client/CardClient.ts';
import { playVoice } from '../../cards/client/voices.ts';
import { cardAnswer, requests as tableRequests } from '../../cards/messages/requests.ts';
import { type CardId, cardValue } from '../../cards/rules/cardIds.ts';
import { THINKING_TIMES } from '../../core/constants/thinkingTimes.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { MessageEmpty } from '../../core/wire/messages.ts';
import { clock } from '../../engine/clock.ts';
import { RevocableQuestion } from '../../net/RevocableQuestion.ts';
import type { Draft } from '../../table/protocol/layouts.ts';
import { gameRequest } from '../../table/protocol/requests.ts';
import type { MessageId } from '../../table/protocol/TableMessages.ts';
import { messages, requests } from './messages.ts';
import type { TileBoard } from './TileBoard.ts';
import { leastNeeded } from './tileGame.ts';

/** Codes of requests that are sent like plays without tiles: revealing the hand, and counting the hidden tiles. */
const [OPEN_HAND_CODE, COUNTER_CODE] = [234, 330];
/** Values of `opt` in the request `PLAY_ALONE_CHOICE`. */
const PLAY_ALONE = { no: 1, yes: 2 };
/** Number of tiles that each player gives to their partner. */
export const GIVEN_COUNT = 3;

/** Client for a card game that is played with mahjong tiles. Overrides what differs from games with real cards. */
export class TileClient extends CardClient {
  override readonly isPatient = false;
  private readonly giveNotice = new RevocableQuestion();

  override get board(): TileBoard {
    return super.board as TileBoard;
  }

  private sendOwnRequest<L>(id: MessageId<L>, draft: Draft<NoInfer<L>>): void {
    this.send(gameRequest(requests, id, draft));
  }

  override secondsFor({ kind }: Turn): number {
    if (kind === 'call') return THINKING_TIMES.playAlone;
    const seconds = globalData.trusteeshipTime();
    // Players have one second less to choose the tiles for their partner.
    return kind === 'give' ? seconds - 1 : seconds;
  }

  /**
   * Returns how long to wait before the settlement, in seconds. The server usually waits first until the players have
   * seen all hands, so the time since the end of the hand is subtracted.
   */
  override untilSettlement(): number {
    const elapsed = this.board.isOver ? (clock.now() - this.data.endedAt) / 1000 : 0;
    return Math.max(1, super.untilSettlement() - elapsed);
  }

  /**
   * Reports that the player is ready. The server usually waits for this report without asking for it, as at mahjong
   * tables.
   */
  override cmd_100(pSite: number, ready: number): void {
    this.sendRequest(tableRequests.OPT_READY, { pSite, ready });
  }

  /** Sends the player's decision whether to play alone. */
  override answerCall(playsAlone: boolean): void {
    const { board } = this;
    const opt = playsAlone ? PLAY_ALONE.yes : PLAY_ALONE.no;
    this.sendOwnRequest(requests.PLAY_ALONE_CHOICE, { site: board.own, opt });

    board.turn = null;
    this.align();
  }

  /**
   * Gives three tiles to the partner. If the player hasn't chosen in time (`ids` is null), gives the raised tiles if
   * there are three, otherwise the least useful ones, and turns auto-play on.
   */
  override give(ids: readonly CardId[] | null): void {
    const { board } = this;
    const hasTimeRunOut = ids === null;
    const given = hasTimeRunOut ? this.tilesToGive() : ids;
    const [pai1, pai2, pai3] = given.map(cardValue);
    this.sendOwnRequest(requests.GIVEN_TILES, { site: board.own, pai1, pai2, pai3 });

    board.given = given;
    board.turn = null;
    board.chosen[board.own] = true;
    this.gameDesk.hand.raise([]);
    this.align();

    if (hasTimeRunOut && !ownSeat(board)?.auto) this.cmd_506(1);
  }

  /** Tells the player how many tiles to choose for their partner. The dialog closes when the time for this is over. */
  showGiveNotice(): void {
    void this.giveNotice.ask('请选择任意三张牌进行交换...', '确   定');
  }

  override align(): void {
    super.align();
    if (this.board.turn?.kind !== 'give') this.giveNotice.close();
  }

  private tilesToGive(): readonly CardId[] {
    const raised = [...this.gameDesk.hand.raised];
    if (raised.length === GIVEN_COUNT) return raised;
    return leastNeeded(ownRecords(this.game, this.board)).map(({ val }) => val);
  }

  /**
   * Reveals the player's hand to the others. The server only accepts this when the player leads and hasn't played any
   * tiles yet. It then asks the player again, so the buttons are hidden until then.
   */
  openHand(): void {
    const { board } = this;
    const { own: pSite, index: operIndex } = board;
    // The index is the number of the server's question, which every play has to repeat. It is -1 without a question.
    if (operIndex < 0) return;

    playVoice(pSite, 'eff_brightcard');
    this.send(cardAnswer(OPEN_HAND_CODE, { pSite, operIndex }));

    board.index = -1;
    board.turn = null;
    this.align();
  }

  /** Requests how many of each tile the other players still hold. */
  askForCounter(): void {
    const { own: pSite, index: operIndex } = this.board;
    this.send(cardAnswer(COUNTER_CODE, { pSite, operIndex }));
  }

  override acknowledge(id: number): void {
    if (id === messages.TILES_EXCHANGED) this.sendOwnRequest(requests.TILES_EXCHANGED, { over: 1 });
    else this.send(new MessageEmpty(TABLE, id));
  }
}
