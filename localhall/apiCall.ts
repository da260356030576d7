import { createHash } from 'node:crypto';
import { xorBytes } from '../src/core/wire/frame.ts';
import { BODY_MASK, textToSign } from '../src/core/wire/httpApi.ts';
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

/**
 * The handlers of API calls. The keys consist of the two numbers that identify a call, "com/task". A reply without a
 * `status` gets status 0.
 */
export type ApiCalls = Record<string, (call: ApiCall) => object>;

/** Statuses that the client knows. For 1011, it shows the text in `msg`. */
export const BANNED = 15;
export const LOG_IN_AGAIN = 1002;
export const SHOW_TEXT = 1011;

export const deny = (status: number, msg: string) => ({ status, msg });

/** Calls whose reply is sent as plain JSON. All other replies are masked. */
const PLAIN_REPLIES = new Set(['1050/5']);

export function answerApi(visit: Visit, body: string): string {
  const fields = readBody(body);
  const name = `${fields.com}/${fields.task}`;
  const reply = JSON.stringify({ status: 0, ...handleCall(visit, name, fields) });
  return PLAIN_REPLIES.has(name) ? reply : JSON.stringify(Array.from(applyMask(utf8Api.encodeUtf8(reply))));
}

function handleCall(visit: Visit, name: string, fields: any): object {
  const { hall, origin, address } = visit;
  const sign = createHash('md5').update(textToSign(fields, hall.httpKey)).digest('hex').toUpperCase();
  if (fields.sign !== sign) return deny(SHOW_TEXT, '签名错误');

  const call = hall.calls[name];
  if (!call) {
    log.warn(`HTTP call ${name} has no handler`);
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
