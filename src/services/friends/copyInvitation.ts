import { copyText } from '../../engine/clipboard.ts';
import { hub } from '../../hub.ts';

/**
 * Copies an invitation to a friend room, for platforms that can't send one. Players have to pass it on to their friends
 * themselves.
 */
export async function copyInvitation(roomNumber: number | string): Promise<void> {
  const isCopied = await copyText(`来和我一起打牌吧！房号：${roomNumber}`);
  hub.UiToast.showToast(isCopied ? '房号已复制，快去发给好友吧！' : `把房号${roomNumber}告诉好友吧！`);
}
