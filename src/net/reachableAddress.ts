import { AppConfig } from '../core/config/AppConfig.ts';
import { hub } from '../hub.ts';

const ONLINE = 2;

/** The address under which a server is to be reached: the native shell can lead it elsewhere. */
export function reachableAddress(url: string): string {
  if (!AppConfig.USE_GREATWALL || AppConfig.ENV !== ONLINE) return url;
  const parts = hub.GSdkHelper.getUrlMeta(url);
  return parts ? hub.GSdkHelper.getGreatWallUrl(parts.scheme, parts.domain, parts.port, parts.path) : url;
}
