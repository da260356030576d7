import { md5 } from 'js-md5';
import { hub } from '../../../../hub.ts';

declare module '../../../../hub.ts' {
  interface Hub {
    canjuHttp: CanjuHttp;
  }
}

export type Params = Record<string, string | number>;

/** The format of every response from the puzzle service; `status` 0 means success. */
export interface Reply {
  status: number;
  data?: unknown;
}

const HEADERS = { 'Content-Type': 'raw', Accept: 'application/json,text/plain,*/*' };

/** Sends signed requests to the puzzle service, which runs on its own server. */
export class CanjuHttp {
  /**
   * Returns the signature of a request: a hash of its values, in the order of their names, and of the token, which
   * itself is never sent.
   */
  Raw(params: Params): string {
    const valuesByName = new Map(Object.entries(params).map(([name, value]) => [name.toLowerCase(), value]));
    const sortedNames = [...valuesByName.keys()].sort();
    const sortedValues = sortedNames.map((name) => valuesByName.get(name));
    return md5(sortedValues.join('') + hub.canjuData.u_token);
  }

  /** Sends a signed request to the puzzle service. Returns null if there is no response, or none that can be read. */
  sendRequest(path: string, params: Params, method: 'GET' | 'POST'): Promise<Reply | null> {
    const signedParams = { ...params, sign: this.Raw(params) };
    if (method === 'POST') return hub.httpHelper.send(method, path, JSON.stringify(signedParams), HEADERS);
    const pairs = Object.entries(signedParams).map(([name, value]) => `${name}=${value}`);
    return hub.httpHelper.send(method, path + encodeURI(`?${pairs.join('&')}`));
  }
}
