import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import { SharePointType, share_type } from '../../net/share/SharePointType.ts';

/** Shares the game from the settlement of a hand: with a chat card on the mini-game platform, elsewhere with a link. */
export function shareHand(): void {
  if (env.miniGame) hub.shareHelper.doShare(SharePointType.type_6);
  else void hub.shareHelper.tryShare(share_type.type_6);
}
