import { AppConfig } from '../../core/config/AppConfig.ts';
import { clock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { SocketAdapter, type SocketEvents } from './SocketAdapter.ts';

/** The native shell's socket has to be told which certificates to trust; browsers know them. */
type ShellSocket = new (url: string, protocols: string[], certificates: string) => WebSocket;

/** The `readyState` of a socket that is open. */
const OPEN = 1;

/** The socket of browsers and of the native shell. */
export class wsDefault extends SocketAdapter {
  private ws: WebSocket | null = null;

  Send(data: Uint8Array | string): void {
    if (this.ws?.readyState === OPEN) this.ws.send(data as Uint8Array<ArrayBuffer>);
    else log.error('发送msg消息失败，ws已被关闭');
  }

  protected connect(url: string, events: SocketEvents): void {
    log.debug('[wsDefault] open', url);

    try {
      this.ws = env.native ? new (WebSocket as ShellSocket)(url, [], AppConfig.CACERT) : new WebSocket(url);
    } catch (error) {
      log.error('[wsDefault]', url, error);
      // Not at once, because events must not arrive during this call.
      clock.after(0, events.closed);
      return;
    }

    this.ws.binaryType = 'arraybuffer';
    this.ws.onopen = events.opened;
    this.ws.onclose = events.closed;
    this.ws.onerror = events.error;
    this.ws.onmessage = ({ data }) => {
      events.message(typeof data === 'string' ? data : new Uint8Array(data));
    };
  }

  protected disconnect(): void {
    this.ws?.close();
  }
}
