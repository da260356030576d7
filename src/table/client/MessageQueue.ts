import { clock } from '../../engine/clock.ts';

/** Returns a promise if the next message has to wait. `waitedMs` is how long the message was in the queue. */
type MessageHandler = (id: number, message: any, waitedMs: number) => Promise<unknown> | undefined;

/** Passes messages on one at a time, in order. Each one waits until the work for the previous one has ended. */
export class MessageQueue {
  private pending: { id: number; message: any; arrivedAt: number }[] = [];
  private isBusy = false;

  constructor(private readonly handleMessage: MessageHandler) {}

  add(id: number, message: any): void {
    this.pending.push({ id, message, arrivedAt: clock.now() });
    this.handlePending();
  }

  /** Drops the messages whose work hasn't started yet. */
  clear(): void {
    this.pending = [];
  }

  /** Handles messages until one of them makes the next ones wait. */
  private handlePending(): void {
    while (!this.isBusy) {
      const entry = this.pending.shift();
      if (!entry) return;

      // Set before the handler runs, because it may add further messages.
      this.isBusy = true;
      const waitedMs = clock.now() - entry.arrivedAt;
      const work = this.handleMessage(entry.id, entry.message, waitedMs);

      // The next message can be handled at once.
      if (!work) {
        this.isBusy = false;
        continue;
      }

      // `isBusy` stays true, which ends the loop until the work has ended.
      const continueWithNext = () => {
        this.isBusy = false;
        this.handlePending();
      };
      work.then(continueWithNext, continueWithNext);
    }
  }
}
