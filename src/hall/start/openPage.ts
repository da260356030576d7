import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';

/** Records of the server name addresses; only web pages among them are opened. */
export function isWebAddress(address: unknown): address is string {
  return typeof address === 'string' && /^https?:\/\//i.test(address);
}

/** Opens a page outside the game. */
export function openPage(address: unknown): void {
  if (!isWebAddress(address)) log.warn('no web address', address);
  else if (env.native) hub.GSdkHelper.openUrl({ urlStr: address });
  else window.open(address, '_blank', 'noopener');
}
