import { THINKING_TIMES } from '../../core/constants/thinkingTimes.ts';
import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import { OneAtATime } from '../../core/tools/OneAtATime.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { type MessageC2S, MessageEmpty } from '../../core/wire/messages.ts';
import { app } from '../../engine/app.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { listenForChat } from '../../table/chat/showChat.ts';
import { handleBoardMismatch } from '../../table/client/boardMismatch.ts';
import { desk_destroy, enterGoldGame, onMatched, startGame } from '../../table/client/coinRoom.ts';
import { coverUntilDrawn } from '../../table/client/cover.ts';
import { deskPushHandlers } from '../../table/client/deskNews.ts';
import { showDetails } from '../../table/client/showDetails.ts';
import { type StepValue, stepValueOf } from '../../table/client/steps.ts';
import { TableView } from '../../table/desk/Desk.ts';
import type { Body, Draft } from '../../table/protocol/layouts.ts';
import type { MessageId, TableMessages } from '../../table/protocol/TableMessages.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { type CardBoard, ownSeat, type Turn } from '../board/CardBoard.ts';
import { ddzMsg } from '../messages/ddzMsg.ts';
import { cardAnswer, cardRequest, requests } from '../messages/requests.ts';
import { type CardGame, toSentCards } from '../rules/CardGame.ts';
import type { CardId } from '../rules/cardIds.ts';
import { cardsOf, pokerHandType, type pokerPlay } from '../rules/patterns.ts';
import type { CardTableView } from '../view/CardTableView.ts';
import { CardData } from './CardData.ts';
import { OptimisticPlay } from './OptimisticPlay.ts';
import { OwnTurn } from './OwnTurn.ts';

/**
 * How a card table handles one message: `change` updates the board, the view follows, then `play` shows what has
 * happened. Messages don't wait for animations, and animations never change the board.
 */
export interface CardStep<Message = any> {
  change?(board: CardBoard, message: Message): void;
  play?(client: CardClient, message: Message): unknown;
  /**
   * Id of the acknowledgement that the server waits for. It is sent after `ackAfter` seconds, the time needed to see
   * the step, whether the player is looking or not.
   */
  ackId?: number;
  ackAfter?: StepValue;
}
export type CardSteps = { readonly [id: number]: CardStep | undefined };

/**
 * Returns the steps of a card table by message id. `steps` lists them by the names of their messages, which are those
 * in `messages` and in `Hall`.
 */
export const defineCardSteps = <Messages extends TableMessages<any>>(
  messages: Messages,
  steps: {
    readonly [Name in keyof Messages]?: Messages[Name] extends MessageId<infer L> ? CardStep<Body<L>> : unknown;
  } & { readonly [Name in keyof typeof Hall]?: CardStep<(typeof Hall)[Name]['content']> } & CardSteps,
): CardSteps => messages.byId(steps as Record<string, any>);

/** Adds to a step: what `added` changes and shows follows what the step itself changes and shows. */
export const extendCardStep = <Message = any>(
  step: CardStep | undefined,
  added: Pick<CardStep<Message>, 'change' | 'play'>,
): CardStep<Message> => ({
  ...step,
  change: (board, message) => {
    step?.change?.(board, message);
    added.change?.(board, message);
  },
  play: (client, message) => {
    step?.play?.(client, message);
    added.play?.(client, message);
  },
});

/** Value in the head of a message that is meant for the table, not for the hall. */
export const TABLE = 2;

/** Value of `CardSeat.auto` for auto-play that the player can't end. */
const FORCED_AUTO_PLAY = 2;

/** Items that can be used during a hand, by their numbers in the request. */
export const DESK_ITEM = { lookAtBottomCards: 1, countCards: 2 } as const;
type DeskItem = (typeof DESK_ITEM)[keyof typeof DESK_ITEM];

/** Client of a card table: processes the server's messages and sends the player's moves. */
export class CardClient {
  gameDesk!: CardTableView;
  readonly turn = new OwnTurn(this);
  /** Resolves when the payments of the hand have been shown. The balances next to the players wait for this. */
  paymentsShown: Promise<void> = Promise.resolve();
  private readonly optimisticPlay = new OptimisticPlay();
  private readonly itemRequests = { 1: new OneAtATime(), 2: new OneAtATime() };
  private stop: Stop = () => {};
  /** True between two hands, when the server accepts nothing. */
  private isClosed = false;
  private isOpen = true;

  constructor(
    readonly game: CardGame,
    readonly steps: CardSteps,
  ) {}

  get data(): CardData {
    return tableData(CardData);
  }

  get board(): CardBoard {
    return this.data.board;
  }

  /**
   * In games with a landlord, true until one is chosen. Auto-play isn't available then, because it would only decline
   * the call.
   */
  get isBidding(): boolean {
    return this.game.isBankerAlone && this.board.landlord < 0;
  }

  // ---- life cycle

  /** Called when the table opens. */
  load_game(): void {
    this.gameDesk = app.scene.canvas.componentBelow(TableView) as CardTableView;
    this.gameDesk.open(this);
    // Only now does the table have pictures that the loading screen can wait for.
    void coverUntilDrawn(this.gameDesk.node);
    this.align();
    this.stop = combineStops(
      listenForChat(),
      eventMananger.AddListener(EventName.on_deal_gamemsg, (id, message) => this.handleMessage(id, message)),
      eventMananger.AddListener(EventName.on_deal_hallmsg, (id, message) => this.handleMessage(id, message)),
      eventMananger.AddListener(EventName.GOLD_MATE_SUSS, onMatched),
      eventMananger.AddListener(EventName.gold_re_start_match, () => this.clearTable()),
      // Items that the player has bought or used up affect the current hand.
      eventMananger.AddListener(EventName.on_bag_itemChange, () => this.align()),
      eventMananger.AddListener(EventName.CLICK_TUOGUAN, () => this.turn.moveForPlayer()),
      eventMananger.AddListener(EventName.FORCE_TUOGUAN, () => this.forceTrustee()),
      eventMananger.AddListener(GmeventName.g_uigameresultshow, showDetails),
    );
    showForm('UiGameMain');
  }

  unload_game(): void {
    this.isOpen = false;
    this.stop();
    this.turn.end();
    globalData.storeSeats([]);
  }

  /** Runs a function later, unless the player has left the table by then. */
  later(seconds: number, run: () => void): Stop {
    return clock.after(1000 * seconds, () => this.isOpen && run());
  }

  /** Does nothing, because messages are processed as they arrive. */
  clearCacheoper(): void {}

  enterGoldGame(): void {
    enterGoldGame(this);
  }

  startGame(): void {
    startGame();
  }

  /** Called if the player has asked for another hand at this desk, but the request has failed. */
  desk_destroy(desk: { desk_id: number }): void {
    desk_destroy(this, desk);
  }

  private clearTable(): void {
    this.steps[ddzMsg.OPT_INIT]?.change?.(this.board, {});
    this.turn.end();
    hub.uiManager.get_loaded_ui('UiGameUser')?.hideflg();
    this.align();
  }

  // ---- messages

  /** Runs the step of a message, unless the message only confirms a move that is already shown. */
  private handleMessage(id: number, message: any): void {
    if (!message || message.__retErr) return;

    deskPushHandlers[id]?.(this, message);
    const step = this.steps[id];
    if (!step) return;

    // Between two hands, the server accepts nothing from the player.
    const endsHand = id === ddzMsg.END_TYPE;
    const opensHand = id === ddzMsg.OPT_READY || id === ddzMsg.OPT_RECONECT;
    if (endsHand) this.isClosed = true;
    if (opensHand) this.isClosed = false;

    const isAlreadyShown = this.optimisticPlay.confirmOrRevert(this.board, id, message);
    if (!isAlreadyShown) this.runStep(step, message);
  }

  /** Updates the board and the view, then shows what has happened. */
  private runStep(step: CardStep, message: any): void {
    try {
      step.change?.(this.board, message);
    } catch (error) {
      handleBoardMismatch(this, error);
      return;
    }

    this.align();
    step.play?.(this, message);
    if (step.ackId !== undefined) this.acknowledgeLater(step.ackId, stepValueOf(step.ackAfter, message) ?? 0);
  }

  private acknowledgeLater(id: number, seconds: number): void {
    const { deskID } = globalData;
    this.later(seconds, () => {
      // While the connection was down, the desk may have gone on without the acknowledgement and closed.
      const isSameDesk = deskID === globalData.deskID;
      if (isSameDesk) this.acknowledge(id);
    });
  }

  /** Shows the current state of the board. */
  align(): void {
    this.turn.update();
    this.gameDesk.align();
  }

  // ---- player actions: shown at once, but the server's message arrives later and takes precedence

  /** Answers the question whether to call for, or to grab, the landlord's role. */
  answerCall(wantsRole: boolean): void {
    const { turn, own: pSite } = this.board;
    const answer = wantsRole ? 1 : 0;

    if (turn?.kind === 'call') {
      this.sendRequest(requests.CALL, { pSite, IsJiaoDz: answer });
      this.showBeforeReply(ddzMsg.CALL, { pSite, IsJiaoDz: answer });
    } else if (turn?.kind === 'grab') {
      this.sendRequest(requests.GRAB, { pSite, IsQiangDz: answer });
      this.showBeforeReply(ddzMsg.GRAB, { pSite, IsQiangDz: answer });
    }
  }

  /** How long the player may think, in seconds. */
  secondsFor(_turn: Turn): number {
    return THINKING_TIMES.play;
  }

  /** Time between the result of a hand and its settlement, so that players see the end first, in seconds. */
  untilSettlement(): number {
    return 5;
  }

  /**
   * If true, auto-play only starts after the second missed turn, and a player who can't beat the last play has less
   * time before they pass automatically.
   */
  readonly isPatient: boolean = true;

  /** Gives cards to another player, in games that have this. Null leaves the choice to the table. */
  give(_cards: readonly CardId[] | null): void {}

  /** Plays cards; null passes. In either case no card is raised when the next turn begins. */
  play(play: pokerPlay | null): void {
    const { own: pSite, index: operIndex } = this.board;
    const isAsked = operIndex >= 0;
    if (!isAsked) return;

    this.gameDesk.hand.raise([]);
    const codeId = play?.res ?? pokerHandType.guo;
    const cards = play ? toSentCards(this.game, this.board, play) : [];

    // A wild card is sent with the value that it stands for. In some games, all other cards have a second value, too.
    const answerCards = cards.map(({ paiVal, paifrom: wildValue }) => {
      const plainValue = this.game.plainValue?.(paiVal, codeId) ?? 0;
      return { paiVal, realval: wildValue || plainValue };
    });
    this.send(cardAnswer(codeId, { pSite, operIndex, paiArr: answerCards }));

    if (play) this.listFirst(cardsOf(play).map(({ val }) => val));
    this.showBeforeReply(codeId, { pSite, codeId, paiArr: cards });
    this.board.index = -1;
  }

  /**
   * Moves these cards to the front of the player's hand. A play removes the first of several equal cards, which has to
   * be the one that the player has raised.
   */
  private listFirst(ids: readonly CardId[]): void {
    const seat = ownSeat(this.board)!;
    seat.cards = [...ids, ...seat.cards.filter((id) => !ids.includes(id))];
  }

  private showBeforeReply(id: number, message: object): void {
    this.optimisticPlay.remember(this.board, id, message);
    this.runStep(this.steps[id]!, message);
  }

  /** Lays the player's hand open. */
  layOpen(): void {
    this.sendRequest(requests.OPEN_HAND, { site: this.board.own, opt: 1 });
  }

  /**
   * Uses an item. The result arrives as a message of the table. No waiting screen is shown, because it would cover the
   * player's turn.
   */
  useItem(item_type: DeskItem): void {
    void this.itemRequests[item_type].run(() =>
      request(Hall.useDeskItem, { room_id: globalData.goldSiteID, item_type }),
    );
  }

  /** Switches auto-play: 0 is off, 1 is on, and `FORCED_AUTO_PLAY` is on without the player being able to end it. */
  cmd_506(status: number): void {
    const isOn = status > 0;
    const isForced = status === FORCED_AUTO_PLAY;

    const seat = ownSeat(this.board);
    if (seat) seat.auto = status;
    this.data.trusteeshipState = isOn;
    if (!status) this.turn.noteChoice();
    this.sendRequest(requests.OPT_TUOGUAN, { status });

    this.align();
    hub.uiManager.get_loaded_ui('UiGameMain')?.set_tuoguanPanel(isOn, isForced ? 1 : 0);
  }

  private forceTrustee(): void {
    void hub.uiManager.get_loaded_ui('UiGameMain')?.set_menuVisible(false);
    if (globalData.deskStateType !== DeskState.playing) return;
    this.cmd_506(FORCED_AUTO_PLAY);
    this.turn.moveForPlayer();
  }

  // ---- sending to the server

  protected send(message: MessageC2S): void {
    if (!this.isClosed) this.sendIfConnected(message);
  }

  /**
   * Messages are dropped while the connection is down. After a reconnect the whole table is fetched again, which makes
   * up for them.
   */
  private sendIfConnected(message: MessageC2S): void {
    if (!globalData.netState || !globalData.loginState) return;
    hub.msgHelper.sendMsg(globalData.deskID, globalData.gameID, message);
  }

  sendRequest<L>(id: MessageId<L>, draft: Draft<NoInfer<L>>): void {
    this.send(cardRequest(id, draft));
  }

  acknowledge(id: number): void {
    if (id === ddzMsg.OPT_INIT) this.send(new MessageEmpty(TABLE, id));
    else if (id === ddzMsg.OPT_READY) this.sendRequest(requests.OPT_READY, {});
    else this.sendRequest(id as typeof requests.OPT_FA_PAI, { over: 1 });
  }

  /** Does nothing, because the server asks automatically whether the player is ready. */
  cmd_100(_pSite: number, _ready: number): void {}

  requestFullTable(): void {
    // If the player's time ran out while the connection was down, the same turn must not count as missed twice.
    this.turn.noteChoice();
    this.sendIfConnected(cardRequest(requests.OPT_RECONECT, { uid: globalData.myUid }));
  }
}
