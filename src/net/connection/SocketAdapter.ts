import { clock, type Stop } from '../../engine/clock.ts';

/**
 * Number of the newest socket of a connection. Each time the connection is opened it uses a new socket, and only the
 * newest one counts.
 */
export interface SocketCounter {
  newest: number;
}

export interface SocketEvents {
  opened(): void;
  closed(): void;
  message(data: Uint8Array | string): void;
  error(): void;
}

/** How long to wait for the closing to be confirmed, in milliseconds. A dead server never confirms it. */
const CLOSE_TIMEOUT = 2000;

/**
 * One socket of a connection. It always ends with a single `closed` event, unless a newer socket has replaced it. In
 * that case its events are ignored.
 */
export abstract class SocketAdapter {
  private callback: SocketEvents | null = null;
  private stopWaiting: Stop = () => {};
  /** The number of this socket, set when it opens. */
  private id = 0;

  constructor(private readonly counter: SocketCounter) {}

  Init(events: SocketEvents): void {
    this.callback = events;
  }

  /** Opens the socket. Its events are ignored once a newer socket of the same connection has been opened. */
  Open(url: string): void {
    this.id = ++this.counter.newest;

    // A socket that was replaced is disconnected as soon as it opens or receives something.
    this.connect(url, {
      opened: () => {
        if (this.isCurrent) this.callback?.opened();
        else this.disconnect();
      },
      message: (data) => {
        if (this.isCurrent) this.callback?.message(data);
        else this.disconnect();
      },
      error: () => {
        if (this.isCurrent) this.callback?.error();
      },
      closed: () => this.end(),
    });
  }

  /** Closes the socket. It also counts as closed if the server doesn't confirm this in time. */
  Close(): void {
    this.stopWaiting();
    this.stopWaiting = clock.after(CLOSE_TIMEOUT, () => this.end());
    this.disconnect();
  }

  abstract Send(data: Uint8Array | string): void;

  /** Opens the platform's socket. Its events arrive later, never during this call. */
  protected abstract connect(url: string, events: SocketEvents): void;
  protected abstract disconnect(): void;

  /** False once a newer socket has replaced this one. */
  private get isCurrent(): boolean {
    return this.id === this.counter.newest;
  }

  /** Reports the end of the socket, unless that has already happened or a newer socket has replaced it. */
  private end(): void {
    this.stopWaiting();
    const { callback } = this;
    this.callback = null;
    if (this.isCurrent) callback?.closed();
  }
}
