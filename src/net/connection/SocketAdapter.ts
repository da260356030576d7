import { clock, type Stop } from '../../engine/clock.ts';

export interface SocketEvents {
  opened(): void;
  closed(): void;
  message(data: Uint8Array): void;
  error(): void;
}

/** A peer that is gone never confirms the end of the line. */
const FAREWELL = 2000;

/**
 * One line to the server. Whatever becomes of it, it ends in one closed event, unless a newer line has taken its
 * place: then nothing more is heard of it.
 */
export abstract class SocketAdapter {
  /** Counts the sockets; only the newest is current. */
  static __wsID = 0;
  private callback: SocketEvents | null = null;
  private stopWaiting: Stop = () => {};

  Init(events: SocketEvents): void {
    this.callback = events;
  }

  Open(url: string): void {
    const id = ++SocketAdapter.__wsID;
    const isCurrent = () => id === SocketAdapter.__wsID;
    this.connect(url, {
      opened: () => (isCurrent() ? this.callback?.opened() : this.disconnect()),
      closed: () => this.end(isCurrent()),
      message: (data) => (isCurrent() ? this.callback?.message(data) : this.disconnect()),
      error: () => isCurrent() && this.callback?.error(),
    });
  }

  Close(): void {
    const id = SocketAdapter.__wsID;
    this.stopWaiting();
    this.stopWaiting = clock.after(FAREWELL, () => this.end(id === SocketAdapter.__wsID));
    this.disconnect();
  }

  abstract Send(bytes: Uint8Array): void;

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
