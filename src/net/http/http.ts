import { encodeWhole } from '../../core/tools/texts.ts';
import { clock } from '../../engine/clock.ts';

interface HttpResult {
  ok: 0 | 1;
  /** 0 if there was no response. */
  status: number;
  statusText: string;
  /** Only set if a response was loaded. */
  body?: string;
}

interface HttpOptions {
  /** How long to wait for the response, in milliseconds. */
  timeout?: number;
  headers?: Record<string, string>;
  /** An object is sent as a form, a text as it is. */
  params?: Record<string, unknown> | string | null;
  /** Whether the request continues if the page is closed. Browsers only allow this for less than 64 KB. */
  keepalive?: boolean;
}

const DEFAULT_TIMEOUT = 5000;
const NOT_MODIFIED = 304;

/**
 * HTTP client for browsers and the native app; the mini-game platform has its own. Every request returns a result and
 * never throws.
 */
export const http = {
  /** Sends a request. In the result, `ok` is 1 if the server has accepted it. */
  async request(
    method: string,
    url: string,
    { timeout, headers, params, keepalive }: HttpOptions = {},
  ): Promise<HttpResult> {
    const controller = new AbortController();
    const stopTimeout = clock.after(timeout || DEFAULT_TIMEOUT, () => controller.abort());
    const body = bodyOf(params);
    // If the response breaks off, the status that has already arrived is still returned.
    let status = 0;

    try {
      const response = await fetch(url, { method, headers, body, keepalive, signal: controller.signal });
      status = response.status;
      const text = await response.text();
      const hasSucceeded = response.ok || status === NOT_MODIFIED;
      return { ok: hasSucceeded ? 1 : 0, status, statusText: response.statusText, body: text };
    } catch (error) {
      const hasTimedOut = controller.signal.aborted;
      return { ok: 0, status, statusText: hasTimedOut ? 'http timeout' : String(error) };
    } finally {
      stopTimeout();
    }
  },
};

function bodyOf(params: HttpOptions['params']): string | undefined {
  if (!params) return undefined;
  return typeof params === 'string' ? params : formText(params);
}

/**
 * Returns the fields as the text of a form, `name=value&name=value`. Names and values are encoded, so that none of them
 * can add a field.
 */
export function formText(fields: Record<string, unknown>): string {
  const definedFields = Object.entries(fields).filter(([, value]) => value !== undefined);
  const pairs = definedFields.map(([name, value]) => `${encodeWhole(name)}=${encodeWhole(String(value))}`);
  return pairs.join('&');
}
