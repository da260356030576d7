/*
 * Plays friend rooms from creation to result with a whole client against a local hall server,
 * mainly to check what survives a lost connection, a reload or a vote. The tests share one client
 * and one server, so each has to end its room or leave the table, and undo its changes to shared
 * handlers, before the next one starts. They drive the server directly through `findDesk` and
 * `client.hall`, cut the line, let time pass and then read the windows and `globalData`. Where a
 * message must be missed, the line is cut before the server acts.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { findDesk } from '../../../localhall/Desk.ts';
import { closeRoom, ownTable } from '../../../localhall/handlers/friendsRooms.ts';
import { MahjongDesk } from '../../../localhall/mahjong/MahjongDesk.ts';
import { advanceUntilDone, createFriendRoom, inviteBots, sitWithFriends } from '../../../testing/friendsRoom.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient, tableDataOrNull } from '../../core/state/openTable.ts';
import { sleep } from '../../core/timers/sleep.ts';
import type { HallMessage } from '../../core/wire/defineMessages.ts';
import { Hall, type RequestName } from '../../core/wire/hallMessages.ts';
import { keys } from '../../engine/keys.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import type { WindowName } from '../../ui/forms/Forms.ts';
import { openForm } from '../../ui/forms/showForm.ts';
import { showPoints } from '../client/end.ts';
import { mjClientBase } from '../client/mjClientBase.ts';
import { mjDataBase } from '../client/mjDataBase.ts';
import { mjTools } from '../mjTools.ts';
import { common } from '../protocol/common.ts';
import { requests } from '../protocol/requests.ts';
import { friendsSteps } from './friendsSteps.ts';

const client = new WholeClient();
beforeAll(() => client.start());
afterAll(() => client.stop());

const GAME = 1066;
/**
 * Collects the tiles in all hands, or nothing if no table is open. The tests take more than 50 as
 * the sign that the deal is complete: four hands of 13 make 52, while three make only 39.
 */
const tiles = () => tableDataOrNull(mjDataBase)?.board.seats.flatMap(({ hand, drawn }) => [...hand, ...drawn]) ?? [];

/** Makes the server ignore the next request of this kind, so that it has no effect and gets no response. */
function dropResponse(name: RequestName): void {
  const { handlers } = client.hall;
  const handler = handlers[name];
  // The replacement puts the real handler back on its first call and returns nothing, so a
  // repeated request is answered normally.
  handlers[name] = () => {
    handlers[name] = handler;
  };
}

/** Ends the last hand, and with it the friend room. */
function endLastHand(bf_id: number): void {
  const desk = findDesk(client.hall, bf_id)!;
  desk.hand = desk.plan.hands!;
  // Fills in the hands that were skipped. In a room of 4 hands, this adds three rows of zeros for
  // hands 1 to 3, and then the desk ends hand 4 with real scores.
  for (let hand = 1; hand < desk.hand; hand++) desk.scores.push([0, 0, 0, 0]);
  desk.endHand([200, -100, -100, 0]);
}

// Each row contains the title, the game, the number of players and the window that must not come
// back.
test.each([
  [
    'after a vote has ended a friend room, the checkbox for setting dragons aside automatically doesn’t appear in the next room',
    4117,
    3,
    'uigameshiykwxbupai',
  ],
  [
    'after a vote has ended a friend room, the window for choosing which tiles to exchange doesn’t appear in the next room',
    4041,
    4,
    'UiGamexuezhuansz',
  ],
] as const)('%s', async (_, game, players, name) => {
  const { bf_id } = await sitWithFriends(client, game, players);
  await client.seen(name);
  // `friendRoomSettled` is meant for rooms with at least one finished hand, so the room gets a
  // score before the vote. Otherwise there would be no result to wait for.
  findDesk(client.hall, bf_id)!.scores.push([200, -100, -100, 0]);
  await advanceUntilDone(client, request(Hall.voteOnClosingRoom, { bf_id, opt: 0 }));
  await client.seen('uibfresult');

  const totals = hub.uiManager.get_loaded_ui('uibfresult')!;
  // The result itself is already open here, not just its button, because a room that was voted out
  // has played fewer hands than planned and `showResult` in the steps then skips the button.
  expect([totals.result.active, hub.uiManager.getUIVisible(name)]).toEqual([true, false]);
  // The first request to reopen the room is lost, so the next room has to open in spite of that.
  dropResponse('reopenFriendRoom');
  await advanceUntilDone(client, totals.playAgain());
  await client.seen('uiGameIndesk');
  expect(hub.uiManager.getUIVisible(name)).toBe(false);
  // The id is read again because `bf_id` dates from before the room was reopened.
  await advanceUntilDone(client, hub.stateRoomService.leaveStateRoom({ bf_id: globalData.bfID, exit: 0 }));
  await client.leaveTable();
});

test('the room’s rules are visible until the first hand begins; a friend’s profile closes then, and when the points of a hand are shown', async () => {
  const room = await createFriendRoom(client, GAME);
  await inviteBots(client, room, 3);
  // The bots have to be seated by now, since the friend is whoever in `deskPlayers` isn't the
  // player.
  const friend = globalData.deskPlayers.find(({ uid }) => uid !== globalData.myUid)!;
  await openForm('UiGameUserInfo', { uid: friend.uid });
  await client.time.pass(500);
  const isOpen = (name: WindowName) => hub.uiManager.getUIVisible(name);
  const { waitingRules } = hub.uiManager.get_loaded_ui('uibfRoomInfo')!;
  // Both have to be visible first. Otherwise the check after the deal would also pass if they had
  // never been shown.
  expect([isOpen('UiGameUserInfo'), waitingRules.active]).toEqual([true, true]);

  // The bots are ready already, so the first hand begins as soon as the player is.
  await advanceUntilDone(client, hub.stateRoomService.operateReadyState({ ...room, opt: 1 }));
  await client.until('the deal', () => tiles().length > 50);
  expect([isOpen('UiGameUserInfo'), waitingRules.active]).toEqual([false, false]);

  await openForm('uigameuserinfoSimple', { uid: friend.uid, idx: 1 });
  // An empty `scoreArr` is enough, because only the closing of the profile is checked, not the
  // points.
  showPoints(tableClient(mjClientBase), { scoreArr: [], showtime: 1 });
  expect(isOpen('uigameuserinfoSimple')).toBe(false);
  endLastHand(room.bf_id);
  await client.leaveTable();
});

test('a player who reconnects after a vote has ended the friend room during a hand can still read the result, and leaves it with the back key', async () => {
  const { bf_id } = await sitWithFriends(client, GAME);
  await client.until('the deal', () => tiles().length > 50);
  findDesk(client.hall, bf_id)!.scores.push([200, -100, -100, 0]);
  await advanceUntilDone(client, request(Hall.voteOnClosingRoom, { bf_id, opt: 0 }));
  await client.seen('uibfresult');

  // The room no longer exists on the server at this point. The result stays open only because
  // `showResult` has cleared both the friend room and the hand from `globalData`; otherwise the
  // reconnect would lead the player away.
  client.line.cut();
  await client.time.pass(8000);
  expect(hub.uiManager.getUIVisible('uibfresult')).toBe(true);

  // `taken: false` means that nothing has handled the key press yet, so the result window can
  // react to it.
  keys.back.emit({ taken: false });
  await client.seen('UiHallMain');
  await client.leaveTable();
});

test('a player whose connection is down when the last hand ends sees the result of the friend room, and can play again', async () => {
  const { bf_id } = await sitWithFriends(client, GAME);
  await client.until('the deal', () => tiles().length > 50);

  // The order matters: with the line already down, the client can't receive the result when the
  // hand ends and has to get it after reconnecting.
  client.line.cut();
  endLastHand(bf_id);
  await client.time.pass(8000);

  const totals = hub.uiManager.get_loaded_ui('uibfresult')!;
  // Checks only the window, not `totals.result`. When all hands have been played, the player first
  // gets a button that opens the result.
  expect(totals.node.active).toBe(true);
  await advanceUntilDone(client, totals.playAgain());
  await client.seen('uiGameIndesk');
  await advanceUntilDone(client, hub.stateRoomService.leaveStateRoom({ bf_id: globalData.bfID, exit: 0 }));
  await client.leaveTable();
});

test('a player who reconnects just before the friend room ends sees its result', async () => {
  const { bf_id } = await sitWithFriends(client, GAME);
  await client.until('the deal', () => tiles().length > 50);

  // The client requests the room after the login. Until then, it still exists.
  const { handlers } = client.hall;
  const getFriendRoom = handlers.getFriendRoom!;
  // Ends the room between the login and the answer. The real handler is restored first, so this
  // happens once, and it is called last, so its answer already reflects a room that has ended.
  handlers.getFriendRoom = (call: Parameters<typeof getFriendRoom>[0]) => {
    handlers.getFriendRoom = getFriendRoom;
    endLastHand(bf_id);
    return getFriendRoom(call);
  };

  client.line.cut();
  await client.time.pass(8000);
  expect(hub.uiManager.getUIVisible('uibfresult')).toBe(true);
  await client.leaveTable();
});

test('a player who returns to a friend room can go on and sees all points, even if the server sends only the state of the table', async () => {
  const { bf_id } = await sitWithFriends(client, GAME);
  const isAsked = () => tableClient(mjClientBase).offer.isOpen;
  await client.until('the player’s turn', isAsked, 120);
  // Gives each seat fixed points in hundredths. The client divides them by 100, so 300, -100, -200
  // and 0 have to appear as 3, -1, -2 and 0 below.
  findDesk(client.hall, bf_id)!.plan.score = (seat) => [300, -100, -200, 0][seat]!;

  // The spy sits on the prototype, so it also affects desks of later tests until `mockRestore` is
  // called.
  const seating = vi.spyOn(MahjongDesk.prototype as any, 'sendSeats').mockReturnValue(undefined);
  // A function, because the values have to be read anew after each reconnect or reload.
  const table = () => [globalData.mySite, globalData.deskPlayers.map(({ score }) => score), isAsked()];
  client.line.cut();
  await client.time.pass(8000);
  expect(table(), 'after a dropped connection').toEqual([0, [3, -1, -2, 0], true]);
  await client.reload();
  expect(table(), 'after a reload').toEqual([0, [3, -1, -2, 0], true]);

  // The request for the players may only work in coin rooms.
  const players = vi.spyOn(client.hall.handlers, 'getDeskState').mockReturnValue({});
  await client.reload();
  // The points are left out of this check, because the list of players they belong to is what the
  // server withholds.
  expect([globalData.mySite, isAsked()], 'without the list of players').toEqual([0, true]);

  // Both spies have to go before the vote, because the server and the desk's prototype are shared
  // with the following tests.
  players.mockRestore();
  seating.mockRestore();
  await advanceUntilDone(client, request(Hall.voteOnClosingRoom, { bf_id, opt: 0 }));
  await client.leaveTable();
});

test('a player who returns to a friend room between two hands sees who is ready, and is only asked for the next hand if they aren’t', async () => {
  const { bf_id } = await sitWithFriends(client, GAME);
  await client.until('the deal', () => tiles().length > 50);
  const desk = findDesk(client.hall, bf_id)!;
  // Bots are always ready. The player on seat 1 is treated as a person who isn't.
  vi.spyOn(desk, 'isBot').mockImplementation((seat) => seat > 1);
  desk.endHand([200, -100, -100, 0]);

  // Returns the other sites whose mark is visible. The marks are arranged as the player sees the
  // table, so each site is converted to an index first. The window is looked up on each call,
  // because a reload may have replaced it.
  const readySites = () =>
    [1, 2, 3].filter((site) => {
      const { readys } = hub.uiManager.get_loaded_ui('uibfRoomInfo')!;
      return readys.find(`${mjTools.site_2_index(site)}/mark`)!.activeInTree;
    });
  client.line.cut();
  await client.time.pass(5000);
  // Seat 1 counts as a person who hasn't confirmed, so only the bots on seats 2 and 3 are marked.
  expect(readySites(), 'after a dropped connection').toEqual([2, 3]);
  await client.reload();
  expect(readySites(), 'after a reload').toEqual([2, 3]);

  const isNextHandOffered = () => hub.uiManager.get_loaded_ui('uibfRoomInfo')!.btn_next.active;
  expect(isNextHandOffered(), 'before the player is ready').toBe(true);
  // Hands the request to the desk directly, as if it came from seat 0. The client doesn't send it
  // and so has to learn from the restored table that the player is ready.
  desk.game!.handleRequest(0, requests.OPT_READY, new Uint8Array());
  await client.reload();
  expect(isNextHandOffered(), 'after the player is ready').toBe(false);
  await advanceUntilDone(client, request(Hall.voteOnClosingRoom, { bf_id, opt: 0 }));
  await client.leaveTable();
});

test('after a reconnect, the table is requested only once, even if the players are reported before it arrives', async () => {
  const { bf_id } = await sitWithFriends(client, GAME);
  await client.until('the deal', () => tiles().length > 50);
  // Empties the list in place, so that the check at the end covers only problems from this
  // reconnect.
  client.problems.length = 0;

  // Simulates the late response to a request that the client sent after an earlier reconnect.
  const players = globalData.deskPlayers.map(({ uid }) => ({ user_id: uid }));
  const game = findDesk(client.hall, bf_id)!.game as any;
  // Sends the list of players just before the table, once. The method is then called through the
  // prototype, because a call through the spy would be counted as a second request for the table.
  const sendWholeTable = vi.spyOn(game, 'sendWholeTable').mockImplementationOnce((seat) => {
    client.hall.push(globalData.myUid, Hall.getDeskState as HallMessage, { ret: 1, players });
    (MahjongDesk.prototype as any).sendWholeTable.call(game, seat);
  });

  client.line.cut();
  await client.time.pass(3000);
  expect(sendWholeTable).toHaveBeenCalledTimes(1);
  // The late list must neither empty the list of players nor add anyone twice.
  expect(globalData.deskPlayers.length).toBe(4);
  expect(client.problems).toEqual([]);
  await advanceUntilDone(client, request(Hall.voteOnClosingRoom, { bf_id, opt: 0 }));
  await client.leaveTable();
});

test('a player who waits in a friend room still has the button for the players’ positions after a reconnect', async () => {
  hub.uiManager.getUiFrm('UiBfCreate', (form) => form.show());
  await client.seen('UiBfCreate');

  const form = hub.uiManager.get_loaded_ui('UiBfCreate')!;
  // The room is created through the form instead of `createFriendRoom`, because the button for
  // positions depends on this option.
  form.bfLocation.isChecked = true;
  await advanceUntilDone(client, form.onBtnCreateRoom());

  // The bar may not be loaded yet while the test waits, hence the `?.`.
  const isButtonShown = () => hub.uiManager.get_loaded_ui('uibfRoomInfo')?.btn_gps.active;
  await client.until('the button for positions', isButtonShown);
  client.line.cut();
  await client.time.pass(8000);
  expect(isButtonShown()).toBe(true);
  await advanceUntilDone(client, hub.stateRoomService.leaveStateRoom({ bf_id: globalData.bfID, exit: 0 }));
  await client.leaveTable();
});

test('a guest who reconnects after the owner has closed the friend room is told so in the friends hall', async () => {
  await createFriendRoom(client, GAME);
  const room = ownTable(client.hall, client.hall.players.find(globalData.myUid)!)!;
  // Turns the player into a guest by naming someone else as the owner. The owner wouldn't get the
  // notice.
  room.room.owner_id = 1;

  // The line is cut before the room closes, so the client misses the message about it and finds
  // out only after reconnecting.
  client.line.cut();
  closeRoom(client.hall, room);
  await client.time.pass(10_000);
  expect(client.read.at(-1)).toBe('该好友房已被解散');
  expect(hub.uiManager.getUIVisible('UiBfMain')).toBe(true);
});

test('the owner of a friend room who plays for coins while waiting for friends can play there after a reconnect', async () => {
  const room = await createFriendRoom(client, GAME);
  // Takes the player from the table to the friends hall, while the room itself stays open on the
  // server.
  eventMananger.sendEvent(EventName.on_gamebf__closeroom);
  await client.seen('UiBfMain');

  // A coin room of the same game. When its hand has ended, the friend room is the player's only place.
  void hub.deskManager.checkAndEnterGameByRoomId(1011);
  // Checks the coin room's id as well as the tiles, so that the wait can't end at a different
  // table.
  await client.until('the deal', () => globalData.goldSiteID === 1011 && tiles().length > 50);
  client.desk!.endHand([200, -100, -100, 0]);
  await client.seen('uiGamediss');

  client.line.cut();
  await client.seen('uiGameIndesk');
  expect(hub.uiManager.getUIVisible('uiGamediss')).toBe(false);
  // Being back at the table isn't enough. The room also has to fill up, deal a hand and reach its
  // result.
  await inviteBots(client, room, 3);
  await advanceUntilDone(client, hub.stateRoomService.operateReadyState({ ...room, opt: 1 }));
  await client.until('the deal', () => tiles().length > 50);
  endLastHand(room.bf_id);
  await client.seen('uibfresult');
  await client.leaveTable();
});

test('the owner enters a new friend room even if the reply that it was created takes ten seconds', async () => {
  const { handlers } = client.hall;
  const handler = handlers.createFriendRoom!;
  handlers.createFriendRoom = async (call: Parameters<typeof handler>[0]) => {
    // The room is created before the delay, so it already exists on the server while the client is
    // still waiting for the reply.
    const reply = await handler(call);
    await sleep(10_000);
    return reply;
  };

  await createFriendRoom(client, GAME);
  // Unlike `dropResponse`, this replacement doesn't remove itself, so later rooms would be delayed
  // too.
  handlers.createFriendRoom = handler;
  expect(globalData.mySite).toBe(0);
  await advanceUntilDone(client, hub.stateRoomService.leaveStateRoom({ bf_id: globalData.bfID, exit: 0 }));
  await client.leaveTable();
});

test('shows who has lost the connection, lets a player who returns after a hand continue, and clears the table when friends play again', async () => {
  // Both requests get no response at first. If they weren't repeated, nobody could sit down.
  dropResponse('getFriendRoom');
  dropResponse('getFriendSeats');

  const { bf_id } = await sitWithFriends(client, GAME);
  await client.until('the deal', () => tiles().length > 50);

  const seats = await advanceUntilDone(client, hub.stateRoomService.getPlayerInfo({ bf_id }));
  const other = seats!.room_user.find(({ uid }) => uid !== globalData.myUid)!;
  const isMarkedOffline = () => {
    const panel = hub.uiManager.get_loaded_ui('UiGameUser')!.node.children[mjTools.site_2_index(other.site)]!;
    return !!panel.child('offline@')?.active;
  };

  // Sends the complete list of seats with one value changed: 1 for a lost connection, 0 for a
  // restored one. `other` is compared by identity, so it has to come from `seats`.
  const pushNetState = (u_netstate: number) => {
    const { state, max_site } = seats!;
    const room_user = seats!.room_user.map((seat) => (seat === other ? { ...seat, u_netstate } : seat));
    client.hall.push(globalData.myUid, Hall.friendSeatsChanged, { state, max_site, room_user });
  };

  pushNetState(1);
  await client.until('the mark', isMarkedOffline, 2);
  pushNetState(0);
  await client.until('no mark', () => !isMarkedOffline(), 2);

  const { btn_next, btn_record } = hub.uiManager.get_loaded_ui('uibfRoomInfo')!;
  // Starts from an empty record, so the single entry found later must have been loaded after the
  // reconnect.
  client.hall.push(globalData.myUid, Hall.friendRoomScoresChanged, { list: [] });
  await client.time.pass(100);
  client.line.cut();
  findDesk(client.hall, bf_id)!.scores.push([200, -100, -100, 0]);
  await client.time.pass(8000);
  UIEventListener.Get(btn_record).onClick!(null!);
  await client.seen('uibfgamerecord');
  expect(hub.uiManager.get_loaded_ui('uibfgamerecord')!.content.getAdapter()!.getCount()).toBe(1);

  // Plays only the friend room's part of the restore, since no other steps are passed in. The
  // empty `playerData` still counts as present, so the points become 0 at once and aren't fetched.
  const restoreTable = (deskState: number) => {
    const restored = { currJu: 1, maxJu: 4, playerData: [], deskState };
    friendsSteps({})[common.OPT_RECONECT]!.play!(tableClient(mjClientBase), restored);
    return btn_next.active;
  };

  // 59 is below `AFTER_HAND`, so a hand is still running and nothing is offered. From 60 on the
  // hand is over, and because hand 1 of 4 isn't the last, the button appears.
  expect([59, 60, 61].map(restoreTable)).toEqual([false, true, true]);

  eventMananger.sendEvent(EventName.on_gamebf_againgame, [bf_id, GAME, 1]);
  // Read directly after the event, so the old tiles have to be gone without any time passing.
  expect(tiles()).toEqual([]);
  await client.leaveTable();
});
