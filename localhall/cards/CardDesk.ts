import { ddzMsg, playMessage } from '../../src/cards/messages/ddzMsg.ts';
import { type CardAnswer, readCardAnswer, requests } from '../../src/cards/messages/requests.ts';
import { autoAnswer, type CardGame, type Ranks, type SentCard } from '../../src/cards/rules/CardGame.ts';
import { type CardId, cardValue } from '../../src/cards/rules/cardIds.ts';
import {
  checkOperBomb,
  PLAY_CODES,
  type pokerCardRecord,
  pokerHandType,
  type pokerPlay,
  sizeOfPlay,
} from '../../src/cards/rules/patterns.ts';
import { THINKING_TIMES } from '../../src/core/constants/thinkingTimes.ts';
import { clock, type Stop } from '../../src/engine/clock.ts';
import type { Draft } from '../../src/table/protocol/layouts.ts';
import type { MessageId, TableMessages } from '../../src/table/protocol/TableMessages.ts';
import { coinRoomRow } from '../coinRoomRow.ts';
import type { Desk, DeskGame } from '../Desk.ts';
import { seconds } from '../Players.ts';
import { StepBarrier } from '../StepBarrier.ts';
import { chooseBotLead } from './botLead.ts';
import { coverFriend } from './coverFriend.ts';
import { chooseEndgamePlay } from './endgame.ts';
import { FOLLOW, LEAD, Tricks } from './Tricks.ts';
import { wholeTable } from './wholeTable.ts';

/**
 * How much longer the desk waits for an answer than the client, in seconds, because a slow connection delays both the
 * question and the answer.
 */
export const ANSWER_MARGIN = 3;
/**
 * Time limits in seconds: until the hand begins, for steps that are only shown, for a player's answer, for a player who
 * is away, and for the end.
 */
const TIME_LIMITS = { start: 2, shown: 15, answer: THINKING_TIMES.play + ANSWER_MARGIN, away: 3, end: 4 };
const PASS = pokerHandType.guo;

/** How long a bot thinks, in milliseconds; about as long as a person. */
const thinkingTime = () => 900 + Math.random() * 1300;

interface Question {
  seat: number;
  /** The player's answer has to contain this number. */
  number: number;
  /** When the question was asked, in milliseconds. */
  askedAt: number;
  stop: Stop;
  /** Makes the player's move or decision for them, if they don't answer in time. */
  answerForPlayer(): void;
}

/** When any player holds fewer cards than this, bots no longer save their bombs (cards that beat every normal play). */
export const FEW_CARDS = 9;

/** Sends a message to one or all players. */
export type Send = <L>(id: MessageId<L>, draft: Draft<NoInfer<L>>) => void;

/** Plays a hand of cards at a desk: deals, asks the players in turn, and sends each of them what they may know. */
export abstract class CardDesk implements DeskGame {
  tricks: Tricks | null = null;
  /** Auto-play by seat: 0 is off, 1 and 2 are on. */
  readonly autoPlayStates: number[];
  protected hands: CardId[][] = [];
  protected question: Question | null = null;
  protected multiple = 1;
  /** The highest multiplier of a hand outside coin rooms, which have a limit in their configuration. */
  protected readonly defaultMaxMultiple: number = Number.POSITIVE_INFINITY;
  protected isOver = false;
  private lastQuestionNumber = 0;
  /**
   * The id of the message with the current or last step of the game, such as the deal. All clients confirm when they
   * have shown it.
   */
  private stepId = 0;
  private readonly stepBarrier: StepBarrier;
  protected stopStart: Stop = () => {};

  constructor(
    protected readonly desk: Desk,
    protected readonly game: CardGame,
    private readonly messages: TableMessages<any>,
    private readonly deck: () => CardId[],
  ) {
    this.stepBarrier = new StepBarrier(desk);
    this.autoPlayStates = desk.players.map(() => 0);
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
  /** Called after each play, before the next player is asked. */
  protected abstract afterPlay(seat: number, code: number): void;
  protected abstract isFriend(seat: number, other: number): boolean;
  protected abstract hasEnded(): boolean;
  protected abstract end(): void;
  /**
   * Called when a player reconnects, after the general state of the table was sent. Sends the data that only this game
   * has.
   */
  protected abstract restoreGameState(seat: number): void;
  protected abstract get landlord(): number;
  /** The dealer's seat, as sent to players who reconnect. */
  protected get dealer(): number {
    return this.landlord;
  }
  protected abstract get ranks(): Ranks;

  // ---- the hand

  /** Starts the hand, and deals the cards. Called again if nobody wants to be the landlord. */
  protected start(): void {
    this.hands = [];
    this.sendAll(ddzMsg.OPT_INIT, {
      currJu: 1,
      maxJu: 1,
      Room_id: this.desk.id,
      players: this.desk.players.map((uid) => ({ uid, jifen: 0 })),
    });

    this.waitForAll(ddzMsg.OPT_INIT, () => this.deal());
  }

  private deal(): void {
    for (const seat of this.seats) this.sendSeats(seat);

    const deck = this.deck();
    this.hands = this.seats.map(() => deck.splice(0, this.game.deal));
    // The deck no longer contains the dealt cards, so what is left are the bottom cards.
    this.storeBottomCards(deck);

    for (const seat of this.seats) this.sendTo(seat, ddzMsg.OPT_FA_PAI, this.dealMessage(seat));
    this.waitForAll(ddzMsg.OPT_FA_PAI, () => this.afterDeal());
  }

  protected storeBottomCards(_cards: CardId[]): void {}

  /** The message that shows a player their dealt cards. */
  protected dealMessage(seat: number): object {
    return { zhuangSite: -1, paiArr: this.hands[seat]!.map((id) => ({ paiVal: cardValue(id), paiOwner: seat })) };
  }

  /** Starts the play. `heirOf` returns the seat that leads in place of a player who has no cards left. */
  protected begin(firstSeat: number, heirOf?: (seat: number) => number): void {
    this.tricks = new Tricks(this.game, this.ranks, this.hands, firstSeat, heirOf);
    this.askToPlay(true);
  }

  /** Announces whose turn it is. `opt` is `LEAD` or `FOLLOW`. */
  protected sendTurn(pSite: number, opt: number, isFirst: boolean): void {
    if (isFirst) this.sendAll(ddzMsg.OPT_ZHUANGCHU_PAI, { pSite });
    else this.sendAll(ddzMsg.TURN, { pSite, opt });
  }

  protected askToPlay(isFirst = false): void {
    const { turn, last } = this.tricks!;
    this.ask(turn, () => this.playForTurn());
    this.sendTurn(turn, last ? FOLLOW : LEAD, isFirst);
  }

  /** Plays for a bot whose turn it is, or for a player who doesn't answer. */
  protected playForTurn(): void {
    this.applyPlay(this.choosePlay());
  }

  /** Chooses the usual lead of a bot, or of a player who doesn't answer. */
  protected chooseUsualLead(hand: pokerCardRecord[]): pokerPlay {
    return chooseBotLead(this.game, hand);
  }

  /** Chooses the play of a bot or of a player who doesn't answer. */
  private choosePlay(): pokerPlay | null {
    const { game, hands } = this;
    const { turn, last } = this.tricks!;
    const hand = this.tricks!.currentHand();
    const isBot = this.desk.isBot(turn);
    const isFriendWinning = !!last && this.isFriend(turn, last.site);

    if (!isBot && game.chooseAutoPlay) return game.chooseAutoPlay(hand, last);

    const isNearEnd = hands.some(({ length }) => length < FEW_CARDS);
    const usualPlay = last
      ? autoAnswer(game, hand, last, { sparesLast: isFriendWinning, keepsBombs: isBot && !isNearEnd })
      : this.chooseUsualLead(hand);
    const isFinishing = !!usualPlay && sizeOfPlay(usualPlay) === hand.length;
    if (isFinishing) return usualPlay;

    const isFriend = (seat: number) => this.isFriend(turn, seat);
    const endgamePlay = chooseEndgamePlay(this.tricks!, isFriend);
    if (endgamePlay) return endgamePlay;

    // Partners in games of two pairs always leave each other the lead.
    const mayCoverFriend = isFriendWinning && game.isBankerAlone;
    return mayCoverFriend ? coverFriend(this.tricks!, isFriend) : usualPlay;
  }

  private applyPlay(play: pokerPlay | null): void {
    const tricks = this.tricks!;
    const { turn: seat } = tricks;
    this.closeQuestion();

    const code = play?.res ?? PASS;
    const playedCards = play ? tricks.play(play) : tricks.pass(PASS);

    this.hands = tricks.hands;
    this.sendAll(playMessage(code), { pSite: seat, codeId: code, paiArr: playedCards });
    if (checkOperBomb(code)) this.raise(2, code);
    this.afterPlay(seat, code);

    if (this.hasEnded()) {
      this.isOver = true;
      this.end();
    } else {
      this.askToPlay();
    }
  }

  protected get maxMultiple(): number {
    return coinRoomRow(this.desk.room)?.ceilingmultiple ?? this.defaultMaxMultiple;
  }

  /** Raises the multiplier of the hand. Returns false if that would exceed its limit. */
  protected raise(times: number, opt: number): boolean {
    if (this.multiple * times > this.maxMultiple) return false;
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
    this.storeMultipliers(scores);
    this.desk.showScores(scores);
    this.finish(scores);
  }

  /** Stores by how much the winners' stakes were multiplied, which their profiles show if it is their highest one. */
  private storeMultipliers(scores: readonly number[]): void {
    for (const [seat, score] of scores.entries()) {
      if (score > 0) this.desk.cardMultipliers.set(seat, score / this.desk.stake);
    }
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

  /**
   * Asks one player for a move or a decision. `answerForPlayer` is called for bots, and for players who are away or too
   * slow.
   */
  protected ask(seat: number, answerForPlayer: () => void): void {
    this.closeQuestion();
    this.lastQuestionNumber++;
    this.question = {
      seat,
      number: this.lastQuestionNumber,
      askedAt: clock.now(),
      stop: () => {},
      answerForPlayer,
    };

    this.startTimer();
    this.sendQuestion(seat);
  }

  private startTimer(): void {
    const question = this.question!;
    question.stop();
    question.stop = clock.after(this.timeFor(question), () => question.answerForPlayer());
  }

  /**
   * How long the desk still waits for an answer, in milliseconds. A player who reconnects has what is left of the
   * normal time limit.
   */
  private timeFor({ seat, askedAt }: Question): number {
    if (this.desk.isBot(seat)) return thinkingTime();
    const timeLeft = Math.max(0, askedAt + 1000 * TIME_LIMITS.answer - clock.now());
    const isAway = this.autoPlayStates[seat]! > 0 || !this.desk.hall.isOnline(this.desk.players[seat]!);
    return isAway ? Math.min(timeLeft, 1000 * TIME_LIMITS.away) : timeLeft;
  }

  protected sendQuestion(seat: number): void {
    if (this.question?.seat !== seat) return;
    this.sendTo(seat, ddzMsg.OPT_OPERLIST, { pSite: seat, operIndex: this.question.number });
  }

  protected closeQuestion(): void {
    this.question?.stop();
    this.question = null;
  }

  // ---- messages from the players

  handleRequest(seat: number, id: number, bytes: Uint8Array): void {
    if (id === requests.OPT_RECONECT) {
      this.restore(seat);
      // The state of the whole table includes the current step of the game. A player who requests it therefore needn't
      // confirm that step separately.
      this.stepBarrier.confirmSeat(seat, this.stepId);
    } else {
      this.stepBarrier.confirmSeat(seat, id);
    }

    if (id === requests.OPT_TUOGUAN) {
      this.setAutoPlay(seat, requests.readRequest(requests.OPT_TUOGUAN, bytes)?.status ?? 0);
      return;
    }
    if (!PLAY_CODES.includes(id)) {
      this.handleGameRequest(seat, id, bytes);
      return;
    }

    const answer = readCardAnswer(bytes);
    if (!this.handleSpecialAnswer(seat, id, answer)) this.handlePlay(seat, id, answer);
  }

  /** Handles requests that are sent in the format of a play but aren't one. Returns true for such a request. */
  protected handleSpecialAnswer(_seat: number, _code: number, _answer: CardAnswer | null): boolean {
    return false;
  }

  protected handleGameRequest(_seat: number, _id: number, _bytes: Uint8Array): void {}

  /**
   * Handles a player's cards, or their pass. If the answer isn't possible, the client's table differs from the server's,
   * so the whole table is sent again.
   */
  private handlePlay(seat: number, code: number, answer: CardAnswer | null): void {
    const { tricks, question } = this;
    const isAsked = !!tricks && question?.seat === seat && question.number === answer?.operIndex;
    if (!isAsked) {
      const number = answer?.operIndex ?? 0;
      if (number > this.lastQuestionNumber) this.desk.warnAboutMove(seat, `wasn't asked question ${number}`);
      this.restore(seat);
      return;
    }

    if (code === PASS) {
      // A player who leads has to play cards.
      if (tricks.last) this.applyPlay(null);
      else this.restore(seat);
      return;
    }

    const sentCards = answer!.paiArr.map((card) => this.toSentCard(card, code));
    const play = tricks.findPlay(code, sentCards);
    if (play) {
      this.applyPlay(play);
      return;
    }

    this.desk.warnAboutMove(seat, `can't play ${code} with cards [${sentCards.map(({ paiVal }) => paiVal)}]`);
    this.restore(seat);
  }

  /** Converts a card from a player's message, in which `realval` is the value that a wild card stands for. */
  private toSentCard({ paiVal, realval }: { paiVal: number; realval: number }, code: number): SentCard {
    const isPlain = realval === this.game.plainValue?.(paiVal, code);
    return { paiVal, paifrom: isPlain ? 0 : realval };
  }

  protected setAutoPlay(seat: number, status: number): void {
    this.autoPlayStates[seat] = status;
    if (this.question?.seat === seat) this.startTimer();
    this.sendAll(ddzMsg.OPT_TUOGUAN, this.autoPlayMessage());
  }

  protected autoPlayMessage() {
    return { tuoGuanArr: this.autoPlayStates.map((status) => ({ status, num: 0 })) };
  }

  handleConnection(seat: number): void {
    if (this.question?.seat === seat) this.startTimer();
  }

  /** Sends the state of the whole table to a player, for example after a reconnect. */
  private restore(seat: number): void {
    const { hands, tricks, isOver, question } = this;
    this.sendSeats(seat);

    // When each player's time to answer began, in seconds. For players who aren't asked, this is now.
    const turnTimes = this.seats.map(() => seconds());
    if (question) turnTimes[question.seat] = Math.floor(question.askedAt / 1000);

    this.sendTo(seat, ddzMsg.OPT_RECONECT, {
      ...wholeTable({ hands, tricks, isOver }, seat, this.seats),
      currJu: 1,
      maxJu: 1,
      zhuangSite: this.dealer,
      beishu: this.multiple,
      dipaiArr: this.visibleBottomCards(seat).map((dipaival) => ({ dipaival, paiflg: 0 })),
      currwate_begin: turnTimes,
    });

    this.restoreGameState(seat);
    this.sendTo(seat, ddzMsg.OPT_TUOGUAN, this.autoPlayMessage());
    this.sendQuestion(seat);
  }

  /** The bottom cards that this player has seen. */
  protected visibleBottomCards(_seat: number): number[] {
    return [];
  }

  /** Called when the desk closes. */
  stop(): void {
    this.stopStart();
    this.closeQuestion();
    this.stepBarrier.stop();
  }

  /** Continues once every player has seen a step, or when its time is up. */
  protected waitForAll(id: number, onDone: () => void): void {
    this.stepId = id;
    this.stepBarrier.waitForAll(id, TIME_LIMITS.shown, onDone);
  }

  protected isWaitingFor(id: number): boolean {
    return this.stepBarrier.isWaitingFor(id);
  }

  // ---- messages to the players

  protected get seats(): number[] {
    return [...this.desk.players.keys()];
  }

  private sendSeats(seat: number): void {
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
