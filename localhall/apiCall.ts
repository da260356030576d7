import { createHash } from 'node:crypto';
import { xorBytes } from '../src/core/wire/frame.ts';
import { BODY_MASK, textToSign } from '../src/core/wire/httpApi.ts';
import { Api, type ApiName, type ApiReply, type HttpCall } from '../src/core/wire/httpCalls.ts';
import { utf8Api } from '../src/core/wire/UTF8Api.ts';
import { log } from '../src/engine/log.ts';
import type { HallServer } from './HallServer.ts';
import type { Player } from './Players.ts';

/** One request to the signed HTTP API. */
export interface ApiCall {
  fields: any;
  /** The player, if `userId` and `token` of the request match. */
  player?: Player;
  hall: HallServer;
  /** The address at which the client reached this server. */
  origin: string;
  /** The client's IP address. */
  address: string;
}

type Visit = Pick<ApiCall, 'hall' | 'origin' | 'address'>;

type Content<Name extends ApiName> = (typeof Api)[Name] extends HttpCall<infer Data> ? Data : never;

/** The handlers of API calls. A handler has the name of its call. A reply without a `status` gets status 0. */
export type ApiCalls = { [Name in ApiName]?: (call: ApiCall) => Partial<ApiReply<Content<Name>>> };

/** Statuses that the client knows. For 1011, it shows the text in `msg`. */
export const BANNED = 15;
export const LOG_IN_AGAIN = 1002;
export const SHOW_TEXT = 1011;

export const deny = (status: number, msg: string) => ({ status, msg });

export function answerApi(visit: Visit, body: string): string {
  const fields = readBody(body);
  const name = nameOf(fields);
  const reply = JSON.stringify({ status: 0, ...handleCall(visit, name, fields) });
  const isPlain = name && Api[name].options.hasPlainReply;
  return isPlain ? reply : JSON.stringify(Array.from(applyMask(utf8Api.encodeUtf8(reply))));
}

/** Returns the name of the call that these fields belong to, or undefined if there is none. */
function nameOf(fields: any): ApiName | undefined {
  const names = Object.keys(Api) as ApiName[];
  return names.find((name) => `${Api[name].com}/${Api[name].task}` === `${fields.com}/${fields.task}`);
}

function handleCall(visit: Visit, name: ApiName | undefined, fields: any): object {
  const { hall, origin, address } = visit;
  const sign = createHash('md5').update(textToSign(fields, hall.httpKey)).digest('hex').toUpperCase();
  if (fields.sign !== sign) return deny(SHOW_TEXT, '签名错误');

  const call = name && hall.calls[name];
  if (!call) {
    log.warn(`HTTP call ${fields.com}/${fields.task} has no handler`);
    return deny(SHOW_TEXT, '本地服务器不认识该请求');
  }

  try {
    return call({ fields, player: hall.players.findByToken(fields.userId, fields.token), hall, origin, address });
  } catch (error) {
    log.error(`HTTP call ${name}:`, error);
    return deny(SHOW_TEXT, '本地服务器处理请求时出错');
  }
}

function readBody(body: string): any {
  try {
    // A body of `null` becomes an empty record, which later fails the signature check.
    return JSON.parse(utf8Api.decodeUtf8(applyMask(Uint8Array.from(JSON.parse(body))))) ?? {};
  } catch {
    return {};
  }
}

const applyMask = (bytes: Uint8Array) => xorBytes(bytes, BODY_MASK);
