import { THINKING_TIMES } from '../../src/core/constants/thinkingTimes.ts';
import { TOPPED_UP } from '../../src/core/wire/hall/coinRooms.ts';
import { clock, type Stop } from '../../src/engine/clock.ts';
import { COVERED_FLAG, handOf, isHandOpen } from '../../src/table/board/Board.ts';
import { sentTile } from '../../src/table/board/snapshot.ts';
import { Opt_Enum_MJ, ReadyState } from '../../src/table/protocol/codes.ts';
import { common, optional } from '../../src/table/protocol/common.ts';
import type { Draft } from '../../src/table/protocol/layouts.ts';
import { readAnswer, requests } from '../../src/table/protocol/requests.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { MessageId } from '../../src/table/protocol/TableMessages.ts';
import type { ReplayDraft, ReplayKind, ReplayOper } from '../../src/table/replay/replayFile.ts';
import { recordMessage } from '../../src/table/replay/sentMessages.ts';
import { PLAIN_VALUES } from '../../src/table/rules/blocks.ts';
import { nameToAnnounce } from '../../src/table/screens/winSigns.ts';
import { affordableScores } from '../affordable.ts';
import type { Desk, DeskGame } from '../Desk.ts';
import { randomBelow } from '../random.ts';
import { SharedQuestion, type SharedQuestionHandlers } from '../SharedQuestion.ts';
import { StepBarrier } from '../StepBarrier.ts';
import { chooseForAbsent, chooseMove } from './ComputerPlayer.ts';
import { firstWall, moveQuietly } from './firstHand.ts';
import { type Choice, Hand, type SendMessage, type Wins } from './Hand.ts';
import { HandRecord, toReplaySteps } from './HandRecord.ts';
import { type MahjongGame, type OutgoingMessage, outgoing } from './MahjongGame.ts';
import { type HandPhases, type Phase, runInTurn } from './phases.ts';
import { defaultChoice, optionsFor, Questions } from './Questions.ts';
import { readyOptions } from './readyOptions.ts';
import { rememberWins } from './rememberWins.ts';
import { keepReplay } from './replayFiles.ts';
import { resultTextsMessage, winTexts } from './resultMessages.ts';
import { scoresOf } from './scores.ts';
import { shuffled, type Wall } from './Wall.ts';
import { type Stage, wholeTable } from './wholeTable.ts';

/**
 * How much longer the desk waits for an answer than the client, in seconds. The client answers for silent players when
 * their countdown ends. But the countdown starts late if earlier moves are still being shown or the connection is slow,
 * and the answer arrives even later.
 */
const ANSWER_MARGIN = 7;
/** Added to `ANSWER_MARGIN` for players who can select tiles before they answer. */
const SELECTION_MARGIN = 2;
/** The maximum duration of each step, in seconds; friends have unlimited time to get ready and to answer. */
const TIME_LIMITS = {
  ready: 20,
  readyPause: 2,
  start: 8,
  deal: 15,
  flip: 6,
  answer: THINKING_TIMES.move + THINKING_TIMES.grace + ANSWER_MARGIN,
  // Clients show a second less for choices before the first turn than for moves.
  choice: THINKING_TIMES.move - 1 + ANSWER_MARGIN,
  away: 3,
  winEffect: 12,
  end: 25,
  drawn: 4,
};
/** Additional time for players who can select tiles before they answer, in seconds. */
const SELECTION_TIME = THINKING_TIMES.selection + THINKING_TIMES.grace + SELECTION_MARGIN;
/** A step with this id isn't confirmed by any message, and only ends when its time limit is reached. */
export const UNCONFIRMED = 0;
/** How long a bot takes to answer, in milliseconds; about as long as a person. */
export const thinkingTime = () => 800 + Math.random() * 1200;

/** How long friends see their scores, in seconds. */
const SCORES_TIME = 5;

/**
 * Runs one hand of mahjong at a desk: asks players within time limits, and sends each of them only what they may know.
 */
export class MahjongDesk implements DeskGame {
  hand: Hand;
  /** By seat, whether the player uses auto-play. */
  readonly autoPlayStates: boolean[];
  protected readonly questions = new Questions((seat, since) => this.answerLater(seat, since));
  /** A question that several players are asked at once, before the first turn. */
  sharedQuestion?: SharedQuestion<any>;
  readonly stepBarrier: StepBarrier;
  /** The seats of players who are ready for the next hand. */
  private readonly readySeats: Set<Seat>;
  protected stage: Stage = 'waiting';
  protected readonly record = new HandRecord();
  /** Messages about the end of the hand, for a player who reconnects before the next one. */
  private endMessages: readonly OutgoingMessage[] = [];
  /** In friend rooms, the scores of this hand that the players have already seen. */
  protected sentScores: readonly number[];
  private sentParts: readonly (readonly number[])[] = [];

  constructor(
    readonly desk: Desk,
    readonly game: MahjongGame,
    private readonly wall: Wall = wallFor(desk, game),
  ) {
    this.stepBarrier = new StepBarrier(desk);
    this.readySeats = new Set(desk.readyEarly);
    this.autoPlayStates = desk.players.map(() => false);
    this.sentScores = desk.players.map(() => 0);

    const randomBanker = randomBelow(desk.players.length);
    const banker = wall.banker ?? (wall.draws ? 0 : randomBanker);

    this.hand = this.createHand(banker, wall);
    this.waitUntilReady();
  }

  protected waitUntilReady(): void {
    const { isFollowingHand, desk } = this;
    const onAllReady = () => {
      // In a following hand, everybody gets a moment to see that all players are ready.
      if (isFollowingHand) this.waitForAll(UNCONFIRMED, TIME_LIMITS.readyPause, () => this.start());
      else this.start();
    };

    this.waitForAll(common.OPT_READY, desk.readyTimeLimit(TIME_LIMITS.ready), onAllReady);
    // Some players may already have confirmed that they are ready, while the last result was shown.
    this.stepBarrier.skipReadyEarly();
    const isNextAmongFriends = desk.plan.areFriends && !desk.isFirst;
    if (isFollowingHand || isNextAmongFriends || desk.isTournament) this.askForReady();
  }

  get isWaiting(): boolean {
    return this.stage === 'waiting';
  }

  get seats(): Seat[] {
    return [...this.desk.players.keys()];
  }

  /** The number of this hand, and the total number of hands. */
  private get handNumbers() {
    return { currJu: this.desk.hand, maxJu: this.desk.plan.hands ?? 1 };
  }

  /** Whether this is another hand at the same desk of a coin room. */
  private get isFollowingHand(): boolean {
    return this.desk.room > 0 && !this.desk.isFirst;
  }

  /** Asks the players whether they are ready. Everybody sees who is. */
  private askForReady(): void {
    for (const pSite of this.seats) {
      if (this.desk.isBot(pSite)) clock.after(thinkingTime(), () => this.isWaiting && this.announceReady(pSite));
      else this.sendTo(pSite, common.OPT_READY, { pSite, ready: ReadyState.asked });
    }
  }

  private announceReady(pSite: Seat): void {
    this.readySeats.add(pSite);
    this.sendAll(common.OPT_READY, { pSite, ready: ReadyState.ready });
  }

  protected createHand(banker: Seat, wall: Wall): Hand {
    const { rules, handClass: Referee = Hand } = this.game;
    const tell: SendMessage = (id, message, to) => this.sendRedacted(id, message, to);
    return new Referee(banker, wall, rules, tell, this.desk.players.length);
  }

  // ---- the hand

  /** What happens in a hand, in order. Games in which something else happens have a list of their own. */
  protected readonly phases: HandPhases = {
    beforePlay: [this.deal, this.turnUpWildTile],
    afterPlay: [this.showWinEffects, this.revealHands],
  };

  private runPhases(phases: readonly Phase[] = [], onDone: () => void): void {
    runInTurn(phases, (phase, next) => phase.call(this, next), onDone);
  }

  private start(): void {
    this.stage = 'played';
    this.readySeats.clear();
    this.sendSeatsToAll();
    const players = this.desk.players.map((uid) => ({ uid, jifen: 0 }));
    this.sendAll(common.OPT_INIT, { ...this.handNumbers, Room_id: this.desk.id, players });
    this.waitForAll(common.OPT_INIT, TIME_LIMITS.start, () => {
      this.runPhases(this.phases.beforePlay, () => this.begin());
    });
  }

  protected deal(next: () => void): void {
    this.hand.deal();
    this.waitForAll(common.OPT_FA_PAI, TIME_LIMITS.deal, () => {
      this.sendAll(common.OPT_SHOW_LEFT, { pai_leavenum: this.hand.tilesLeft });
      next();
    });
  }

  /** Turns up the tile that determines the wild one, in games that do so. */
  protected turnUpWildTile(next: () => void): void {
    if (!this.game.rules.turnsUpWild) {
      next();
      return;
    }

    this.waitForAll(common.OPT_FAN_LAIZI, TIME_LIMITS.flip, next);
    this.hand.turnUpWildTile();
    // The turned-up tile was taken from the wall, so the number of remaining tiles has changed.
    this.sendAll(common.OPT_SHOW_LEFT, { pai_leavenum: this.hand.tilesLeft });
  }

  private begin(): void {
    this.sendMessages(this.game.startMessages?.(this.hand) ?? []);
    this.announceFirstTurn();
    this.hand.begin();
    // The banker is asked for a move. The others learn here what their hand waits for, in case it is ready.
    for (const seat of this.seats) if (seat !== this.hand.banker) this.sendReadyOptions(seat);
    this.continueHand();
  }

  /** Tells the banker to discard a tile. */
  protected announceFirstTurn(): void {
    this.sendAll(common.OPT_ZHUANGCHU_PAI, { pSite: this.hand.banker });
  }

  protected endHand(): void {
    if (this.stage === 'over') return;
    this.stage = 'over';
    this.questions.close();
    this.runPhases(this.phases.afterPlay, () => this.desk.endHand(this.scores()));
  }

  /** Sends the game's messages about a win one by one, each when everybody has seen the previous one. */
  protected showWinEffects(next: () => void): void {
    const hasWinner = this.hand.outcome!.winner !== null;
    const messages = hasWinner ? (this.game.winEffects?.(this.hand) ?? []) : [];
    const showMessage = (message: OutgoingMessage, showNext: () => void) => {
      this.waitForAll(message[0], TIME_LIMITS.winEffect, showNext);
      this.sendMessages([message]);
    };
    runInTurn(messages, showMessage, next);
  }

  /** Reports the result, and reveals all hands. */
  protected revealHands(next: () => void): void {
    const hasWinner = this.hand.outcome!.winner !== null;
    const scores = this.scores();
    const wins = this.reportWin(scores);

    rememberWins(this.desk, this.hand, wins);
    this.saveReplay(scores, wins);

    const players = this.revealedHands();
    this.endMessages = [...this.endMessages, outgoing(common.OPT_DAOPAI, { players })];
    this.sendAll(common.OPT_DAOPAI, { players });
    if (this.desk.plan.areFriends) this.sendScores(scores, winTexts(this.hand, wins));
    this.sendAll(common.Opt_END, { overtype: hasWinner ? 0 : 1, ...this.handNumbers });

    this.waitForAll(common.OPT_DAOPAI, TIME_LIMITS.end, () => {
      // If nobody has won, players get time to see this announced.
      if (hasWinner) next();
      else this.waitForAll(UNCONFIRMED, TIME_LIMITS.drawn, next);
    });
  }

  protected saveReplay(scores: number[], wins: Wins): void {
    keepReplay(this.desk, this.hand, { operList: this.record.steps, scores, wins, ...this.replayData() });
  }

  /** All hands and concealed kongs, in the format of the message that reveals them. */
  private revealedHands() {
    return this.hand.board.seats.map((seat, pSite) => {
      const concealedKongs = seat.melds.filter(({ code }) => code === Opt_Enum_MJ.OPT_AGANG);
      return {
        pSite,
        paiArr: handOf(seat).map(sentTile),
        lpaiVal: seat.drawn[0]?.value,
        lpaiflg: seat.drawn[0]?.flag,
        angArr: concealedKongs.map(({ tiles }) => ({ paiVal: tiles[0]!.value, paiflg: 0 })),
      };
    });
  }

  /** The gains and losses of each seat in this hand. */
  protected scores(): number[] {
    return scoresOf(this.hand.outcome!, this.desk.players.length, this.desk.stake);
  }

  /**
   * Returns what a player would win if the hand ended with these scores. In coin rooms, nobody pays more than they have.
   */
  protected expectedGain(winner: Seat, scores: readonly number[]): number {
    const { room, plan } = this.desk;
    const balances = this.seats.map((seat) => (room ? plan.balance(seat) : Number.POSITIVE_INFINITY));
    return this.desk.payoutOf(winner, affordableScores(scores, balances)[winner]!);
  }

  /** The steps that a message adds to the recorded hand, for its replay. */
  protected replayStepsOf(id: number, message: any): ReplayOper[] {
    return this.isRecordedAsSent(id) ? [recordMessage(this.game.messages, id, message)] : toReplaySteps(id, message);
  }

  private isRecordedAsSent(id: number): boolean {
    return !!this.game.recordedMessages?.includes(id);
  }

  /** Data that this game adds to the record of its hands. */
  protected replayData(): { kind?: ReplayKind; more?: ReplayDraft } {
    return { kind: this.game.replayKind };
  }

  /** Data for the record in games where players raise the stake before the deal. */
  protected withRaises(jiaPiaoArr: readonly number[]) {
    const scores = jiaPiaoArr.length ? this.scores() : [];
    const parts = this.scoreParts();
    const resultfenArr = scores.map((change, pSite) => {
      const [first, second, third] = parts[pSite] ?? [];
      return { pSite, fen: this.desk.scoreOf(pSite) + change, change, first, second, third };
    });
    return { more: { jiaPiaoArr: [...jiaPiaoArr], resultfenArr } };
  }

  /** Reports who has won with which hand, and returns it. */
  protected reportWin(scores: number[]): Wins {
    const { winner, times } = this.hand.outcome!;
    if (winner === null) return new Map();

    const names = this.namesOfWin();
    const wins = new Map([[winner, { names, times }]]);
    this.sendResult(this.winMessages(wins, scores));

    const announcedNames = scores.map((_, seat) => (seat === winner ? nameToAnnounce(names) : ''));
    this.showScores(scores, announcedNames);

    return wins;
  }

  /** Everything that explains the multiplier of the win. The most valuable pattern comes first. */
  protected namesOfWin(): string[] {
    return this.hand.outcome!.kinds.map(({ name }) => this.game.patternNames?.[name] ?? name);
  }

  /** Reports the result of the hand. Players who reconnect before the next hand get these messages again. */
  protected sendResult(messages: readonly OutgoingMessage[]): void {
    // The animation isn't shown again after a reconnect.
    const repeatedMessages = messages.filter(([id]) => id !== optional.WIN_ANIMATION);
    this.endMessages = [...this.endMessages, ...repeatedMessages];
    this.sendMessages(messages);
  }

  /** The messages that report a win to the players. */
  protected winMessages(wins: Wins, _scores: readonly number[]): readonly OutgoingMessage[] {
    return this.game.winMessages?.(this.hand, wins) ?? [resultTextsMessage(this.hand, wins)];
  }

  /** Shows the coins right after the win was reported. */
  protected showScores(scores: number[], names: string[]): void {
    this.desk.showScores(scores, names);
  }

  // ---- questions

  /** Runs the phases after a move, and then asks for the next one or ends the hand. */
  protected continueHand(): void {
    this.runPhases(this.phases.afterMove, () => this.askForMoves());
  }

  /** Asks the players who can make a move. Ends the hand if there is none left. */
  protected askForMoves(): void {
    if (this.hand.outcome) {
      this.endHand();
      return;
    }

    for (const [seat, choices] of this.hand.openChoices) {
      if (!this.questions.at(seat)) this.askPlayer(seat, choices);
    }
  }

  /** Asks a player for a move, or lets the desk choose one if it plays for them. */
  protected askPlayer(seat: Seat, choices: readonly Choice[]): void {
    this.record.addOffer(seat, choices);
    this.questions.ask(seat, choices);
    if (this.desk.hasViewer(seat)) this.sendOffer(seat);
  }

  /** Whether the desk plays for a seat: for bots, and for players who use auto-play. */
  protected playsFor(seat: Seat): boolean {
    return this.desk.isBot(seat) || this.autoPlayStates[seat]!;
  }

  /** How long the desk takes to move for a seat that it plays for, in milliseconds. */
  protected thinkingTimeOf(_seat: Seat): number {
    return thinkingTime();
  }

  /** How long players have for an answer, in seconds. */
  protected get answerSeconds(): number {
    return TIME_LIMITS.answer;
  }

  /**
   * Answers for bots, for players in auto-play, and for players who don't answer in time; friends have no time limit.
   * The limit runs from `askedAt`.
   */
  private answerLater(seat: Seat, askedAt: number): Stop {
    if (this.playsFor(seat)) {
      return clock.after(this.thinkingTimeOf(seat), () => this.answerFor(seat, this.automaticMove(seat)));
    }
    if (this.desk.plan.areFriends) return () => {};
    return clock.after(this.remainingTime(seat, askedAt), () => this.answerForSlowPlayer(seat));
  }

  /** Makes a move for a player who hasn't answered in time. */
  protected answerForSlowPlayer(seat: Seat): void {
    this.answerFor(seat, this.defaultMove(seat));
  }

  private answerFor(seat: Seat, { code, tiles }: Choice): void {
    this.handleAnswer(seat, code, tiles);
  }

  /**
   * How long a player still has for a question, in milliseconds. Nobody waits long for players who are disconnected.
   */
  private remainingTime(seat: Seat, askedAt: number): number {
    const limitSeconds = this.answerSeconds + (this.hand.canSelectTiles(seat) ? SELECTION_TIME : 0);
    const timeLeft = Math.max(0, askedAt + 1000 * limitSeconds - clock.now());
    return this.isConnected(seat) ? timeLeft : Math.min(timeLeft, 1000 * TIME_LIMITS.away);
  }

  protected isConnected(seat: Seat): boolean {
    return this.desk.hall.isOnline(this.desk.players[seat]!);
  }

  /** The move that the desk makes for a bot, or for a player in auto-play. */
  private automaticMove(seat: Seat): Choice {
    if (!this.desk.isBot(seat)) return chooseForAbsent(this.hand, seat);
    const chooseBotMove = this.wall.chooseBotMove ?? chooseMove;
    return chooseBotMove(this.hand, seat);
  }

  /** How long players have for a question that several of them are asked at once, in seconds. */
  protected get sharedAnswerSeconds(): number {
    return TIME_LIMITS.choice;
  }

  /** Asks several seats at once. Friends have no time limit. */
  askTogether<Answer = number>(
    seats: readonly Seat[],
    handlers: Omit<SharedQuestionHandlers<Answer>, 'answerTime'>,
  ): SharedQuestion<Answer> {
    const timeLimit = this.desk.plan.areFriends ? Number.POSITIVE_INFINITY : 1000 * this.sharedAnswerSeconds;
    const answerTime = (seat: Seat) => (this.playsFor(seat) ? thinkingTime() : timeLimit);
    const question = new SharedQuestion<Answer>(seats, { ...handlers, answerTime });
    this.sharedQuestion = question;
    return question;
  }

  protected sendOffer(seat: Seat): void {
    const question = this.questions.at(seat);
    if (!this.hand.openChoices.has(seat) || !question) return;
    this.sendReadyOptions(seat);

    // In auto-play, the client makes the silent move at once, before the desk would move for the player.
    const silentMove = this.autoPlayStates[seat] ? this.automaticMove(seat) : this.defaultMove(seat);
    const optArr = optionsFor(this.hand, seat, silentMove);
    this.sendTo(seat, common.OPT_OPERLIST, { pSite: seat, operIndex: question.number, optArr });
  }

  /** The move made for a player who doesn't answer. */
  protected defaultMove(seat: Seat): Choice {
    const requiredChoice = this.isConnected(seat) ? undefined : this.hand.requiredChoice(seat);
    return requiredChoice ?? defaultChoice(this.hand, seat);
  }

  protected handleAnswer(seat: Seat, code: number, tiles: readonly number[]): void {
    const isAccepted = this.record.recordAnswer(seat, code, () => this.hand.answer(seat, code, tiles));
    if (!isAccepted) {
      this.desk.warnAboutMove(seat, `wasn't offered move ${code} with tiles [${tiles}]`);
      return;
    }

    this.questions.closeOutdated(this.hand.openChoices);
    this.continueHand();
  }

  // ---- messages from the players

  handleRequest(seat: Seat, id: number, bytes: Uint8Array): void {
    if (id === requests.OPT_READY) this.handleReady(seat);
    this.stepBarrier.confirmSeat(seat, id);

    if (id === requests.OPT_RECONECT) {
      this.handleReconnect(seat);
    } else if (id === requests.OPT_TUOGUAN) {
      const autoPlay = requests.readRequest(requests.OPT_TUOGUAN, bytes);
      const isOn = !!autoPlay?.status;
      this.setAutoPlay(seat, isOn);
      // Without auto-play, the offer also recommends a discard.
      if (!isOn && this.hand.openChoices.has(seat)) this.sendOffer(seat);
    } else if (id === common.OPT_TINGDATA) {
      this.sendReadyOptions(seat);
    } else if (id === requests.PRESET_TILES) {
      const preset = requests.readRequest(requests.PRESET_TILES, bytes);
      this.applyPreset(seat, preset?.isClear ? [] : (preset?.paiData ?? []));
    } else {
      this.handleMove(seat, id, bytes);
    }
  }

  /** Handles a player's move. It only counts if it contains the number of the question that the player is asked. */
  private handleMove(seat: Seat, id: number, bytes: Uint8Array): void {
    const answer = readAnswer(id, bytes, this.game.requests);
    if (!answer) return;

    const { operIndex: number, paiArr } = answer;
    const { questions, desk } = this;
    if (number === questions.at(seat)?.number) this.handleAnswer(seat, id, paiArr);
    // An answer to an earlier question only came too late.
    else if (!questions.wasAsked(seat, number))
      desk.warnAboutMove(seat, `wasn't asked question ${number} (move ${id})`);
  }

  /**
   * Sends the whole table to a player who reconnects, and confirms the step that the others may be waiting for, because
   * the player's client no longer shows it.
   */
  private handleReconnect(seat: Seat): void {
    this.sendWholeTable(seat);
    const { currentId } = this.stepBarrier;
    if (!this.mustPlayerConfirm(currentId)) this.stepBarrier.confirmSeat(seat, currentId);
  }

  /**
   * Whether players still have to confirm a step themselves after a reconnect: that they are ready if they play with
   * friends, or another hand at the same desk, and that they have seen the revealed hands, which are sent again.
   */
  private mustPlayerConfirm(stepId: number): boolean {
    if (stepId === common.OPT_READY) return this.isFollowingHand || this.desk.plan.areFriends === true;
    return stepId === common.OPT_DAOPAI || stepId === UNCONFIRMED;
  }

  /** Lets testers choose what they draw next, and shows them the other hands. Refused if friends may be playing here. */
  private applyPreset(seat: Seat, tiles: number[]): void {
    if (this.desk.hall.isShared) return;

    this.hand.presetDraws(seat, tiles);
    const players = this.hand.board.seats.map((own) => ({
      paiArr: handOf(own).map(({ value }) => ({ paiVal: value, paiflg: 0 })),
    }));
    // Not every game has this message.
    if (this.game.messages.layoutOf(common.OTHER_HANDS)) this.sendTo(seat, common.OTHER_HANDS, { players });
  }

  protected setAutoPlay(seat: Seat, on: boolean): void {
    this.autoPlayStates[seat] = on;
    // Auto-play changes the time limit of open questions.
    this.questions.restartTimer(seat);
    if (this.sharedQuestion?.isOpen(seat)) this.sharedQuestion.startTimer(seat);
    this.sendAll(common.OPT_TUOGUAN, this.autoPlayMessage());
  }

  private autoPlayMessage() {
    return { playerArr: this.autoPlayStates.map((status) => ({ status: Number(status), num: 0 })) };
  }

  /** After a reconnect, the short time limit for players who are away no longer applies. */
  handleConnection(seat: Seat, isConnected: boolean): void {
    if (isConnected) this.questions.restartTimer(seat);
  }

  /**
   * Sends the new balance to everybody. Does nothing once the hand has ended, because its result contains the balances.
   */
  handleNewBalance(_seat: Seat): void {
    if (this.stage === 'over') return;
    const balances = this.seats.map((otherSeat) => this.coinsOf(otherSeat));
    this.desk.broadcastBalances(balances, TOPPED_UP);
  }

  /** The seat's balance, including what it has won or lost so far in this hand. */
  protected coinsOf(seat: Seat): number {
    return this.desk.plan.balance(seat);
  }

  sendTable(seat: Seat): void {
    this.sendWholeTable(seat);
  }

  /** Sends the whole table as the player on this seat sees it, for example after a reconnect. */
  protected sendWholeTable(seat: Seat): void {
    const { desk, hand, stage } = this;
    this.sendSeats(seat);

    const thinkTime = this.seats.map((other) => this.askedAt(other));
    const canReportTime = 'thinkTime' in this.game.messages.layoutOf(common.OPT_RECONECT)!;
    if (!canReportTime) this.restartTimersOnce(seat);

    const points = desk.plan.areFriends ? this.sentScores.map((sent, other) => desk.scoreOf(other) + sent) : undefined;
    const table = wholeTable(hand, seat, { stage, ...this.handNumbers, points, thinkTime });
    this.sendTo(seat, common.OPT_RECONECT, table);
    this.sendTo(seat, common.OPT_TUOGUAN, this.autoPlayMessage());

    const otherMessages = [...this.restoreMessages(seat), ...this.endMessages];
    for (const [id, draft] of otherMessages) this.sendTo(seat, id, draft);
    // Friends who return between two hands see whom everybody is waiting for.
    if (desk.plan.areFriends) {
      for (const pSite of this.readySeats) this.sendTo(seat, common.OPT_READY, { pSite, ready: ReadyState.ready });
    }
    this.sendOffer(seat);

    // During the others' turns, nothing else tells the player what their hand waits for.
    const isWaiting = hand.hasBegun && stage === 'played' && handOf(hand.board.seats[seat]!).length % 3 === 1;
    if (isWaiting && !hand.openChoices.has(seat)) this.sendReadyOptions(seat);
  }

  /** Gives a player who reconnects the full time again, because most games can't report how much time has passed. */
  private restartTimersOnce(seat: Seat): void {
    this.questions.restartTimerOnce(seat);
    this.sharedQuestion?.restartTimerOnce(seat);
  }

  /** When a player was asked, as a timestamp in seconds. The current time if they have no open question. */
  private askedAt(seat: Seat): number {
    const sharedQuestionTime = this.sharedQuestion?.askedAt;
    if (sharedQuestionTime !== undefined) return sharedQuestionTime;
    const milliseconds = this.questions.at(seat)?.askedAt ?? clock.now();
    return Math.floor(milliseconds / 1000);
  }

  /** Additional messages of this game, sent after the whole table. */
  protected restoreMessages(seat: Seat): readonly OutgoingMessage[] {
    return this.game.restoreMessages?.(this.hand, seat) ?? [];
  }

  /** Called when the desk closes. */
  stop(): void {
    this.questions.close();
    this.sharedQuestion?.stop();
    this.stepBarrier.stop();
  }

  waitForAll(id: number, seconds: number, next: () => void): void {
    this.stepBarrier.waitForAll(id, seconds, next);
  }

  // ---- messages to the players

  /** Whether everybody sees the tiles that a seat holds, draws and covers. */
  protected isHandVisible(seat: Seat): boolean {
    return isHandOpen(this.hand.board.seats[seat]!);
  }

  /** Reports what has happened, without the tiles that a player must not see. */
  protected sendRedacted(id: MessageId, message: any, to?: Seat): void {
    if (to !== undefined) {
      this.sendTo(to, id, message);
      return;
    }

    this.record.add(this.replayStepsOf(id, message));
    const isDraw = id === common.OPT_MO_PAI || !!this.game.drawMessageIds?.includes(id);
    const areTilesFromWall = isDraw || id === common.OPT_FA_PAI;
    for (const viewer of this.seats) {
      const paiArr = message.paiArr?.map((tile: any) => {
        const { paiflg, paiOwner = message.pSite } = tile;
        const isFaceDown = areTilesFromWall || paiflg === COVERED_FLAG;
        const isVisible = !isFaceDown || paiOwner === viewer || this.isHandVisible(paiOwner);
        if (isVisible) return tile;
        // The value 0 stands for a tile that the viewer can't see. Only the flag of a covered tile is kept, because
        // others would reveal who holds wild tiles.
        return { ...tile, paiVal: 0, paiflg: paiflg === COVERED_FLAG ? COVERED_FLAG : 0 };
      });
      this.sendTo(viewer, id, { ...message, paiArr });
      if (isDraw) this.sendTo(viewer, common.OPT_SHOW_LEFT, { pai_leavenum: this.hand.tilesLeft });
    }
  }

  protected sendReadyOptions(seat: Seat): void {
    const tingArr = readyOptions(this.hand, seat);
    this.sendTo(seat, common.OPT_TINGDATA, { site: seat, tingflag: Number(tingArr.length > 0), tingArr });
  }

  private sendSeats(seat: Seat): void {
    const { plan, id: deskId, seatedPlayers: playerArr } = this.desk;
    this.sendTo(seat, common.OPT_REFLASH_SITE, { gameId: plan.gameId, deskId, playerArr });
  }

  /** Shows who is ready, but only in friend rooms, and from the second hand on at the same desk of a coin room. */
  private handleReady(seat: Seat): void {
    const { areFriends } = this.desk.plan;

    // A friend may be ready while others are still looking at the end of the last hand.
    const isEarly = areFriends && this.stage === 'over';
    if (isEarly) {
      this.desk.readyEarly.add(seat);
      this.announceReady(seat);
      return;
    }

    const isExpected = this.stepBarrier.isWaitingFor(common.OPT_READY);
    if (isExpected && (areFriends || this.isFollowingHand)) this.announceReady(seat);
  }

  /** Shows friends the scores of the hand so far. `more` contains fields that only this game has. */
  protected sendScores(scores: readonly number[], texts: readonly string[] = [], more: object = {}): void {
    const { sentScores, sentParts } = this;
    this.sentScores = scores;
    this.sentParts = this.scoreParts();

    // `change` and the parts of the score only contain what players haven't seen yet.
    const scoreArr = scores.map((score, pSite) => ({
      pSite,
      fen: this.desk.scoreOf(pSite) + score,
      change: score - sentScores[pSite]!,
      txt: texts[pSite],
    }));
    const fendArr = this.sentParts.map((parts, seat) => ({
      fendArr: parts.map((part, index) => part - (sentParts[seat]?.[index] ?? 0)),
    }));

    this.sendAll(common.OPT_RESULT, { scoreArr, showtime: SCORES_TIME, fendArr, ...more });
  }

  /** The parts of each seat's score, in games whose table has names for them. */
  protected scoreParts(): readonly number[][] {
    return [];
  }

  protected sendSeatsToAll(): void {
    for (const seat of this.seats) this.sendSeats(seat);
  }

  protected sendMessages(sent: readonly OutgoingMessage[]): void {
    for (const [id, draft, to] of sent) {
      if (to === undefined) this.sendAll(id, draft);
      else this.sendTo(to, id, draft);
    }
  }

  sendAll<L>(id: MessageId<L>, draft: Draft<NoInfer<L>>): void {
    if (this.isRecordedAsSent(id)) this.record.add(this.replayStepsOf(id, draft));
    for (const seat of this.seats) this.sendTo(seat, id, draft);
  }

  sendTo<L>(seat: Seat, id: MessageId<L>, draft: Draft<NoInfer<L>>): void {
    if (this.desk.hasViewer(seat)) this.desk.send(seat, id, this.game.messages.encode(id, draft));
  }
}

/** In some games, a player's first hands are arranged to show what is special about the game. */
function wallFor(desk: Desk, { tiles, firstHands, hasQuietStart }: MahjongGame): Wall {
  const allTiles = tiles?.(desk.plan.rule ?? []) ?? shuffled(PLAIN_VALUES);
  const first = firstWall(desk, allTiles, firstHands);
  return first ? { ...first, chooseBotMove: hasQuietStart ? moveQuietly : undefined } : { tiles: allTiles };
}
