/*
 * Seats one client at a table in each of four rooms, then broadcasts a thrown item and a chat
 * message in another player's name and waits for matching nodes beside the seats. The client is
 * shared, so it leaves the table after each case.
 */
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';

const client = new WholeClient();
beforeAll(() => client.start());
afterEach(() => client.leaveTable());
afterAll(() => client.stop());

test.each([
  ['tiles', 1011],
  ['cards', 1301],
  ['chess', 1601],
  ['the market game', 1421],
])('a player at a table for %s sees the items that another player throws and their chat messages', async (_, room) => {
  void hub.deskManager.checkAndEnterGameByRoomId(room);

  const seatsNode = () => hub.uiManager.get_loaded_ui('UiGameUser')?.node;
  // Until the form is loaded this gives undefined, which counts as not shown yet.
  const isShown = (name: string) => seatsNode()?.children.some((node) => node.name.startsWith(name));
  // Besides checking, this clears windows that hold up the start, so it has side effects whenever
  // it is called.
  const isSeated = () => {
    // First-time players see the rules first, and a room where the hand can be doubled waits for the player's decision.
    for (const name of ['uigameguidepop', 'uigamepopui'] as const)
      if (hub.uiManager.getUIVisible(name)) hub.uiManager.HideFrm(name);
    const start = hub.uiManager.get_loaded_ui('uigameDoubleStart');
    if (start?.node.active) start.onClickStart();
    // A second player is required because the sender is picked from the others below.
    return globalData.mySite >= 0 && globalData.deskPlayers.length > 1 && seatsNode();
  };
  await client.until('the others', isSeated, 90);

  const desk = client.desk!;
  const sender_id = desk.players.find((uid) => uid !== globalData.myUid)!;

  desk.broadcast(Hall.itemThrownAtDesk, { sender_id, target_user_id: globalData.myUid, goods_id: 170 });
  await client.until('a flower', () => isShown('thrown'), 2);
  desk.broadcast(Hall.deskChatReceived, { sender_id, content: JSON.stringify({ quickChat: '快点吧' }) });
  await client.until('his words', () => isShown('speech'), 2);
  expect(client.problems).toEqual([]);
});
