import { THINKING_TIMES } from '../../core/constants/thinkingTimes.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Stop } from '../../engine/clock.ts';
import { areTeammates, ownRecords, ownSeat, ownTurn, type Turn } from '../board/CardBoard.ts';
import { autoAnswer, canBeat, isForced } from '../rules/CardGame.ts';
import type { pokerPlay } from '../rules/patterns.ts';
import { LAST_HAND_TASKS } from '../rules/tasks.ts';
import { BLOW_UP_SECONDS } from '../view/PlayedCards.ts';
import { BOMB_FLIGHT } from '../view/TableEffects.ts';
import type { CardClient } from './CardClient.ts';

/** Delay before an automatic answer, in seconds. */
const AUTO_PLAY_DELAY = 0.3;
/** Delay before an automatic answer to a bomb that is about to hit the player's last play, which stays until then. */
const DELAY_AFTER_BOMB = BOMB_FLIGHT + BLOW_UP_SECONDS;

/**
 * The player's turn: its time limit, and the automatic moves for a player who can't choose, doesn't choose in time or
 * uses auto-play.
 */
export class OwnTurn {
  /** True if no cards in the hand beat the last play. */
  isHopeless = false;
  /** When the turn's time is over, in server milliseconds. */
  endsAt = 0;
  private currentTurn: Turn | null = null;
  /** The player's auto-play state, as in `CardSeat.auto`. */
  private auto = 0;
  private hasMissedTurn = false;
  private stopTimer: Stop = () => {};

  constructor(private readonly client: CardClient) {}

  /** Called after each change of the board. Starts a timer when the player's turn begins, and stops it when it ends. */
  update(): void {
    const { board } = this.client;
    const turn = ownTurn(board);
    const auto = ownSeat(board)?.auto ?? 0;
    const isNewTurn = turn !== this.currentTurn;
    const isAutoSwitched = auto !== this.auto;
    if (!isNewTurn && !isAutoSwitched) return;

    this.auto = auto;
    this.currentTurn = turn;
    this.stopTimer();
    if (!turn) return;

    if (isNewTurn) this.begin(turn);
    this.startTimer(turn);
  }

  /** Checks whether the player can beat the last play, and computes when their time is over. */
  private begin(turn: Turn): void {
    const { game, board } = this.client;
    const hand = ownRecords(game, board);
    this.isHopeless = turn.kind === 'follow' && !!board.last && !canBeat(game, hand, board.last);

    // After a reconnect, the turn has already been running for some time.
    const startTime = turn.since ? 1000 * turn.since : globalData.getServerTime();
    this.endsAt = startTime + 1000 * this.secondsFor(turn);
  }

  /** How long the player may think, in seconds. */
  private secondsFor(turn: Turn): number {
    const isShortened = this.isHopeless && this.client.isPatient;
    if (!isShortened) return this.client.secondsFor(turn);
    return globalData.matchID > 0 ? THINKING_TIMES.hopelessTournamentPlay : THINKING_TIMES.hopelessPlay;
  }

  private startTimer(turn: Turn): void {
    const secondsLeft = (this.endsAt - globalData.getServerTime()) / 1000;
    const isAutomatic = this.auto > 0 || this.isForced(turn);
    // If the time was over before a reconnect, the delay lets the number of a new question arrive first.
    const delay = isAutomatic ? this.autoPlayDelay : Math.max(AUTO_PLAY_DELAY, secondsLeft);
    this.stopTimer = this.client.later(delay, () => this.moveForPlayer());
  }

  private get autoPlayDelay(): number {
    const { board, gameDesk } = this.client;
    return gameDesk.areaOf(board.own)?.awaitsBomb ? DELAY_AFTER_BOMB : AUTO_PLAY_DELAY;
  }

  private isForced({ kind }: Turn): boolean {
    const { game, board } = this.client;
    if (kind !== 'lead' && kind !== 'follow') return false;
    return isForced(game, ownRecords(game, board), board.last, board.jokerOut);
  }

  /** Called when the player makes a choice or reconnects, so that no earlier turn counts as missed. */
  noteChoice(): void {
    this.hasMissedTurn = false;
  }

  /** Makes a move for the player as soon as the server has asked for one. */
  moveForPlayer(): void {
    const { currentTurn: turn, client } = this;
    if (turn?.kind === 'call' || turn?.kind === 'grab') client.answerCall(false);
    else if (turn?.kind === 'give') client.give(null);
    else if (turn) this.playForPlayer(turn);
  }

  /** Plays or passes for the player. If they keep missing their turns, auto-play starts. */
  private playForPlayer(turn: Turn): void {
    const { client } = this;
    const isAsked = client.board.index >= 0;
    if (!isAsked) {
      // The server's question hasn't arrived yet, so try again shortly.
      this.stopTimer();
      this.stopTimer = client.later(0.1, () => this.moveForPlayer());
      return;
    }

    // A turn counts as missed unless its move is forced, even if the player could only have passed. A patient client
    // starts auto-play after the second missed turn in a row, others after the first.
    const isMissedTurn = !this.isForced(turn) && !this.auto;
    const mayMissTurn = client.isPatient && !this.hasMissedTurn;
    if (isMissedTurn && !mayMissTurn) client.cmd_506(1);
    this.hasMissedTurn = isMissedTurn && mayMissTurn;

    client.play(this.choosePlay());
  }

  /**
   * Returns the play to make for the player. By default, it beats a partner's play (without a landlord, anybody's play)
   * only with the player's last cards. When it leads with the last cards, it prefers a pattern that completes the
   * hand's bonus task.
   */
  private choosePlay(): pokerPlay | null {
    const { game, board } = this.client;
    const { own, task, last, landlord } = board;
    const hand = ownRecords(game, board);
    // In games with `chooseAutoPlay`, a missed turn has already switched auto-play on. Without auto-play, the move is
    // therefore a forced one, which must not break up a bomb that ends the hand.
    const isAutoPlayed = (ownSeat(board)?.auto ?? 0) > 0;
    if (game.chooseAutoPlay && isAutoPlayed) return game.chooseAutoPlay(hand, last);

    const hasLandlord = landlord >= 0;
    const sparesLast = !!last && (!hasLandlord || areTeammates(board, own, last.site));
    const wantedCodes = task ? LAST_HAND_TASKS[task.number - 1]?.codes : [];

    return autoAnswer(game, hand, last, { sparesLast, wantedCodes });
  }

  end(): void {
    this.stopTimer();
    this.currentTurn = null;
    this.hasMissedTurn = false;
  }
}
