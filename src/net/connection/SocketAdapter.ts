import { clock, type Stop } from '../../engine/clock.ts';

/** A way to a server over the time: each opening takes another socket, and only the newest counts. */
export interface SocketLine {
  newest: number;
}

export interface SocketEvents {
  opened(): void;
  closed(): void;
  message(data: Uint8Array | string): void;
  error(): void;
}

/** A peer that is gone never confirms the end of the line. */
const FAREWELL = 2000;

/**
 * One line to the server. Whatever becomes of it, it ends in one closed event, unless a newer line has taken its
 * place: then nothing more is heard of it.
 */
export abstract class SocketAdapter {
  private callback: SocketEvents | null = null;
  private stopWaiting: Stop = () => {};

  constructor(private readonly line: SocketLine) {}

  Init(events: SocketEvents): void {
    this.callback = events;
  }

  Open(url: string): void {
    const id = ++this.line.newest;
    const isCurrent = () => id === this.line.newest;
    this.connect(url, {
      opened: () => (isCurrent() ? this.callback?.opened() : this.disconnect()),
      closed: () => this.end(isCurrent()),
      message: (data) => (isCurrent() ? this.callback?.message(data) : this.disconnect()),
      error: () => isCurrent() && this.callback?.error(),
    });
  }

  Close(): void {
    const id = this.line.newest;
    this.stopWaiting();
    this.stopWaiting = clock.after(FAREWELL, () => this.end(id === this.line.newest));
    this.disconnect();
  }

  abstract Send(data: Uint8Array | string): void;

  /** Opens the platform's socket; its events come later, never within the call. */
  protected abstract connect(url: string, events: SocketEvents): void;
  protected abstract disconnect(): void;

  private end(isCurrent: boolean): void {
    this.stopWaiting();
    const { callback } = this;
    this.callback = null;
    if (isCurrent) callback?.closed();
  }
}
