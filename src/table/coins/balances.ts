import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { done } from '../../services/shared/replies.ts';

/** What a player at the desk has. */
export interface Balance {
  uid: number;
  cur_score: number;
}

/** What everybody has now, in the room's currency. Who can't be asked about keeps what he had. */
export async function balancesAtDesk(): Promise<Balance[]> {
  const { goldSiteID, deskPlayers } = globalData;
  const uids = deskPlayers.map(({ uid }) => uid);
  if (!globalData.isSuibeiRule()) {
    return uids.map((uid) => ({ uid, cur_score: hub.userManager.getLocalUserData(uid).gold_bean }));
  }
  const replies = await Promise.all(uids.map((uid) => hub.deskService.getGoldDeskFC(goldSiteID, uid)));
  return uids.flatMap((uid, at) => {
    const reply = done(replies[at]);
    return reply ? { uid, cur_score: reply.number } : [];
  });
}
