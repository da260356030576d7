import type { SocketLike } from './Connection.ts';

/** Reports when a client has received what was sent to it, because messages may get lost when the connection drops. */
export class Receipts {
  private asked = 0;
  private readonly open = new Map<number, () => void>();

  constructor(private readonly socket: Pick<SocketLike, 'on' | 'ping'>) {
    socket.on('pong', (data) => this.heard(Number(`${data}`)));
  }

  /** Calls `act` once the client has received everything sent so far. */
  afterDelivery(act: () => void): void {
    this.open.set(++this.asked, act);
    this.socket.ping(`${this.asked}`);
  }

  /** A pong also confirms all earlier pings. */
  private heard(last: number): void {
    for (const [asked, act] of this.open) {
      if (asked > last) return;
      this.open.delete(asked);
      act();
    }
  }
}
