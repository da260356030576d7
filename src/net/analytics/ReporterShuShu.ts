import { AppConfig } from '../../core/config/AppConfig.ts';
import { clock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { storage } from '../../engine/storage.ts';
import { http } from '../http/http.ts';
import { platform } from '../miniGame/platform.ts';
import { Outbox } from './Outbox.ts';

const DEVICE_KEY = 'ANALYTICS_DEVICE';
const JSON_TYPE = { 'Content-Type': 'application/json' };
/** How long to wait for the analytics server, in milliseconds. Nobody waits for it, so it may be slow. */
const TIMEOUT = 60_000;

/**
 * Reports to the analytics server what the player does, with an ID for this device and, once known, the player's
 * account.
 */
export class ReporterShuShu {
  private readonly outbox = new Outbox(postEvents);
  private readonly device = deviceId();
  private account = '';
  private common: object = {};

  track(name: string, properties: object = {}): void {
    this.add({ type: 'track', name, properties: { ...this.common, ...properties } });
  }

  /** Reports an event that the server counts only once for each device, however often it is sent. */
  setTrackFirstEvent(name: string, properties: object = {}): void {
    const eventProperties = { ...this.common, device_id: this.device, apk_id: AppConfig.ApkID, ...properties };
    this.add({ type: 'track_first', name, first_check_id: this.device, properties: eventProperties });
  }

  /** Sets properties of the user, except those that are already set. */
  userSetOnce(properties: object): void {
    this.add({ type: 'user_set_once', properties });
  }

  /** Sets properties that are sent with every event. */
  setSuperProperties(properties: object): void {
    this.common = { ...this.common, ...properties };
  }

  login(accountId: string): void {
    this.account = accountId;
  }

  getDistinctId(): string {
    return this.device;
  }

  /** Called when the player leaves the game and may close it. */
  flush(): void {
    this.outbox.flush();
  }

  private add(report: object): void {
    this.outbox.add({ ...report, time: clock.now(), distinct_id: this.device, account_id: this.account });
  }
}

/** Sends reports to the analytics server. Returns false if they have to be sent again later. */
async function postEvents(events: object[], isLeaving: boolean): Promise<boolean> {
  const url = AppConfig.HTTPDOT;
  const body = JSON.stringify({ app_id: AppConfig.DOTAPPID, events });

  if (!env.miniGame) {
    const options = { params: body, headers: JSON_TYPE, timeout: TIMEOUT, keepalive: isLeaving };
    const { status } = await http.request('POST', url, options);
    return isOver(status);
  }

  return new Promise((resolve) => {
    platform()!.request({
      url,
      method: 'POST',
      data: body,
      header: JSON_TYPE,
      success: ({ statusCode }) => resolve(isOver(statusCode)),
      fail: () => resolve(false),
    });
  });
}

/**
 * Returns true if the reports don't have to be sent again: the server has accepted them, or would only refuse them
 * again.
 */
function isOver(status: number): boolean {
  return status > 0 && status < 500;
}

/** Returns the ID of this device. It is created at the first start, and stored. */
function deviceId(): string {
  const savedId = storage.get(DEVICE_KEY);
  if (savedId) return savedId;

  // The time and two random numbers, in base 36 and without "0." at the beginning.
  const parts = [clock.now(), Math.random(), Math.random()];
  const newId = parts.map((part) => part.toString(36).replace('0.', '')).join('-');
  storage.set(DEVICE_KEY, newId);
  return newId;
}
