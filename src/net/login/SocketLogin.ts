import { AppConfig } from '../../core/config/AppConfig.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { HallRequest } from '../../core/wire/defineMessages.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import type { Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { CONNECTION_LOST } from '../connection/NetHelper.ts';
import { createRequest } from '../hall/hallBase.ts';
import { msgAutoCode } from '../hall/msgAutoCode.ts';
import type { Entry, Welcome } from './hallEntry.ts';

interface LoginHandlers {
  /** Called when the connection is open and the login begins. */
  onConnected(): void;
  onInside(entry: Entry, welcome: Welcome): void;
  onRefused(errorId: number | undefined): void;
}

/**
 * Time limit for each step of the login, in seconds. It increases after each login without a response, because a slow
 * connection needs more time.
 */
const TIMEOUTS = [5, 10, 20];

/** The two steps of a login on the websocket. Responses to an earlier login are ignored. */
export class SocketLogin {
  /** The server's response to the first step of the last login. It also contains the ID of this client in the hall. */
  entry: Entry | null = null;
  /** Changes whenever a login starts or is canceled, so that responses to an earlier one can be ignored. */
  private attempt = 0;
  /** Number of logins in a row without a response. */
  private unanswered = 0;
  private stopListening: Stop = () => {};

  constructor(private readonly handlers: LoginHandlers) {}

  /** Cancels the current login. */
  end(): void {
    this.attempt++;
    this.stopListening();
  }

  /** Returns a function that tells whether the current login is still the latest one. */
  follow(): () => boolean {
    const { attempt } = this;
    return () => attempt === this.attempt;
  }

  /**
   * Connects again and signs in. If the connection drops during the login, a second attempt starts automatically before
   * the failure is reported.
   */
  start(acctype: string, canReconnect = true): void {
    this.end();

    const isCurrent = this.follow();
    this.stopListening = eventMananger.AddListener(EventName.on_net_disconnect, (reason) => {
      if (reason !== CONNECTION_LOST) return;
      if (canReconnect) this.start(acctype, false);
      else this.handleFailure();
    });

    hub.netHelper.TryConnect(() => {
      if (isCurrent()) this.signIn(acctype);
    });
  }

  /** Sends the two steps of the login, one after the other, on the connection that has just opened. */
  private signIn(acctype: string): void {
    this.handlers.onConnected();
    hub.msgHelper.setHallDecoder(msgAutoCode);

    const fields = { apk_id: Number(AppConfig.ApkID), ver: AppConfig.versionCode, acctype, ipv4: '' };
    this.sendStep(Hall.logIn, fields, (entry) => {
      globalData.setServerTime(entry.server_time * 1000);
      this.entry = entry;

      this.sendStep(Hall.completeLogin, {}, (welcome) => {
        this.stopListening();
        this.unanswered = 0;
        this.handlers.onInside(entry, welcome);
      });
    });
  }

  /** Sends one step of the login. If it is refused or gets no response in time, the login has failed. */
  private sendStep<Step extends HallRequest>(
    step: Step,
    fields: Step['fields'],
    onSuccess: (response: Step['content']) => void,
  ): void {
    const isCurrent = this.follow();
    const handleResponse = (response: Step['content'] | null) => {
      if (!isCurrent()) return;
      if (response?.ret === 1) onSuccess(response);
      else this.handleFailure(response?.err_id);
    };

    const seconds = TIMEOUTS[this.unanswered] ?? TIMEOUTS.at(-1)!;
    // Otherwise, the connection could be closed as dead before the time limit of this step has passed.
    hub.msgHelper.setMaxTime(1000 * (seconds + 1));
    hub.msgHelper.sendMsg(globalData.myUid, 0, createRequest(step, fields), handleResponse, seconds);
  }

  /** Reports that the login has failed. Without an error ID, there was no response. */
  private handleFailure(errorId?: number): void {
    // If the connection has dropped, a request may still be waiting for its response. It must not fail a second time.
    this.end();
    if (!errorId) this.unanswered++;
    this.handlers.onRefused(errorId);
  }
}
