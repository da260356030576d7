import { AppConfig } from '../../core/config/AppConfig.ts';
import { PlayType } from '../../core/constants/PlayType.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { stopAll } from '../../core/events/stopAll.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { MessageC2S } from '../../core/wire/messages.ts';
import { app } from '../../engine/app.ts';
import type { Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import type { Board, Tile } from '../board/Board.ts';
import { isRepeated } from '../board/isRepeated.ts';
import { followChat } from '../chat/showChat.ts';
import type { Desk } from '../desk/Desk.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { Draft, Layout } from '../protocol/layouts.ts';
import {
  emptyRequest,
  type FLAGGED_ANSWER,
  ownRequest,
  type RequestId,
  type requests,
  tableAnswer,
  tableRequest,
} from '../protocol/requests.ts';
import type { Seat } from '../protocol/seats.ts';
import { desk_destroy, enterGoldGame, onMatched, startGame } from './coins.ts';
import { listenTableKeys } from './debugKeys.ts';
import { EarlyMove } from './EarlyMove.ts';
import { loadAhead } from './loadAhead.ts';
import { MessageQueue } from './MessageQueue.ts';
import type { mjDataBase } from './mjDataBase.ts';
import { OpenOffer, type Option } from './offer.ts';
import { admitDefeat } from './seatStates.ts';
import { showDetails } from './showDetails.ts';
import { runStep, type Steps, type StepTable, saidOf } from './steps.ts';

/** What happens with a message of hall or table when it arrives, before it waits for its turn; true: it need not wait. */
export type Arrivals = { readonly [id: number]: (client: mjClientBase, message: any) => unknown };

/** Seconds until a table that has just opened has time for what is needed later. */
const CALM = 3;
/** Milliseconds after which a move is old, and the seconds for which the next one waits then. */
const [LATE, HURRIED] = [2000, 0.1];
/** Messages of the hall have higher numbers. */
const HALL = 1000;
const { OPT_CHU_PAI, OPT_INIT, OPT_MO_PAI, OPT_READY, OPT_RECONECT, OPT_REFLASH_SITE, OPT_TUOGUAN, room_77, room_99 } =
  Opt_Enum_MJ;
/** Most of a hand. */
const MOVES: readonly number[] = [OPT_MO_PAI, OPT_CHU_PAI];
/** From these on nothing is missing: a hand begins, or is told as it stands. */
const WHOLE: readonly number[] = [OPT_INIT, OPT_RECONECT];
/** What the whole table doesn't tell: who is ready, sits where and lets it play, and that the server wants a new login. */
const APART: readonly number[] = [OPT_READY, OPT_REFLASH_SITE, OPT_TUOGUAN, room_77, room_99];

/** Plays a mahjong table: takes the server's messages one at a time, and sends what the player decides. */
export class mjClientBase implements StepTable {
  gameDesk!: Desk;
  readonly offer = new OpenOffer(this);
  private readonly queue = new MessageQueue((id, message, waited) => this.play(id, message, waited));
  private readonly early = new EarlyMove();
  private stop: Stop = () => {};
  /** The whole table is on its way. */
  isAsking = false;
  isBehind = false;
  /** Ends when the coins that changed hands last were seen. */
  seen: Promise<void> = Promise.resolve();
  /** Ends when all winners of that payment were called out. */
  called: Promise<void> = Promise.resolve();
  /** What the server waits for of the steps that were missed. */
  private readonly missed = new Set<number>();

  constructor(
    readonly steps: Steps<mjClientBase>,
    readonly arrivals: Arrivals,
  ) {}

  get data(): mjDataBase {
    return globalData.gameData as mjDataBase;
  }

  get board(): Board {
    return this.data.board;
  }

  // ---- the table's life

  load_game(desk = 'GameDesk'): void {
    this.gameDesk = app.scene.root.find('GameDesk')!.component(desk) as Desk;
    this.stop = stopAll(
      AppConfig.DEBUG ? listenTableKeys(this) : () => {},
      followChat(),
      eventMananger.AddListener(EventName.on_deal_gamemsg, (id, message) => this.hear(id, message)),
      eventMananger.AddListener(EventName.on_deal_hallmsg, (id, message) => this.hear(id, message)),
      eventMananger.AddListener(EventName.on_net_disconnect, () => {
        // The question for the whole table is lost with the line.
        this.isAsking = false;
        this.isBehind = true;
      }),
      eventMananger.AddListener(EventName.CLICK_TUOGUAN, () => this.offer.giveUp()),
      eventMananger.AddListener(EventName.GOLD_MATE_SUSS, () => this.onMatched()),
      eventMananger.AddListener(EventName.on_act_scene_all_close, onOffersClosed),
      eventMananger.AddListener(GmeventName.g_uigameresultshow, showDetails),
    );
    hub.uiManager.getUiFrm('UiGameMain', (form) => form.show());
    this.gameDesk.scheduleOnce(() => void loadAhead(), CALM);
  }

  unload_game(): void {
    this.stop();
    this.offer.close();
    globalData.deskPlayers = [];
    globalData.setGameJssk(null);
  }

  clearCacheoper(): void {
    this.queue.clear();
    // The whole table may have been among them, or lost with the line.
    this.isAsking = false;
  }

  enterGoldGame(): void {
    enterGoldGame(this);
  }

  /** Asks for players; windows before the hand call it when they are done. */
  startGame(): void {
    startGame();
  }

  /** The desk has its players. */
  protected onMatched(): void {
    onMatched();
  }

  desk_destroy(desk: { desk_id: number }): void {
    desk_destroy(this, desk);
  }

  // ---- messages

  /** Takes a message of table or hall; one that tells of two moves can be heard as both. */
  hear(id: number, message: any): void {
    if (WHOLE.includes(id)) this.isBehind = false;
    if (this.isBehind && this.isKnown(id, message)) return;
    if (this.arrivals[id]?.(this, message) !== true && this.steps[id]) this.queue.add(id, message);
  }

  /** Whether the whole table, which is on its way, has it already. */
  private isKnown(id: number, message: any): boolean {
    if (id >= HALL || APART.includes(id) || WHOLE.includes(id)) return false;
    const step = this.steps[id];
    const ack = message && saidOf(step?.ack, message);
    if (ack) this.missed.add(ack);
    return true;
  }

  /** Not before the whole table is here: the server may have waited for nothing else to end the hand, and the desk. */
  private acknowledgeMissed(): void {
    for (const id of this.missed) this.acknowledge(id);
    this.missed.clear();
  }

  private play(id: number, message: any, waited: number): Promise<void> | undefined {
    const step = this.steps[id];
    if (!step || !message || message.__retErr) return undefined;
    if (this.isAsking && this.isKnown(id, message)) return undefined;
    // A desk that is gone doesn't answer, but the next hand begins.
    if (WHOLE.includes(id)) this.isAsking = false;
    if (id === OPT_RECONECT) this.acknowledgeMissed();
    if (step.change && isRepeated(this.board, id, message)) return undefined;
    if (id === Opt_Enum_MJ.OPT_OPERLIST && message.pSite === globalData.mySite) {
      this.early.takeBack(this.board);
      this.align();
    }
    const isOwnMove = !!step.change && message.pSite === globalData.mySite;
    if (id === OPT_MO_PAI || (MOVES.includes(id) && !isOwnMove)) this.early.playOn();
    if (isOwnMove) {
      // The server has acted for the player, or says what he did.
      this.offer.close();
      if (this.early.isTold(this.board, id, message)) return undefined;
    }
    // After a slow line or show the table must not stay behind what is played: the player's time runs already.
    const isLate = waited > LATE && MOVES.includes(id);
    return runStep(this, isLate ? { ...step, hold: HURRIED } : step, message);
  }

  /** Shows a recorded message; `prepare` changes the board before the picture follows. */
  async replay(id: number, message: object, prepare: () => void): Promise<void> {
    const step = this.steps[id];
    if (!step) return;
    const change = (board: Board, told: object) => {
      step.change?.(board, told);
      prepare();
    };
    await runStep(this, { ...step, change }, message);
  }

  /** Shows a move that no message has told of; ends when the next one may begin. */
  async showStep(id: number, message: object): Promise<void> {
    await runStep(this, this.steps[id]!, message);
  }

  align(): void {
    // A step that still moved when the player left ends without its table.
    if (!this.gameDesk.isValid) return;
    this.gameDesk.align();
    hub.uiManager.get_loaded_ui('UiGameUser')?.showMarks();
    hub.uiManager.get_loaded_ui('UiGameOper')?.showNotes();
    hub.uiManager.get_loaded_ui('uiGamediss')?.showNames();
  }

  /** Shows the player's move at his touch; the server's word comes later, and wins. */
  moveEarly({ operCode, paiArr }: Option, tile?: Tile): void {
    const pSite = globalData.mySite;
    const message = { pSite, paiArr: paiArr.map((out) => ({ ...out, paiOwner: pSite })), flgReconn: 0 };
    this.early.remember(this.board, operCode, message);
    if (tile) moveLast(this.board, pSite, tile);
    void runStep(this, this.steps[operCode]!, message);
  }

  // ---- to the server

  /** Nothing leaves without a seat, except the question for the whole table. */
  protected send(request: MessageC2S): void {
    if (playsHere()) this.post(request);
  }

  private post(request: MessageC2S): void {
    if (!globalData.IsReplaying) hub.msgHelper.sendMsg(globalData.deskID, globalData.gameID, request);
  }

  sendRequest<Id extends RequestId>(id: Id, draft: Draft<(typeof requests)[Id]>): void {
    this.send(tableRequest(id, draft));
  }

  /** What only this game's server understands; both sides take the layout from the game's messages. */
  sendOwn<L extends Layout>(id: number, layout: L, draft: Draft<L>): void {
    this.send(ownRequest(id, layout, draft));
  }

  sendAnswer(code: number, draft: Draft<typeof FLAGGED_ANSWER>): void {
    const answer = globalData.getMjconfig()?.table?.answer;
    this.send(tableAnswer(code, { pSite: globalData.mySite, ...draft }, answer));
  }

  acknowledge(id: number): void {
    this.send(emptyRequest(id));
  }

  cmd_100(pSite: Seat, ready: number): void {
    this.sendRequest(100, { pSite, ready });
  }

  /** 1 lets the table play for the player, 0 ends it. */
  cmd_506(status: number): void {
    this.sendRequest(506, { status });
  }

  askAnew(): void {
    if (this.isAsking) return void log.error('the table does not fit its own picture');
    this.isAsking = true;
    this.post(tableRequest(isWatching() ? 513 : 503, { uid: globalData.myUid }));
  }
}

/** The player's assistant plays here, and he only looks on. */
export const isWatching = (): boolean => globalData.entergame?.play_type === PlayType.WATCHING;

/** Whether the player has a seat and plays himself. */
export const playsHere = (): boolean => globalData.mySite >= 0 && !isWatching();

/** Who closed the last offer of coins stays without them. */
function onOffersClosed(closed?: { scene_id: number } | null): void {
  if (!closed || closed.scene_id === SCENE_TYPE.TYPE_2) admitDefeat();
}

/** Of equal tiles the one that was touched shall go. */
function moveLast(board: Board, site: Seat, tile: Tile): void {
  const seat = board.seats[site]!;
  for (const row of [seat.hand, seat.drawn]) {
    const at = row.indexOf(tile);
    if (at < 0) continue;
    row.splice(at, 1);
    seat.drawn.push(tile);
  }
}
