import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { copyAddress } from '../../net/miniGame/copyAddress.ts';

/** Returns true if an address sent by the server is a web page. Other addresses must not be opened. */
export function isWebAddress(address: unknown): address is string {
  return typeof address === 'string' && /^https?:\/\//i.test(address);
}

/** Opens a web page outside the game. A mini-game can't do that, so the player gets the address to paste it. */
export function openPage(address: unknown): void {
  if (!isWebAddress(address)) log.warn('no web address', address);
  else if (env.native) hub.GSdkHelper.openUrl({ urlStr: address });
  else if (env.miniGame) void copyAddress(address);
  else window.open(address, '_blank', 'noopener');
}
