import { md5 } from 'js-md5';
import { hub } from '../../../../hub.ts';

declare module '../../../../hub.ts' {
  interface Hub {
    canjuHttp: CanjuHttp;
  }
}

export type Params = Record<string, string | number>;

/** Every call answers in this envelope; `status` 0 is success. */
export interface Reply {
  status: number;
  data?: any;
}

const HEADERS = { 'Content-Type': 'raw', Accept: 'application/json,text/plain,*/*' };

/** Signed requests to the puzzle service, which is a server of its own. */
export class CanjuHttp {
  /** The values in the order of their names, then the token, which itself is never sent. */
  Raw(params: Params): string {
    const values = new Map(Object.entries(params).map(([name, value]) => [name.toLowerCase(), value]));
    const sorted = [...values.keys()].sort().map((name) => values.get(name));
    return md5(sorted.join('') + hub.canjuData.u_token);
  }

  /** Null when no answer came, or none that can be read. */
  sendRequest(path: string, params: Params, method: 'GET' | 'POST'): Promise<Reply | null> {
    const signed = { ...params, sign: this.Raw(params) };
    if (method === 'POST') return hub.httpHelper.send(method, path, JSON.stringify(signed), HEADERS);
    const pairs = Object.entries(signed).map(([name, value]) => `${name}=${value}`);
    return hub.httpHelper.send(method, path + encodeURI(`?${pairs.join('&')}`));
  }
}
