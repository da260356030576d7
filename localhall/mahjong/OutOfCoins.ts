import { CoinState, TOPPED_UP } from '../../src/core/wire/hall/coinRooms.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { clock } from '../../src/engine/clock.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { Desk } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { type Player, seconds } from '../Players.ts';
import { perHall } from '../perHall.ts';
import { SharedQuestion } from '../SharedQuestion.ts';
import { thinkingTime } from './MahjongDesk.ts';

/** How long the other players wait for a player who has run out of coins, in seconds. */
export const WAIT_TIME = 55;
/** How long the other players wait at least after a player without coins has gone to the shop, in seconds. */
const SHOP_TIME = 30;
/**
 * Until when the other players wait for a player without coins, in seconds since 1970, by the user id of that player.
 */
export const waitEndsOf = perHall(() => new Map<number, number>());
/** How often the player's balance is checked, in milliseconds. */
const CHECK_INTERVAL = 1000;

/**
 * Until when the other players wait for a player who has run out of coins, in seconds since 1970. If they don't wait
 * yet, the full waiting time is counted from now.
 */
export const waitEndTime = (hall: HallServer, { user_id }: Player): number =>
  waitEndsOf(hall).get(user_id) ?? seconds() + WAIT_TIME;

interface Purse {
  /** The current balance of a seat. */
  coinsOf(seat: Seat): number;
  /** Called with the seats that are out of the hand. */
  eliminate(seats: Seat[]): void;
}

/**
 * Handles players who have lost all their coins during a hand. The other players wait until these players have got new
 * coins or given up. If this takes too long, the hand goes on without them.
 */
export class OutOfCoins {
  private readonly brokeSeats = new Set<Seat>();
  /** Players who gave up before the other players began to wait for them. */
  private readonly givenUp = new Set<Seat>();
  private readonly eliminated = new Set<Seat>();
  private choices?: SharedQuestion<boolean>;
  /** When the other players stop waiting, in seconds since 1970. */
  private waitEnd = 0;
  /** Seats whose player has gone to the shop while the others wait. Only the first visit makes them wait longer. */
  private readonly shopVisitors = new Set<Seat>();
  private stopChecking = () => {};

  constructor(
    private readonly desk: Desk,
    private readonly purse: Purse,
  ) {}

  private get ends(): Map<number, number> {
    return waitEndsOf(this.desk.hall);
  }

  /** Registers a player if they have no coins left. Returns whether they have just lost their last ones. */
  register(seat: Seat): boolean {
    const isKnown = this.brokeSeats.has(seat) || this.eliminated.has(seat);
    if (isKnown || this.purse.coinsOf(seat) > 0) return false;
    this.brokeSeats.add(seat);
    return true;
  }

  get hasBrokePlayers(): boolean {
    return this.brokeSeats.size > 0;
  }

  /**
   * Lets the other players wait until each player without coins has got new ones, has given up, or has run out of time.
   * Then calls `onDecided`.
   */
  wait(onDecided: () => void): void {
    const seats = [...this.brokeSeats];
    this.shopVisitors.clear();
    this.setWaitEnd(seats, seconds() + WAIT_TIME);

    const onAllDecided = (haveCoins: boolean[]) => {
      this.endWait(seats);
      this.purse.eliminate(seats.filter((_, index) => !haveCoins[index]));
      onDecided();
    };
    // A seat's answer is true if it has new coins, and false if it has given up or run out of time.
    this.choices = new SharedQuestion<boolean>(seats, {
      answerTime: (seat) => (this.desk.isBot(seat) ? thinkingTime() : 1000 * (this.waitEnd - seconds())),
      defaultAnswer: () => false,
      onAnswer: (seat, hasCoins) => this.announce(seat, hasCoins),
      onAllAnswered: onAllDecided,
    });
    this.stopChecking = clock.every(CHECK_INTERVAL, () => this.findNewCoins(seats));

    for (const seat of this.givenUp) this.choices.submit(seat, false);
    this.givenUp.clear();
  }

  /** Answers for the players who have got new coins. */
  private findNewCoins(seats: readonly Seat[]): void {
    for (const seat of seats) {
      if (this.purse.coinsOf(seat) > 0) this.choices!.submit(seat, true);
    }
  }

  private endWait(seats: readonly Seat[]): void {
    this.stopChecking();
    for (const seat of seats) this.ends.delete(this.desk.players[seat]!);
    this.brokeSeats.clear();
  }

  private setWaitEnd(seats: readonly Seat[], waitEnd: number): void {
    this.waitEnd = waitEnd;
    for (const seat of seats) this.ends.set(this.desk.players[seat]!, waitEnd);
  }

  /**
   * Makes the other players wait longer, if necessary, when a player without coins first goes to the shop. Returns
   * until when they wait, in seconds since 1970, or undefined if they aren't waiting for this player. All players who
   * still have no coins get the same time, because all of them see the same countdown.
   */
  waitForShopVisit(visitor: Seat): number | undefined {
    const { choices } = this;
    if (!choices?.isOpen(visitor)) return undefined;
    if (this.shopVisitors.has(visitor)) return this.waitEnd;

    this.shopVisitors.add(visitor);
    const undecidedSeats = choices.seats.filter((seat) => choices.isOpen(seat));
    this.setWaitEnd(undecidedSeats, Math.max(this.waitEnd, seconds() + SHOP_TIME));
    for (const seat of undecidedSeats) choices.startTimer(seat);

    return this.waitEnd;
  }

  private announce(seat: Seat, hasCoins: boolean): void {
    const { desk } = this;
    const user_id = desk.players[seat]!;
    if (hasCoins) {
      desk.broadcast(Hall.deskBalancesChanged, {
        type: TOPPED_UP,
        players: [{ user_id, gold: this.purse.coinsOf(seat) }],
      });
      return;
    }

    this.eliminated.add(seat);
    desk.broadcast(Hall.playerOutOfCoins, { op_user_id: user_id });
    desk.plan.payOut?.(user_id);
  }

  admitDefeat(seat: Seat): void {
    if (this.choices?.isOpen(seat)) this.choices.submit(seat, false);
    else if (this.brokeSeats.has(seat)) this.givenUp.add(seat);
  }

  /** Whether the player on that seat has run out of coins: a value of `CoinState`, or 0. */
  statusOf(seat: Seat): number {
    if (this.eliminated.has(seat)) return CoinState.OUT;
    return this.brokeSeats.has(seat) ? CoinState.DECIDING : 0;
  }

  stop(): void {
    this.choices?.stop();
    this.stopChecking();
    for (const seat of this.brokeSeats) this.ends.delete(this.desk.players[seat]!);
  }
}
