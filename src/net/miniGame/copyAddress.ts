import { copyText } from '../../engine/clipboard.ts';
import { hub } from '../../hub.ts';

/** Copies the address of a web page, because mini-games can't open one. The player can paste it into a browser. */
export async function copyAddress(address: string): Promise<void> {
  const isCopied = await copyText(address);
  hub.UiToast.showToast(isCopied ? '网址已复制，请在浏览器中打开' : '网址复制失败，请稍后重试');
}
