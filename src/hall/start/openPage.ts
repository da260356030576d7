import { copyText } from '../../engine/clipboard.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';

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

async function copyAddress(address: string): Promise<void> {
  const isCopied = await copyText(address);
  hub.UiToast.showToast(isCopied ? '网址已复制，请在浏览器中打开' : '网址复制失败，请稍后重试');
}
