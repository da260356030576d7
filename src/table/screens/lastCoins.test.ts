/*
 * Plays through what happens at a coin table when a player's last coins are gone: buying new ones,
 * the popup for them, and a lost connection. One client and one table serve all tests, so each
 * test starts from the state that the previous one left. The tests push server messages to the
 * client by hand and then let time pass, so the waits decide which announcements are still running
 * when the next message arrives.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { MahjongDesk } from '../../../localhall/mahjong/MahjongDesk.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableData, tableDataOrNull } from '../../core/state/openTable.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { mjDataBase } from '../client/mjDataBase.ts';

const client = new WholeClient();
const { time, hall } = client;

beforeAll(async () => {
  await client.start();
  void hub.deskManager.checkAndEnterGameByRoomId(1011);
  // The guide popup is hidden whenever the condition is checked. A discard on the board shows that
  // the hand is under way.
  await client.until('a discard', () => {
    if (hub.uiManager.getUIVisible('uigameguidepop')) hub.uiManager.HideFrm('uigameguidepop');
    return tableDataOrNull(mjDataBase)?.board?.seats.some(({ discards }) => discards.length);
  });
  // Nobody moves from now on, so that the hand can't end during the tests.
  vi.spyOn(MahjongDesk.prototype as any, 'handleAnswer').mockImplementation(() => {});
});
afterAll(async () => {
  await client.leaveTable();
  await client.stop();
});

/** Lets three players win, which takes several seconds to announce, and takes away a player's last coins. */
function payLastCoins(brokeUid: number): void {
  const players = globalData.deskPlayers.map(({ uid }) => ({
    user_id: uid,
    cur_score: uid === brokeUid ? 0 : 5000,
    real_score: uid === brokeUid ? -300 : 100,
    is_kick: Number(uid === brokeUid),
  }));
  const extradata = '七对,七对,七对,';
  hall.push(globalData.myUid, Hall.coinsPaid, { desk_id: globalData.deskID, is_over: 0, extradata, players });
}

test('a player who has bought coins before all winners are announced isn’t marked as out of coins afterwards', async () => {
  // The player in the seat after one's own; the remainder makes seat 0 follow seat 3.
  const { uid: user_id } = globalData.deskPlayers.find(({ site }) => site === (globalData.mySite + 1) % 4)!;
  const panel = hub.uiManager.get_loaded_ui('UiGameUser')!.node.child('seat1')!;
  payLastCoins(user_id);
  // The wins are still being announced at this point, so the purchase arrives before the client is
  // done with them. The longer wait below lets them finish.
  await time.pass(1500);
  hall.push(globalData.myUid, Hall.deskBalancesChanged, { type: 3, players: [{ user_id, gold: 7700 }] });
  await time.pass(12_000);
  expect(panel.find('grayImg@')!.active).toBe(false);
});

test('the return of a player who has bought coins is announced once the popup with these coins has closed', async () => {
  const hasSign = () =>
    hub.uiManager.get_loaded_ui('uiGameGoldFlyAni')!.root.children.some((seat) => seat.child('sign'));
  const { myUid: user_id } = globalData;
  payLastCoins(user_id);
  await time.pass(12_000);

  hall.push(user_id, Hall.deskBalancesChanged, { type: 3, players: [{ user_id, gold: 7700 }] });
  hub.UiPropRewards.showProp({ props: [{ prop_id: 2, prop_num: 7700 }] });
  await client.until('the popup', () => hub.uiManager.getUIVisible('UiPropRewards'), 1);
  await time.pass(1000);
  // The coins have already arrived, but the sign has to wait as long as the popup is open.
  expect(hasSign()).toBe(false);

  await client.until('the end of the popup', () => !hub.uiManager.getUIVisible('UiPropRewards'), 5);
  await time.pass(100);
  expect(hasSign()).toBe(true);
});

test('a player who reconnects right after losing their last coins is offered new ones only once', async () => {
  // Replaces the real offer, so that calls can be counted without opening anything.
  const offers = vi.spyOn(hub.activityManager, 'checkGameFlyActList').mockResolvedValue(true);
  payLastCoins(globalData.myUid);
  await time.pass(500);
  client.line.cut();
  // The board is compared by identity: once another object has taken its place, the table has been
  // restored after the reconnection.
  const { board } = tableData(mjDataBase);
  await client.until('the restored table', () => tableData(mjDataBase).board !== board, 5);
  hall.push(globalData.myUid, Hall.getDeskState, { ret: 1, players: [{ user_id: globalData.myUid, state: 2 }] } as any);
  await time.pass(5000);
  expect(offers).toHaveBeenCalledTimes(1);
  offers.mockRestore();
});
