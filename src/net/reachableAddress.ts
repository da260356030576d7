import { AppConfig } from '../core/config/AppConfig.ts';
import { hub } from '../hub.ts';

const ONLINE_ENV = 2;

/** Returns the address at which a server can be reached. The native shell may redirect requests to a different one. */
export function reachableAddress(url: string): string {
  const mayBeRedirected = AppConfig.USE_GREATWALL && AppConfig.ENV === ONLINE_ENV;
  if (!mayBeRedirected) return url;

  const parts = hub.GSdkHelper.getUrlMeta(url);
  if (!parts) return url;

  return hub.GSdkHelper.getGreatWallUrl(parts.scheme, parts.domain, parts.port, parts.path);
}
