/*
 * Runs two complete clients against one local hall server and takes friend rooms from creation to
 * settlement. Requests go through the clients' services, while the tests also reach into `hall` to
 * end hands, drop a connection or queue players, and to read the server's state. The server and
 * both clients live through all tests, so what one test registers stays for the next. `createRoom`
 * therefore closes its room after each test, and the test without a table has to run before the
 * one that calls `addGame`.
 */
import { afterAll, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { deskOf, findDesk } from '../../../localhall/Desk.ts';
import { HallServer } from '../../../localhall/HallServer.ts';
import { openDesk } from '../../../localhall/handlers/coinDesks.ts';
import { enqueuePlayer } from '../../../localhall/handlers/coinRooms.ts';
import { closeRoom, ownTable } from '../../../localhall/handlers/friendsRooms.ts';
import { FriendsError } from '../../../localhall/tables/friendsErrors.ts';
import { waitFor } from '../../../testing/waitFor.ts';
import type { HallMessage } from '../../core/wire/defineMessages.ts';
import { Hall } from '../../core/wire/hallMessages.ts';

/** Starts a client with its own copy of all modules, so that two clients can run in one test. */
async function start(hall: HallServer) {
  // Empties the module cache, so that the imports below create new singletons such as
  // `globalData`. An import placed above this line would be shared with the other client.
  vi.resetModules();

  const { TestClient } = await import('../../../testing/testClient.ts');
  const { AppConfig } = await import('../../core/config/AppConfig.ts');
  const { globalData } = await import('../../core/state/GlobalData.ts');
  const { app } = await import('../../engine/app.ts');
  const { log } = await import('../../engine/log.ts');
  const { registerClass } = await import('../../engine/registry.ts');
  const { eventMananger } = await import('../../core/events/EventMananger.ts');
  const { request } = await import('../../net/request.ts');
  const { createFriendsServices } = await import('./friends.ts');
  const { createRooms } = await import('../rooms/rooms.ts');
  const { createPlayerServices } = await import('../player/player.ts');
  log.write = () => {};

  const friends = createFriendsServices();
  const stop = friends.stateRoomManger.wake();
  const assetHelper: any = { getBundle: async () => ({}), load_res: async () => null };
  const client = await TestClient.start(hall, { ...createPlayerServices(), ...createRooms(), ...friends, assetHelper });
  AppConfig.HTTPIP = AppConfig.HTTPOTHER;

  // Without these two registrations, `enterGame` finds no configuration for the game and
  // `joinRoom` returns false. Nothing removes them again.
  const addGame = (game: number, scene: string) => {
    registerClass(`mjConfig_${game}`)(class {});
    app.registerScene(scene, { fill: () => {} });
  };
  // Keeps each push as `[id, data]`, so that a test can still look it up after it has arrived.
  const told: unknown[][] = [];
  eventMananger.AddListener('on_deal_hallmsg', (...push: unknown[]) => told.push(push));

  return { ...friends, request, told, client, globalData, app, addGame, stop: () => [stop(), client.stop()] };
}

const hall = new HallServer();
let owner: Awaited<ReturnType<typeof start>>;
let guest: Awaited<ReturnType<typeof start>>;

// The clients start one after the other, because a second `resetModules` during the first start
// would split that client's modules into two copies.
beforeAll(async () => {
  await hall.start();
  owner = await start(hall);
  guest = await start(hall);
});
afterAll(async () => {
  owner.stop();
  guest.stop();
  await hall.stop();
});

const GAME = 4040;
const TABLE_SCENE = 'gamemain_errenmj';
const ROOM_FOR_TWO = 2301;
/**
 * `ju_shu` is the number of hands: the room below settles after its third `endHand`.
 */
const roomOptions = { game_id: GAME, user_num: 2, ju_shu: 3, rule: [3, 1], flg_ready: 1 };

/** Creates a room that closes after the test, because players can only be in one. */
async function createRoom(options: Partial<typeof roomOptions> = {}) {
  const { bf_id } = (await owner.stateRoomService.createStateRoom({ ...roomOptions, ...options }))!;
  // Looks the room up only when the test is over, since a settled room may be gone by then.
  // Closing it on the server needs no votes.
  onTestFinished(() => {
    const room = ownTable(hall, hall.players.find(owner.client.uid)!);
    if (room) closeRoom(hall, room);
  });
  return (await owner.stateRoomService.getStateRoomInfo({ bf_id }))!;
}

test('a guest stays in the hall if the game has no table', async () => {
  const { bf_pwd } = await createRoom();
  expect(await guest.stateRoomManger.joinRoom(String(bf_pwd))).toBe(false);
  // The server has let the guest in, but `enterGame` returned before storing the room, so the
  // client's state is untouched.
  expect(guest.globalData).toMatchObject({ bfID: 0, deskID: 0, bfStatus: 0 });
  expect(await guest.stateRoomManger.joinRoom('1')).toBeNull();
});

test('two players meet in a room by entering its number', async () => {
  for (const player of [owner, guest]) player.addGame(GAME, TABLE_SCENE);

  const { bf_id, bf_pwd } = await createRoom();
  for (const player of [owner, guest]) {
    expect(await player.stateRoomManger.joinRoom(String(bf_pwd))).toBe(true);
    // `joinRoom` returns true when the table starts to open, so the scene may change a little
    // later.
    await waitFor(() => expect(player.app.scene.name).toBe(TABLE_SCENE));
    expect(player.globalData).toMatchObject({ bfID: bf_id, bfStatus: 1 });
  }

  await owner.stateRoomService.takeSit({ bf_id, bf_site: 0 });
  // Seat 0 is taken. The service turns the refusal into null.
  expect(await guest.stateRoomService.takeSit({ bf_id, bf_site: 0 })).toBeNull();

  // Starts waiting before the request is sent, otherwise the push could arrive unnoticed. The same
  // goes for the two waits below.
  const seatsPush = owner.client.nextEvent('on_deal_hallmsg');
  await guest.stateRoomService.takeSit({ bf_id, bf_site: 1 });

  const seated = [{ uid: owner.client.uid }, { uid: guest.client.uid }];
  expect(await seatsPush).toMatchObject([Hall.friendSeatsChanged.id, { room_user: seated }]);
  // Once both players are ready, the game begins and the room's state becomes 10.
  for (const player of [owner, guest]) await player.stateRoomService.operateReadyState({ bf_id, opt: 1 });
  expect(await guest.stateRoomService.getPlayerInfo({ bf_id })).toMatchObject({ state: 10, room_user: seated });

  const dismissPush = owner.client.nextEvent('on_deal_hallmsg');
  await guest.stateRoomService.dismissStateRoom({ bf_id, opt: 0 });
  // Asking to close the room counts as the guest's own consent (1), while the owner is still
  // undecided (0). The owner then refuses, which keeps the room open for the hands below.
  expect(await dismissPush).toMatchObject([
    Hall.closingVoteChanged.id,
    { apply_uid: guest.client.uid, room_user: [{ state: 0 }, { state: 1 }] },
  ]);
  await owner.stateRoomService.dismissStateRoom({ bf_id, opt: 2 });

  const reconnected = guest.client.nextEvent('on_game_re_coonected');
  hall.dropConnection(guest.client.uid);
  await reconnected;
  // The desk ID was 0 before the game and now equals the room's ID. `bfStatus` has gone from 1 to
  // 2.
  expect(guest.globalData).toMatchObject({ bfID: bf_id, deskID: bf_id, bfStatus: 2 });

  const desk = findDesk(hall, bf_id)!;
  desk.endHand([200, -200]);
  desk.endHand([300, -300]);

  // Totals of the two hands: 200 + 300 = 500 for the owner in seat 0, and the negative for the
  // guest. The third hand adds nothing, but completes the room.
  const scores = [{ score: 500 }, { score: -500 }];
  expect((await guest.stateRoomService.getPlayerInfo({ bf_id }))?.room_user).toMatchObject(scores);
  desk.endHand([0, 0]);

  const lastPush = ({ id }: HallMessage) => guest.told.findLast(([told]) => told === id)?.[1];
  await waitFor(() => expect(lastPush(Hall.friendRoomSettled)).toMatchObject({ bf_pwd, players: scores }));
  // Checked without waiting, so the scores have to arrive before the settlement.
  expect(lastPush(Hall.friendRoomScoresChanged)).toMatchObject({
    list: [{ score: [200, 300, 0] }, { score: [-200, -300, 0] }],
  });
  expect(hall.players.find(guest.client.uid)?.place).toMatchObject({ desk_id: 0 });
});

test('a player can only be in one room, and a bot gives up its seat for a real friend', async () => {
  const { bf_id, bf_pwd } = await createRoom();
  // Calls the service instead of `joinRoom`, so no table opens on the client.
  const join = () => guest.stateRoomService.joinStateRoom({ bf_id: 0, bf_pwd, enter: 0 });

  expect(await owner.stateRoomService.createStateRoom(roomOptions)).toMatchObject({
    err_id: FriendsError.IN_ANOTHER_ROOM,
  });

  // Counts the taken seats; an empty one has `uid` 0.
  const seated = async () =>
    (await owner.stateRoomService.getPlayerInfo({ bf_id }))!.room_user.filter(({ uid }) => uid).length;
  // The owner hasn't taken a seat yet, but one is reserved for them.
  for (const _ of '12') await owner.request(Hall.reportFriendRoomShared, { bf_id });
  expect(await seated()).toBe(1);
  expect(await join()).toMatchObject({ bf_id });
  expect(await seated()).toBe(0);

  await guest.stateRoomService.leaveStateRoom({ exit: 0, bf_id });
  await owner.request(Hall.reportFriendRoomShared, { bf_id });
  await owner.stateRoomService.takeSit({ bf_id, bf_site: 1 });
  // Only the owner reports being ready, and the game still begins: the bot doesn't hold it up.
  await owner.stateRoomService.operateReadyState({ bf_id, opt: 1 });
  expect(await owner.stateRoomService.getStateRoomInfo({ bf_id })).toMatchObject({ state: 10 });
});

test('bots leave a friend room when a friend arrives, so that the game doesn’t begin without the last friends', async () => {
  const { bf_id, bf_pwd } = await createRoom({ game_id: 1066, user_num: 4 });
  await owner.request(Hall.reportFriendRoomShared, { bf_id });
  await guest.stateRoomService.joinStateRoom({ bf_id: 0, bf_pwd, enter: 0 });
  // All four seats are empty again, so every bot has left, not just one to make space for the
  // guest.
  expect((await owner.stateRoomService.getPlayerInfo({ bf_id }))!.room_user.map(({ uid }) => uid)).toEqual([
    0, 0, 0, 0,
  ]);
});

test('only players in a friend room see its number and the positions of its players, and can fill it with bots', async () => {
  const room = { bf_id: (await createRoom()).bf_id };
  await owner.stateRoomService.takeSit({ ...room, bf_site: 0 });

  // Uses `request` directly, because the service would turn these refusals into null and hide
  // `ret`.
  for (const message of [Hall.getFriendRoom, Hall.getFriendSeats, Hall.reportFriendRoomShared])
    expect(await guest.request(message, room)).toMatchObject({ ret: 0 });
  // The second seat is still empty, so the guest's refused report brought no bot.
  expect((await owner.stateRoomService.getPlayerInfo(room))!.room_user.map(({ uid }) => uid)).toEqual([
    owner.client.uid,
    0,
  ]);
});

test('joining a friend room ends the search for a coin table', async () => {
  const { bf_id, bf_pwd } = await createRoom();
  const player = hall.players.find(guest.client.uid)!;

  enqueuePlayer(hall, ROOM_FOR_TWO, player);
  await guest.stateRoomService.joinStateRoom({ bf_id: 0, bf_pwd, enter: 0 });
  // If the guest were still queued, this second player would complete a table for two and the
  // guest's `desk_id` would change.
  enqueuePlayer(hall, ROOM_FOR_TWO, hall.players.createPlayer('guest', 'somebody'));
  expect(player.place.desk_id).toBe(bf_id);
});

test('a friend can leave a coin table to watch a game of chess, without taking a seat', async () => {
  const { bf_id, bf_pwd } = await createRoom({ game_id: 4003 });
  await owner.stateRoomService.takeSit({ bf_id, bf_site: 0 });
  await owner.request(Hall.reportFriendRoomShared, { bf_id });
  // With a bot in the other seat, this starts the game, so the guest arrives at a full table.
  await owner.stateRoomService.operateReadyState({ bf_id, opt: 1 });

  const roomBefore = await owner.stateRoomService.getPlayerInfo({ bf_id });
  const player = hall.players.find(guest.client.uid)!;
  openDesk(hall, 1001, [player]);

  // Fetched before joining, because the guest is no longer at this desk afterwards.
  const coinDesk = deskOf(hall, player)!;
  expect(await guest.stateRoomService.joinStateRoom({ bf_id: 0, bf_pwd, enter: 0 })).toMatchObject({ bf_id });
  // The seats are the same as before, so the bot hasn't given way this time.
  expect(await guest.stateRoomService.getPlayerInfo({ bf_id })).toMatchObject({
    state: 10,
    room_user: roomBefore!.room_user,
  });

  expect(coinDesk.departedUids).toEqual(new Set([player.user_id]));
  expect(await guest.stateRoomService.leaveStateRoom({ exit: 0, bf_id })).toMatchObject({ ret: 1 });
});
