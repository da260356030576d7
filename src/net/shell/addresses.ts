interface UrlParts {
  scheme: string;
  domain: string;
  port: string;
  path: string;
}

const URL_PARTS = /^(\w+):\/\/([^/:]+)(?::(\d+))?\/(.*)$/s;
const DOMAIN = /[a-z\d][a-z\d-]{0,62}(?:\.[a-z\d][a-z\d-]{0,62})+\.?/i;
export const DEFAULT_PORTS: Record<string, string | undefined> = { http: '80', ws: '80', https: '443', wss: '443' };

/** Splits a URL into its parts. Returns null if it has no "/" after the host. */
export function getUrlMeta(url: string): UrlParts | null {
  const [, scheme, domain, port = '', path] = URL_PARTS.exec(url) ?? [];
  return scheme ? { scheme, domain: domain!, port, path: path! } : null;
}

/** Returns the first domain name in the text, or the whole text if it has none. */
export function getHost(text: string): string {
  return DOMAIN.exec(text)?.[0] ?? text;
}

/** Returns the first port in the text, or an empty string if it has none. */
export function getPort(text: string): string {
  return /:(\d+)/.exec(text)?.[1] ?? '';
}
