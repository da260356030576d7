import { clock } from '../../src/engine/clock.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { Choices } from '../Choices.ts';
import type { Desk } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { type Player, seconds } from '../Players.ts';
import { perHall } from '../perHall.ts';
import { thinking } from './MahjongDesk.ts';

/** Seconds that the others wait for somebody who is in the shop. */
const PATIENCE = 55;
/** When that ends, by player. */
const endsOf = perHall(() => new Map<number, number>());
/** Milliseconds between two looks at his purse. */
const LOOK = 1000;
/** Of coins that came from outside the hand: everybody's balance is shown anew. */
const TOPPED_UP = 3;
/** What a restored table is told. */
const [DECIDES, OUT] = [2, 3];

/** When a player's table goes on without him, also for who asks anew; the wait may only be about to begin. */
export const waitsUntil = (hall: HallServer, { user_id }: Player): number =>
  endsOf(hall).get(user_id) ?? seconds() + PATIENCE;

interface Purse {
  /** What a seat has at the moment. */
  coinsOf(seat: Seat): number;
  /** Seats for which the hand is over. */
  out(seats: Seat[]): void;
}

/** Who has lost everything gets some coins, admits his defeat, or is out when the others have waited long enough. */
export class OutOfCoins {
  private readonly broke = new Set<Seat>();
  /** Who has admitted it before the table asked. */
  private readonly beaten = new Set<Seat>();
  private readonly gone = new Set<Seat>();
  private choices?: Choices<boolean>;
  private stopLooking = () => {};

  constructor(
    private readonly desk: Desk,
    private readonly purse: Purse,
  ) {}

  private get ends(): Map<number, number> {
    return endsOf(this.desk.hall);
  }

  /** Notes who has nothing left; true the first time. */
  note(seat: Seat): boolean {
    if (this.broke.has(seat) || this.gone.has(seat) || this.purse.coinsOf(seat) > 0) return false;
    this.broke.add(seat);
    return true;
  }

  get isAny(): boolean {
    return this.broke.size > 0;
  }

  /** Goes on when each of them has decided. */
  wait(go: () => void): void {
    const seats = [...this.broke];
    for (const seat of seats) this.ends.set(this.desk.players[seat]!, seconds() + PATIENCE);
    this.choices = new Choices<boolean>(seats, {
      ask: () => {},
      patience: (seat) => (this.desk.isComputer(seat) ? thinking() : 1000 * PATIENCE),
      silent: () => false,
      taken: (seat, hasCoins) => this.tell(seat, hasCoins),
      done: (answers) => {
        this.stopLooking();
        for (const seat of seats) this.ends.delete(this.desk.players[seat]!);
        this.broke.clear();
        this.purse.out(seats.filter((_, at) => !answers[at]));
        go();
      },
    });
    this.stopLooking = clock.every(LOOK, () => {
      for (const seat of seats) if (this.purse.coinsOf(seat) > 0) this.choices!.take(seat, true);
    });
    for (const seat of this.beaten) this.choices.take(seat, false);
    this.beaten.clear();
  }

  private tell(seat: Seat, hasCoins: boolean): void {
    const { desk } = this;
    const user_id = desk.players[seat]!;
    if (hasCoins) {
      desk.tell(13050, { type: TOPPED_UP, players: [{ user_id, gold: this.purse.coinsOf(seat) }] });
      return;
    }
    this.gone.add(seat);
    desk.tell(13054, { op_user_id: user_id });
    desk.plan.payOut?.(user_id);
  }

  admitDefeat(seat: Seat): void {
    if (this.choices?.isOpen(seat)) this.choices.take(seat, false);
    else if (this.broke.has(seat)) this.beaten.add(seat);
  }

  standing(seat: Seat): number {
    if (this.gone.has(seat)) return OUT;
    return this.broke.has(seat) ? DECIDES : 0;
  }

  stop(): void {
    this.choices?.stop();
    this.stopLooking();
    for (const seat of this.broke) this.ends.delete(this.desk.players[seat]!);
  }
}
