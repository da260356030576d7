import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { stopAll } from '../../core/events/stopAll.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { OneAtATime } from '../../core/tools/OneAtATime.ts';
import { type MessageC2S, MessageEmpty } from '../../core/wire/messages.ts';
import { app } from '../../engine/app.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { followChat } from '../../table/chat/showChat.ts';
import { desk_destroy, enterGoldGame, onMatched, startGame } from '../../table/client/coins.ts';
import { deskNews } from '../../table/client/deskNews.ts';
import { hearMisfit } from '../../table/client/misfit.ts';
import { showDetails } from '../../table/client/showDetails.ts';
import { type Said, saidOf } from '../../table/client/steps.ts';
import type { Draft } from '../../table/protocol/layouts.ts';
import { type CardBoard, ownSeat, type Turn } from '../board/CardBoard.ts';
import { cardAnswer, cardRequest, type RequestId, type requests } from '../messages/requests.ts';
import { type CardGame, type SentCard, sent } from '../rules/CardGame.ts';
import type { CardId } from '../rules/cardIds.ts';
import { pokerHandType, type pokerPlay } from '../rules/patterns.ts';
import type { CardTableView } from '../view/CardTableView.ts';
import type { CardData } from './CardData.ts';
import { EarlyAct } from './EarlyAct.ts';
import { OwnTurn } from './OwnTurn.ts';

/**
 * What a card table does with one message: the record changes, the picture follows, then it is shown how that came
 * about. Nothing waits for anything: what is shown never changes the record.
 */
export interface CardStep {
  change?(board: CardBoard, message: any): void;
  play?(client: CardClient, message: any): unknown;
  /** The server waits for this id; so many seconds are needed to see the step, whether the player looks or not. */
  ack?: number;
  ackAfter?: Said;
}
export type CardSteps = { readonly [id: number]: CardStep | undefined };

export const TABLE = 2;

/** Plays a table of cards: takes the server's messages, and sends what the player decides. */
export class CardClient {
  gameDesk!: CardTableView;
  readonly turn = new OwnTurn(this);
  private readonly early = new EarlyAct();
  private readonly uses = { 1: new OneAtATime(), 2: new OneAtATime() };
  private stop: Stop = () => {};
  /** The server takes nothing between two hands. */
  private isClosed = false;
  private isOpen = true;

  constructor(
    readonly game: CardGame,
    readonly steps: CardSteps,
  ) {}

  get data(): CardData {
    return globalData.gameData as unknown as CardData;
  }

  get board(): CardBoard {
    return this.data.board;
  }

  /** Until there is a landlord: the table would only turn the call down in the player's place. */
  get isBidding(): boolean {
    return this.game.isBankerAlone && this.board.landlord < 0;
  }

  // ---- the table's life

  load_game(): void {
    this.gameDesk = app.scene.canvas.child('GameDesk')!.component('CardTableView') as CardTableView;
    this.gameDesk.open(this);
    this.align();
    this.stop = stopAll(
      followChat(),
      eventMananger.AddListener(EventName.on_deal_gamemsg, (id, message) => this.hear(id, message)),
      eventMananger.AddListener(EventName.on_deal_hallmsg, (id, message) => this.hear(id, message)),
      eventMananger.AddListener(EventName.GOLD_MATE_SUSS, onMatched),
      eventMananger.AddListener(EventName.gold_re_start_match, () => this.clear()),
      // What he has bought or used up helps in the running hand.
      eventMananger.AddListener(EventName.on_bag_itemChange, () => this.align()),
      eventMananger.AddListener(EventName.CLICK_TUOGUAN, () => this.turn.act()),
      eventMananger.AddListener(EventName.FORCE_TUOGUAN, () => this.forceTrustee()),
      eventMananger.AddListener(GmeventName.g_uigameresultshow, showDetails),
    );
    hub.uiManager.getUiFrm('UiGameMain', (form) => form.show());
  }

  unload_game(): void {
    this.isOpen = false;
    this.stop();
    this.turn.end();
    globalData.deskPlayers = [];
  }

  /** Runs later, unless the table has been left by then. */
  later(seconds: number, run: () => void): Stop {
    return clock.after(1000 * seconds, () => this.isOpen && run());
  }

  /** Messages are taken as they come. */
  clearCacheoper(): void {}

  enterGoldGame(): void {
    enterGoldGame(this);
  }

  startGame(): void {
    startGame();
  }

  /** Somebody has left after the hand. */
  desk_destroy(desk: { desk_id: number }): void {
    desk_destroy(this, desk);
  }

  private clear(): void {
    this.steps[101]?.change?.(this.board, {});
    this.turn.end();
    hub.uiManager.get_loaded_ui('UiGameUser')?.hideflg();
    this.align();
  }

  // ---- messages

  private hear(id: number, message: any): void {
    if (!message || message.__retErr) return;
    deskNews[id]?.(this, message);
    const step = this.steps[id];
    if (!step) return;
    if (id === 70) this.isClosed = true;
    if (id === 100 || id === 503) this.isClosed = false;
    if (this.early.isTold(this.board, id, message)) return;
    this.run(step, message);
  }

  private run(step: CardStep, message: any): void {
    try {
      step.change?.(this.board, message);
    } catch (error) {
      hearMisfit(this, error);
      return;
    }
    this.align();
    step.play?.(this, message);
    if (step.ack === undefined) return;
    const seconds = saidOf(step.ackAfter, message) ?? 0;
    const { deskID } = globalData;
    // While the line was down the desk may have gone on without it, and closed.
    this.later(seconds, () => deskID === globalData.deskID && this.acknowledge(step.ack!));
  }

  align(): void {
    this.turn.follow();
    this.gameDesk.align();
  }

  // ---- what the player does: shown at once, the server's word comes later and wins

  /** Answers the question whether to call, or to grab. */
  call(isYes: boolean): void {
    const { turn, own: pSite } = this.board;
    const answer = Number(isYes);
    if (turn?.kind === 'call') {
      this.sendRequest(311, { pSite, IsJiaoDz: answer });
      this.showEarly(312, { pSite, IsJiaoDz: answer });
    } else if (turn?.kind === 'grab') {
      this.sendRequest(313, { pSite, IsQiangDz: answer });
      this.showEarly(314, { pSite, IsQiangDz: answer });
    }
  }

  /** Seconds to think. */
  secondsFor(_turn: Turn): number {
    return 20;
  }

  /** Seconds from the hand's result to its settlement: its end is seen first. */
  untilSettlement(): number {
    return 5;
  }

  /** Who lets a turn run out once still plays himself, and who can only pass soon does so by himself. */
  readonly forgives: boolean = true;

  /** Cards for somebody else, where a game has that; null lets the table choose. */
  give(_cards: readonly CardId[] | null): void {}

  /** Null passes. Either way the next turn begins with a hand of which nothing is raised. */
  play(play: pokerPlay | null): void {
    const { own: pSite, index: operIndex } = this.board;
    if (operIndex < 0) return;
    this.gameDesk.hand.raise([]);
    const codeId = play?.res ?? pokerHandType.guo;
    const paiArr = play ? sent(this.game, this.board, play) : [];
    const told = ({ paiVal, paifrom }: SentCard) => ({ paiVal, realval: paifrom || (this.game.plain?.(paiVal) ?? 0) });
    const answer = { pSite, operIndex, paiArr: paiArr.map(told) };
    this.send(cardAnswer(codeId, answer));
    this.board.index = -1;
    this.showEarly(codeId, { pSite, codeId, paiArr });
  }

  private showEarly(id: number, message: object): void {
    this.early.remember(this.board, id, message);
    this.run(this.steps[id]!, message);
  }

  layOpen(): void {
    this.sendRequest(319, { site: this.board.own, opt: 1 });
  }

  /**
   * 1 looks at the bottom cards, 2 counts cards. The table tells what they show; the game goes on meanwhile, so that
   * nothing may cover the player's turn.
   */
  useItem(item_type: 1 | 2): void {
    void this.uses[item_type].run(() => request(113003, { room_id: globalData.goldSiteID, item_type }));
  }

  /** 0 plays himself, 1 lets the table play, 2 has to. */
  cmd_506(status: number): void {
    const seat = ownSeat(this.board);
    if (seat) seat.auto = status;
    this.data.trusteeshipState = status > 0;
    if (!status) this.turn.choose();
    this.sendRequest(506, { status });
    this.align();
    hub.uiManager.get_loaded_ui('UiGameMain')?.set_tuoguanPanel(status > 0, status > 1 ? 1 : 0);
  }

  private forceTrustee(): void {
    void hub.uiManager.get_loaded_ui('UiGameMain')?.set_menuVisible(false);
    if (globalData.deskStateType !== DeskState.playing) return;
    this.cmd_506(2);
    this.turn.act();
  }

  // ---- to the server

  protected send(message: MessageC2S): void {
    if (!this.isClosed) this.post(message);
  }

  /** What is lost with the line is made up for by the whole table, which is asked for when it stands again. */
  private post(message: MessageC2S): void {
    if (!globalData.netState || !globalData.loginState) return;
    hub.msgHelper.sendMsg(globalData.deskID, globalData.gameID, message);
  }

  sendRequest<Id extends RequestId>(id: Id, draft: Draft<(typeof requests)[Id]>): void {
    this.send(cardRequest(id, draft));
  }

  acknowledge(id: number): void {
    if (id === 101) this.send(new MessageEmpty(TABLE, id));
    else if (id === 100) this.sendRequest(100, {});
    else this.sendRequest(id as 110, { over: 1 });
  }

  /** The server asks by itself whether the player is ready. */
  cmd_100(_pSite: number, _ready: number): void {}

  askAnew(): void {
    this.post(cardRequest(503, { uid: globalData.myUid }));
  }
}
