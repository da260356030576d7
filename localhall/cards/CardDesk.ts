import { ddzMsg, playMessage } from '../../src/cards/messages/ddzMsg.ts';
import { readCardRequest, requests } from '../../src/cards/messages/requests.ts';
import {
  autoAnswer,
  type CardGame,
  type PlayToBeat,
  type Ranks,
  type SentCard,
} from '../../src/cards/rules/CardGame.ts';
import { type CardId, cardValue } from '../../src/cards/rules/cardIds.ts';
import {
  checkOperBomb,
  PLAY_CODES,
  type pokerCardRecord,
  pokerHandType,
  type pokerPlay,
} from '../../src/cards/rules/patterns.ts';
import { clock, type Stop } from '../../src/engine/clock.ts';
import type { Draft } from '../../src/table/protocol/layouts.ts';
import type { MessageId, TableMessages } from '../../src/table/protocol/TableMessages.ts';
import { coinRoomRow } from '../coinRoomRow.ts';
import type { Desk, DeskGame } from '../Desk.ts';
import { seconds } from '../Players.ts';
import { StepBarrier } from '../StepBarrier.ts';
import { leadAgainstOne } from './leadAgainstOne.ts';
import { Tricks } from './Tricks.ts';
import { wholeTable } from './wholeTable.ts';

/**
 * Time limits in seconds: until the hand begins, for steps that are only shown, for a player's answer, for a player who
 * is away, and for the end.
 */
const TIME_LIMITS = { start: 2, shown: 15, answer: 23, away: 3, end: 4 };
const PASS = pokerHandType.guo;

/** How long a bot thinks, in milliseconds; about as long as a person. */
const thinkingTime = () => 900 + Math.random() * 1300;

interface Question {
  seat: number;
  index: number;
  /** When the question was asked, in milliseconds. */
  since: number;
  stop: Stop;
  /** Answers the question if the player doesn't. */
  settle(): void;
}

/** Sends a message to one or all players. */
export type Send = <L>(id: MessageId<L>, draft: Draft<NoInfer<L>>) => void;

/** Plays a hand of cards at a desk: deals, asks the players in turn, and sends each of them what they may know. */
export abstract class CardDesk implements DeskGame {
  tricks: Tricks | null = null;
  /** Auto-play by seat: 0 is off, 1 and 2 are on. */
  readonly trustees: number[];
  protected hands: CardId[][] = [];
  protected question: Question | null = null;
  protected multiple = 1;
  protected isOver = false;
  private index = 0;
  /** The id of the step that all players have to see now, or saw last. */
  private step = 0;
  private readonly stepBarrier: StepBarrier;
  private stopStart: Stop = () => {};

  constructor(
    protected readonly desk: Desk,
    protected readonly game: CardGame,
    private readonly messages: TableMessages<any>,
    private readonly deck: () => CardId[],
  ) {
    this.stepBarrier = new StepBarrier(desk);
    this.trustees = desk.players.map(() => 0);
    this.waitUntilReady();
  }

  /** Asks all players whether they are ready. */
  protected waitUntilReady(): void {
    this.stopStart = clock.after(1000 * TIME_LIMITS.start, () => {
      this.sendAll(ddzMsg.OPT_READY, {});
      this.waitForAll(ddzMsg.OPT_READY, () => this.start());
    });
  }

  protected abstract afterDeal(): void;
  /** How bots choose their plays in this game, if it has a strategy of its own. */
  protected readonly plan?: (hand: pokerCardRecord[], last: PlayToBeat | null, isFriend: boolean) => pokerPlay | null;
  /** Called after each play, before the next player is asked. */
  protected abstract afterPlay(seat: number, code: number): void;
  protected abstract isFriend(seat: number, other: number): boolean;
  protected abstract hasEnded(): boolean;
  protected abstract end(): void;
  /** When a player reconnects, sends what this game adds to the whole table. */
  protected abstract restoreGameState(seat: number): void;
  protected abstract get landlord(): number;
  /** The dealer's seat, as sent to players who reconnect. */
  protected get dealer(): number {
    return this.landlord;
  }
  protected abstract get ranks(): Ranks;

  // ---- the hand

  /** Deals the cards. Called again if nobody wants to be the landlord. */
  protected start(): void {
    this.hands = [];
    this.sendAll(ddzMsg.OPT_INIT, {
      currJu: 1,
      maxJu: 1,
      Room_id: this.desk.id,
      players: this.desk.players.map((uid) => ({ uid, jifen: 0 })),
    });
    this.waitForAll(ddzMsg.OPT_INIT, () => {
      for (const seat of this.seats) this.seatPlayers(seat);
      const deck = this.deck();
      this.hands = this.seats.map(() => deck.splice(0, this.game.deal));
      this.storeBottomCards(deck);
      for (const seat of this.seats) this.sendTo(seat, ddzMsg.OPT_FA_PAI, this.dealt(seat));
      this.waitForAll(ddzMsg.OPT_FA_PAI, () => this.afterDeal());
    });
  }

  protected storeBottomCards(_cards: CardId[]): void {}

  /** The message that shows a player their dealt cards. */
  protected dealt(seat: number): object {
    return { zhuangSite: -1, paiArr: this.hands[seat]!.map((id) => ({ paiVal: cardValue(id), paiOwner: seat })) };
  }

  /** Starts the play. The player on `seat` leads first. */
  protected begin(seat: number, heir?: (seat: number) => number): void {
    this.tricks = new Tricks(this.game, this.ranks, this.hands, seat, heir);
    this.askToPlay(true);
  }

  /** Announces whose turn it is to lead (opt 1) or to follow (opt 2). */
  protected sendTurn(pSite: number, opt: number, isFirst: boolean): void {
    if (isFirst) this.sendAll(ddzMsg.OPT_ZHUANGCHU_PAI, { pSite });
    else this.sendAll(ddzMsg.TURN, { pSite, opt });
  }

  protected askToPlay(isFirst = false): void {
    const { turn, last } = this.tricks!;
    this.ask(turn, () => this.applyPlay(this.choosePlay()));
    this.sendTurn(turn, last ? 2 : 1, isFirst);
  }

  /** Chooses the play of a bot or of a player who doesn't answer. */
  private choosePlay(): pokerPlay | null {
    const { game, hands } = this;
    const tricks = this.tricks!;
    const { turn, last } = tricks;
    const records = tricks.records();
    const isFriend = !!last && this.isFriend(turn, last.site);
    const isComputer = this.desk.isBot(turn);
    const plan = isComputer ? this.plan : game.trustee;
    if (plan) return plan(records, last, isFriend);
    const isLastCard = hands.some((hand, seat) => hand.length === 1 && seat !== turn && !this.isFriend(turn, seat));
    if (!last && isLastCard) return leadAgainstOne(game, records);
    const nearEnd = hands.some((hand) => hand.length < 9);
    return autoAnswer(game, records, last, { spares: isFriend, keepsBombs: isComputer && !nearEnd });
  }

  private applyPlay(play: pokerPlay | null): void {
    const tricks = this.tricks!;
    const { turn: pSite } = tricks;
    this.close();
    const code = play?.res ?? PASS;
    const paiArr = play ? tricks.play(play) : [];
    if (!play) tricks.pass(PASS);
    this.hands = tricks.hands;
    this.sendAll(playMessage(code), { pSite, codeId: code, paiArr });
    if (play && checkOperBomb(code)) this.raise(2, code);
    this.afterPlay(pSite, code);
    if (this.hasEnded()) {
      this.isOver = true;
      this.end();
    } else {
      this.askToPlay();
    }
  }

  /** Raises the multiplier of the hand. Returns false if that would exceed the room's limit. */
  protected raise(times: number, opt: number): boolean {
    const limit = coinRoomRow(this.desk.room)?.ceilingmultiple ?? Number.POSITIVE_INFINITY;
    if (this.multiple * times > limit) return false;
    this.multiple *= times;
    this.sendMultiple(times, opt);
    return true;
  }

  protected sendMultiple(times: number, opt: number): void {
    this.sendAll(ddzMsg.MULTIPLIER, { beishu: this.multiple, opt, beishuChange: times });
  }

  protected pay(scores: number[]): void {
    const hands = this.hands.map((hand, pSite) => ({ pSite, handArr: hand.map((id) => ({ paiVal: cardValue(id) })) }));
    this.sendAll(ddzMsg.OPT_DAOPAI, { playerArr: hands });
    this.sendResult();
    this.desk.showScores(scores);
    this.finish(scores);
  }

  /**
   * Tables show the result before the settlement opens. Tournaments have no settlement and would go on at once, so they
   * wait here.
   */
  protected finish(scores: number[]): void {
    if (this.desk.isTournament) clock.after(1000 * TIME_LIMITS.end, () => this.desk.endHand(scores));
    else this.desk.endHand(scores);
  }

  protected sendResult(): void {}

  // ---- questions

  /** Asks one seat. `settle` answers for bots and for players who are away or too slow. */
  protected ask(seat: number, settle: () => void): void {
    this.close();
    this.question = { seat, index: ++this.index, since: clock.now(), stop: () => {}, settle };
    this.startTimer();
    this.sendQuestion(seat);
  }

  private startTimer(): void {
    const question = this.question!;
    question.stop();
    const { seat } = question;
    const isAway = this.trustees[seat]! > 0 || !this.desk.hall.isOnline(this.desk.players[seat]!);
    // Reconnecting doesn't give the player more time.
    const timeLeft = Math.max(0, question.since + 1000 * TIME_LIMITS.answer - clock.now());
    const delay = this.desk.isBot(seat)
      ? thinkingTime()
      : isAway
        ? Math.min(timeLeft, 1000 * TIME_LIMITS.away)
        : timeLeft;
    question.stop = clock.after(delay, () => question.settle());
  }

  protected sendQuestion(seat: number): void {
    if (this.question?.seat === seat)
      this.sendTo(seat, ddzMsg.OPT_OPERLIST, { pSite: seat, operIndex: this.question.index });
  }

  protected close(): void {
    this.question?.stop();
    this.question = null;
  }

  // ---- messages from the players

  handleRequest(seat: number, id: number, bytes: Uint8Array): void {
    const request = readCardRequest(id, bytes, this.requests) as any;
    if (id === requests.OPT_RECONECT) this.restore(seat);
    // The whole table also shows the current step, so a player who requests it has seen that step.
    this.stepBarrier.confirmSeat(seat, id === requests.OPT_RECONECT ? this.step : id);
    if (id === requests.OPT_TUOGUAN) this.setTrustee(seat, request?.status ?? 0);
    else if (!PLAY_CODES.includes(id)) this.handleGameRequest(seat, id, request);
    else if (!this.handleSpecialRequest(seat, id, request)) this.handlePlay(seat, id, request);
  }

  /** Layouts of requests that only this game has. */
  protected readonly requests?: TableMessages<any>;

  /** Handles requests that are sent in the format of a play but aren't one. Returns true for such a request. */
  protected handleSpecialRequest(_seat: number, _id: number, _request: any): boolean {
    return false;
  }

  protected handleGameRequest(_seat: number, _id: number, _request: any): void {}

  private handlePlay(seat: number, code: number, answer: { operIndex: number; paiArr: any[] } | null): void {
    const { tricks, question } = this;
    const isAsked = tricks && question?.seat === seat && question.index === answer?.operIndex;
    const toSentCard = ({ paiVal, realval }: { paiVal: number; realval: number }): SentCard => ({
      paiVal,
      paifrom: realval === this.game.plain?.(paiVal) ? 0 : realval,
    });
    const cards = answer?.paiArr.map(toSentCard) ?? [];
    const play = isAsked && code !== PASS ? tricks.read(code, cards) : null;
    if (play) this.applyPlay(play);
    else if (isAsked && code === PASS && tricks.last) this.applyPlay(null);
    // The client's table differs from the server's, so it is sent again.
    else this.restore(seat);
  }

  protected setTrustee(seat: number, status: number): void {
    this.trustees[seat] = status;
    if (this.question?.seat === seat) this.startTimer();
    this.sendAll(ddzMsg.OPT_TUOGUAN, this.trusteeMessage());
  }

  protected trusteeMessage() {
    return { tuoGuanArr: this.trustees.map((status) => ({ status, num: 0 })) };
  }

  handleConnection(seat: number): void {
    if (this.question?.seat === seat) this.startTimer();
  }

  /** Sends the whole table to a player, for example after a reconnect. */
  private restore(seat: number): void {
    const { hands, tricks, isOver, question } = this;
    this.seatPlayers(seat);
    const askedAt = (otherSeat: number) =>
      question?.seat === otherSeat ? Math.floor(question.since / 1000) : seconds();
    this.sendTo(seat, ddzMsg.OPT_RECONECT, {
      ...wholeTable({ hands, tricks, isOver }, seat, this.seats),
      currJu: 1,
      maxJu: 1,
      zhuangSite: this.dealer,
      beishu: this.multiple,
      dipaiArr: this.visibleBottomCards(seat).map((dipaival) => ({ dipaival, paiflg: 0 })),
      currwate_begin: this.seats.map(askedAt),
    });
    this.restoreGameState(seat);
    this.sendTo(seat, ddzMsg.OPT_TUOGUAN, this.trusteeMessage());
    this.sendQuestion(seat);
  }

  /** The bottom cards that this player has seen. */
  protected visibleBottomCards(_seat: number): number[] {
    return [];
  }

  /** Called when the desk closes. */
  stop(): void {
    this.stopStart();
    this.close();
    this.stepBarrier.stop();
  }

  /** Continues once every player has seen a step, or when its time is up. */
  protected waitForAll(id: number, go: () => void): void {
    this.step = id;
    this.stepBarrier.waitForAll(id, TIME_LIMITS.shown, go);
  }

  protected isWaitingFor(id: number): boolean {
    return this.stepBarrier.isWaitingFor(id);
  }

  // ---- messages to the players

  protected get seats(): number[] {
    return [...this.desk.players.keys()];
  }

  private seatPlayers(seat: number): void {
    const { plan, id: deskid, seatedPlayers: playerArr } = this.desk;
    this.sendTo(seat, ddzMsg.OPT_REFLASH_SITE, { gameid: plan.gameId, deskid, playerArr });
  }

  protected sendAll<L>(id: MessageId<L>, draft: Draft<NoInfer<L>>): void {
    for (const seat of this.seats) this.sendTo(seat, id, draft);
  }

  protected sendTo<L>(seat: number, id: MessageId<L>, draft: Draft<NoInfer<L>>): void {
    if (!this.desk.isBot(seat)) this.desk.send(seat, id, this.messages.encode(id, draft));
  }
}
