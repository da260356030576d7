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
}

const TIMEOUT = 5000;
const NOT_MODIFIED = 304;

/** The platform's HTTP client. Every request returns a result and never throws. */
export const http = {
  async request(method: string, url: string, { timeout, headers, params }: HttpOptions = {}): Promise<HttpResult> {
    const abort = new AbortController();
    const stop = clock.after(timeout || TIMEOUT, () => abort.abort());
    const body = params ? (typeof params === 'string' ? params : formText(params)) : undefined;
    let status = 0;
    try {
      const reply = await fetch(url, { method, headers, body, signal: abort.signal });
      status = reply.status;
      const text = await reply.text();
      return { ok: reply.ok || status === NOT_MODIFIED ? 1 : 0, status, statusText: reply.statusText, body: text };
    } catch (error) {
      return { ok: 0, status, statusText: abort.signal.aborted ? 'http timeout' : String(error) };
    } finally {
      stop();
    }
  },
};

/** Encodes names and values, so that none of them can add a field. */
export function formText(fields: Record<string, unknown>): string {
  const pairs = Object.entries(fields).filter(([, value]) => value !== undefined);
  return pairs.map(([name, value]) => `${encodeWhole(name)}=${encodeWhole(String(value))}`).join('&');
}
