import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import type { Desk } from '../desk/Desk.ts';

declare module '../../core/state/tableRecords.ts' {
  interface DeskPlayer {
    /** All play on his desk. */
    isHost?: boolean;
  }
}

const deskOf = (uid: number) => hub.userManager.getLocalUserData(uid).eff_paizhuo;
const levelOf = (uid: number) => D.itemDress[deskOf(uid)]?.dresslv ?? 0;

/** Whose desk all play on: that of the highest level, if it is more than the first and above the own one. */
function ownerOfDesk(uids: readonly number[], me: number): number | null {
  const best = [...uids].sort((a, b) => levelOf(b) - levelOf(a))[0];
  return best !== undefined && levelOf(best) > Math.max(1, levelOf(me)) ? best : null;
}

/** The last desk of whose owner the player was told. */
let toldAt = 0;

/** All play on the finest desk; who sits down anew is told whose it is. */
export function shareDesk({ gameDesk }: { gameDesk: Pick<Desk, 'exchange_to_desk'> }): void {
  const { deskID, entergame, deskPlayers } = globalData;
  if (!globalData.isForCoins() || globalData.getMjconfig()?.table?.isWithoutCloth) return;
  const owner = ownerOfDesk(
    deskPlayers.map(({ uid }) => uid),
    globalData.myUid,
  );
  if (owner === null) return;
  gameDesk.exchange_to_desk(owner);
  deskPlayers.find(({ uid }) => uid === owner)!.isHost = true;
  if (!entergame?.isNormal || toldAt === deskID) return;
  toldAt = deskID;
  hub.uiManager.getUiFrm('uigamesharedesk', (form) => form.show(owner));
}
