import { inspect } from 'node:util';
import { vi } from 'vitest';
import { deskOf } from '../localhall/Desk.ts';
import { HallServer } from '../localhall/HallServer.ts';
import { boot } from '../src/boot.ts';
import { eventMananger } from '../src/core/events/EventMananger.ts';
import { EventName } from '../src/core/events/EventName.ts';
import { globalData } from '../src/core/state/GlobalData.ts';
import { state } from '../src/core/state/state.ts';
import { app } from '../src/engine/app.ts';
import { files } from '../src/engine/assets/files.ts';
import { inRealTime, useClock, VirtualClock } from '../src/engine/clock.ts';
import { log } from '../src/engine/log.ts';
import { MemoryStore, useStorage } from '../src/engine/storage.ts';
import { hub } from '../src/hub.ts';
import { LoginMethod } from '../src/net/login/channels.ts';
import { lineWithin } from './LineWithin.ts';

/** Seconds. */
const READING = 0.5;

/** The whole client with its hall server in the process of a test, on virtual time, signed in and in the hall. */
export class WholeClient {
  readonly time = useClock(new VirtualClock());
  readonly hall = new HallServer();
  readonly line = lineWithin(this.hall);
  /** Warnings and errors. */
  readonly problems: unknown[][] = [];
  /** The short messages that stood on the screen for half a second: what is said to nobody isn't among them. */
  readonly read: string[] = [];
  private message = { text: '', seconds: 0 };
  private stopFrames = () => {};
  /** The session as it is in the hall, before any table. */
  private session: object = {};

  async start(): Promise<void> {
    const { hall, line } = this;
    await hall.start();
    useStorage(new MemoryStore());
    vi.stubGlobal('WebSocket', line.Socket);
    const fetching = globalThis.fetch;
    vi.stubGlobal('fetch', (url: string, options?: RequestInit) =>
      inRealTime(
        fetching(new URL(url, hall.address), { ...options, signal: undefined }).then(
          async (answer) => new Response(answer.body && (await answer.arrayBuffer()), answer),
        ),
      ),
    );
    const read = files.text;
    files.text = (url) => inRealTime(read(url));
    log.write = (level, ...words) => {
      if (level === 'error' || level === 'warn') this.problems.push([level, ...words]);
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
    this.session = Object.fromEntries(
      fields.flatMap(([name, { writable, value }]) => (writable ? [[name, value]] : [])),
    );
  }

  /** The page is loaded anew: the login leads back to the table, of which nothing is known but what the server tells. */
  async reload(): Promise<void> {
    await hub.scenceManager.enter_hall();
    Object.assign(state, this.session);
    hub.loginService.TCPLogin();
    await this.until('the way back', () => hub.scenceManager.isInGamesceen());
    // The whole table comes, and what leads to it is shown.
    await this.time.pass(3500);
  }

  /** A hand that fails must not stay open for the next test, nor end in it. */
  async leaveTable(): Promise<void> {
    eventMananger.sendEvent(EventName.on_gamebf__closeroom);
    await this.time.pass(20_000);
    const player = this.hall.players.find(globalData.myUid);
    if (player) deskOf(this.hall, player)?.stop();
    this.hall.setPlace(globalData.myUid, {});
    this.problems.length = 0;
  }

  async stop(): Promise<void> {
    this.stopFrames();
    await this.hall.stop();
  }

  private readMessage(frame: number): void {
    const toast = hub.uiManager.get_loaded_ui('UiToast');
    const text = toast?.node.activeInTree ? toast.desc.text : '';
    const seconds = text === this.message.text ? this.message.seconds + frame : 0;
    if (text && seconds >= READING && this.message.seconds < READING) this.read.push(text);
    this.message = { text, seconds };
  }

  /** Passes virtual time until it is so. */
  async until(what: string, isSo: () => unknown, seconds = 60): Promise<void> {
    for (let ms = 0; !isSo(); ms += 100) {
      if (ms > 1000 * seconds) throw new Error(`${what} didn't happen within ${seconds} s; ${this.situation()}`);
      await this.time.pass(100);
    }
  }

  /** For who reads of a failure that comes once in a hundred runs. */
  private situation(): string {
    const windows = [...hub.uiManager.getLoadedUi().keys()].filter((name) => hub.uiManager.getUIVisible(name));
    const { place } = this.hall.players.find(globalData.myUid) ?? {};
    return inspect({ windows, place, problems: this.problems }, { depth: 4, breakLength: 120 });
  }

  seen(name: string, seconds?: number): Promise<void> {
    return this.until(name, () => hub.uiManager.getUIVisible(name), seconds);
  }
}
