import type { Line } from './Connection.ts';

/** Tells when a client has got what was sent to it: messages may be lost with their line. */
export class Receipts {
  private asked = 0;
  private readonly open = new Map<number, () => void>();

  constructor(private readonly socket: Pick<Line, 'on' | 'ping'>) {
    socket.on('pong', (data) => this.heard(Number(`${data}`)));
  }

  /** Runs once the client has got what was sent last. */
  whenHeard(act: () => void): void {
    this.open.set(++this.asked, act);
    this.socket.ping(`${this.asked}`);
  }

  /** One answer may stand for several questions. */
  private heard(last: number): void {
    for (const [asked, act] of this.open) {
      if (asked > last) return;
      this.open.delete(asked);
      act();
    }
  }
}
