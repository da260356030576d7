import { eventMananger } from '../src/core/events/EventMananger.ts';
import { EventName, EventUIBase } from '../src/core/events/EventName.ts';
import type { HallMessage } from '../src/core/wire/defineMessages.ts';
import { findMessage, type RequestName, withDefaults } from '../src/core/wire/hallMessages.ts';
import type { MessageC2S } from '../src/core/wire/messages.ts';
import { setSession } from '../src/demo/setSession.ts';
import { app } from '../src/engine/app.ts';
import { log } from '../src/engine/log.ts';
import { hub } from '../src/hub.ts';

interface SentRequest {
  /** The request's name in `Hall`. */
  request: RequestName;
  /** ID of the player or item that the request is about. It is sent in the header of the message. */
  key: number;
  [field: string]: unknown;
}

/** The content of a message of which the server has left out some fields. */
type Incomplete<T> = T extends (infer Entry)[]
  ? Incomplete<Entry>[]
  : T extends object
    ? { [Field in keyof T]?: Incomplete<T[Field]> }
    : T;

/**
 * For tests of services: a signed-in player, a server with a fixed response for each request, and windows that only
 * store their data.
 */
export class FakeHall {
  readonly sent: SentRequest[] = [];
  readonly toasts: string[] = [];
  readonly dots: Record<string, number> = {};
  private readonly forms = new Map<string, FakeForm>();

  /** A request without an entry in `replies` never gets a response. */
  constructor(readonly replies: { [Name in RequestName]?: object | ((fields: any) => object) } = {}) {
    log.write = (level, parts) => level === 'error' && console.error(...parts);
    setSession({ myUid: 500001, netState: true, loginState: true });
    Object.assign(hub, {
      msgHelper: { sendMsg: this.receive.bind(this) },
      loginService: { last_login_data: {} },
      scenceManager: { isInGamesceen: () => false, isInHall: () => true },
      uiManager: {
        isWindowName: () => true,
        getUiFrm: (name: string, run: (form: FakeForm) => void) => run(this.form(name)),
        getUiFrmPromise: async (name: string) => this.form(name),
        HideFrm: (name: string) => this.form(name).hide(),
        uiRoot: app.scene.canvas,
      },
      UiToast: { showToast: (text: string) => this.toasts.push(text) },
      GRedSystem: { setNews: (name: string, count: number) => Object.assign(this.dots, { [name]: count }) },
    });
  }

  form(name: string): FakeForm {
    const form = this.forms.get(name) ?? new FakeForm(name);
    this.forms.set(name, form);
    return form;
  }

  /** Names of the windows on the screen. */
  get open(): string[] {
    return [...this.forms.values()].filter((form) => form.node.active).map((form) => form.node.name);
  }

  push<Message extends HallMessage>({ id }: Message, content: Incomplete<Message['content']>): void {
    eventMananger.sendEvent(EventName.on_deal_hallmsg, id, withDefaults(id, content));
  }

  private receive(key: number, _module: number, message: MessageC2S, callback?: (response: object) => void): void {
    const id = message.GetFuncID();
    const fields = JSON.parse(JSON.stringify(message));
    const request = findMessage(id)!.name as RequestName;
    this.sent.push({ ...fields, request, key });

    const response = this.replies[request];
    if (!response) return;

    const createResponse = () => (typeof response === 'function' ? response(fields) : structuredClone(response));
    queueMicrotask(() => callback?.(withDefaults(id, createResponse())));
  }
}

export class FakeForm {
  isValid = true;
  readonly node: { name: string; active: boolean };
  /** The data that the window was last given. */
  view: any;

  constructor(name: string) {
    this.node = { name, active: false };
  }

  show(view?: unknown): void {
    this.node.active = true;
    this.view = view;
  }

  showAnim(view: unknown): void {
    this.view = view;
  }

  setData(view: unknown): void {
    this.view = view;
  }

  hide(): void {
    this.node.active = false;
    eventMananger.sendEvent(EventName.on_uibase_event, EventUIBase.on_ui_close, this.node.name);
  }
}
