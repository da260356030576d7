import { CallBackHelper } from '../../core/events/CallBackHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { parseRemoteJson } from '../../core/tools/remoteJson.ts';
import { copyText } from '../../engine/clipboard.ts';
import type { Stop } from '../../engine/clock.ts';
import { env, type OperatingSystem } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { getHost, getPort, getUrlMeta, USUAL_PORTS } from './addresses.ts';
import { nativeShell } from './nativeShell.ts';

declare module '../../hub.ts' {
  interface Hub {
    /** Without its private members, so that a test can replace single operations. */
    GSdkHelper: Pick<sdkHelper, keyof sdkHelper>;
  }
}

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

/** The shell speaks in texts; only what is called a list is one. */
type Fields<Name extends string> = { [Field in Name]?: Field extends `${string}List` ? string[] : string };
/** The fields are there when the code is "0". */
export type Reply<Name extends string = never> = { code: string } & Fields<Name>;

const SUCCESS = '0';
const FAILURE = '1';
const QQ_OR_WECHAT = 'thead tsex tnick openid unionid loginType';
/** Where the shell takes commands. Other systems have none. */
const ENTRIES: Partial<Record<OperatingSystem, string>> = {
  ios: 'callSDKMethod:withJsonString:',
  android: 'doAndroidMessage',
};
/** Global functions through which the shell answers. */
const CALLED_BY_SHELL = ['nativeCallBackIOS', 'nativeCallBackAndroid'];
