import { globalData } from '../../core/state/GlobalData.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { hub } from '../../hub.ts';
import { usesCoins } from '../../services/rooms/roomRows.ts';

export interface Balance {
  uid: number;
  cur_score: number;
}

/**
 * Returns the balances of all players at the desk in the room's currency. Balances that can't be fetched are left out,
 * so that the old ones stay.
 */
export async function loadDeskBalances(): Promise<Balance[]> {
  const { goldSiteID: room, deskPlayers } = globalData;
  const uids = deskPlayers.map(({ uid }) => uid);

  if (usesCoins(room)) {
    return uids.map((uid) => ({ uid, cur_score: hub.userManager.getLocalUserData(uid).gold_bean }));
  }

  // Balances in other currencies have to be requested one by one.
  const loadBalance = async (uid: number): Promise<Balance | null> => {
    const reply = successOrNull(await hub.deskService.getGoldDeskFC(room, uid));
    return reply ? { uid, cur_score: reply.number } : null;
  };

  const balances = await Promise.all(uids.map(loadBalance));
  return balances.filter((balance) => balance !== null);
}
