import { globalData } from '../../core/state/GlobalData.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { hub } from '../../hub.ts';

export interface Balance {
  uid: number;
  cur_score: number;
}

/**
 * Returns the balances of all players at the desk in the room's currency. Balances that can't be fetched are left out,
 * so that the old ones stay.
 */
export async function loadDeskBalances(): Promise<Balance[]> {
  const { goldSiteID, deskPlayers } = globalData;
  const uids = deskPlayers.map(({ uid }) => uid);
  if (!globalData.isSuibeiRule()) {
    return uids.map((uid) => ({ uid, cur_score: hub.userManager.getLocalUserData(uid).gold_bean }));
  }

  const balances = uids.map(async (uid) => {
    const reply = successOrNull(await hub.deskService.getGoldDeskFC(goldSiteID, uid));
    return reply ? [{ uid, cur_score: reply.number }] : [];
  });

  return (await Promise.all(balances)).flat();
}
