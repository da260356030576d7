import { md5 } from 'js-md5';
import { AppConfig } from '../../core/config/AppConfig.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { readJson } from '../../core/tools/encoded.ts';
import { parseRemoteJson } from '../../core/tools/remoteJson.ts';
import { fixedEncodeURIComponent } from '../../core/tools/texts.ts';
import { xorBytes } from '../../core/wire/frame.ts';
import { BODY_MASK, textToSign } from '../../core/wire/httpApi.ts';
import { utf8Api } from '../../core/wire/UTF8Api.ts';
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

/** For responses that aren't masked. */
const asIs = (response: any) => response;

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

  getHttpJson<Reply>(
    url: string,
    params?: Form | null,
    seconds: number | null = 30,
    isPlain = false,
  ): Promise<Reply | null> {
    return this.request<Reply>(url, params, 1000 * (seconds ?? 0), isPlain);
  }

  /** Loads a JSON file. In contrast to the responses of the API, its fields may be null. */
  getJsonFile(url: string, seconds: number): Promise<unknown> {
    if (env.miniGame) return platformRequest('GET', url, undefined, asIs);
    return plainRequest('GET', url, undefined, asIs, { timeout: 1000 * seconds, keepsNull: true });
  }

  /**
   * Sends a POST if there are `params`, otherwise a GET. A POST is signed, and its body is scrambled with `BODY_MASK`.
   * The response to a POST is scrambled as well, unless `isPlain` is true. Scrambled data is sent as a JSON array of
   * bytes.
   */
  async request<Reply>(url: string, params?: Form | null, timeout = TIMEOUT, isPlain = false): Promise<Reply | null> {
    const method = params ? 'POST' : 'GET';
    let body: string | undefined;
    if (params) {
      const scrambledBytes = this.getBytes_dov(JSON.stringify(signed(params)));
      body = JSON.stringify(Array.from(scrambledBytes));
    }

    const isResponseScrambled = !!params && !isPlain;
    const unscramble = (bytes: any) => readJson(this.getBytes_XOR(Uint8Array.from(bytes)));
    const parse = isResponseScrambled ? unscramble : asIs;

    log.debug('http', method, withoutQuery(url), params?.com, params?.task);
    if (env.miniGame) return platformRequest(method, url, body, parse);

    const headers: Record<string, string> = {};
    if (params) {
      headers['Content-Type'] = 'application/json';
      const isAccountCall = url === AppConfig.HTTPREGISTER;
      if (isAccountCall && onOffManager.getOnff('login_use_sign')) headers['use-sign'] = 'true';
    }

    return plainRequest(method, url, body, parse, { headers, timeout });
  }

  /** Sends a request to another service, without a signature and without scrambling the body. */
  send<Reply>(
    method: 'GET' | 'POST',
    url: string,
    body?: string,
    headers?: Record<string, string>,
  ): Promise<Reply | null> {
    log.debug('http', method, withoutQuery(url));
    if (env.miniGame) return platformRequest(method, url, body, asIs, headers);
    return plainRequest(method, url, body, asIs, { headers });
  }

  /** Sends a form to the account API. If `signed` is true and there is a token, the form is signed. */
  async requestToH5<Reply>(url: string, params?: Form | null, signed = false, token = ''): Promise<Reply | null> {
    const signingToken = signed ? token : '';
    const { headers, body } = params ? accountForm(params, signingToken) : {};
    if (env.miniGame) return platformRequest('POST', url, body, asIs, headers);

    const { ok, status, statusText, body: text = '' } = await http.request('POST', url, { headers, params: body });
    if (ok) return tryParse(url, () => parseRemoteJson(text));

    log.error('http', withoutQuery(url), status, statusText);
    hub.GExceptionReport.TRACKBACK('ERROR_HTTP', { url: withoutQuery(url), status, statusText, body: '' });

    return null;
  }

  getBytes_dov(text: string): Uint8Array {
    return this.getBytes_XOR(utf8Api.encodeUtf8(text));
  }

  getBytes_XOR(bytes: Uint8Array): Uint8Array {
    return xorBytes(bytes, BODY_MASK);
  }

  /** Unused so far; for servers that scramble their responses. */
  getString_dov(bytes: Uint8Array): string {
    return utf8Api.decodeUtf8(this.getBytes_XOR(bytes));
  }

  /** Appends the parameters to the address as its query, without encoding them. */
  getUrl(url: string, params: Form): string {
    const separator = url.includes('?') ? '&' : '?';
    const pairs = Object.entries(params).map(([name, value]) => `${name}=${value}&`);
    return url + separator + pairs.join('');
  }
}

/** Adds the signature to `params` and returns the same object. */
function signed(params: Form): Form {
  params.sign = md5(textToSign(params, AppConfig.HTTPKEY)).toUpperCase();
  return params;
}

/**
 * Returns the headers and the body of a request to the account API. With a token, the form is signed, and empty fields
 * are left out.
 */
function accountForm(params: Form, token: string): { headers?: Record<string, string>; body?: string } {
  const headers = {
    'Content-Type': 'application/x-www-form-urlencoded; charset=utf-8',
    time: String(Math.floor(clock.now() / 1000)),
  };
  if (!token) return { headers, body: formText(params) };

  const filledFields = Object.entries(params).filter(([, value]) => value != null && value !== '');
  filledFields.sort(([name], [otherName]) => (name < otherName ? -1 : 1));

  // The signature is the digest of all fields in alphabetical order, followed by the token.
  const pairs = filledFields.map(([name, value]) => `${name}=${fixedEncodeURIComponent(String(value))}&`);
  const sign = md5(`${pairs.join('')}token=${token}`).toUpperCase();

  return {
    headers: { ...headers, sign, Authorization: `Bearer ${token}` },
    body: formText(Object.fromEntries(filledFields)),
  };
}

/** Returns the result of `parse`, or null if the response can't be read. */
function tryParse<Reply>(url: string, parse: () => Reply): Reply | null {
  try {
    return parse();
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

/** Sends a request from a browser or the native app. Returns the parsed response, or null if the request failed. */
async function plainRequest(
  method: 'GET' | 'POST',
  url: string,
  params: string | undefined,
  parse: (response: any) => any,
  {
    headers,
    timeout = TIMEOUT,
    keepsNull,
  }: { headers?: Record<string, string>; timeout?: number; keepsNull?: boolean },
): Promise<any> {
  const result = await http.request(method, reachableAddress(url), { timeout, headers, params });
  if (result.ok) return tryParse(url, () => parse(parseRemoteJson(result.body ?? '', keepsNull)));

  if (AppConfig.DEBUG_ERROR) log.error('http', withoutQuery(url), result.status, result.statusText);
  return null;
}

/**
 * Sends a request on the mini-game platform, which has a time limit of its own. Returns the parsed response, or null if
 * the request failed.
 */
function platformRequest(
  method: 'GET' | 'POST',
  url: string,
  data: string | undefined,
  parse: (response: any) => any,
  header?: Record<string, string>,
): Promise<any> {
  return new Promise((resolve) => {
    const fail = (reason: unknown) => {
      if (AppConfig.DEBUG_ERROR) log.error('http', withoutQuery(url), reason);
      resolve(null);
    };

    platform()!.request({
      url,
      method,
      data,
      dataType: 'json',
      header,
      success: ({ statusCode, data: response }) => {
        if (statusCode === 200) resolve(tryParse(url, () => parse(response)));
        else fail(statusCode);
      },
      fail: ({ errMsg }) => fail(errMsg),
    });
  });
}
