import { clock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';

/** Returns a promise if the next message has to wait. `waitedMs` is how long the message was in the queue. */
type MessageHandler = (id: number, message: any, waitedMs: number) => Promise<unknown> | undefined;

/** Passes messages on one at a time, in order. Each one waits until the work for the previous one has ended. */
export class MessageQueue {
  private pending: { id: number; message: any; arrivedAt: number }[] = [];
  /** The id of the message whose work hasn't ended yet; null if there is none. */
  currentId: number | null = null;

  constructor(private readonly handleMessage: MessageHandler) {}

  add(id: number, message: any): void {
    this.pending.push({ id, message, arrivedAt: clock.now() });
    this.handlePending();
  }

  /** The number of messages whose work hasn't started yet. */
  get length(): number {
    return this.pending.length;
  }

  /** Drops the messages whose work hasn't started yet. */
  clear(): void {
    this.pending = [];
  }

  /** Handles messages until one of them makes the next ones wait. */
  private handlePending(): void {
    while (this.currentId === null) {
      const entry = this.pending.shift();
      if (!entry) return;

      // Set before the handler runs, because it may add further messages.
      this.currentId = entry.id;
      const waitedMs = clock.now() - entry.arrivedAt;
      let work: Promise<unknown> | undefined;
      try {
        work = this.handleMessage(entry.id, entry.message, waitedMs);
      } catch (error) {
        log.error('table message', entry.id, error);
      }

      // If there is work to wait for, `currentId` stays set, which ends this loop.
      if (work) work.then(this.resume, this.resume);
      else this.currentId = null;
    }
  }

  /** Called when the work for a message has ended, even if it has failed. */
  private readonly resume = (): void => {
    this.currentId = null;
    this.handlePending();
  };
}
