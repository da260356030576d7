import { AppConfig } from '../../core/config/AppConfig.ts';
import { CallBackHelper } from '../../core/events/CallBackHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { app } from '../../engine/app.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { askToRetry } from '../askToRetry.ts';
import { askUntilAnswered } from '../questions.ts';
import { reachableAddress } from '../reachableAddress.ts';
import { newSocket } from './newSocket.ts';
import type { SocketAdapter, SocketEvents } from './SocketAdapter.ts';

declare module '../../hub.ts' {
  interface Hub {
    netHelper: NetHelper;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    on_net_connect: [result: typeof OPENED | typeof CONNECT_FAILED];
    on_net_disconnect: [reason: typeof CONNECTION_LOST | typeof CLOSE_REQUESTED];
    on_net_message: [bytes: Uint8Array];
  }
}

const OPENED = 1;
const CLOSED = 2;
/** Values of `wantTo`: the connection stays as it is, is being opened, or is being closed on request. */
const NO_CHANGE = 0;
const OPENING = 1;
export const CLOSING = 2;
/** Argument of `on_net_connect` and of the callbacks if the connection failed. */
const CONNECT_FAILED = 2;
/** Arguments of `on_net_disconnect`, which say why the connection has closed. */
export const CONNECTION_LOST = 1;
const CLOSE_REQUESTED = 2;

/**
 * Maximum duration of one attempt to connect, in seconds. `ASKING_TIMEOUT` applies while a dialog offers the player a
 * retry. It is shorter because an attempt that started without a network may not notice when the network is back.
 */
const ATTEMPT_TIMEOUT = 30;
const ASKING_TIMEOUT = 10;
const ATTEMPT_PAUSE = 500;
/** How long the client tries to connect before a dialog offers the player a retry, in milliseconds. */
const QUESTION_DELAY = 8000;
/**
 * Maximum pause before all addresses are tried again while the dialog is open, in milliseconds. It doubles each time, up
 * to the second value. Otherwise, the attempts of all players would overload a server that is just starting again.
 */
const ASKING_PAUSE = 2000;
const LONGEST_ASKING_PAUSE = 20_000;

/** The one connection to the hall and table servers. */
export class NetHelper {
  /** The change of the connection that is in progress: `NO_CHANGE`, `OPENING` or `CLOSING`. */
  wantTo: number = NO_CHANGE;
  private isOpen = false;
  private readonly socketCounter = { newest: 0 };
  private ws: SocketAdapter | null = null;
  private readonly callbackMap = new CallBackHelper();
  private currConnectInfoIdx = 0;
  /** Runs once the connection is open. The newest login replaces the callback of an earlier one. */
  private onConnected: () => void = () => {};
  private stopAttemptTimer: Stop = () => {};
  private isConnecting = false;
  private stopRetryTimer: Stop = () => {};
  private stopQuestionTimer: Stop = () => {};
  /** True while a dialog offers the player a retry. */
  private isAsking = false;
  private askingPause = ASKING_PAUSE;
  private endQuestion: Stop = () => {};
  private readonly wsEvents: SocketEvents = {
    opened: () => this.setState(OPENED),
    closed: () => this.setState(CLOSED),
    message: (data) => {
      if (typeof data !== 'string') eventMananger.sendEvent(EventName.on_net_message, data);
    },
    error: () => this.ws?.Close(),
  };

  wake(): Stop {
    // An attempt that started without a network may wait long for a response that can't arrive, so start again.
    return app.online.on(() => {
      if (!this.isConnecting) return;
      // The network may still need a moment, so the next attempts follow soon.
      this.askingPause = ASKING_PAUSE;
      this.tryAll();
    });
  }

  /** 1 if open, otherwise 0. A connection that is still opening counts as closed. */
  get WsState(): number {
    return this.isOpen ? 1 : 0;
  }

  /** `callback` gets 1 once the connection is open, or 2 if it failed. */
  connectServer(url: string, seconds = 2, callback?: (result: number) => void): void {
    const replacesOpenConnection = this.isOpen;
    // The callbacks of an earlier connection must not get the result of this one.
    if (replacesOpenConnection || this.wantTo !== NO_CHANGE) this.callbackMap.clearCallback();
    if (callback) this.callbackMap.saveCallback('connect', callback);

    // Browsers open no second connection to a server while another one is still opening, which takes minutes on a dead
    // network.
    if (this.wantTo === OPENING) this.ws?.Close();
    this.wantTo = OPENING;
    this.isOpen = false;

    const ws = newSocket(this.socketCounter);
    this.ws = ws;
    ws.Init(this.wsEvents);
    ws.Open(url);

    this.stopAttemptTimer();
    this.stopAttemptTimer = clock.after(seconds * 1000, () => {
      const isStillOpening = this.wantTo === OPENING && !this.isOpen;
      if (isStillOpening) ws.Close();
    });

    // The events of a replaced socket are ignored, so its end is reported here.
    if (replacesOpenConnection) eventMananger.sendEvent(EventName.on_net_disconnect, CLOSE_REQUESTED);
  }

  /**
   * Connects to the first address that responds, beginning with the one at `firstIndex`. A phone that switches to
   * another network is usually back within seconds. If it takes longer, a dialog offers the player a retry, while the
   * attempts continue.
   */
  TryConnect(onOpen: () => void, firstIndex = 0): void {
    this.stopConnecting();
    this.onConnected = onOpen;
    this.isConnecting = true;

    // Without a network, an attempt may neither open nor fail for a long time. The dialog therefore depends on a timer
    // and not on the result of an attempt.
    const hasAddresses = AppConfig.Server_Ip.length > 0;
    if (hasAddresses) this.stopQuestionTimer = clock.after(QUESTION_DELAY, () => this.askPlayer());
    else this.askPlayer();

    this.tryAll(firstIndex);
  }

  /** Tries to connect to one address after the other. */
  private tryAll(firstIndex = 0): void {
    this.stopRetryTimer();
    this.currConnectInfoIdx = firstIndex;
    this.tryNext();
  }

  private tryNext(): void {
    const address = AppConfig.Server_Ip[this.currConnectInfoIdx];
    if (!address) {
      // All addresses have failed, so start again with the first one after a pause.
      const pause = this.isAsking ? this.nextAskingPause() : ATTEMPT_PAUSE;
      this.stopRetryTimer = clock.after(pause, () => this.tryAll());
      return;
    }

    const timeout = this.isAsking ? ASKING_TIMEOUT : ATTEMPT_TIMEOUT;
    this.connectServer(reachableAddress(address), timeout, (result) => {
      if (result === OPENED) {
        this.stopConnecting();
        this.onConnected();
        return;
      }

      this.currConnectInfoIdx++;
      this.stopRetryTimer = clock.after(ATTEMPT_PAUSE, () => this.tryNext());
    });
  }

  /** Returns a random pause, so that the players who have lost the connection together don't come back together. */
  private nextAskingPause(): number {
    const longest = this.askingPause;
    this.askingPause = Math.min(2 * longest, LONGEST_ASKING_PAUSE);
    return longest * (1 - Math.random() / 2);
  }

  /** Offers the player a retry. The attempts to connect continue meanwhile, and the dialog closes once one succeeds. */
  private askPlayer(): void {
    this.isAsking = true;
    this.askingPause = ASKING_PAUSE;
    hub.UiWaiting.hideWaiting();

    const retry = () => {
      if (this.isOpen) return;
      hub.UiWaiting.showWaiting('连接中...', 8);
      // If this started with the first address again, players who tap early would never get past one that doesn't respond.
      const nextIndex = this.currConnectInfoIdx + 1;
      this.TryConnect(this.onConnected, nextIndex < AppConfig.Server_Ip.length ? nextIndex : 0);
    };

    const closeQuestion = askUntilAnswered((onDropped) =>
      askToRetry('连接失败,请检查您的网络状态。', retry, 0, onDropped),
    );

    this.endQuestion = () => {
      this.isAsking = false;
      this.endQuestion = () => {};
      closeQuestion();
    };
  }

  /** Ends the repeated attempts to connect, and closes the dialog that offers a retry. */
  private stopConnecting(): void {
    this.isConnecting = false;
    this.stopRetryTimer();
    this.stopQuestionTimer();
    this.endQuestion();
  }

  /** `callback` runs once the connection is closed, or at once if none was open. */
  close(callback?: () => void): void {
    this.stopAttemptTimer();
    this.stopConnecting();

    if (!this.isOpen && callback) {
      if (this.wantTo === OPENING) this.closeSocket();
      callback();
      return;
    }

    if (callback) this.callbackMap.saveCallback('disconnect', callback);
    this.closeSocket();
  }

  /** Messages are dropped if the connection has ended or is closing. */
  send(bytes: Uint8Array): void {
    const isOpening = this.wantTo === OPENING;
    const isUsable = this.isOpen && this.wantTo !== CLOSING;
    if (isOpening || isUsable) this.ws?.Send(bytes);
  }

  /** Called when the socket has opened (`event` is 1) or closed (2). */
  setState(event: number): void {
    const { isOpen, wantTo } = this;
    const hasOpened = event === OPENED;

    const hasAttemptEnded = !isOpen && wantTo === OPENING;
    if (hasAttemptEnded) {
      // The callback already sends the first login request. `send` allows that because `wantTo` is still `OPENING`.
      this.callbackMap.dealCallback('connect', event);
      this.isOpen = hasOpened;
      this.wantTo = NO_CHANGE;
      eventMananger.sendEvent(EventName.on_net_connect, hasOpened ? OPENED : CONNECT_FAILED);
      return;
    }

    const hasConnectionEnded = isOpen && event === CLOSED && wantTo !== OPENING;
    if (hasConnectionEnded) {
      const wasRequested = wantTo === CLOSING;
      this.isOpen = false;
      this.wantTo = NO_CHANGE;
      if (wasRequested) this.callbackMap.dealCallback('disconnect', CLOSED);
      eventMananger.sendEvent(EventName.on_net_disconnect, wasRequested ? CLOSE_REQUESTED : CONNECTION_LOST);
      return;
    }

    log.debug('socket', isOpen, event, wantTo);
  }

  private closeSocket(): void {
    this.wantTo = CLOSING;
    this.ws?.Close();
  }
}
