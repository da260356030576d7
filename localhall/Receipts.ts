import type { SocketLike } from './Connection.ts';

/** Detects when a client has received what was sent to it, because messages may get lost when the connection drops. */
export class Receipts {
  private pingId = 0;
  private readonly pending = new Map<number, () => void>();

  constructor(private readonly socket: Pick<SocketLike, 'on' | 'ping'>) {
    socket.on('pong', (data) => this.confirmUpTo(Number(`${data}`)));
  }

  /** Calls `callback` once the client has received everything sent so far. */
  afterDelivery(callback: () => void): void {
    this.pending.set(++this.pingId, callback);
    this.socket.ping(`${this.pingId}`);
  }

  /** A pong also confirms all earlier pings. */
  private confirmUpTo(last: number): void {
    for (const [pingId, callback] of this.pending) {
      if (pingId > last) return;
      this.pending.delete(pingId);
      callback();
    }
  }
}
