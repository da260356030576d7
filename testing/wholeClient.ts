import { inspect } from 'node:util';
import { beforeEach, type TestContext, vi } from 'vitest';
import { Connection } from '../localhall/Connection.ts';
import { type Desk, deskOf } from '../localhall/Desk.ts';
import { HallServer } from '../localhall/HallServer.ts';
import { closeRoom, ownTable } from '../localhall/handlers/friendsRooms.ts';
import { boot } from '../src/boot.ts';
import { eventMananger } from '../src/core/events/EventMananger.ts';
import { EventName } from '../src/core/events/EventName.ts';
import { globalData } from '../src/core/state/GlobalData.ts';
import { state } from '../src/core/state/state.ts';
import { app } from '../src/engine/app.ts';
import { files } from '../src/engine/assets/files.ts';
import { flushPromises, setClock, trackLoad, VirtualClock } from '../src/engine/clock.ts';
import { log } from '../src/engine/log.ts';
import { MemoryStore, setStorage } from '../src/engine/storage.ts';
import { hub } from '../src/hub.ts';
import { LoginMethod } from '../src/net/login/channels.ts';
import type { WindowName } from '../src/ui/forms/Forms.ts';
import { inProcessConnection } from './inProcessSocket.ts';

/** How long a short message must be visible to count as read, in seconds. */
const MIN_READ_TIME = 0.5;
/** How long the page is hidden by default, in milliseconds. After 6 seconds without a message, the client disconnects. */
const HIDDEN_TIME = 2500;
/** How long a test may wait without letting virtual time pass, in real seconds. */
const MAX_STANDSTILL = 10;

/** Stops virtual time while something is being loaded from the hall server, because loading takes real time. */
function loadInRealTime(hall: HallServer): void {
  const originalFetch = globalThis.fetch;
  const fetchCompletely = async (url: string, options?: RequestInit) => {
    // The time limits of requests are virtual, so they must not abort a request that takes real time.
    const response = await originalFetch(new URL(url, hall.address), { ...options, signal: undefined });
    return new Response(response.body && (await response.arrayBuffer()), response);
  };
  vi.stubGlobal('fetch', (url: string, options?: RequestInit) => trackLoad(fetchCompletely(url, options)));

  const readText = files.text;
  files.text = (url) => trackLoad(readText(url));
}

/** Copies a message without its zeros, empty texts and empty lists. The data of activities are sent as a JSON text. */
function withoutZeros(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(withoutZeros);
  if (typeof value !== 'object' || value === null) return value;

  const isEmpty = (field: unknown) => field === 0 || field === '' || (Array.isArray(field) && !field.length);
  const isIncluded = ([name, field]: [string, unknown]) => name === 'ret' || !isEmpty(field);
  const copyField = ([name, field]: [string, unknown]) => {
    const isJsonText = name === 'act_data' && typeof field === 'string';
    return [name, isJsonText ? JSON.stringify(withoutZeros(JSON.parse(field))) : withoutZeros(field)];
  };
  return Object.fromEntries(Object.entries(value).filter(isIncluded).map(copyField));
}

/**
 * The whole client with its hall server inside the test process, on virtual time. It is signed in and shows the hall.
 */
export class WholeClient {
  readonly time = setClock(new VirtualClock());
  readonly hall = new HallServer();
  readonly line = inProcessConnection(this.hall);
  /** Warnings and errors that were logged. */
  readonly problems: unknown[][] = [];
  /** Short messages that were visible for at least half a second, so that a player could read them. */
  readonly read: string[] = [];
  /** Whether the hall leaves out everything that is 0 or empty, as some servers do. */
  leavesOutZeros = true;
  private message = { text: '', seconds: 0 };
  private stopFrames = () => {};
  /** State of the session in the hall, before any table was entered. */
  private session: object = {};

  constructor() {
    beforeEach((test) => {
      void this.watchStandstill(test);
      // A table that was already open stays open, because the next test may need it.
      if (hub.scenceManager?.isInHall()) test.onTestFailed(() => this.leaveTable());
    });
  }

  /** The desk at which the player sits, if any. */
  get desk(): Desk | undefined {
    const player = this.hall.players.find(globalData.myUid);
    return player && deskOf(this.hall, player);
  }

  async start(): Promise<void> {
    const { hall, line } = this;
    await hall.start();
    setStorage(new MemoryStore());
    vi.stubGlobal('WebSocket', line.Socket);
    // For players who save data, the hall doesn't load a table ahead. Here, its 3D code would run and fail.
    vi.stubGlobal('navigator', { connection: { saveData: true } });
    loadInRealTime(hall);
    this.adaptMessages();
    log.write = (level, ...parts) => {
      if (level === 'error' || level === 'warn') this.problems.push([level, ...parts]);
    };

    boot();
    this.stopFrames = app.run();
    app.frameEnd.on((seconds) => this.readMessage(seconds));
    void hub.myApp.start();
    await this.seen('uiLoginMain');
    hub.loginService.call_login({ loginMethod: LoginMethod.GUEST });
    await this.seen('UiHallMain');
    await this.time.pass(3000);

    const fields = Object.entries(Object.getOwnPropertyDescriptors(state));
    const writableFields = fields.filter(([, { writable }]) => writable);
    this.session = Object.fromEntries(writableFields.map(([name, { value }]) => [name, value]));
  }

  /**
   * Simulates reloading the page: after the login, the client returns to the table and gets everything about it from
   * the server.
   */
  async reload(): Promise<void> {
    await hub.scenceManager.enter_hall();
    Object.assign(state, this.session);
    hub.loginService.TCPLogin();
    await this.until('the way back', () => hub.scenceManager.isInGamesceen());
    // Waits until the table is restored and the animations that follow have ended.
    await this.time.pass(3500);
  }

  /**
   * Hides the page for `duration` milliseconds, as if the player looked at another app: nothing is drawn and animations
   * stand still, while messages and timers go on.
   */
  hidePage(duration = HIDDEN_TIME): void {
    this.stopFrames();
    app.hidden.emit();
    this.time.after(duration, () => {
      this.stopFrames = app.run();
      app.shown.emit();
    });
  }

  /** Leaves the table, and ends its hand or friend room. This happens automatically after a failed test. */
  async leaveTable(): Promise<void> {
    // First on the server: after a dropped connection, it would otherwise take the player back to the table.
    const player = this.hall.players.find(globalData.myUid);
    const friendRoom = player && ownTable(this.hall, player);
    if (friendRoom) closeRoom(this.hall, friendRoom);
    this.desk?.stop();
    this.hall.setPlace(globalData.myUid, {});
    eventMananger.sendEvent(EventName.on_gamebf__closeroom);
    await this.time.pass(20_000);
    this.problems.length = 0;
  }

  async stop(): Promise<void> {
    this.stopFrames();
    await this.hall.stop();
  }

  /**
   * Reports an error if a test waits for a response without letting virtual time pass. Because it would never end, time
   * then passes automatically.
   */
  private async watchStandstill({ onTestFinished }: TestContext): Promise<void> {
    let isOver = false;
    let seconds = 0;
    onTestFinished(() => {
      isOver = true;
      if (seconds === MAX_STANDSTILL)
        throw new Error('The test has waited without letting virtual time pass. Use advanceUntilDone for responses.');
    });

    while (!isOver) {
      const time = this.time.now();
      await new Promise((resolve) => setTimeout(resolve, 1000));
      // Loading code takes real time.
      await flushPromises();
      if (seconds === MAX_STANDSTILL) await this.time.pass(1000);
      else seconds = this.time.now() === time ? seconds + 1 : 0;
    }
  }

  /** Applies `leavesOutZeros` to everything that the hall sends as JSON. Table messages have a fixed layout. */
  private adaptMessages(): void {
    const { send } = Connection.prototype;
    const adapt = (content: object) =>
      this.leavesOutZeros && !(content instanceof Uint8Array) ? (withoutZeros(content) as object) : content;
    Connection.prototype.send = function (id, content, ...rest) {
      send.call(this, id, adapt(content), ...rest);
    };
  }

  /** Adds the current short message to `read` once it has been visible long enough. */
  private readMessage(frameSeconds: number): void {
    const toast = hub.uiManager.get_loaded_ui('UiToast');
    const text = toast?.node.activeInTree ? toast.desc.text : '';
    const seconds = text === this.message.text ? this.message.seconds + frameSeconds : 0;
    const wasRead = this.message.seconds >= MIN_READ_TIME;
    if (text && !wasRead && seconds >= MIN_READ_TIME) this.read.push(text);
    this.message = { text, seconds };
  }

  /** Lets virtual time pass until `check` returns a truthy value. */
  async until(description: string, check: () => unknown, seconds = 60): Promise<void> {
    for (let ms = 0; !check(); ms += 100) {
      if (ms > 1000 * seconds)
        throw new Error(`${description} didn't happen within ${seconds} s; ${this.describeState()}`);
      await this.time.pass(100);
    }
  }

  /** Details for error messages, to help with failures that only occur once in a hundred runs. */
  private describeState(): string {
    const windows = [...hub.uiManager.getLoadedUi().keys()].filter((name) => hub.uiManager.getUIVisible(name));
    const { place } = this.hall.players.find(globalData.myUid) ?? {};
    return inspect({ windows, place, problems: this.problems }, { depth: 4, breakLength: 120 });
  }

  /** Waits until a window is visible. */
  seen(name: WindowName, seconds?: number): Promise<void> {
    return this.until(name, () => hub.uiManager.getUIVisible(name), seconds);
  }
}
