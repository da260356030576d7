/*
 * Calls `shareDesk` once with two seated players and compares their `isHost` marks in seat order.
 * The cases differ only in whether the table's configuration returns a desk of its own.
 */
import { expect, test, vi } from 'vitest';
import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { setSession } from '../../demo/setSession.ts';
import { hub } from '../../hub.ts';
import { shareDesk } from './sharedDesk.ts';

test.each([
  ['the player with the best desk skin counts as the host', undefined, [undefined, true]],
  ['in a room with its own desk, nobody counts as the host', 'staticDesk_xuanwu', [undefined, undefined]],
])('%s', (_, roomDesk, hosts) => {
  const [me, other] = [1, 2];
  const deskPlayers = [me, other].map((uid, site) => ({ uid, site, score: 0 }));
  setSession({ myUid: me, deskPlayers });
  Object.assign(D, { itemDress: { 7: { dresslv: 3 } } });
  // Player 2 wears skin 7 with level 3. Skin 0 has no entry, so player 1 counts as level 0. As 3
  // is above both 1 and 0, player 2 owns the best skin.
  Object.assign(hub, { userManager: { getLocalUserData: (uid: number) => ({ eff_paizhuo: uid === other ? 7 : 0 }) } });
  vi.spyOn(globalData, 'getMjconfig').mockReturnValue({ table: { desk: () => roomDesk } } as never);

  shareDesk({ gameDesk: { exchange_to_desk: () => {} } });
  expect(globalData.deskPlayers.map(({ isHost }) => isHost)).toEqual(hosts);
});
