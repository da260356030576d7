/*
 * Plays whole games in friends' rooms of two players, and checks seats, points, ready marks and
 * results across reloads and lost connections. A resignation ends each game quickly and costs the
 * player one point. All tests share one client that is started once, so the earlier ones leave or
 * end their last room before the next test sits down.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { advanceUntilDone, endRoom, sitWithFriends } from '../../testing/friendsRoom.ts';
import { WholeClient } from '../../testing/wholeClient.ts';
import { DeskState } from '../core/state/DeskState.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { defaultSettings } from '../hall/rooms/friends/panels.ts';
import { hub } from '../hub.ts';
import { requests } from '../table/protocol/requests.ts';
import { UIEventListener } from '../ui/click/UIEventListener.ts';
import type { chinaxqClient } from './chinaxqClient.ts';
import { LAUNCH } from './messages.ts';

const client = new WholeClient();
beforeAll(() => client.start());
afterAll(() => client.stop());

const table = () => globalData.gameClient as chinaxqClient;
const nextButton = () => hub.uiManager.get_loaded_ui('uibfRoomInfo')!.btn_next;
/**
 * A game counts as begun once `isPlayed` is set and a seat is in turn; -1 means that nobody is.
 * There may be no table client yet, hence the optional access.
 */
const waitForGame = () => client.until('a game', () => table()?.board.isPlayed && table().board.canOperSite >= 0, 20);
/** The player's points. Each lost game costs one. */
const points = () => globalData.deskPlayers.find(({ uid }) => uid === globalData.myUid)!.score;

test('a player who reloads the page at the end of the last game still sees the result of the room', async () => {
  await sitWithFriends(client, 4003, 2);
  await waitForGame();
  table().send_cmd_131(LAUNCH.resign);
  await client.until('the end', () => globalData.deskStateType === DeskState.over);
  await client.reload();
  await client.seen('uibfresult', 5);
  await client.leaveTable();
});

test('friends also take turns in playing red if they play again in another room', async () => {
  await sitWithFriends(client, 4003, 2);
  await waitForGame();
  // Has to be read before the second room, where `mySite` gets a new value.
  const firstSeat = globalData.mySite;
  table().send_cmd_131(LAUNCH.resign);
  await client.seen('uibfresult');

  await advanceUntilDone(client, hub.uiManager.get_loaded_ui('uibfresult')!.playAgain());
  // The new seat must be known before the player reports to be ready.
  await client.until('a seat', () => hub.uiManager.getUIVisible('uiGameIndesk') && globalData.mySite >= 0);
  await advanceUntilDone(client, hub.stateRoomService.operateReadyState({ bf_id: globalData.bfID, opt: 1 }));
  await waitForGame();
  // The seats are 0 and 1, so `1 - firstSeat` is the other one: 0 becomes 1, and 1 becomes 0.
  expect(globalData.mySite).toBe(1 - firstSeat);
  await endRoom(client, { bf_id: globalData.bfID });
});

test('a player who reconnects between two games still sees that their friend is ready', async () => {
  // With three games, the room goes on after the first resignation, so there is a break between
  // two games to reconnect in.
  hub.deskManager.lastCreateRule = { ...defaultSettings(4003), ju_shu: 3 };
  const room = await sitWithFriends(client, 4003, 2);
  await waitForGame();
  // Bots are always ready, so the opponent is treated as a person.
  const desk = client.desk!;
  vi.spyOn(desk, 'isBot').mockReturnValue(false);
  table().send_cmd_131(LAUNCH.resign);
  await client.until('the way to the next game', () => nextButton().active);

  // The friend becomes ready and the line is cut with no wait in between, so the mark has to be
  // there after the reconnect too.
  desk.game!.handleRequest(1, requests.OPT_READY, new Uint8Array());
  client.line.cut();
  await client.time.pass(5000);
  expect(hub.uiManager.get_loaded_ui('uibfRoomInfo')!.readys.find('2/mark')!.activeInTree).toBe(true);
  await endRoom(client, room);
});

test('friends play several games, keep their points after a reconnect, and see the result of the room', async () => {
  hub.deskManager.lastCreateRule = { ...defaultSettings(4003), ju_shu: 3 };

  const room = await sitWithFriends(client, 4003, 2);
  // Lists the players of the room in another order than the table, as the server may do.
  const { getPlayerInfo } = hub.stateRoomService;

  // Passes on an empty answer as it is. `toReversed` returns a new list, so the one in the
  // original answer keeps its order.
  hub.stateRoomService.getPlayerInfo = async (request) => {
    const seats = await getPlayerInfo(request);
    return seats && { ...seats, room_user: seats.room_user.toReversed() };
  };
  const main = hub.uiManager.get_loaded_ui('UiGameMain')!;

  for (const game of [1, 2, 3]) {
    await waitForGame();
    expect(table().data.currJu).toBe(game);
    // They take turns in playing red, which is on the first seat.
    expect(globalData.mySite).toBe(game === 2 ? 1 : 0);
    if (game === 2) {
      // Clears the points, as a reload would.
      for (const player of globalData.deskPlayers) player.score = 0;
      client.line.cut();
      await client.time.pass(8000);
    }
    // Before the resignation in game n, n - 1 games are lost: 0, -1 and -2 points. In game 2 the
    // points were just set to 0, so the -1 must have come back with the reconnect.
    expect(points()).toBe(1 - game);
    table().send_cmd_131(LAUNCH.resign);
    // The third game is the last of the room, so waiting for the button to the next game would
    // fail.
    if (game === 3) break;
    await client.until('the way to the next game', () => nextButton().active);
    // The player can be ready while the end is still shown, so that nobody has to wait for them.
    if (game === 1) UIEventListener.Get(nextButton()).onClick!(null!);
  }

  // The menu is opened shortly before the result, and `main.btns` must be inactive all the same
  // once the result is shown.
  void main.set_menuVisible(true);
  await client.seen('uibfresult');
  expect([points(), nextButton().active, main.btns.active]).toEqual([-3, false, false]);
  await advanceUntilDone(client, hub.uiManager.get_loaded_ui('uibfresult')!.playAgain());
  await client.seen('uiGameIndesk');
  expect(globalData.bfID).not.toBe(room.bf_id);
  expect(client.problems).toEqual([]);
});
