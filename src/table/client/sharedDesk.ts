import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { DeskPlayer } from '../../core/state/tableRecords.ts';
import { hub } from '../../hub.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import type { Desk } from '../desk/Desk.ts';

declare module '../../core/state/tableRecords.ts' {
  interface DeskPlayer {
    /** True for another player whose desk skin is shown on this device. */
    isHost?: boolean;
  }
}

const deskSkinOf = (uid: number) => hub.userManager.getLocalUserData(uid).eff_paizhuo;
const levelOf = (uid: number) => D.itemDress[deskSkinOf(uid)]?.dresslv ?? 0;

/** Shows the best desk skin among the players at the table. A player who has just sat down is told whose it is. */
export function shareDesk({ gameDesk }: { gameDesk: Pick<Desk, 'exchange_to_desk'> }): void {
  const table = globalData.getMjconfig()?.table;
  if (!globalData.isForCoins() || table?.isWithoutCloth) return;

  // A room's own desk is shown whatever skins the players have, so it belongs to none of them.
  const hasRoomDesk = !!table?.desk?.();
  if (hasRoomDesk) return;

  const owner = findDeskOwner(globalData.deskPlayers);
  if (!owner) return;

  gameDesk.exchange_to_desk(owner.uid);
  owner.isHost = true;
  announceOwnerOnce(owner.uid);
}

/**
 * Returns the player with the best desk skin, which is then shown on this device. Returns null if that skin has only
 * level 1, or isn't better than the player's own, which they keep in that case.
 */
function findDeskOwner(players: readonly DeskPlayer[]): DeskPlayer | null {
  const [bestOwner] = [...players].sort((a, b) => levelOf(b.uid) - levelOf(a.uid));
  if (!bestOwner) return null;

  const bestLevel = levelOf(bestOwner.uid);
  const isShared = bestLevel > 1 && bestLevel > levelOf(globalData.myUid);
  return isShared ? bestOwner : null;
}

/** The last desk at which the player was told whose skin is used. */
let announcedDesk = 0;

/** Tells a player who has just sat down whose desk skin is used. */
function announceOwnerOnce(ownerUid: number): void {
  const { deskID, entergame } = globalData;
  const hasJustSatDown = !!entergame?.isNormal && announcedDesk !== deskID;
  if (!hasJustSatDown) return;

  announcedDesk = deskID;
  showForm('uigamesharedesk', ownerUid);
}
