import { globalData } from '../../core/state/GlobalData.ts';
import type { Stop } from '../../engine/clock.ts';
import { areTeammates, ownRecords, ownSeat, ownTurn, type Turn } from '../board/CardBoard.ts';
import { autoAnswer, canBeat, isForced } from '../rules/CardGame.ts';
import type { pokerPlay } from '../rules/patterns.ts';
import { LAST_HAND_TASKS } from '../rules/tasks.ts';
import type { CardClient } from './CardClient.ts';

/** How long the player may think if no play is possible, in seconds. */
const HOPELESS_SECONDS = 5;
const HOPELESS_MATCH_SECONDS = 3;
/** Delay before an automatic answer, in seconds. */
const AUTO_PLAY_DELAY = 0.3;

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
  private auto = 0;
  private hasMissed = false;
  private stopTimer: Stop = () => {};

  constructor(private readonly client: CardClient) {}

  /** Follows the turn that the table shows: starts a timer when the turn begins, and stops it when the turn ends. */
  follow(): void {
    const { board } = this.client;
    const turn = ownTurn(board);
    const auto = ownSeat(board)?.auto ?? 0;
    if (turn === this.currentTurn && auto === this.auto) return;
    const isNewTurn = turn !== this.currentTurn;
    this.auto = auto;
    this.currentTurn = turn;
    this.stopTimer();
    if (!turn) return;
    if (isNewTurn) this.begin(turn);
    this.startTimer(turn);
  }

  private begin(turn: Turn): void {
    const { game, board } = this.client;
    const hand = ownRecords(game, board);
    this.isHopeless = turn.kind === 'follow' && !!board.last && !canBeat(game, hand, board.last);
    const hopelessSeconds = globalData.matchID > 0 ? HOPELESS_MATCH_SECONDS : HOPELESS_SECONDS;
    const seconds = this.isHopeless && this.client.forgives ? hopelessSeconds : this.client.secondsFor(turn);
    const since = turn.since ? 1000 * turn.since : globalData.getServerTime();
    this.endsAt = since + 1000 * seconds;
  }

  private startTimer(turn: Turn): void {
    const secondsLeft = Math.max(0, (this.endsAt - globalData.getServerTime()) / 1000);
    this.stopTimer = this.client.later(this.auto || this.isForced(turn) ? AUTO_PLAY_DELAY : secondsLeft, () =>
      this.act(),
    );
  }

  private isForced({ kind }: Turn): boolean {
    const { game, board } = this.client;
    if (kind !== 'lead' && kind !== 'follow') return false;
    return isForced(game, ownRecords(game, board), board.last, board.jokerOut);
  }

  /** Called when the player makes a choice, so that no earlier turn counts as missed. */
  choose(): void {
    this.hasMissed = false;
  }

  /** Makes a move for the player at once. */
  act(): void {
    const { currentTurn: turn, client } = this;
    if (!turn) return;
    if (turn.kind === 'call' || turn.kind === 'grab') {
      client.call(false);
      return;
    }
    if (turn.kind === 'give') {
      client.give(null);
      return;
    }
    // The server's question hasn't arrived yet, so try again shortly.
    if (client.board.index < 0) {
      this.stopTimer();
      this.stopTimer = client.later(0.1, () => this.act());
      return;
    }
    const isForcedMove = this.isForced(turn);
    if (!isForcedMove && !this.auto && (this.hasMissed || !client.forgives)) client.cmd_506(1);
    this.hasMissed = !isForcedMove && !this.auto;
    client.play(this.choosePlay());
  }

  /**
   * Returns the play to make for the player. It doesn't beat a partner's play unless that ends the hand; without a
   * landlord, this applies to everybody's plays. If possible, the last play of the hand completes the task.
   */
  private choosePlay(): pokerPlay | null {
    const { game, board } = this.client;
    const { own, task, last, landlord } = board;
    const hand = ownRecords(game, board);
    if (game.trustee) return game.trustee(hand, last);
    const spares = !!last && (landlord < 0 || areTeammates(board, own, last.site));
    const wanted = task ? (LAST_HAND_TASKS[task[0] - 1]?.codes ?? []) : [];
    return autoAnswer(game, hand, last, { spares, wanted });
  }

  end(): void {
    this.stopTimer();
    this.currentTurn = null;
    this.hasMissed = false;
  }
}
