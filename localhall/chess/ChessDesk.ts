import { type Clocks, pausedClocks, runningClocks, secondsLeft, stoppedClocks } from '../../src/chess/clocks.ts';
import {
  AGREED,
  END_CODES,
  LAUNCH,
  messages,
  REFUSED,
  REQUESTER,
  RESPONDER,
  requests,
} from '../../src/chess/messages.ts';
import { colorOfSeat, columnOf, pieceAt, piecesOf, pointAt, rowOf, XCount, YCount } from '../../src/chess/position.ts';
import { clock, type Stop } from '../../src/engine/clock.ts';
import { ReadyState } from '../../src/table/protocol/codes.ts';
import type { Draft } from '../../src/table/protocol/layouts.ts';
import { requests as tableRequests } from '../../src/table/protocol/requests.ts';
import type { MessageId } from '../../src/table/protocol/TableMessages.ts';
import { type Desk, type DeskGame, ONLOOKERS } from '../Desk.ts';
import { seconds } from '../Players.ts';
import { StepBarrier } from '../StepBarrier.ts';
import {
  ChessGame,
  DRAW_REPETITIONS,
  MAX_MOVES,
  MAX_QUIET_MOVES,
  type PlayedMove,
  type Refusal,
  seatOf,
} from './ChessGame.ts';
import { chooseMove, positionValue } from './ComputerPlayer.ts';

/**
 * The longest time for each step, in seconds. Afterwards the game continues even if a client hasn't confirmed the step.
 * Only friends wait for each other without a limit until all are ready.
 */
const TIME_LIMITS = { ready: 20, start: 8, deal: 10, end: 12 };
/** The time per move in coin rooms, in seconds. Elsewhere, each player has a total time for the whole game. */
const MOVE_TIME = 60;
const GAME_TIME = 600;
const ANSWER_TIME = 15;
/** Players are told how many moves are left once there are this few. */
const LAST_MOVES = 10;
/**
 * A player is clearly ahead if their pieces are worth more than the opponent's by this value, about that of an elephant
 * or an advisor.
 */
const CLEAR_ADVANTAGE = 200;
/**
 * A bot is hopelessly behind if its pieces are worth less than the player's by this value, which is more than that of a
 * rook and a cannon. In a long game, it then resigns with this chance in each turn, so that players needn't chase its
 * last pieces for long. The chance is low because players enjoy a mate more.
 */
const HOPELESS_DISADVANTAGE = 1500;
const RESIGNATION_CHANCE = 0.05;
/** Number of moves after which bots may resign or offer a draw, and also agree to one if the game is about even. */
const LONG_GAME = 80;
/** How many times a bot lets its opponent take back a move. */
const MAX_TAKE_BACKS = 3;

/** The codes with which clients are sent the state of a game. */
const STATE_CODES = { waiting: 0, dealt: 20, played: 30, over: 60 };

const thinkingTime = () => 1500 + Math.random() * 2500;
const answeringTime = () => 1000 + Math.random() * 1000;

interface Question {
  type: number;
  /** The seat of the player who made the request. */
  seat: number;
  /** When the question counts as refused if it isn't answered, as a timestamp in milliseconds. */
  end: number;
  stop: Stop;
}

/** Plays a game of chess at a desk: runs the clocks, checks moves and notifies both players. */
export class ChessDesk implements DeskGame {
  readonly game = new ChessGame();
  private readonly stepBarrier: StepBarrier;
  /** The seats of friends who are ready for this game. */
  private readonly readySeats: Set<number>;
  private state: 'waiting' | 'dealt' | 'played' | 'over' = 'waiting';
  /** The number of the current turn. */
  private index = 0;
  private stopTurn: Stop = () => {};
  private clocks: Clocks;
  private question: Question | null = null;
  /** The requests that players have made since the last move was made or taken back. */
  private readonly pastRequests = new Set<string>();
  private takeBacks = 0;
  /** Bots offer a draw only once in a game, so that they don't keep interrupting a player who has refused. */
  private hasBotOfferedDraw = false;

  constructor(private readonly desk: Desk) {
    this.stepBarrier = new StepBarrier(desk);
    this.readySeats = new Set(desk.readyEarly);
    this.clocks = this.fullClocks;
    this.stepBarrier.waitForAll(messages.OPT_READY, desk.readyTimeLimit(TIME_LIMITS.ready), () => this.start());
    this.stepBarrier.skipReadyEarly();
    if (desk.isTournament) this.sendAll(messages.OPT_READY, { ready: ReadyState.asked });
  }

  private get isTimedByMove(): boolean {
    return this.desk.room > 0;
  }

  private get fullClocks(): Clocks {
    return stoppedClocks(this.desk.players.map(() => (this.isTimedByMove ? MOVE_TIME : GAME_TIME)));
  }

  private get hands() {
    return { currJu: this.desk.hand, maxJu: this.desk.plan.hands ?? 1 };
  }

  private get turn(): number {
    return seatOf(this.game.color);
  }

  // ---- the game

  /** Shows the players their seats. The pieces are set up once all players have seen them. */
  private start(): void {
    this.readySeats.clear();
    // Friends take turns in playing red, which moves first.
    this.desk.plan.alternateSeats?.();
    for (const seat of this.audience) this.seatPlayer(seat);
    this.sendAll(messages.OPT_INIT, { ...this.hands, Room_id: this.desk.id });
    this.stepBarrier.waitForAll(messages.SEATS_BY_DICE, TIME_LIMITS.start, () => this.setUpPieces());
    this.sendAll(messages.SEATS_BY_DICE, { playerArr: this.desk.seatedPlayers });
  }

  /** Shows the pieces. The first turn begins once all players have seen them. */
  private setUpPieces(): void {
    this.state = 'dealt';
    this.stepBarrier.waitForAll(messages.STARTING_PIECES, TIME_LIMITS.deal, () => this.begin());
    this.sendAll(messages.STARTING_PIECES, { chessArr: piecesOf(this.game.position) });
  }

  private begin(): void {
    this.state = 'played';
    this.sendAll(messages.OPT_ZHUANGCHU_PAI, { pSite: this.turn });
    this.ask();
  }

  /** Starts or resumes the turn of the player who has to move. */
  private ask(): void {
    const { turn } = this;
    this.index++;
    this.clocks = runningClocks(this.clocks, turn);
    for (const seat of this.audience) this.sendTurn(seat);

    const timeLeft = 1000 * secondsLeft(this.clocks, turn);
    const stopClock = clock.after(timeLeft, () => this.resign(turn, END_CODES.timeOut));
    this.stopTurn = stopClock;
    if (!this.desk.isBot(turn)) return;

    const stopThinking = clock.after(thinkingTime(), () => this.playForBot());
    this.stopTurn = () => {
      stopClock();
      stopThinking();
    };
  }

  private pause(): void {
    this.stopTurn();
    this.clocks = pausedClocks(this.clocks);
  }

  private playForBot(): void {
    const { turn, game } = this;
    const isLongGame = game.played.length > LONG_GAME;
    const isHopeless = positionValue(game.position, game.color) < -HOPELESS_DISADVANTAGE;
    if (isLongGame && isHopeless && Math.random() < RESIGNATION_CHANCE) {
      this.handleProposal(turn, LAUNCH.resign);
      return;
    }

    const canOfferDraw = isLongGame && !this.hasBotOfferedDraw;
    if (canOfferDraw && this.doesBotAgree(turn, LAUNCH.draw)) {
      this.hasBotOfferedDraw = true;
      this.askOpponent(turn, LAUNCH.draw);
      return;
    }

    this.play(chooseMove(game.position, game.color, game.choices));
  }

  private move(seat: number, index: number, [fromX, fromY, toX, toY]: number[] = []): void {
    if (index > this.index) this.desk.warnAboutMove(seat, `wasn't asked for move ${index}`);
    const isExpected = this.state === 'played' && seat === this.turn && index === this.index;
    if (!isExpected) return;

    const move = { from: pointOn(fromX!, fromY!), to: pointOn(toX!, toY!) };
    const refusal = this.game.refusalOf(move);
    if (refusal) {
      this.refuseMove(seat, refusal);
      return;
    }

    // Making a move counts as refusing an open request.
    if (this.question) this.sendOutcome(this.closeQuestion(), REFUSED);
    this.play(move);
  }

  private refuseMove(seat: number, refusal: Refusal): void {
    if (refusal === 'inCheck') this.sendTo(seat, messages.REFUSED_IN_CHECK, { pSite: seat });
    else if (refusal === 'perpetual') this.sendTo(seat, messages.REFUSED_REPETITION, { pSite: seat });
    else {
      // An impossible move means that the client shows another position than the server's, so the client is sent the
      // whole table again.
      this.desk.warnAboutMove(seat, 'made an impossible move');
      this.restore(seat);
    }
  }

  private play(move: { from: number; to: number }): void {
    const { game, turn } = this;
    this.pause();
    if (this.isTimedByMove) this.clocks = this.fullClocks;
    this.pastRequests.clear();

    const played = game.play(move);
    this.sendAll(messages.MOVE, { pSite: turn, chessArr: moveNumbers(played).map((paiVal) => ({ paiVal })) });

    if (game.outcome) {
      this.end();
      return;
    }

    this.sendWarnings(played);
    this.ask();
  }

  /** Announces check, and warns the players if the game may soon end in a draw. */
  private sendWarnings({ isCheck }: PlayedMove): void {
    const { game, turn } = this;
    const movesLeft = MAX_MOVES - game.played.length;
    if (isCheck) this.sendAll(messages.CHECK, { pSite: turn });

    if (game.repetitions === DRAW_REPETITIONS - 1) {
      for (const seat of this.desk.players.keys()) this.sendTo(seat, messages.REPETITION_WARNING, { pSite: seat });
    }

    if (movesLeft <= LAST_MOVES) this.sendAll(messages.MOVE_LIMIT_WARNING, { stepNum: movesLeft });
    if (game.quietMoves === MAX_QUIET_MOVES - 2) this.sendAll(messages.NO_CAPTURE_WARNING, { MildType: 1 });
  }

  private resign(seat: number, type?: number): void {
    this.game.resign(colorOfSeat(seat), type);
    this.end();
  }

  private end(): void {
    if (this.state === 'over') return;

    this.stopAll();
    this.state = 'over';

    const { type, winner } = this.game.outcome!;
    const { stake } = this.desk;
    const isDraw = winner === null;
    const winSite = isDraw ? -1 : seatOf(winner);
    const scores = this.desk.players.map((_, seat) => {
      if (isDraw) return 0;
      return seat === winSite ? stake : -stake;
    });

    this.desk.showScores(scores);
    this.stepBarrier.waitForAll(messages.Opt_END, TIME_LIMITS.end, () => this.desk.endHand(scores));
    this.sendAll(messages.Opt_END, {
      ...this.hands,
      GameOverType: type,
      winSite,
      playerArr: scores.map((changeFen, siteId) => ({ siteId, changeFen, fen: this.desk.scoreOf(siteId) + changeFen })),
    });
  }

  // ---- requests between the players

  private handleProposal(seat: number, type: number): void {
    if (this.state !== 'played' || this.question) return;

    if (type === LAUNCH.resign) {
      this.sendOutcome({ seat, type }, AGREED);
      this.resign(seat);
    } else if (type === LAUNCH.draw || type === LAUNCH.regret) {
      this.askOpponent(seat, type);
    }
  }

  /**
   * How many moves to take back: the player's last one, and the reply to it if there is one. 0 if the player hasn't
   * moved yet.
   */
  private movesToTakeBack(seat: number): number {
    const count = seat === this.turn ? 2 : 1;
    return this.game.played.length >= count ? count : 0;
  }

  /** Asks a player's opponent to agree to a draw, or to let the player take back their last move. */
  private askOpponent(seat: number, type: number): void {
    if (type === LAUNCH.regret && !this.movesToTakeBack(seat)) return;

    // After a refusal, the player can't make the same request again until a piece has been moved.
    const key = `${seat} ${type}`;
    if (this.pastRequests.has(key)) {
      this.sendOutcome({ seat, type }, REFUSED);
      return;
    }

    this.pastRequests.add(key);
    this.pause();

    const opponent = 1 - seat;
    const answerForBot = () => this.answer(opponent, this.doesBotAgree(opponent, type));
    // Players who don't answer in time refuse.
    const refuseForPlayer = () => this.answer(opponent, false);
    const stop = this.desk.isBot(opponent)
      ? clock.after(answeringTime(), answerForBot)
      : clock.after(1000 * ANSWER_TIME, refuseForPlayer);

    this.question = { type, seat, end: clock.now() + 1000 * ANSWER_TIME, stop };
    this.sendAll(messages.REQUEST, this.requestMessage(this.question));
  }

  private requestMessage({ type: launchType, seat, end }: Question) {
    const nSecTime = Math.ceil((end - clock.now()) / 1000);
    return { launchType, playerArr: this.rolesOf(seat).map((player) => ({ ...player, nSecTime })) };
  }

  /**
   * Bots agree to a draw when they are behind, or when a long game is about even. They let only some moves be taken
   * back.
   */
  private doesBotAgree(seat: number, type: number): boolean {
    if (type === LAUNCH.regret) return this.takeBacks < MAX_TAKE_BACKS;
    const balance = positionValue(this.game.position, colorOfSeat(seat));
    const isBehind = balance < -CLEAR_ADVANTAGE;
    const isLongAndEven = this.game.played.length > LONG_GAME && balance < CLEAR_ADVANTAGE;
    return isBehind || isLongAndEven;
  }

  private answer(seat: number, isAgreed: boolean): void {
    const { question } = this;
    if (!question || seat === question.seat) return;

    this.closeQuestion();
    if (!isAgreed) {
      this.sendOutcome(question, REFUSED);
      this.ask();
      return;
    }

    if (question.type === LAUNCH.draw) {
      this.sendOutcome(question, AGREED);
      this.game.outcome = { type: END_CODES.repeated, winner: null };
      this.end();
      return;
    }

    // The only other request is to take back a move.
    const takenBack = this.game.takeBack(this.movesToTakeBack(question.seat));
    this.sendOutcome(question, AGREED, takenBack);
    this.takeBacks++;
    this.pastRequests.clear();
    if (this.isTimedByMove) this.clocks = this.fullClocks;
    this.ask();
  }

  private closeQuestion(): Question {
    const question = this.question!;
    question.stop();
    this.question = null;
    return question;
  }

  /** Reports the answer to a player's request. `takenBack` contains the moves that the players have taken back. */
  private sendOutcome(
    { seat, type: launchType }: Pick<Question, 'seat' | 'type'>,
    answer: typeof AGREED | typeof REFUSED,
    takenBack: PlayedMove[] = [],
  ): void {
    const chessArr = takenBack.map((move) => {
      const numbers = moveNumbers(move);
      return { chessDateArr: numbers.map((chessData) => ({ chessData })) };
    });
    this.sendAll(messages.REQUEST_RESULT, { playerArr: this.rolesOf(seat), launchType, choessVal: answer, chessArr });
  }

  /** Which player has made a request, and which one answers it, in the format of messages. */
  private rolesOf(requester: number) {
    return this.desk.players.map((_, pSite) => ({ pSite, LaunchOwn: pSite === requester ? REQUESTER : RESPONDER }));
  }

  // ---- messages from the players

  handleRequest(seat: number, id: number, bytes: Uint8Array): void {
    if (id === tableRequests.OPT_READY && this.desk.plan.areFriends) this.handleReady(seat);
    this.stepBarrier.confirmSeat(seat, id);

    if (id === tableRequests.OPT_RECONECT) {
      this.restore(seat);
      // The player has received the whole table instead of what the game may be waiting for. Only that they are ready,
      // players always confirm themselves.
      const { currentId } = this.stepBarrier;
      if (currentId !== messages.OPT_READY) this.stepBarrier.confirmSeat(seat, currentId);
    } else if (id === requests.MOVE) {
      const move = requests.readRequest(requests.MOVE, bytes);
      if (move) this.move(seat, move.operIndex, move.chessArr);
    } else if (id === requests.REQUEST) {
      const request = requests.readRequest(requests.REQUEST, bytes);
      if (request) this.handleProposal(seat, request.launchType);
    } else if (id === requests.ANSWER) {
      const answer = requests.readRequest(requests.ANSWER, bytes);
      if (answer && answer.launchType === this.question?.type) this.answer(seat, answer.choessVal === AGREED);
    }
  }

  /**
   * Notifies everybody at the desk that a player is ready. A player can already be ready for the next game while the
   * result of the last one is shown.
   */
  private handleReady(pSite: number): void {
    if (this.state === 'over') this.desk.readyEarly.add(pSite);
    else if (!this.stepBarrier.isWaitingFor(messages.OPT_READY)) return;
    this.readySeats.add(pSite);
    this.sendAll(messages.OPT_READY, { pSite, ready: ReadyState.ready });
  }

  sendTable(seat: number): void {
    this.restore(seat);
  }

  /** Sends the whole table, for example to a player who reconnects or to a friend who starts watching. */
  private restore(seat: number): void {
    const { state, game } = this;
    this.seatPlayer(seat);
    this.sendTo(seat, messages.OPT_RECONECT, {
      ...this.hands,
      deskState: STATE_CODES[state],
      mySite: seat,
      curruser: state === 'played' ? this.turn : -1,
      chessType: Number(!this.isTimedByMove),
      chessArr: state === 'waiting' ? [] : piecesOf(game.position),
      playerArr: this.desk.players.map((_, otherSeat) => ({
        time: this.isTimedByMove && otherSeat !== this.turn ? 0 : this.timeOf(otherSeat),
      })),
      timeStamp: seconds(),
    });

    // Friends who return between two games see whom everybody is waiting for.
    for (const pSite of this.readySeats) this.sendTo(seat, messages.OPT_READY, { pSite, ready: ReadyState.ready });
    if (state === 'played') this.sendTurn(seat);
    if (this.question) this.sendTo(seat, messages.REQUEST, this.requestMessage(this.question));
  }

  stop(): void {
    this.stopAll();
    this.state = 'over';
  }

  private stopAll(): void {
    this.pause();
    this.question?.stop();
    this.question = null;
    this.stepBarrier.stop();
  }

  // ---- messages to the players

  /**
   * The players and the onlookers. Onlookers may see the same as the players, because chess has no hidden information.
   */
  private get audience(): number[] {
    return [...this.desk.players.keys(), ONLOOKERS];
  }

  private seatPlayer(seat: number): void {
    const { plan, id: deskId, seatedPlayers: playerArr } = this.desk;
    this.sendTo(seat, messages.OPT_REFLASH_SITE, { gameId: plan.gameId, deskId, playerArr });
  }

  private timeOf(seat: number): number {
    return Math.ceil(secondsLeft(this.clocks, seat));
  }

  private sendTurn(seat: number): void {
    const { turn } = this;
    this.sendTo(seat, messages.CLOCKS, {
      chessType: Number(!this.isTimedByMove),
      pSite: turn,
      timeArr: this.desk.players.map((_, otherSeat) => ({ countdown: this.timeOf(otherSeat) })),
      countdown: this.timeOf(turn),
      timeStamp: seconds(),
    });
    this.sendTo(seat, messages.TURN, { pSite: turn, operIndex: this.index });
  }

  private sendAll<L>(id: MessageId<L>, draft: Draft<NoInfer<L>>): void {
    for (const seat of this.audience) this.sendTo(seat, id, draft);
  }

  private sendTo<L>(seat: number, id: MessageId<L>, draft: Draft<NoInfer<L>>): void {
    this.desk.send(seat, id, messages.encode(id, draft));
  }
}

/** Returns -1 for a point outside the board. */
const pointOn = (x: number, y: number) => (x >= 0 && x < XCount && y >= 0 && y < YCount ? pointAt(x, y) : -1);

/**
 * The numbers that describe a move in messages: its start and end, and the kind and color of the piece; then the place,
 * kind and color of a captured piece.
 */
function moveNumbers({ from, to, before, taken }: PlayedMove): number[] {
  const { Val, Color } = pieceAt(before, from);
  const move = [columnOf(from), rowOf(from), columnOf(to), rowOf(to), Val, Color];
  if (!taken) return move;
  const other = pieceAt(before, to);
  return [...move, columnOf(to), rowOf(to), other.Val, other.Color];
}
