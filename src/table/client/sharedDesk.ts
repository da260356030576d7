import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import type { Desk } from '../desk/Desk.ts';

declare module '../../core/state/tableRecords.ts' {
  interface DeskPlayer {
    /** True for another player whose desk skin is shown on this device. */
    isHost?: boolean;
  }
}

const deskSkinOf = (uid: number) => hub.userManager.getLocalUserData(uid).eff_paizhuo;
const levelOf = (uid: number) => D.itemDress[deskSkinOf(uid)]?.dresslv ?? 0;

/**
 * Returns the id of the player with the best desk skin, which is then shown on this device. Returns null if that skin
 * has only level 1, or isn't better than the skin of `ownUid`, who then keeps their own.
 */
function findDeskOwner(uids: readonly number[], ownUid: number): number | null {
  const [bestOwner] = [...uids].sort((uidA, uidB) => levelOf(uidB) - levelOf(uidA));
  if (bestOwner === undefined) return null;

  const bestLevel = levelOf(bestOwner);
  const isShared = bestLevel > 1 && bestLevel > levelOf(ownUid);
  return isShared ? bestOwner : null;
}

/** The last desk at which the player was told whose skin is used. */
let announcedDesk = 0;

/** Shows the best desk skin among the players at the table. A player who has just sat down is told whose it is. */
export function shareDesk({ gameDesk }: { gameDesk: Pick<Desk, 'exchange_to_desk'> }): void {
  const { deskID, entergame, deskPlayers } = globalData;
  if (!globalData.isForCoins() || globalData.getMjconfig()?.table?.isWithoutCloth) return;

  const owner = findDeskOwner(
    deskPlayers.map(({ uid }) => uid),
    globalData.myUid,
  );
  if (owner === null) return;

  gameDesk.exchange_to_desk(owner);
  deskPlayers.find(({ uid }) => uid === owner)!.isHost = true;

  const hasJustSatDown = !!entergame?.isNormal && announcedDesk !== deskID;
  if (!hasJustSatDown) return;

  announcedDesk = deskID;
  hub.uiManager.getUiFrm('uigamesharedesk', (form) => form.show(owner));
}
