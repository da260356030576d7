import { clock } from '../../engine/clock.ts';

/** `waited` in milliseconds. */
type Run = (id: number, message: any, waited: number) => Promise<unknown> | undefined;

/** Hands messages out one at a time, in their order; the next one waits until the work of the one before has ended. */
export class MessageQueue {
  private waiting: { id: number; message: any; since: number }[] = [];
  private isBusy = false;

  constructor(private readonly run: Run) {}

  add(id: number, message: any): void {
    this.waiting.push({ id, message, since: clock.now() });
    this.next();
  }

  /** Forgets what has not begun yet. */
  clear(): void {
    this.waiting = [];
  }

  private next(): void {
    while (!this.isBusy) {
      const entry = this.waiting.shift();
      if (!entry) return;
      this.isBusy = true;
      const end = () => {
        this.isBusy = false;
        this.next();
      };
      const work = this.run(entry.id, entry.message, clock.now() - entry.since);
      if (work) work.then(end, end);
      else this.isBusy = false;
    }
  }
}
