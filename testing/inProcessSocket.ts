import { EventEmitter } from 'node:events';
import type { SocketLike } from '../localhall/Connection.ts';
import type { HallServer } from '../localhall/HallServer.ts';
import { clock } from '../src/engine/clock.ts';

/** How long a message takes from one side to the other, in milliseconds. */
const TRANSIT_TIME = 15;
/** Values of a websocket's `readyState`. */
const ReadyState = { connecting: 0, open: 1, closed: 3 } as const;

/**
 * A browser's websocket to a hall server in the same process: messages take virtual time and need no port. `cut` drops
 * connections like a network failure.
 */
export function inProcessConnection(hall: HallServer) {
  const openSockets = new Set<InProcessSocket>();

  class InProcessSocket {
    binaryType = '';
    readyState: number = ReadyState.connecting;
    onopen?: () => void;
    onclose?: () => void;
    onerror?: () => void;
    onmessage?: (event: { data: ArrayBuffer | string }) => void;
    private readonly server = new EventEmitter();
    /** Pings that the page has answered, but whose responses (pongs) haven't reached the server yet. */
    private readonly pongs = new Set<string>();

    constructor(readonly url = '/socket') {
      openSockets.add(this);

      const socket = Object.assign(this.server, {
        send: (data: Uint8Array | string) => void clock.after(TRANSIT_TIME, () => this.deliver(data)),
        ping: (data: string) => this.sendPong(data),
        close: () => this.end(),
        terminate: () => this.end(),
      });

      clock.after(TRANSIT_TIME, () => {
        if (this.readyState !== ReadyState.connecting) return;
        this.readyState = ReadyState.open;
        hall.accept(socket as unknown as SocketLike, url);
        this.onopen?.();
      });
    }

    private get isOpen(): boolean {
      return this.readyState === ReadyState.open;
    }

    send(data: Uint8Array | string): void {
      const copy = typeof data === 'string' ? data : Uint8Array.from(data);
      clock.after(TRANSIT_TIME, () => {
        if (this.isOpen) this.server.emit('message', copy);
      });
    }

    /** Responds to a ping automatically, as browsers do without involving the page. */
    private sendPong(ping: string): void {
      clock.after(TRANSIT_TIME, () => {
        if (this.isOpen) this.pongs.add(ping);
      });

      clock.after(2 * TRANSIT_TIME, () => {
        const isPending = this.pongs.delete(ping);
        if (isPending && this.isOpen) this.server.emit('pong', ping);
      });
    }

    /**
     * If the page closes the connection, pongs on their way to the server still arrive. If the connection drops, they
     * are lost, because only `end` is called.
     */
    close(): void {
      for (const ping of this.pongs) this.server.emit('pong', ping);
      this.end();
    }

    end(): void {
      if (this.readyState === ReadyState.closed) return;
      this.readyState = ReadyState.closed;
      openSockets.delete(this);
      this.server.emit('close');
      clock.after(0, () => this.onclose?.());
    }

    private deliver(data: Uint8Array | string): void {
      if (!this.isOpen) return;
      this.onmessage?.({ data: typeof data === 'string' ? data : Uint8Array.from(data).buffer });
    }
  }

  /** Drops all connections, or only those to one path. */
  const cut = (path = '') => {
    for (const socket of openSockets) if (socket.url.endsWith(path)) socket.end();
  };

  return { Socket: InProcessSocket, cut };
}
