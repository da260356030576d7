import { log } from '../../engine/log.ts';
import { hostPage } from './hostPage.ts';

const SHAKE_HANDS_MSG = '---young-rpc-shake-hands-message-request---';

export interface ReplyHandler {
  success?(data: any): void;
  fail?(error: unknown): void;
}

/** Sends commands to the host page, which opened or embeds the game, and receives its responses. */
export class YoungRPCSlave {
  private port: MessagePort | null = null;
  /** The latest handler of each command. It also gets the responses to earlier requests. */
  private readonly handlersMap = new Map<string, ReplyHandler>();

  /** Opens a channel to the host page. Its other end is passed to that page only. */
  init(): void {
    const master = hostPage.window;
    if (!master) throw new Error('YoungRPCSlave can only be used in sub window');

    const { port1, port2 } = new MessageChannel();
    port1.onmessage = (event) => this.handleMessage(event);
    port1.onmessageerror = (error) => log.error('host page', error);
    this.port = port1;
    master.postMessage(SHAKE_HANDS_MSG, hostPage.origin, [port2]);
  }

  /** Replaces the handler of a command. The returned function sends the command. */
  setHandler(cmd: string, handler: ReplyHandler): (params?: object) => void {
    this.handlersMap.set(cmd, handler);
    return (params) => this.trigger(cmd, params);
  }

  trigger(cmd: string, params: object = {}): void {
    if (this.port) this.port.postMessage({ cmd, params });
    else log.warn('找不到port');
  }

  /** Passes the host page's response to the handler of its command. */
  private handleMessage({ isTrusted, data: message }: MessageEvent): void {
    if (!isTrusted || !message) return;

    const { cmd, ok, data } = message;
    const handler = this.handlersMap.get(cmd);
    if (!handler) log.warn('🚀unknown msg', message);
    else if (ok === true) handler.success?.(data);
    else handler.fail?.(data);
  }
}
