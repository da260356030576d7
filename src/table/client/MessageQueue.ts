import { clock } from '../../engine/clock.ts';

/** `waited` is in milliseconds. */
type MessageHandler = (id: number, message: any, waited: number) => Promise<unknown> | undefined;

/** Passes messages on one at a time, in order. Each one waits until the work for the previous one has ended. */
export class MessageQueue {
  private pending: { id: number; message: any; since: number }[] = [];
  private isBusy = false;

  constructor(private readonly run: MessageHandler) {}

  add(id: number, message: any): void {
    this.pending.push({ id, message, since: clock.now() });
    this.runNext();
  }

  /** Drops the messages whose work hasn't started yet. */
  clear(): void {
    this.pending = [];
  }

  private runNext(): void {
    while (!this.isBusy) {
      const entry = this.pending.shift();
      if (!entry) return;
      this.isBusy = true;
      const end = () => {
        this.isBusy = false;
        this.runNext();
      };
      const work = this.run(entry.id, entry.message, clock.now() - entry.since);
      if (work) work.then(end, end);
      else this.isBusy = false;
    }
  }
}
