import type { Callback } from '../../core/events/CallBackHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { type MessageC2S, MessageError } from '../../core/wire/messages.ts';
import { clock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { createRequest } from '../hall/hallBase.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    on_net_delay_change: [];
    on_net_tcptryconnect: [];
  }
}

/** Code of the `MessageError` for a response that never arrived. */
export const TIMED_OUT = 1;
const RESPONSE_SECONDS = 3;
/** If more milliseconds than this pass between two checks, the page must have been suspended. */
const MAX_CHECK_GAP = 3000;
/** How long the page must have been in the background before keepalives stop, in milliseconds. */
const MIN_BACKGROUND_TIME = 20;
/**
 * How long the player may receive no message before the connection counts as dead, in seconds: at a table and in the
 * hall.
 */
const SILENCE_SECONDS = { table: 6, hall: 15 };
/**
 * How long regular keepalives pause after the client has announced a longer silence, in milliseconds. Otherwise, one of
 * them would end it before the advertisement or payment has covered the game.
 */
const COVER_TIME = 10_000;

/** Keeps the connection alive, and detects when it is dead. */
export abstract class Heartbeat {
  /** When the last message was received. */
  protected last_time = 0;
  private max_time = SILENCE_SECONDS.hall * 1000;
  private heart_time = SILENCE_SECONDS.hall;
  private lastCheck = clock.now();
  /** When regular keepalives last began to pause. */
  private pauseStart = 0;

  abstract sendMsg(
    key: number,
    module: number,
    message: MessageC2S,
    callback?: Callback | null,
    timeout?: number,
  ): void;

  setMaxTime(ms: number): void {
    this.max_time = ms;
  }

  // `getMaxTime` and `getMax_time` return the same value. Unused so far, except in tests.
  getMaxTime(): number {
    return this.max_time;
  }

  getMax_time(): number {
    return this.max_time;
  }

  /**
   * Informs the server that the client will stay silent for longer, for example during an advertisement. The next
   * keepalive ends this. Regular ones pause for `COVER_TIME`.
   */
  setKeepalive(seconds = SILENCE_SECONDS.hall): Promise<any> {
    this.heart_time = seconds;
    this.max_time = 1000 * seconds;
    this.pauseStart = clock.now();
    if (!globalData.loginState) return Promise.resolve(new MessageError(TIMED_OUT));
    return new Promise((onResponse) => this.sendInterval(this.heart_time, onResponse));
  }

  /** Called every three seconds. */
  protected sendRegularKeepalive(): void {
    const pausedTime = clock.now() - this.pauseStart;
    // If the device's clock was set back, the time is negative, and the pause ends.
    const isPaused = pausedTime >= 0 && pausedTime < COVER_TIME;
    if (!isPaused) this.send_keepalive();
  }

  /** Tells the server that the client is still there. The response also updates the server time and the shown delay. */
  send_keepalive(): void {
    if (!globalData.loginState || !globalData.netState || isAsleep()) return;

    const isAtTable = globalData.deskID > 0 || globalData.matchID > 0;
    const seconds = isAtTable ? SILENCE_SECONDS.table : SILENCE_SECONDS.hall;
    this.max_time = 1000 * seconds;

    const sentAt = clock.now();
    this.sendInterval(seconds, ({ serverTime }) => {
      // Without a response, there is no server time.
      const hasResponse = serverTime > 0;
      if (!hasResponse) return;

      globalData.setServerTime(1000 * serverTime);
      // The delay counts only one direction, which takes half of the time until the response.
      const roundTripTime = clock.now() - sentAt;
      globalData.store({ netDelayTime: Math.floor(roundTripTime / 2) });
      eventMananger.sendEvent(EventName.on_net_delay_change);
    });
    globalData.updateExchangeCode();
  }

  /** Closes the connection and signs in again if no message has been received for too long. */
  checkAlive(): void {
    const now = clock.now();
    const wasSuspended = now - this.lastCheck > MAX_CHECK_GAP;
    this.lastCheck = now;
    // After the device's clock was set back, the last message seems to be still to come.
    this.last_time = Math.min(this.last_time, now);

    const isOpen = hub.netHelper.WsState === 1;
    const isSilentTooLong = now - this.last_time > this.max_time;
    if (!isOpen || !isSilentTooLong) return;

    if (wasSuspended) {
      // No keepalive was sent while the page was suspended, so the silence doesn't mean yet that the connection is
      // dead. Send one now, and give the server `RESPONSE_SECONDS` to respond.
      this.last_time = now - this.max_time + 1000 * RESPONSE_SECONDS;
      this.send_keepalive();
      return;
    }

    log.warn('心跳检测', this.max_time / 1000, '秒未收到消息');
    log.warn('网络已经断开');
    this.last_time = now;
    hub.netHelper.close(() => {
      log.warn('断开连接');
      // Don't sign in again from the background, where nobody would see it. Returning to the foreground does that.
      if (!globalData.isInBackground) eventMananger.sendEvent(EventName.on_net_tcptryconnect);
    });
  }

  private sendInterval(hbTime: number, callback: Callback): void {
    this.sendMsg(0, 0, createRequest(Hall.keepAlive, { hbTime }), callback, RESPONSE_SECONDS);
  }
}

/** True if the page is in the background, and not only for a moment. */
function isAsleep(): boolean {
  const { isInBackground, startInBackgroundTime } = globalData;
  if (!isInBackground || startInBackgroundTime <= 0) return false;

  const timeInBackground = globalData.getServerTime() - startInBackgroundTime;
  return timeInBackground > MIN_BACKGROUND_TIME;
}
