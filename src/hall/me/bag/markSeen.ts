import type { BagItem } from '../../../core/wire/hall/bag.ts';
import { hub } from '../../../hub.ts';
import { BAG_DOT } from '../../../services/player/UserBagManager.ts';

/** The mark goes at once; the server is told. */
export async function markSeen(entry: BagItem): Promise<void> {
  entry.new_flag = 0;
  hub.GRedSystem.decrementNews(BAG_DOT);
  await hub.userBagManager.cancelRedPoint({ type: 1, prop_ids: [entry.user_prop_id ?? 0] });
}
