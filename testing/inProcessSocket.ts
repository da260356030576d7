import { EventEmitter } from 'node:events';
import type { SocketLike } from '../localhall/Connection.ts';
import type { HallServer } from '../localhall/HallServer.ts';
import { clock } from '../src/engine/clock.ts';

/** How long a message takes from one side to the other, in milliseconds. */
const TRANSIT_TIME = 15;

/**
 * A browser's websocket to a hall server in the same process: messages take virtual time and need no port. `cut` drops
 * connections like a network failure.
 */
export function inProcessConnection(hall: HallServer) {
  const openSockets = new Set<LineWithin>();

  class LineWithin {
    binaryType = '';
    readyState = 0;
    onopen?: () => void;
    onclose?: () => void;
    onerror?: () => void;
    onmessage?: (event: { data: ArrayBuffer | string }) => void;
    private readonly server = new EventEmitter();
    /** Responses to pings that are still on their way. */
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
        if (this.readyState) return;
        this.readyState = 1;
        hall.accept(socket as unknown as SocketLike, url);
        this.onopen?.();
      });
    }

    send(data: Uint8Array | string): void {
      const copy = typeof data === 'string' ? data : Uint8Array.from(data);
      clock.after(TRANSIT_TIME, () => this.readyState === 1 && this.server.emit('message', copy));
    }

    /** Responds to a ping automatically, before the page receives any message. */
    private sendPong(ping: string): void {
      clock.after(TRANSIT_TIME, () => this.readyState === 1 && this.pongs.add(ping));
      clock.after(
        2 * TRANSIT_TIME,
        () => this.pongs.delete(ping) && this.readyState === 1 && this.server.emit('pong', ping),
      );
    }

    /** Pongs that are on their way still arrive if the page closes the connection, but not if the connection drops. */
    close(): void {
      for (const ping of this.pongs) this.server.emit('pong', ping);
      this.end();
    }

    end(): void {
      if (this.readyState === 3) return;
      this.readyState = 3;
      openSockets.delete(this);
      this.server.emit('close');
      clock.after(0, () => this.onclose?.());
    }

    private deliver(data: Uint8Array | string): void {
      if (this.readyState !== 1) return;
      this.onmessage?.({ data: typeof data === 'string' ? data : Uint8Array.from(data).buffer });
    }
  }

  /** Drops all connections, or only those to one path. */
  const cut = (path = '') => {
    for (const socket of openSockets) if (socket.url.endsWith(path)) socket.end();
  };
  return { Socket: LineWithin, cut };
}
