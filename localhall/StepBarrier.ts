import { combineStops } from '../src/core/events/combineStops.ts';
import { clock, type Stop } from '../src/engine/clock.ts';
import { log } from '../src/engine/log.ts';
import type { Desk } from './Desk.ts';

interface Step {
  /** Id of the table message with which players confirm that their client has finished showing a step of the game. */
  id: number;
  /** The seats whose players have to confirm the step, and the connection that each of them had when it began. */
  connections: ReadonlyMap<number, object | undefined>;
  /** The seats whose players haven't confirmed the step yet. */
  missingSeats: Set<number>;
  onComplete: () => void;
}

/** How long a step of the game takes at most if only bots are at the desk, in seconds. */
const MAX_BOT_WAIT = 1;
/** How often to check whether the players who haven't confirmed a step are still there, in milliseconds. */
const ABSENCE_CHECK = 2000;
/** How long after a login a client may still be loading the table, in milliseconds. */
const CATCH_UP_TIME = 30_000;

/** Continues once every player at a desk has confirmed a step, or when its time is up. */
export class StepBarrier {
  private step: Step | null = null;
  private stopTimers: Stop = () => {};

  constructor(private readonly desk: Desk) {}

  /**
   * Calls `onComplete` once all players have sent the message `id`, or after `seconds`, which can be infinite. With id
   * 0, only waits.
   */
  waitForAll(id: number, seconds: number, onComplete: () => void): void {
    this.stop();

    const playerSeats = [...this.desk.players.keys()].filter((seat) => !this.desk.isBot(seat));
    const connections = new Map(playerSeats.map((seat) => [seat, this.activeConnection(seat)]));
    const step: Step = { id, connections, missingSeats: new Set(playerSeats), onComplete };
    this.step = step;

    const hasTimeLimit = seconds !== Number.POSITIVE_INFINITY;
    if (!hasTimeLimit) return;

    const timeout = playerSeats.length ? seconds : Math.min(seconds, MAX_BOT_WAIT);
    const onTimeout = () => {
      const areConfirmationsExpected = !!id && !!seconds;
      if (areConfirmationsExpected) this.warnAboutSilentClients(step, seconds);
      this.proceed();
    };

    this.stopTimers = combineStops(
      clock.after(1000 * timeout, onTimeout),
      clock.every(ABSENCE_CHECK, () => {
        if (this.isWaitingForAbsent(step)) this.proceed();
      }),
    );
  }

  private proceed(): void {
    const { step } = this;
    this.stop();
    step?.onComplete();
  }

  stop(): void {
    this.stopTimers();
    this.stopTimers = () => {};
    this.step = null;
  }

  // ---- confirmations

  /** Whether the game waits until a step is confirmed or its time is up. */
  get isWaiting(): boolean {
    return !!this.step;
  }

  /** Id of the step that players have to confirm now; 0 if there is none. */
  get currentId(): number {
    return this.step?.id ?? 0;
  }

  isWaitingFor(id: number): boolean {
    return this.step?.id === id;
  }

  confirmSeat(seat: number, id: number): void {
    const { step } = this;
    if (step?.id !== id) return;
    step.missingSeats.delete(seat);
    if (!step.missingSeats.size) this.proceed();
  }

  /** Doesn't wait for players who already confirmed that they are ready while the last result was shown. */
  skipReadyEarly(): void {
    for (const seat of this.desk.readyEarly) this.step?.missingSeats.delete(seat);
    this.desk.readyEarly.clear();
  }

  // ---- players who don't confirm a step

  /**
   * Whether some players wait only for others who have left or lost their connection. Friends always wait for each
   * other.
   */
  private isWaitingForAbsent({ connections, missingSeats }: Step): boolean {
    const { desk } = this;
    const isAnybodyWaiting = missingSeats.size < connections.size;
    const isAbsent = (seat: number) => desk.isBot(seat) || !desk.hall.isOnline(desk.players[seat]!);
    return isAnybodyWaiting && !desk.plan.areFriends && [...missingSeats].every(isAbsent);
  }

  /**
   * Logs the seats that haven't confirmed a step although their players were connected all the time, because their
   * clients have a fault. Players who lost their connection or left can't confirm it.
   */
  private warnAboutSilentClients({ id, connections, missingSeats }: Step, seconds: number): void {
    const silentSeats = [...missingSeats].filter((seat) => {
      const connection = connections.get(seat);
      return !!connection && connection === this.activeConnection(seat);
    });
    if (!silentSeats.length) return;

    log.warn(`game ${this.desk.plan.gameId}: seats ${silentSeats} didn't send ${id} within ${seconds} s`);
  }

  /**
   * The connection of the player on that seat. Undefined if they are offline or have left the desk, or if they logged
   * in so recently that their client may still be loading the table.
   */
  private activeConnection(seat: number): object | undefined {
    const { id, hall, players } = this.desk;
    const player = hall.players.find(players[seat]!);
    if (player?.place.desk_id !== id) return undefined;
    const connection = hall.connectionOf(player.user_id);
    const isCatchingUp = !!connection && connection.since > clock.now() - CATCH_UP_TIME;
    return isCatchingUp ? undefined : connection;
  }
}
