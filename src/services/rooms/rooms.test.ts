/*
 * Plays through the coin rooms and divine beast rooms with the client's services connected to a
 * local hall server, and compares what the client believes with what the server holds. `beforeAll`
 * starts the server, logs a client in and replaces the windows and scenes that a search for a desk
 * needs; `openTable` then requests the desk. The server, the player and their belongings are
 * shared by all tests, so balances and items carry over from one test to the next. Tests that get
 * a desk therefore end the hand themselves, and tests that replace a server handler put it back.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { deskOf, findDesk, games } from '../../../localhall/Desk.ts';
import { HallServer } from '../../../localhall/HallServer.ts';
import { addItems, countOf } from '../../../localhall/handlers/bagItems.ts';
import { openBeastRoom } from '../../../localhall/handlers/beastRooms.ts';
import { openDesk } from '../../../localhall/handlers/coinDesks.ts';
import { forgetSettlement } from '../../../localhall/handlers/coinEnds.ts';
import { botDelays } from '../../../localhall/handlers/coinRooms.ts';
import { FakeForm } from '../../../testing/fakeHall.ts';
import { PatientClock } from '../../../testing/PatientClock.ts';
import { TestClient } from '../../../testing/testClient.ts';
import { waitFor } from '../../../testing/waitFor.ts';
import { D } from '../../core/config/D.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Opening } from '../../core/wire/hall/beastRooms.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { clock, type Stop, setClock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { registerClass } from '../../engine/registry.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import type { WindowName } from '../../ui/forms/Forms.ts';
import { stateRoomService } from '../friends/stateRoomService.ts';
import { createPlayerServices } from '../player/player.ts';
import { createRooms } from './rooms.ts';

/**
 * This has to be the scene that `enter_game_scene(4041)` opens, because the tests wait for the
 * name after that call.
 */
const TABLE = 'gamemain_xzdd';

/**
 * Runs timers five times faster, and after one second at the latest. Its base class makes sure that no server response
 * is late.
 */
class HurriedClock extends PatientClock {
  override after(ms: number, run: () => void): Stop {
    // For example, 500 ms become 100 ms, while 10 seconds are cut to 1000 ms and not to 2000 ms.
    // The cap keeps long timeouts, such as the one for a missing response, from slowing down the
    // tests.
    return super.after(Math.min(ms / 5, 1000), run);
  }
}

/**
 * A fake matching window that keeps the callback for canceling, so that a test can call `cancel`
 * as if the player had pressed the button.
 */
class MatchingForm extends FakeForm {
  cancel = () => {};
  setBackFun(cancel: () => void): void {
    this.cancel = cancel;
  }
  /**
   * Hiding the window here is what lets the tests read from `node.active` whether the search is
   * over.
   */
  on_match_suss(): void {
    this.hide();
  }
}

const hall = new HallServer();
const matching = new MatchingForm('UiGameMatching');
const toasts: string[] = [];
let client: TestClient;
let stops: Stop[];

beforeAll(async () => {
  await hall.start();

  const player = createPlayerServices();
  const rooms = createRooms();
  const UiToast: any = {
    // Records the text and reports at once that the toast is done, so code that continues after a
    // toast doesn't have to wait for its display time.
    showToast: (text: string, _seconds: number, done?: () => void) => {
      toasts.push(text);
      done?.();
    },
  };
  const assetHelper: any = { getBundle: async () => true, load_res: async () => null };

  client = await TestClient.start(hall, {
    ...player,
    ...rooms,
    stateRoomService,
    storyGuideHelper: { isGuideIng: false } as any,
    UiToast,
    assetHelper,
  });

  // Keeps the original manager, because `getUiFrm` below passes requests for other windows on to
  // it. Calling `hub.uiManager` there would call the replacement itself again without end.
  const windows = hub.uiManager;
  // Runs scheduled work immediately, so nothing depends on frames of a hall window that is never
  // drawn.
  const main = { show: () => {}, scheduleOnce: (run: () => void) => run() };

  hub.uiManager = Object.assign({}, windows, {
    getUiFrm: (name: WindowName, use?: (form: any) => void) =>
      name === 'UiHallMain' ? use?.(main) : windows.getUiFrm(name, use),
    // Only the matching window can be loaded. Callers get null for each other name.
    getUiFrmPromise: async (name: string) => (name === matching.node.name ? matching : null),
    get_loaded_ui: (name: string) => (name === matching.node.name ? matching : null),
  });

  // The new clock takes over the present time of the old one. It is set before the services wake,
  // so that timers they start through `clock` already run faster.
  setClock(new HurriedClock(clock.now()));
  registerClass('mjConfig_4041')(class {});
  app.registerScene('hall', { fill: () => {} });
  app.registerScene(TABLE, { fill: openTable });
  // Each `wake` returns the function that stops the service again; `afterAll` calls them.
  stops = [player.userManager, player.userBagManager, rooms.deskManager, rooms.doubleCardHelper].map((service) =>
    service.wake(),
  );

  await hub.userManager.getMyHallUserInfo();
  // `findStartRoom` reads the operator's room from this row. A player with neither a last room nor
  // a room for their city therefore starts in 1001, which the first test expects.
  D.Client_Config[1] = { globalInt32: 1001 };
  // Remove the game from the local hall, so that a hand ends only when a test ends it.
  delete games[4041];
});
afterAll(async () => {
  // The services stop first and the server last, so that nothing on the client's side is still
  // running when its server goes away.
  for (const stop of stops) stop();
  client.stop();
  await hall.stop();
});
beforeEach(async () => {
  vi.spyOn(log, 'write').mockReturnValue();
  // Entering the hall comes before the resets below, so that a toast or window left over from the
  // previous test is cleared as well.
  await hub.scenceManager.enter_hall();
  matching.hide();
  // Undoes the longer delay that the tests with a lost connection set.
  botDelays.matching = 500;
  // Emptied in place, because `UiToast` keeps adding to this same array.
  toasts.length = 0;
});

/** Opens a table that does only what is needed to get a desk. */
function openTable(): void {
  // Reads `entergame` when it is called and not when the table opens, so a later call through
  // `gameClient` uses the room chosen by then.
  const startGame = () => void hub.deskManager.matchGame(globalData.entergame!);
  setSession({ gameClient: { gameDesk: {}, startGame } });
  // A player who is taken back to a desk has `isNormal` set to false. Requesting a desk for them
  // would start a new search although they are already seated.
  if (globalData.entergame!.isNormal) startGame();
}

/**
 * Looks the player up on the server, so changes made through it affect the server's data and not
 * the client's copy.
 */
const me = () => hall.players.find(client.uid)!;
/**
 * Undefined as long as the server has no desk for the player.
 */
const desk = () => deskOf(hall, me());
/**
 * If the desk no longer exists, ending the hand is skipped, but the stored result is deleted all
 * the same.
 */
const endHand = (_: HallServer, id: number, scores: number[]) => {
  findDesk(hall, id)?.endHand(scores);
  // The server keeps the result until a window has shown it. No window does so here, so it is deleted.
  forgetSettlement(hall, client.uid);
};
const waitForScene = (name: string) => waitFor(() => expect(app.scene.name).toBe(name));
const waitForMatching = () => waitFor(() => expect(matching.node.active).toBe(true));
const waitForSeat = () => client.nextEvent(EventName.GOLD_MATE_SUSS);

test('a player goes from the hall to a desk and plays two hands', async () => {
  // Listening begins before the quick start is triggered, so that the event can't be missed while
  // the test waits for the scene and the window.
  const first = waitForSeat();
  eventMananger.sendEvent(EventName.on_fastgame);
  await waitForScene(TABLE);
  await waitForMatching();

  const [[found]] = await first;
  expect(matching.node.active).toBe(false);
  expect(found).toMatchObject({ room_id: 1001, desk_id: desk()?.id });
  expect(globalData).toMatchObject({ gameID: 4041, goldSiteID: 1001, deskID: desk()?.id });
  expect(globalData.deskPlayers[globalData.mySite]).toMatchObject({ uid: client.uid, nick: `玩家${client.uid}` });
  // The other players' details may arrive after the player is seated, so this waits until each
  // seat has a name and a score other than 0.
  await waitFor(() => expect(globalData.deskPlayers.every((player) => player.nick && player.score)).toBe(true));

  // The player wins too much to stay in the room.
  const over = client.nextEvent(EventName.on_deal_hallmsg);
  // Scores follow the order of `found.players`. With four players they add up to zero: 90,000 for
  // the player and three times -30,000 for the others.
  endHand(
    hall,
    globalData.deskID,
    found.players.map((uid: number) => (uid === client.uid ? 90_000 : -30_000)),
  );

  await over;
  await waitFor(() => expect(hub.deskManager.last_roomid).toBe(1002));

  const second = waitForSeat();
  hub.deskManager.goldAgainPlayGame();
  await second;
  // Checks the room on both sides: the one the client assumes and the one of the server's desk.
  expect([globalData.goldSiteID, desk()?.room]).toEqual([1002, 1002]);
  // Ends the hand without changing a balance. With a desk still open, the next test's request
  // would lead back to that desk.
  endHand(hall, globalData.deskID, [0, 0, 0, 0]);
});

test('canceling the search for a desk leads back to the hall, unless a desk was already found', async () => {
  setSession({ entergame: { isNormal: true, room_id: 1001, game_id: 4041 } });
  hub.deskManager.enter_game_scene(4041);
  await waitForScene(TABLE);
  await waitForMatching();

  matching.cancel();
  await waitForScene('hall');
  expect([matching.node.active, desk()]).toEqual([false, undefined]);

  // The second half covers the late cancellation: the desk is found, but the client hasn't seated
  // the player yet.
  const success = waitForSeat();
  hub.deskManager.enter_game_scene(4041);
  await waitForScene(TABLE);
  await waitForMatching();
  // Waits for the hall's message before canceling, so that the cancellation comes too late. The
  // toast says that matching has succeeded and the player should wait, and the table stays open.
  await client.nextEvent(EventName.on_deal_hallmsg);
  matching.cancel();
  await waitFor(() => expect(toasts).toEqual(['匹配已成功，请等待游戏进行']));
  await success;
  expect(app.scene.name).toBe(TABLE);
  endHand(hall, globalData.deskID, [0, 0, 0, 0]);
});

test('a refused request for a desk leads back to the hall, where the reason is shown', async () => {
  // Changes the balance on the server, which is the side that refuses the request. The last line
  // of the test gives the shared player enough coins again.
  me().user.gold_bean = 10;
  await app.showScene(TABLE);
  await waitForScene('hall');
  await waitFor(() => expect(toasts).toEqual(['金币不足']));
  me().user.gold_bean = 100_000;
});

/** Waits until the player has been taken back to a desk where they were already seated. */
const waitForReturn = async () => {
  await client.nextEvent(EventName.on_tcp_login_success);
  await waitForScene(TABLE);
  // `isNormal: false` tells a return to an existing desk from a new search, which would also show
  // this scene and room.
  await waitFor(() => expect(globalData.entergame).toMatchObject({ isNormal: false, room_id: 1001 }));
  expect(globalData.deskID).toBe(desk()?.id);
  endHand(hall, globalData.deskID, [0, 0, 0, 0]);
};

/** Gives the player a desk without notifying their client. */
const seatSilently = () => {
  // Messages about the new desk are dropped while the connection is muted, so the client still
  // believes that it has none. The sound has to come back right after, or the client would miss
  // the answers to its later requests.
  hall.muteConnection(client.uid);
  openDesk(hall, 1001, [me()]);
  hall.muteConnection(client.uid, false);
};

test.each<[string, () => unknown]>([
  [
    'a player whose desk is found only after they gave up waiting is taken to that desk',
    () => openDesk(hall, 1001, [me()]),
  ],
  [
    'a player who requests a desk while they still have one is taken to the one they have',
    () => {
      seatSilently();
      return app.showScene(TABLE);
    },
  ],
  [
    'a player whose request for a desk gets no response is taken to the desk that was found',
    () => {
      const originalHandler = hall.handlers.requestDesk;
      hall.handlers.requestDesk = () => {
        // The original handler is restored first, so only this one request stays without a
        // response and a repeated one is handled normally.
        hall.handlers.requestDesk = originalHandler;
        seatSilently();
        return undefined;
      };

      return app.showScene(TABLE);
    },
  ],
  [
    'a player whose connection drops at the desk is taken back to it',
    async () => {
      await app.showScene(TABLE);
      await waitForSeat();
      hall.dropConnection(client.uid);
    },
  ],
])('%s', async (_, interrupt) => {
  setSession({ entergame: { isNormal: true, room_id: 1001, game_id: 4041 } });
  // Waiting starts before the interruption, because the login event may already come while
  // `interrupt` is running.
  const back = waitForReturn();
  await interrupt();
  await back;
});

test('a request for a desk without a response leads back to the hall', async () => {
  const originalHandler = hall.handlers.requestDesk;
  // Returning undefined means that the server sends no reply, so the client has to give up by
  // itself.
  hall.handlers.requestDesk = () => undefined;
  setSession({ entergame: { isNormal: true, room_id: 1001, game_id: 4041 } });
  await app.showScene(TABLE);
  await waitForScene('hall');
  expect(toasts).toHaveLength(1);
  hall.handlers.requestDesk = originalHandler;
});

test.each([
  ['a player who loses the connection while waiting still gets a desk', () => waitForMatching()],
  [
    'a player who loses the connection while requesting a desk still gets one',
    () => waitFor(() => expect(globalData.deskStateType).toBe(DeskState.searching)),
  ],
])('%s', async (_, waitForState) => {
  // The long delay leaves time to drop the connection before a desk is found.
  botDelays.matching = 4000;
  setSession({ entergame: { isNormal: true, room_id: 1001, game_id: 4041 } });
  await app.showScene(TABLE);
  await waitForState();

  const found = waitForSeat();
  hall.dropConnection(client.uid);
  await found;
  // The loss must go unnoticed: the table is still shown, no toast appeared, and client and server
  // agree on the desk.
  expect([app.scene.name, toasts, globalData.deskID]).toEqual([TABLE, [], desk()?.id]);
  endHand(hall, globalData.deskID, [0, 0, 0, 0]);
});

test('in a room for the second currency, the next hand can be played with the same players or at another desk', async () => {
  const room = { isNormal: true, room_id: 1101, game_id: 4041 };
  setSession({ entergame: room });

  const begun = waitForSeat();
  await app.showScene(TABLE);
  await begun;

  const first = desk()!;
  expect(globalData.deskPlayers[globalData.mySite]!.score).toBe(500);

  // Only this player's score changes, so the balance of 500 must be 400 after the first hand. Item
  // 16 is the room's currency.
  const lost = first.players.map((uid) => (uid === client.uid ? -100 : 0));
  endHand(hall, first.id, lost);
  await waitFor(() => expect(hub.userBagManager.getValidItemCountById(16)).toBe(400));

  const record = await hub.deskService.get_desk_record({ desk_id: first.id });
  expect(record).toMatchObject({
    user_list: first.players,
    score_list: [lost.map((score) => ({ score }))],
  });

  const again = waitForSeat();
  // With these arguments, the same players go on at the same desk, so its id stays.
  // `goldchangedeskGame` below keeps the room but must lead to another id.
  hub.deskManager.goldAgainPlayGame(0, true);
  await again;
  expect(desk()?.id).toBe(first.id);
  endHand(hall, first.id, lost);

  const other = waitForSeat();
  hub.deskManager.goldchangedeskGame();
  await other;
  expect(desk()).toMatchObject({ room: 1101, id: globalData.deskID });
  expect(desk()?.id).not.toBe(first.id);
  endHand(hall, globalData.deskID, lost);
});

test('the reward of a divine beast room can be claimed only once, and not during a hand', async () => {
  const { shenshouService } = hub;
  expect(await shenshouService.shensCreate(2001)).toMatchObject({ ret: 0 });

  openBeastRoom(me(), 2001);
  expect((await shenshouService.getShenshouRoomList())?.data[2001]?.active).toBe(1);
  expect(await shenshouService.shensCreate(2001)).toMatchObject({ ret: 1, players: { length: 2 } });
  expect(globalData).toMatchObject({ gameID: 4115, goldSiteID: 2001 });
  // During a hand, the server refuses to pay out the reward.
  expect(await shenshouService.getShenshouReward(2001, 1)).toMatchObject({ ret: 0 });
  deskOf(hall, me())!.endHand([0, 0]);

  // The claims run one after the other, since each `await` finishes before the next element is
  // evaluated. The first is paid out and the second refused.
  const rewards = [await shenshouService.getShenshouReward(2001, 1), await shenshouService.getShenshouReward(2001, 1)];
  expect(rewards.map((reply) => reply?.ret)).toEqual([1, 0]);
  expect(await shenshouService.getShenshouRecordList()).toMatchObject({ data: [{ room_id: 2001, recv: 1 }] });
});

test('keys that weren’t won open a divine beast room, too, but not while the last treasure can be claimed', async () => {
  const { shenshouService } = hub;
  const [ROOM, KEY] = [2002, 912];
  const isOpen = async () => (await shenshouService.getShenshouRoomList())?.data[ROOM]?.active === 1;

  addItems(hall, me(), [{ prop_id: KEY, prop_num: 2 }]);
  expect(await isOpen()).toBe(false);
  addItems(hall, me(), [{ prop_id: KEY, prop_num: 4 }]);
  // Opening the room costs three keys: 2 + 4 = 6, of which 3 are left. The list is requested
  // before the keys are counted, so the count shows the state after the room has opened.
  expect([await isOpen(), countOf(me(), KEY)]).toEqual([true, 3]);

  // The room closes, but its treasure can still be claimed for a while.
  const openings = me().more.beastRooms as Opening[];
  // `end` is in seconds while the clock counts milliseconds. This moves the end of the opening one
  // second into the past.
  openings.at(-1)!.end = clock.now() / 1000 - 1;
  expect(await isOpen()).toBe(false);
  expect(await shenshouService.getShenshouReward(ROOM, 1)).toMatchObject({ ret: 1 });
  // The three remaining keys were enough all along, but the unclaimed treasure kept the room
  // closed. Once it is claimed, the room opens again and 3 - 3 = 0 keys are left.
  expect([await isOpen(), countOf(me(), KEY)]).toEqual([true, 0]);
});

test('a refill item tops up low coins, and doubling a hand for free uses up no doubling card', async () => {
  // The second entry adds the difference to 10, which is negative for a richer player, so the
  // balance is exactly 10 coins. The refill then adds 4990 to reach 5000, and a second request
  // gets null because the coins are no longer low.
  addItems(hall, me(), [
    { prop_id: 905, prop_num: 1 },
    { prop_id: 2, prop_num: 10 - me().user.gold_bean },
  ]);

  const { doubleCardHelper: cards } = hub;
  // The client has to know about the refill item before it asks for the reward.
  await waitFor(() => expect(hub.userBagManager.getcountByItemtype_infinite(41)).toBe(true));
  expect(await cards.getInfiniteReward()).toMatchObject({ count: 0, reward: [{ prop_id: 2, prop_num: 4990 }] });
  expect([await cards.getInfiniteReward(), me().user.gold_bean]).toEqual([null, 5000]);

  expect(await cards.useFreeDoubleCard()).toBe(false);
  await cards.unLockDouleCard();
  expect(await cards.useFreeDoubleCard()).toBe(true);
  // This hand is already doubled, so doubling it again uses up neither another free doubling nor a card.
  expect(await cards.useFreeDoubleCard()).toBe(true);
  // Two calls succeeded, but only one of the three free doublings is gone, so 2 are left.
  expect(await cards.getDoubleUnLockInfo()).toMatchObject({ tm: 2, total_tm: 3 });

  const count = countOf(me(), 901);
  // The server accepts the doubling card for this hand as well, yet the number of cards (item 901)
  // must stay the same.
  expect(await request(Hall.useDeskItem, { room_id: 1001, item_type: 9 }, { spends: true })).toMatchObject({ ret: 1 });
  expect(countOf(me(), 901)).toBe(count);
});
