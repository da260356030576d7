import { CallBackHelper } from '../../core/events/CallBackHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { parseRemoteJson } from '../../core/tools/remoteJson.ts';
import type { Stop } from '../../engine/clock.ts';
import { env, type OperatingSystem } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { callShell } from './nativeShell.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    on_platform_msg: [message: ret_msg];
  }
}

/** A message from the shell, which is the native app around the client: a response or a push message. */
export interface ret_msg {
  /** The number of the command that the message belongs to. */
  type: string;
  /** "0" if the command has succeeded. */
  code: string;
  /** Values that were sent along with the request, such as its callback ID. */
  info?: Record<string, any>;
  data?: Record<string, any>;
}

/** The words of a text, as a union type: `Words<'lat lon'>` is `'lat' | 'lon'`. */
type Words<Text extends string> = Text extends `${infer First} ${infer Rest}` ? First | Words<Rest> : Text;
/**
 * An object with these fields, whose names are separated by spaces. Fields whose names end in `List` are lists of
 * strings, all others are strings: `Fields<'id payList'>` is `{ id?: string; payList?: string[] }`.
 */
type Fields<Names extends string> = { [Name in Words<Names>]?: Name extends `${string}List` ? string[] : string };
/** The shell's response to a command. The fields are only present if the code is "0". */
export type Reply<Names extends string = never> = { code: string } & Fields<Names>;

export const SUCCESS = '0';
const FAILURE = '1';
/**
 * The method of the native shell that receives commands, by operating system. On other systems, no shell takes
 * commands.
 */
const SHELL_METHODS: Partial<Record<OperatingSystem, string>> = {
  ios: 'callSDKMethod:withJsonString:',
  android: 'doAndroidMessage',
};
/** Names of the global functions with which the native shell delivers its messages. */
const SHELL_CALLBACKS = ['nativeCallBackIOS', 'nativeCallBackAndroid'];

/**
 * Sends numbered commands to the shell, which is the native app around the client, and receives its responses. Without
 * a shell every command succeeds at once and returns no data. Message bodies aren't logged, because they contain
 * tokens, receipts and what the player copied.
 */
export class ShellCalls {
  readonly callback = new CallBackHelper();

  /** Defines the global functions that the native shell calls. */
  wake(): Stop {
    for (const name of SHELL_CALLBACKS) Reflect.set(globalThis, name, (text: string) => this.DealMsg(text));
    return () => {
      for (const name of SHELL_CALLBACKS) Reflect.deleteProperty(globalThis, name);
    };
  }

  /**
   * Sends a command to the native shell and returns its immediate response. If the actual response arrives later, the
   * `callback` receives it. `advertcallid` marks the push messages about an advertisement.
   */
  CallSDK(
    command: string,
    request?: object | null,
    callback?: ((response: ret_msg) => void) | null,
    advertcallid = '',
  ): ret_msg {
    log.debug('CallSDK', command);

    const shellMethod = env.native && SHELL_METHODS[env.os];
    if (!shellMethod) {
      const response: ret_msg = { type: command, code: SUCCESS };
      callback?.(response);
      return response;
    }

    // The shell sends this field back with its response.
    let returnedField: object | null = null;
    if (callback) returnedField = { callbackid: this.callback.saveCallback(null, callback) };
    else if (advertcallid) returnedField = { advertcallid };

    const hasBody = !!request || !!returnedField;
    const body = hasBody ? JSON.stringify({ ...request, ...returnedField }) : '';
    return parseMessage(callShell(shellMethod, command, body)) ?? { type: command, code: FAILURE };
  }

  /**
   * Called with every message from the native shell. Passes a response to the callback that waits for it. Any other
   * message is sent as the event `on_platform_msg`.
   */
  DealMsg(text: string): void {
    const message = parseMessage(text);
    if (!message) {
      log.debug('this > json解析失败', text.length);
      return;
    }

    log.debug('shell', message.type, message.code);
    const { callbackid } = message.info ?? {};
    if (!callbackid) {
      eventMananger.sendEvent(EventName.on_platform_msg, message);
      return;
    }

    try {
      this.callback.dealCallback(callbackid, message);
    } catch (error) {
      log.error('response of the shell', message.type, error);
    }
  }

  // ---- defining commands
  //
  // Each of these methods returns a function that sends the command. The type parameters list the fields of the response
  // and of the request, separated by spaces. For example, `asyncCommand<'idfa', 'name type'>('6000')` has the type
  // `(request?: { name?: string; type?: string }) => Promise<{ code: string; idfa?: string }>`.

  /** Defines a command whose response arrives later. */
  protected asyncCommand<ResponseNames extends string = never, RequestNames extends string = never>(
    command: string,
    defaultFields?: object,
  ) {
    const send = this.rawCommand<RequestNames>(command, defaultFields);
    return async (request?: Fields<RequestNames>) => toReply<ResponseNames>(await send(request));
  }

  /** Defines a command that resolves to whether it has succeeded. */
  protected booleanCommand<RequestNames extends string = never>(command: string, defaultFields?: object) {
    const send = this.rawCommand<RequestNames>(command, defaultFields);
    return async (request?: Fields<RequestNames>) => (await send(request)).code === SUCCESS;
  }

  /** Defines a command that resolves to the response as the native shell has sent it. */
  protected rawCommand<RequestNames extends string = never>(command: string, defaultFields?: object) {
    return (request?: Fields<RequestNames>) =>
      new Promise<ret_msg>((resolve) => {
        this.CallSDK(command, { ...defaultFields, ...request }, resolve);
      });
  }

  /** Defines a command that returns its response at once. */
  protected syncCommand<ResponseNames extends string = never, RequestNames extends string = never>(command: string) {
    return (request?: Fields<RequestNames>) => toReply<ResponseNames>(this.CallSDK(command, request));
  }

  /** Defines a command without a response. If the native shell sends one anyway, it arrives as `on_platform_msg`. */
  protected oneWayCommand<RequestNames extends string = never, Defaults extends object = object>(
    command: string,
    defaultFields?: Defaults,
  ) {
    return (request?: Fields<RequestNames> & Partial<Defaults>): void => {
      const hasFields = !!defaultFields || !!request;
      this.CallSDK(command, hasFields ? { ...defaultFields, ...request } : null);
    };
  }
}

/** Returns the response's data with its code, or only the code if the command has failed. */
function toReply<Names extends string>({ code, data }: ret_msg): Reply<Names> {
  const hasSucceeded = code === SUCCESS;
  return (hasSucceeded ? { ...data, code } : { code }) as Reply<Names>;
}

/** Parses a message from the native shell. Returns null if the text is empty or isn't a message. */
function parseMessage(text: string): ret_msg | null {
  try {
    const message = text ? parseRemoteJson(text) : null;
    return typeof message === 'object' ? message : null;
  } catch {
    // Don't log the error. Its message quotes a part of the text, which may contain private data such as login tokens.
    return null;
  }
}
