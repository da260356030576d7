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

/** The words of a text, as a union type. */
type Words<Text extends string> = Text extends `${infer First} ${infer Rest}` ? First | Words<Rest> : Text;
/**
 * Turns space-separated field names into a type. All fields are strings, except that names ending in `List` are string
 * arrays.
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
   * Sends a command to the native shell and returns its immediate response. `advertcallid` marks the push messages about
   * an advertisement.
   */
  CallSDK(command: string, request?: object | null, callback?: null, advertcallid?: string): ret_msg;
  /** Sends a command whose response arrives later. The callback receives it. */
  CallSDK(command: string, request: object | null | undefined, callback: (response: ret_msg) => void): void;
  CallSDK(
    command: string,
    request?: object | null,
    callback?: ((response: ret_msg) => void) | null,
    advertcallid = '',
  ): ret_msg | undefined {
    log.debug('CallSDK', command);

    const shellMethod = env.native && SHELL_METHODS[env.os];
    if (!shellMethod) {
      // Without a shell that takes commands, every command succeeds at once.
      const response: ret_msg = { type: command, code: SUCCESS };
      if (!callback) return response;
      callback(response);
      return undefined;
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

  /** Defines a command to the native shell whose response arrives later. */
  protected asyncCommand<Told extends string = never, Sent extends string = never>(
    command: string,
    defaultFields?: object,
  ) {
    const send = this.rawCommand<Sent>(command, defaultFields);
    return async (request?: Fields<Sent>) => toReply<Told>(await send(request));
  }

  /** Defines a command to the native shell that returns its response at once. */
  protected syncCommand<Told extends string = never, Sent extends string = never>(command: string) {
    return (request?: Fields<Sent>) => toReply<Told>(this.CallSDK(command, request));
  }

  /**
   * Defines a command to the native shell without a response. If the shell sends one anyway, it arrives as
   * `on_platform_msg`.
   */
  protected oneWayCommand<Sent extends string = never, Fixed extends object = object>(
    command: string,
    defaultFields?: Fixed,
  ) {
    return (request?: Fields<Sent> & Partial<Fixed>): void => {
      const hasFields = !!defaultFields || !!request;
      this.CallSDK(command, hasFields ? { ...defaultFields, ...request } : null);
    };
  }

  /** Defines a command to the native shell that resolves to whether it succeeded. */
  protected booleanCommand<Sent extends string = never>(command: string, defaultFields?: object) {
    const send = this.rawCommand<Sent>(command, defaultFields);
    return async (request?: Fields<Sent>) => (await send(request)).code === SUCCESS;
  }

  /** Defines a command to the native shell that resolves to its unprocessed response. */
  protected rawCommand<Sent extends string = never>(command: string, defaultFields?: object) {
    return (request?: Fields<Sent>) =>
      new Promise<ret_msg>((resolve) => {
        this.CallSDK(command, { ...defaultFields, ...request }, resolve);
      });
  }
}

/** Returns the response's data with its code, or only the code if the command has failed. */
function toReply<Told extends string>({ code, data }: ret_msg): Reply<Told> {
  const hasSucceeded = code === SUCCESS;
  return (hasSucceeded ? { ...data, code } : { code }) as Reply<Told>;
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
