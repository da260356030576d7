import { CallBackHelper } from '../../core/events/CallBackHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { parseRemoteJson } from '../../core/tools/remoteJson.ts';
import type { Stop } from '../../engine/clock.ts';
import { env, type OperatingSystem } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { callShell } from './nativeShell.ts';

/** What the shell sends, as an answer or unasked. */
export interface ret_msg {
  /** The command that it is about. */
  type: string;
  /** "0" is success. */
  code: string;
  /** What the request was marked with. */
  info?: Record<string, any>;
  data?: Record<string, any>;
}

type Words<Text extends string> = Text extends `${infer First} ${infer Rest}` ? First | Words<Rest> : Text;
/** Fields by their names in one text. The shell speaks in texts; only what is called a list is one. */
type Fields<Names extends string> = { [Name in Words<Names>]?: Name extends `${string}List` ? string[] : string };
/** The fields are there when the code is "0". */
export type Reply<Names extends string = never> = { code: string } & Fields<Names>;

export const SUCCESS = '0';
const FAILURE = '1';
/** Where the shell takes commands. Other systems have none. */
const ENTRIES: Partial<Record<OperatingSystem, string>> = {
  ios: 'callSDKMethod:withJsonString:',
  android: 'doAndroidMessage',
};
/** Global functions through which it answers. */
const CALLED_BY_SHELL = ['nativeCallBackIOS', 'nativeCallBackAndroid'];

/**
 * Numbered commands to the native shell, and its answers. Without a shell every command succeeds at once and tells
 * nothing. Bodies stay out of the log: they hold tokens, receipts and what the player copied.
 */
export class ShellCalls {
  readonly callback = new CallBackHelper();

  wake(): Stop {
    for (const name of CALLED_BY_SHELL) Reflect.set(globalThis, name, (text: string) => this.DealMsg(text));
    return () => {
      for (const name of CALLED_BY_SHELL) Reflect.deleteProperty(globalThis, name);
    };
  }

  /** The result is what the shell says at once; the callback gets what it says later. */
  CallSDK(
    command: string,
    request?: object | null,
    callback?: ((reply: ret_msg) => void) | null,
    advertcallid = '',
  ): unknown {
    log.debug('CallSDK', command);
    const entry = env.native && ENTRIES[env.os];
    if (!entry) {
      const reply: ret_msg = { type: command, code: SUCCESS };
      return callback ? callback(reply) : reply;
    }
    const callbackid = callback && this.callback.saveCallback(null, callback);
    const mark = callbackid ? { callbackid } : advertcallid && { advertcallid };
    const text = request || mark ? JSON.stringify({ ...request, ...(mark || {}) }) : '';
    return parse(callShell(entry, command, text)) ?? { type: command, code: FAILURE };
  }

  /** An answer goes to who waits for it, everything else to whom it may concern. */
  DealMsg(text: string): void {
    const message = parse(text);
    if (!message) return void log.debug('this > json解析失败', text.length);
    log.debug('shell', message.type, message.code);
    const { callbackid } = message.info ?? {};
    if (!callbackid) return void eventMananger.sendEvent(EventName.on_platform_msg, message);
    try {
      this.callback.dealCallback(callbackid, message);
    } catch (error) {
      log.error('answer of the shell', message.type, error);
    }
  }

  /** A command that is answered later. */
  protected asks<Told extends string = never, Sent extends string = never>(command: string, fixed?: object) {
    const hear = this.hears<Sent>(command, fixed);
    return async (request?: Fields<Sent>) => told<Told>(await hear(request));
  }

  /** A command that is answered at once. */
  protected reads<Told extends string = never, Sent extends string = never>(command: string) {
    return (request?: Fields<Sent>) => told<Told>(this.CallSDK(command, request) as ret_msg);
  }

  /** A command without an answer; should there be one, it comes as `on_platform_msg`. */
  protected tells<Sent extends string = never, Fixed extends object = object>(command: string, fixed?: Fixed) {
    return (request?: Fields<Sent> & Partial<Fixed>): void => {
      this.CallSDK(command, fixed || request ? { ...fixed, ...request } : null);
    };
  }

  /** A command that the shell agrees to or not. */
  protected agrees<Sent extends string = never>(command: string, fixed?: object) {
    const hear = this.hears<Sent>(command, fixed);
    return async (request?: Fields<Sent>) => (await hear(request)).code === SUCCESS;
  }

  /** A command whose answer is handed on as it came. */
  protected hears<Sent extends string = never>(command: string, fixed?: object) {
    return (request?: Fields<Sent>) =>
      new Promise<ret_msg>((done) => {
        this.CallSDK(command, { ...fixed, ...request }, done);
      });
  }
}

function told<Told extends string>({ code, data }: ret_msg): Reply<Told> {
  return { ...(code === SUCCESS && data), code } as Reply<Told>;
}

function parse(text: string): ret_msg | null {
  try {
    const message = text ? parseRemoteJson(text) : null;
    return typeof message === 'object' ? message : null;
  } catch {
    // The error would quote the text.
    return null;
  }
}
