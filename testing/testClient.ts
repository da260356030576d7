import { WebSocket } from 'ws';
import type { HallServer } from '../localhall/HallServer.ts';
import { AppConfig } from '../src/core/config/AppConfig.ts';
import { configHelper } from '../src/core/config/ConfigHelper.ts';
import { D } from '../src/core/config/D.ts';
import type { TableName } from '../src/core/config/tableNames.ts';
import { eventMananger } from '../src/core/events/EventMananger.ts';
import { EventName } from '../src/core/events/EventName.ts';
import type { EventKey } from '../src/core/events/Events.ts';
import { globalData } from '../src/core/state/GlobalData.ts';
import { decodeText } from '../src/core/tools/encoded.ts';
import { app } from '../src/engine/app.ts';
import { type Stop, setClock } from '../src/engine/clock.ts';
import { type Hub, hub } from '../src/hub.ts';
import { LoginMethod } from '../src/net/login/channels.ts';
import { createNetwork } from '../src/net/network.ts';
import { PatientClock } from './PatientClock.ts';

/** Stands in for every service that a test doesn't provide: all its methods exist and do nothing. */
const stubService: any = new Proxy(() => {}, { get: (_, name) => (name === 'then' ? undefined : stubService) });

/**
 * The client's network inside the test process, signed in as a guest to the test's hall server. A test can provide
 * `instances`, which are then available in `hub`. Windows don't open, but a test can read and answer the questions that
 * the client asks in dialogs.
 */
export class TestClient {
  /** The question that the dialog is showing at the moment. */
  question: { message: string; ok(): void; cancel(): void } | null = null;
  private stops: Stop[] = [];

  static async start(hall: HallServer, instances: Partial<Hub> = {}): Promise<TestClient> {
    const client = new TestClient();
    setClock(new PatientClock());
    Object.assign(globalThis, { WebSocket });
    Object.assign(AppConfig, decodeText(await (await fetch(`${hall.address}/resources/appconfig_0.txt`)).text()));

    for (const [name, text] of Object.entries(hall.resources.ab_config!)) {
      D[name.replace(/_\d+$/, '') as TableName] = configHelper.parse_json(text);
    }

    const network = createNetwork();
    Object.setPrototypeOf(hub, new Proxy({}, { get: () => stubService }));
    Object.assign(hub, { uiManager: client.windows(), addFeatures: async () => {} }, network, instances);
    client.stops = [network.msgHelper.wake(), network.loginService.wake()];

    const enter = () => {
      void hub.loginService.restoreScene();
      eventMananger.sendEvent(EventName.on_sys_login);
    };

    client.stops.push(eventMananger.AddListener(EventName.on_tcp_login_success, enter));
    hub.loginService.initLoginStrategy();
    await client.signIn();

    return client;
  }

  async signIn(): Promise<void> {
    const signedIn = this.nextEvent(EventName.on_tcp_login_success);
    hub.loginService.call_login({ loginMethod: LoginMethod.GUEST });
    await signedIn;
  }

  get uid(): number {
    return globalData.myUid;
  }

  /** Resolves with the arguments of the next event of this name. */
  nextEvent(name: EventKey): Promise<any[]> {
    return new Promise((resolve) => {
      const stop = eventMananger.AddListener(name, (...args: unknown[]) => {
        stop();
        resolve(args);
      });
    });
  }

  stop(): void {
    hub.loginService.switchAccount();
    for (const stop of this.stops) stop();
  }

  /** Replaces the window manager. Only the dialog for questions exists. */
  private windows(): Hub['uiManager'] {
    const question = { message: '', ok: () => {}, cancel: () => {} };
    const dialog = {
      show: () => {
        this.question = question;
      },
      hide: () => {
        this.question = null;
      },
      setMessage: (message: string) => Object.assign(question, { message }),
      setOkClickListener: (ok: () => void) => Object.assign(question, { ok }),
      setCancelClickListener: (cancel: () => void) => Object.assign(question, { cancel }),
    };

    const form = new Proxy(dialog, { get: (target: any, name) => target[name] ?? stubService });
    const getUiFrm = (name: string, callback?: (form: any) => void) => name === 'UiHallTip' && callback?.(form);
    const returnNull = () => null;

    return {
      getUiFrm,
      getUiFrmPromise: async () => null,
      get_loaded_ui: returnNull,
      getUIVisible: returnNull,
      uiRoot: app.scene.canvas,
    } as any;
  }
}
