import { log } from '../../engine/log.ts';
import { platform } from '../miniGame/platform.ts';
import { SocketAdapter, type SocketEvents } from './SocketAdapter.ts';

/** The platform's error messages for closing a socket that no longer exists. */
const NOT_FOUND = /code:-1|fail wcwss taskID not exist/;

/** The socket of the mini-game platform. */
export class wsWechat extends SocketAdapter {
  private ws: WechatMinigame.SocketTask | null = null;
  private events: SocketEvents | null = null;

  Send(data: Uint8Array | string): void {
    const isText = typeof data === 'string';
    // `send` needs a buffer, so copy the bytes to one that contains nothing else.
    this.ws?.send({ data: isText ? data : data.slice().buffer });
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

  /** Closes the socket. If that fails because there is no such socket or no network, the socket counts as closed. */
  protected disconnect(): void {
    this.ws?.close({
      fail: ({ errMsg = '' }) => {
        log.debug('[wsWechat] close', errMsg);
        if (NOT_FOUND.test(errMsg)) {
          this.events?.closed();
          return;
        }

        platform()!.getNetworkType({
          success: ({ networkType }) => {
            if (networkType === 'none') this.events?.closed();
          },
        });
      },
    });
  }
}
