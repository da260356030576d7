import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import type { Desk } from '../desk/Desk.ts';

const deskOf = (uid: number) => hub.userManager.getLocalUserData(uid).eff_paizhuo;
const levelOf = (uid: number) => D.itemDress[deskOf(uid)]?.dresslv ?? 0;

/** Whose desk all play on: that of the highest level, if it is more than the first and above the own one. */
export function ownerOfDesk(uids: readonly number[], me: number): number | null {
  const best = [...uids].sort((a, b) => levelOf(b) - levelOf(a))[0];
  return best !== undefined && levelOf(best) > Math.max(1, levelOf(me)) ? best : null;
}

/** Who sits down anew finds the finest desk of all, and is told whose it is. */
export function shareDesk({ gameDesk }: { gameDesk: Pick<Desk, 'exchange_to_desk'> }): void {
  if (globalData.matchID > 0 || globalData.bfID > 0 || !globalData.entergame?.isNormal) return;
  const owner = ownerOfDesk(
    globalData.deskPlayers.map(({ uid }) => uid),
    globalData.myUid,
  );
  if (owner === null) return;
  hub.uiManager.getUiFrm('uigamesharedesk', (form) => form.show(owner));
  gameDesk.exchange_to_desk(owner);
}
