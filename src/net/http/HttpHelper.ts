import { md5 } from 'js-md5';
import { AppConfig } from '../../core/config/AppConfig.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { parseRemoteJson } from '../../core/tools/remoteJson.ts';
import { fixedEncodeURIComponent } from '../../core/tools/texts.ts';
import { xorBytes } from '../../core/wire/frame.ts';
import { BODY_MASK, textToSign } from '../../core/wire/httpApi.ts';
import { toJson, utf8Api } from '../../core/wire/UTF8Api.ts';
import { clock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { platform } from '../miniGame/platform.ts';
import { reachableAddress } from '../reachableAddress.ts';
import { formText, http } from './http.ts';

declare module '../../hub.ts' {
  interface Hub {
    httpHelper: HttpHelper;
  }
}

export type Form = Record<string, unknown>;

const TIMEOUT = 5000;

interface Options {
  headers?: Record<string, string>;
  /** The body of the request. */
  params?: string;
  /** Time limit, in milliseconds. */
  timeout?: number;
}

/**
 * Sends HTTP requests. Every method returns the parsed response, or null if there is none. Calls of the operator's API
 * are sent with `callApi`.
 */
export class HttpHelper {
  /** Token of the current login. */
  http_token = '';
  /** The player's city or province, or 未知 if it couldn't be found. Null until the lookup has ended. */
  ipData: { city: string } | null = null;

  /** The fields that every call has. `com` and `task` identify the call. */
  getForm(com: number, task: number): Form {
    return {
      com: String(com),
      task: String(task),
      projectId: 1,
      requestTime: Math.floor(globalData.getServerTime() / 1000),
      apkId: AppConfig.ApkID,
      apkVer: AppConfig.versionCode,
      spId: 0,
      userId: globalData.myUid,
      token: this.http_token,
      appId: 0,
    };
  }

  // ---- calls of the operator's API

  /**
   * Sends a POST if there are `params`, otherwise a GET. A POST is signed, and its body is scrambled with `BODY_MASK`.
   * The response to a POST is scrambled as well, unless `isPlain` is true. `timeout` is in milliseconds.
   */
  async request<Reply>(url: string, params?: Form | null, timeout = TIMEOUT, isPlain = false): Promise<Reply | null> {
    log.debug('http', params ? 'POST' : 'GET', withoutQuery(url), params?.com, params?.task);
    if (!params) return parseResponse(url, await requestText('GET', url, { timeout }));

    params.sign = md5(textToSign(params, AppConfig.HTTPKEY)).toUpperCase();
    const body = JSON.stringify(Array.from(this.getBytes_dov(toJson(params))));
    const text = await requestText('POST', url, { headers: apiHeaders(url), params: body, timeout });
    return parseResponse(url, text, isPlain ? parseRemoteJson : (json) => this.parseScrambled(json));
  }

  /** Like `request`, with the time limit in seconds. */
  getHttpJson<Reply>(
    url: string,
    params?: Form | null,
    seconds: number | null = 30,
    isPlain = false,
  ): Promise<Reply | null> {
    return this.request<Reply>(url, params, 1000 * (seconds ?? 0), isPlain);
  }

  /** Parses a scrambled response, which is a JSON array of bytes. */
  private parseScrambled(json: string): any {
    const bytes = Uint8Array.from(parseRemoteJson(json));
    return parseRemoteJson(this.getString_dov(bytes));
  }

  /** Scrambles a text. */
  getBytes_dov(text: string): Uint8Array {
    return this.getBytes_XOR(utf8Api.encodeUtf8(text));
  }

  /** Returns the text that was scrambled with `getBytes_dov`. */
  getString_dov(bytes: Uint8Array): string {
    return utf8Api.decodeUtf8(this.getBytes_XOR(bytes));
  }

  getBytes_XOR(bytes: Uint8Array): Uint8Array {
    return xorBytes(bytes, BODY_MASK);
  }

  // ---- other requests

  /** Loads a JSON file. In contrast to the responses of the API, its fields may be null. */
  async getJsonFile(url: string, seconds: number): Promise<unknown> {
    const text = await requestText('GET', url, { timeout: 1000 * seconds });
    return parseResponse(url, text, (json) => parseRemoteJson(json, true));
  }

  /** Sends a request to another service, without a signature and without scrambling the body. */
  async send<Reply>(
    method: 'GET' | 'POST',
    url: string,
    body?: string,
    headers?: Record<string, string>,
  ): Promise<Reply | null> {
    log.debug('http', method, withoutQuery(url));
    return parseResponse(url, await requestText(method, url, { headers, params: body }));
  }

  /** Sends a form to the account API. If `signed` is true and there is a token, the form is signed. */
  async requestToH5<Reply>(url: string, params?: Form | null, signed = false, token = ''): Promise<Reply | null> {
    const form = params ? accountForm(params, signed ? token : '') : {};
    return parseResponse(url, await requestAccountText(url, form));
  }

  /** Appends the parameters to the address as its query, without encoding them. */
  getUrl(url: string, params: Form): string {
    const separator = url.includes('?') ? '&' : '?';
    const pairs = Object.entries(params).map(([name, value]) => `${name}=${value}&`);
    return url + separator + pairs.join('');
  }
}

/** Returns the headers of a call of the operator's API. The mini-game platform sends its own. */
function apiHeaders(url: string): Record<string, string> | undefined {
  if (env.miniGame) return undefined;

  const isAccountCall = url === AppConfig.HTTPREGISTER;
  const usesSign = isAccountCall && onOffManager.getOnff('login_use_sign');
  return { 'Content-Type': 'application/json', ...(usesSign && { 'use-sign': 'true' }) };
}

/**
 * Returns the headers and the body of a request to the account API. With a token, the form is signed, and empty fields
 * are left out.
 */
function accountForm(params: Form, token: string): Options {
  const headers = {
    'Content-Type': 'application/x-www-form-urlencoded; charset=utf-8',
    time: String(Math.floor(clock.now() / 1000)),
  };
  if (!token) return { headers, params: formText(params) };

  const filledFields = Object.entries(params).filter(([, value]) => value != null && value !== '');
  filledFields.sort(([name], [otherName]) => (name < otherName ? -1 : 1));

  // The signature is the digest of all fields in alphabetical order, followed by the token.
  const pairs = filledFields.map(([name, value]) => `${name}=${fixedEncodeURIComponent(String(value))}&`);
  const sign = md5(`${pairs.join('')}token=${token}`).toUpperCase();

  return {
    headers: { ...headers, sign, Authorization: `Bearer ${token}` },
    params: formText(Object.fromEntries(filledFields)),
  };
}

/** Parses the text of a response. Returns null if there is no text, or if it can't be read. */
function parseResponse(url: string, text: string | null, parse: (text: string) => any = parseRemoteJson): any {
  if (text === null) return null;

  try {
    return parse(text);
  } catch {
    // Don't log the error, because it would quote the response.
    log.error('http', withoutQuery(url), 'unreadable reply');
    return null;
  }
}

/** Removes the query, because it may contain private data. */
function withoutQuery(url: string): string {
  return url.split('?')[0]!;
}

/** Sends a request. Returns the text of the response, or null if the request failed. */
async function requestText(method: 'GET' | 'POST', url: string, options: Options): Promise<string | null> {
  if (env.miniGame) return requestPlatformText(method, url, options);

  const { ok, status, statusText, body = '' } = await http.request(method, reachableAddress(url), options);
  if (ok) return body;

  logFailure(url, status, statusText);
  return null;
}

/** Like `requestText`, for the account API. Its address is never redirected, and failures are reported to the operator. */
async function requestAccountText(url: string, form: Options): Promise<string | null> {
  if (env.miniGame) return requestPlatformText('POST', url, form);

  const { ok, status, statusText, body = '' } = await http.request('POST', url, form);
  if (ok) return body;

  log.error('http', withoutQuery(url), status, statusText);
  hub.GExceptionReport.TRACKBACK('ERROR_HTTP', { url: withoutQuery(url), status, statusText, body: '' });
  return null;
}

/** Like `requestText`, for the mini-game platform, which has a time limit of its own. */
function requestPlatformText(
  method: 'GET' | 'POST',
  url: string,
  { headers, params }: Options,
): Promise<string | null> {
  return new Promise((resolve) => {
    const fail = (reason: unknown) => {
      logFailure(url, reason);
      resolve(null);
    };

    platform()!.request({
      url,
      method,
      data: params,
      dataType: 'json',
      header: headers,
      success: ({ statusCode, data }) => {
        const hasSucceeded = statusCode >= 200 && statusCode < 300;
        // The platform has parsed the response, unless it isn't JSON. Our own parser also removes what is unsafe or null.
        if (hasSucceeded) resolve(typeof data === 'string' ? data : JSON.stringify(data));
        else fail(statusCode);
      },
      fail: ({ errMsg }) => fail(errMsg),
    });
  });
}

function logFailure(url: string, ...reason: unknown[]): void {
  if (AppConfig.DEBUG_ERROR) log.error('http', withoutQuery(url), ...reason);
}
