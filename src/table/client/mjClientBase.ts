import { AppConfig } from '../../core/config/AppConfig.ts';
import { PlayType } from '../../core/constants/PlayType.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import type { MessageC2S } from '../../core/wire/messages.ts';
import { app } from '../../engine/app.ts';
import type { Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import type { Board, Tile } from '../board/Board.ts';
import { isRepeated } from '../board/isRepeated.ts';
import { listenForChat } from '../chat/showChat.ts';
import { type Desk, TableView } from '../desk/Desk.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import { common } from '../protocol/common.ts';
import type { Draft } from '../protocol/layouts.ts';
import {
  emptyRequest,
  type FLAGGED_ANSWER_LAYOUT,
  gameRequest,
  requests,
  tableAnswer,
  tableRequest,
} from '../protocol/requests.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MessageId, TableMessages } from '../protocol/TableMessages.ts';
import { desk_destroy, enterGoldGame, onMatched, startGame } from './coinRoom.ts';
import { listenTableKeys } from './debugKeys.ts';
import { preloadTableImages } from './loadAhead.ts';
import { MessageQueue } from './MessageQueue.ts';
import { mjDataBase } from './mjDataBase.ts';
import { OptimisticMove } from './OptimisticMove.ts';
import { OpenOffer, type Option } from './offer.ts';
import { reportOutOfCoins } from './outOfCoins.ts';
import { showDetails } from './showDetails.ts';
import { runStep, type Steps, type StepTable, stepValueOf } from './steps.ts';

/**
 * Handlers that run when a message of the hall or the table arrives, before it is queued. If they return true, it isn't
 * queued.
 */
export type ArrivalHandlers = { readonly [id: number]: (client: mjClientBase, message: any) => unknown };

/** How long to wait after a table has opened before loading what is needed later, in seconds. */
const LOAD_DELAY = 3;
/**
 * If a draw or discard has waited in the queue for longer than `LATE_MS`, the next message follows after only
 * `LATE_HOLD_SECONDS`.
 */
const [LATE_MS, LATE_HOLD_SECONDS] = [2000, 0.1];
/** Messages from this number on belong to the hall. */
const FIRST_HALL_ID = 1000;
/** If the table's full state hasn't arrived after this time, a warning is logged, in seconds. */
const FULL_TABLE_TIMEOUT = 8;
const { OPT_CHU_PAI } = Opt_Enum_MJ;
/** Draws and discards, which make up most of a hand. */
const MOVE_IDS: readonly number[] = [common.OPT_MO_PAI, OPT_CHU_PAI];
/**
 * Messages that begin a hand or contain the table's full state. Once one has arrived, earlier messages that the client
 * has missed no longer matter.
 */
const FULL_STATES: readonly number[] = [common.OPT_INIT, common.OPT_RECONECT];
/**
 * Messages whose content isn't part of the table's full state: ready states, seats, auto-play, and requests to log in
 * again.
 */
const SEPARATE_STATES: readonly number[] = [
  common.OPT_READY,
  common.OPT_REFLASH_SITE,
  common.SEATS_BY_DICE,
  common.OPT_TUOGUAN,
  common.room_77,
  common.room_99,
];

/** Plays a mahjong table: handles the server's messages one at a time, and sends the player's decisions. */
export class mjClientBase implements StepTable {
  gameDesk!: Desk;
  readonly offer = new OpenOffer(this);
  readonly queue = new MessageQueue((id, message, waitedMs) => this.play(id, message, waitedMs));
  private readonly optimisticMove = new OptimisticMove();
  private stop: Stop = () => {};
  /** True while the table's full state has been requested and hasn't arrived yet. */
  isTableRequested = false;
  isBehind = false;
  /** Resolves when the last payment, or the announcement of a draw, has been shown. */
  paymentsShown: Promise<void> = Promise.resolve();
  /** Resolves when all winners of the last payment have been announced. */
  winsAnnounced: Promise<unknown> = Promise.resolve();
  /** Acknowledgements that the server still expects for messages that were skipped. */
  private readonly missedAcks = new Set<number>();

  constructor(
    readonly steps: Steps<mjClientBase>,
    readonly arrivalHandlers: ArrivalHandlers,
  ) {}

  get data(): mjDataBase {
    return tableData(mjDataBase);
  }

  get board(): Board {
    return this.data.board;
  }

  // ---- opening and closing the table

  /** Called once the table's scene has loaded. */
  load_game(): void {
    this.gameDesk = app.scene.root.componentBelow(TableView) as Desk;

    this.stop = combineStops(
      AppConfig.DEBUG ? listenTableKeys(this) : () => {},
      listenForChat(),
      eventMananger.AddListener(EventName.on_deal_gamemsg, (id, message) => this.receiveMessage(id, message)),
      eventMananger.AddListener(EventName.on_deal_hallmsg, (id, message) => this.receiveMessage(id, message)),
      eventMananger.AddListener(EventName.on_net_disconnect, () => this.handleDisconnect()),
      eventMananger.AddListener(EventName.CLICK_TUOGUAN, () => this.offer.startAutoPlay()),
      eventMananger.AddListener(EventName.GOLD_MATE_SUSS, () => this.onMatched()),
      eventMananger.AddListener(EventName.on_act_scene_all_close, onOffersClosed),
      eventMananger.AddListener(GmeventName.g_uigameresultshow, showDetails),
    );

    showForm('UiGameMain');
    this.gameDesk.scheduleOnce(() => void preloadTableImages(), LOAD_DELAY);
  }

  private handleDisconnect(): void {
    // A pending request for the table's full state is lost with the connection.
    this.isTableRequested = false;
    this.isBehind = true;
  }

  unload_game(): void {
    this.stop();
    this.offer.close();
    globalData.storeSeats([]);
  }

  clearCacheoper(): void {
    this.queue.clear();
    // The table's full state may have been one of the dropped messages, or lost with the connection.
    this.isTableRequested = false;
  }

  enterGoldGame(): void {
    enterGoldGame(this);
  }

  /** Starts the search for other players. */
  startGame(): void {
    startGame();
  }

  /** Called when all players for the desk have been found. */
  protected onMatched(): void {
    onMatched();
  }

  desk_destroy(desk: { desk_id: number }): void {
    desk_destroy(this, desk);
  }

  // ---- messages

  /** Handles a message of the table or the hall. If a message reports two moves, this can be called once for each. */
  receiveMessage(id: number, message: any): void {
    if (FULL_STATES.includes(id)) {
      this.isBehind = false;
      this.gameDesk.unschedule(this.warnIfTableIsMissing);
    }
    if (this.isBehind && this.skipIfInFullState(id, message)) return;

    const isDone = this.arrivalHandlers[id]?.(this, message) === true;
    const hasStep = !!this.steps[id];
    if (!isDone && hasStep) this.queue.add(id, message);
  }

  /**
   * Skips a message if the table's full state, which has been requested, will already include it. The acknowledgement
   * that the message needs, if any, is sent later. Returns whether the message was skipped.
   */
  private skipIfInFullState(id: number, message: any): boolean {
    const isHallMessage = id >= FIRST_HALL_ID;
    if (isHallMessage || SEPARATE_STATES.includes(id) || FULL_STATES.includes(id)) return false;

    const ackId = message && stepValueOf(this.steps[id]?.ackId, message);
    if (ackId) this.missedAcks.add(ackId);
    return true;
  }

  /**
   * Called only once the table's full state has arrived. The server may end the hand and close the desk as soon as it
   * has these acknowledgements, and then couldn't send the state any more.
   */
  private acknowledgeMissed(): void {
    for (const id of this.missedAcks) this.acknowledge(id);
    this.missedAcks.clear();
  }

  /**
   * Shows a message from the queue, unless the table already shows it or will receive it with its full state. Returns a
   * promise if the next message has to wait.
   */
  private play(id: number, message: any, waitedMs: number): Promise<void> | undefined {
    const step = this.steps[id];
    const isError = !!message?.__retErr;
    if (!step || !message || isError) return undefined;

    if (this.isTableRequested && this.skipIfInFullState(id, message)) return undefined;

    // The start of the next hand also ends the wait for the table's full state, because the server doesn't send the
    // state of a desk that no longer exists.
    if (FULL_STATES.includes(id)) this.isTableRequested = false;
    if (id === common.OPT_RECONECT) this.acknowledgeMissed();

    // The table may already show the move: after a reconnect, or because the player has made it here.
    const changesBoard = !!step.change;
    if (changesBoard && isRepeated(this.board, id, message)) return undefined;
    if (this.reconcileOwnMove(id, message, changesBoard) === 'already shown') return undefined;

    // After a slow connection or a long animation, the table must catch up, as the player's time is already running.
    const isLateMove = waitedMs > LATE_MS && MOVE_IDS.includes(id);
    return runStep(this, isLateMove ? { ...step, holdSeconds: LATE_HOLD_SECONDS } : step, message);
  }

  /**
   * The player's own move is shown before the server reports it. Compares each message with that move, and takes the
   * move back if the server hasn't accepted it. Returns whether the table already shows what the message reports.
   */
  private reconcileOwnMove(id: number, message: any, changesBoard: boolean): 'already shown' | 'new' {
    const isAboutPlayer = message.pSite === globalData.mySite;

    if (id === common.OPT_OPERLIST && isAboutPlayer) {
      // The server offers the player a move, so it hasn't accepted the move that may already be shown here.
      this.optimisticMove.revert(this.board);
      this.align();
    }

    // A message without tiles only adds something, such as a bonus for the player's discard.
    const isMove = changesBoard && !!message.paiArr;
    const isOwnMove = isMove && isAboutPlayer;
    // Once anybody draws a tile, or another player discards, the server has accepted the player's move.
    const isOthersDiscard = id === OPT_CHU_PAI && !isOwnMove;
    if (id === common.OPT_MO_PAI || isOthersDiscard) this.optimisticMove.markConfirmed();
    if (!isOwnMove) return 'new';

    // The server has made a move for the player or confirms the player's own, so the offer is no longer valid.
    this.offer.close();
    const isAlreadyShown = this.optimisticMove.confirmOrRevert(this.board, id, message);
    return isAlreadyShown ? 'already shown' : 'new';
  }

  /** Shows a recorded message. `prepare` changes the board before the display is updated. */
  async replay(id: number, message: object, prepare: () => void): Promise<void> {
    const step = this.steps[id];
    if (!step) return;

    const change = (board: Board, content: object) => {
      step.change?.(board, content);
      prepare();
    };
    // No server waits for an acknowledgement. It would reach the next table if the player leaves before the step ends.
    await runStep(this, { ...step, change, ackId: undefined }, message);
  }

  /** Shows a move that no message has reported. Resolves when the next move may begin. */
  async showStep(id: number, message: object): Promise<void> {
    await runStep(this, this.steps[id]!, message);
  }

  align(): void {
    // The player may have left the table while a step was still running.
    if (!this.gameDesk.isValid) return;
    this.gameDesk.align();
    hub.uiManager.get_loaded_ui('UiGameUser')?.showMarks();
    hub.uiManager.get_loaded_ui('UiGameOper')?.showNotes();
    hub.uiManager.get_loaded_ui('uiGamediss')?.updateHandTexts();
  }

  /** Shows the player's move at once. The server's message arrives later and takes precedence. */
  showMoveEarly({ operCode, paiArr }: Option, tile?: Tile): void {
    const { mySite } = globalData;
    // The message that the server would send for this move.
    const ownTiles = paiArr.map((sentTile) => ({ ...sentTile, paiOwner: mySite }));
    const message = { pSite: mySite, paiArr: ownTiles, flgReconn: 0 };

    this.optimisticMove.remember(this.board, operCode, message);
    if (tile) moveLast(this.board, mySite, tile);
    void runStep(this, this.steps[operCode]!, message);
  }

  // ---- requests to the server

  /** Sends a request only if the player plays at this table. Requests for the table's full state skip this check. */
  protected send(request: MessageC2S): void {
    if (isPlayingHere()) this.post(request);
  }

  private post(request: MessageC2S): void {
    if (!globalData.IsReplaying) hub.msgHelper.sendMsg(globalData.deskID, globalData.gameID, request);
  }

  sendRequest<L>(id: MessageId<L>, draft: Draft<NoInfer<L>>): void {
    this.send(tableRequest(id, draft));
  }

  /** Sends a request that only this game's server understands. `messages` is the set that contains it. */
  sendGameRequest<L>(messages: TableMessages<any>, id: MessageId<L>, draft: Draft<NoInfer<L>>): void {
    this.send(gameRequest(messages, id, draft));
  }

  sendAnswer(code: number, draft: Draft<typeof FLAGGED_ANSWER_LAYOUT>): void {
    const answer = globalData.getMjconfig()?.table?.answer;
    this.send(tableAnswer(code, { pSite: globalData.mySite, ...draft }, answer));
  }

  acknowledge(id: number): void {
    const seatAcks = globalData.getMjconfig()?.table?.seatAcks;
    if (seatAcks?.layoutOf(id)) this.sendGameRequest(seatAcks, id as MessageId, { siteId: globalData.mySite });
    else this.send(emptyRequest(id));
  }

  cmd_100(pSite: Seat, ready: number): void {
    this.sendRequest(requests.OPT_READY, { pSite, ready });
  }

  /** `status` is 1 to turn auto-play on, or 0 to turn it off. */
  cmd_506(status: number): void {
    this.sendRequest(requests.OPT_TUOGUAN, { status });
  }

  /** Requests the table's full state, which arrives as `OPT_RECONECT`. */
  requestFullTable(): void {
    if (this.isTableRequested) {
      log.error('the whole table was requested again before it arrived');
      return;
    }

    this.isTableRequested = true;
    const id = isWatching() ? requests.WATCHED_TABLE : requests.OPT_RECONECT;
    this.post(tableRequest(id, { uid: globalData.myUid }));
    this.gameDesk.scheduleOnce(this.warnIfTableIsMissing, FULL_TABLE_TIMEOUT);
  }

  private readonly warnIfTableIsMissing = (): void => {
    if (!this.isTableRequested) return;
    const { deskID, gameID } = globalData;
    log.warn(
      `The whole table was requested ${FULL_TABLE_TIMEOUT} s ago and hasn't arrived. Unless the connection is slow, check`,
      `whether desk ${deskID} of game ${gameID} still exists, and whether it answers with OPT_RECONECT.`,
    );
  };
}

/** Whether the player only watches while their assistant plays. */
export const isWatching = (): boolean => globalData.entergame?.play_type === PlayType.WATCHING;

/** Whether the player has a seat and isn't just watching their assistant. */
export const isPlayingHere = (): boolean => globalData.mySite >= 0 && !isWatching();

/** Reports that the player remains without coins once they have closed the last offer to buy some. */
function onOffersClosed(closed?: { scene_id: number } | null): void {
  if (!closed || closed.scene_id === SCENE_TYPE.OUT_OF_COINS) reportOutOfCoins();
}

/**
 * Moves the touched tile to the end of the player's tiles. If the hand contains several equal tiles, the last one is
 * played.
 */
function moveLast(board: Board, site: Seat, tile: Tile): void {
  const { hand, drawn } = board.seats[site]!;
  const row = [hand, drawn].find((tiles) => tiles.includes(tile));
  if (!row) return;

  row.splice(row.indexOf(tile), 1);
  drawn.push(tile);
}
