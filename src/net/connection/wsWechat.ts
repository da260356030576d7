import { log } from '../../engine/log.ts';
import { type PlatformSocket, platform } from '../miniGame/platform.ts';
import { SocketAdapter, type SocketEvents } from './SocketAdapter.ts';

/** The platform's error messages for closing a socket that no longer exists. */
const NOT_FOUND = /code:-1|fail wcwss taskID not exist/;

/** The socket of the mini-game platform. */
export class wsWechat extends SocketAdapter {
  private ws: PlatformSocket | null = null;
  private events: SocketEvents | null = null;

  Send(data: Uint8Array | string): void {
    this.ws?.send({ data: typeof data === 'string' ? data : data.slice().buffer });
  }

  protected connect(url: string, events: SocketEvents): void {
    this.events = events;
    this.ws = platform()!.connectSocket({ url, fail: events.error });
    this.ws.onOpen(events.opened);
    this.ws.onClose(events.closed);
    this.ws.onError(events.error);
    this.ws.onMessage(({ data }) => {
      events.message(typeof data === 'string' ? data : new Uint8Array(data));
    });
  }

  protected disconnect(): void {
    this.ws?.close({
      fail: ({ errMsg = '' }) => {
        log.debug('[wsWechat] close', errMsg);
        if (NOT_FOUND.test(errMsg)) return this.events?.closed();
        platform()!.getNetworkType({
          success: ({ networkType }) => networkType === 'none' && this.events?.closed(),
        });
      },
    });
  }
}
