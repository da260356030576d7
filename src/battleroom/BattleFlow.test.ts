/*
 * Drives the whole client against the local hall in simulated time, and follows a player from the
 * hall into a battle room, through the start window, the search and the hand, and back. Most tests
 * call enter, wait for uiActHZStart and then use the flow to start or leave. What the server knows
 * is read through deskOf and game, what the client knows through tableClient. One client serves
 * all tests, so a test that enters a room also has to get out of it and undo its mocks, because
 * beforeEach resets only the records and the balance.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { linksOf } from '../../localhall/battleroom/links.ts';
import type { RoomDesk } from '../../localhall/battleroom/RoomDesk.ts';
import { COINS } from '../../localhall/battleroom/role.ts';
import { handleBattlerMessage } from '../../localhall/battleroom/rooms.ts';
import { deskOf } from '../../localhall/Desk.ts';
import { addItems } from '../../localhall/handlers/bagItems.ts';
import { sendBattleCoins } from '../../localhall/handlers/battleRooms.ts';
import { tap } from '../../testing/fakeFinger.ts';
import { WholeClient } from '../../testing/wholeClient.ts';
import { DeskState } from '../core/state/DeskState.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { tableClient } from '../core/state/openTable.ts';
import { sleep } from '../core/timers/sleep.ts';
import { runTapAction } from '../core/tools/taps.ts';
import { files } from '../engine/assets/files.ts';
import { Label } from '../engine/widgets/Label.ts';
import { thingsPage } from '../hall/me/bag/ThingsPage.ts';
import { hub } from '../hub.ts';
import { Opt_Enum_MJ } from '../table/protocol/codes.ts';
import type { Seat } from '../table/protocol/seats.ts';
import { UIEventListener } from '../ui/click/UIEventListener.ts';
import type { WindowName } from '../ui/forms/Forms.ts';
import { showForm } from '../ui/forms/showForm.ts';
import { fieldsOf } from '../ui/kit/layout.ts';
import { OPENING_CARDS, SONG_JING } from './model/itemConfig.ts';
import { battleConnection } from './net/BattleConnection.ts';
import { contentOf } from './net/schema.ts';
import { BattleClient } from './table/BattleClient.ts';

/** Goods id of the gift that gives back lost coins. */
const GIFT = 500321;
/**
 * Goods id of a card whose purchase also raises the player's coin balance.
 */
const CARD_WITH_COINS = 500343;

const client = new WholeClient();
const { time, hall, line, problems, read } = client;
/**
 * The spy only records. Messages still go out to the local hall.
 */
const sent = vi.spyOn(battleConnection, 'send');

beforeAll(() => client.start());
afterAll(() => client.stop());

const me = () => hall.players.find(globalData.myUid)!;
/**
 * Undefined while the player sits at no desk, which lets tests wait for a table with until, or
 * check that there is none.
 */
const game = () => deskOf(hall, me())?.game as RoomDesk | undefined;
const flow = () => tableClient(BattleClient).battleFlow;
const isVisible = (name: WindowName) => hub.uiManager.getUIVisible(name);
/**
 * Counts since the start of the current test, because beforeEach clears the recorded calls.
 */
const countSent = (name: string) => sent.mock.calls.filter(([other]) => other === name).length;
const inHall = () => client.until('the hall', () => hub.scenceManager.isInHall());
const shownSeats = () =>
  hub.uiManager
    .get_loaded_ui('UiGameUser')!
    .node.children.filter(({ name, active }) => name.startsWith('seat') && active)
    .map(({ name }) => name);
/**
 * The index picks the room: later tests find a stake of 10 in room 0 and 100 in room 1.
 */
const enter = (room = 0) => hub.deskManager.enter_bgbjgGame(hub.BattleRoomConfig.battleRoomInfo[room]!);

beforeEach(() => {
  sent.mockClear();
  // The arrays are emptied in place, because read and problems are references to the client's own
  // arrays. Assigning new ones would cut that tie.
  read.length = problems.length = 0;
  me().user.quenti_score = 100_000;
});

// The delays count from the moment the table scene is there, so the connection drops at different
// steps of getting into the room.
test.each([40, 60, 80, 100, 120])(
  'a player who enters a room gets into it even if the connection drops after %i ms',
  async (ms) => {
    enter();
    await client.until('the table scene', () => hub.scenceManager.isInGamesceen());
    await time.pass(ms);
    line.cut('/tt');
    await client.seen('uiActHZStart', 10);
    expect(hall.isOnline(globalData.myUid)).toBe(true);
    flow().leave();
    await inHall();
    expect(problems).toEqual([]);
  },
);

test('a player can enter a room that takes 15 seconds to load', async () => {
  // The original is bound before the spy replaces it. Calling files.text inside the mock would
  // call the mock again.
  const load = files.text.bind(files);
  const text = vi.spyOn(files, 'text').mockImplementation(async (path) => {
    // Only the platCfg file is slow, and its delay runs on the client's simulated time, so the
    // test doesn't really take 15 seconds.
    if (path.includes('platCfg')) await new Promise<void>((done) => time.after(15_000, done));
    return load(path);
  });

  enter();
  // The limit has to be longer than the 15 seconds of loading.
  await client.seen('uiActHZStart', 25);
  text.mockRestore();
  flow().leave();
  await inHall();
  expect(problems).toEqual([]);
});

/**
 * The server's end of the player's connection, or undefined while there is none.
 */
const link = () => linksOf(hall).inside.get(globalData.myUid);

async function openLobby(): Promise<void> {
  hub.uiManager.getUiFrm('UiGoldMain_other', (form) => form.show());
  await client.until('the connection', link);
}

test('the lobby’s connection is kept for a battle room, and closed when the player enters another game', async () => {
  await openLobby();
  const lobbyLink = link();
  enter();
  await client.seen('uiActHZStart');
  // Compares identity: a connection that was closed and opened again would be a different object.
  expect(link()).toBe(lobbyLink);
  flow().leave();
  await inHall();

  await openLobby();
  // Not awaited, because time only moves on while the test waits through the client.
  void hub.deskManager.checkAndEnterGameByRoomId(1421);
  await client.until('the table scene', () => hub.scenceManager.isInGamesceen());
  await time.pass(1000);
  expect(link()).toBeUndefined();
  await client.leaveTable();
  await inHall();
});

test('an offer that the player requests while the lobby is still connecting opens as soon as it has connected', async () => {
  const lobby = (await hub.uiManager.getUiFrmPromise('UiGoldMain_other'))!;
  lobby.show();
  // Long enough for the lobby to begin connecting, but too short for it to finish. The check after
  // the click confirms that.
  await time.pass(30);
  UIEventListener.Get(lobby.btn372).click();
  expect(link()).toBeUndefined();

  await client.seen('uiActStartGodCard', 5);
  // The early click must not show the player a message either.
  expect(read).toEqual([]);
  for (const name of ['uiActStartGodCard', 'UiGoldMain_other'] as const) hub.uiManager.HideFrm(name);
});

test('the lobby’s bag lists the player’s items even if it is opened while the lobby is still connecting', async () => {
  const lobby = (await hub.uiManager.getUiFrmPromise('UiGoldMain_other'))!;
  const bag = (await hub.uiManager.getUiFrmPromise('uiBackpack'))!;
  const { items } = fieldsOf(bag.propPage, thingsPage);
  // Emptied so that the list can only be filled by what the server sends after the connection is
  // made.
  hub.GameModel.role.backpack = [];

  lobby.show();
  UIEventListener.Get(lobby.btnBackpack).click();
  await time.pass(20);
  // Taken while the bag is open but the items haven't arrived, to show that the list fills later
  // without being reopened.
  const countBefore = items.count;
  await time.pass(2000);
  expect([countBefore, items.count]).toEqual([0, 2]);
  for (const name of ['uiBackpack', 'UiGoldMain_other'] as const) hub.uiManager.HideFrm(name);
});

test('the lobby connects again if the connection dropped while another screen covered it', async () => {
  await openLobby();
  // This window covers the lobby, so the connection drops while the lobby is out of sight. Hiding
  // the window again is what has to bring the connection back.
  hub.uiManager.getUiFrm('MatchMainWindow', (form) => form.show());
  await time.pass(1000);
  line.cut();
  await time.pass(5000);
  hub.uiManager.HideFrm('MatchMainWindow');
  await client.until('the new connection', link, 5);
  hub.uiManager.HideFrm('UiGoldMain_other');
});

test('a player whom the server refuses returns to the hall', async () => {
  // The hall now takes the player for offline and refuses them. The mock is lifted as soon as the
  // refusal has been read, so that the return to the hall and later tests aren't affected.
  const isOnline = vi.spyOn(hall, 'isOnline').mockReturnValue(false);
  enter();
  await client.until('the refusal', () => read.length);
  isOnline.mockRestore();
  await inHall();
  expect(read).toEqual(['您的账号暂时无法进入']);
});

test('a player who is removed from the table during a hand returns to the hall', async () => {
  enter();
  await client.seen('uiActHZStart');
  flow().start(false);
  await client.until('the deal', () => game()?.hand.board.seats.some(({ hand }) => hand.length), 30);

  const { model } = tableClient(BattleClient);
  // The deal on the server comes first. The client has to reach the playing state too, or the
  // removal would arrive before it has a table.
  await client.until('the table', () => globalData.deskStateType === DeskState.playing);
  // Fakes the server's message with the player's own id, as if they had been removed.
  flow().onMessage('S2c_Player_leave', { id: model.players[model.own]!.id });
  await inHall();
  // The removal was only simulated on the client, so the server still has the player at the desk.
  // This makes them leave there as well.
  handleBattlerMessage(hall, globalData.myUid, { name: 'C2s_Leave', message: {} });
  await time.pass(1000);
});

test('matching starts only once, however often it is triggered, and a player who loses all coins can get new ones and play on, or leave', async () => {
  enter(1);
  await client.seen('uiActHZStart');
  flow().start(false);

  // Both calls can trigger matching. They are repeated over six seconds, yet only one request to
  // join a team may go out.
  for (let k = 0; k < 20; k++) {
    flow().onReliefReceived();
    sendBattleCoins(hall, me());
    await time.pass(300);
  }

  await client.until('the deal', () => game()?.hand.board.seats.some(({ hand }) => hand.length), 30);
  expect(countSent('C2s_OneClick_team')).toBe(1);
  // A stake of 100 shows that the table belongs to room 1, the one entered.
  expect(deskOf(hall, me())!.plan.stake).toBe(100);
  await client.until('the first turn', () => game()?.hand.openChoices.size, 90);
  // Turns on auto-play, so that the hand goes on without input from the test.
  tableClient(BattleClient).cmd_506(1);

  // Makes the player lose all coins, then waits until only a few seconds are left to buy new ones. The connection drops
  // in between.
  const ruin = async () => {
    // Leaves the player with a single coin. Their balance includes the running score at the table, so that is
    // subtracted.
    const { mySite } = globalData;
    // The seat after the player's receives the coins, with seat 3 wrapping round to seat 0.
    const to = (mySite + 1) % 4;
    // With a running score of 300, for example, the stored balance becomes -299, and the two add
    // up to 1.
    me().user.quenti_score = 1 - game()!.runningScores()[mySite]!;

    // The loss is far larger than the single coin left, and the four scores add up to zero.
    const scores = [0, 0, 0, 0].with(mySite, -9999).with(to, 9999);
    const { payments } = game()!.hand;

    await client.until(
      'the loss of all coins',
      () => {
        // The condition is polled and also acts: as long as the window for buying coins is closed,
        // it may add another payment.
        if (isVisible('uiGamebgbjgpochangift')) return true;
        const hasCoins = me().user.quenti_score! + game()!.runningScores()[mySite]! > 0;
        // A payment is added only if the player still has coins and none is waiting, so that
        // payments don't pile up. If the player wins coins in the meantime, a later poll takes
        // them away.
        if (hasCoins && !payments.length)
          payments.push({ scores, code: Opt_Enum_MJ.OPT_MGANG, to: to as Seat, names: [], times: 1 });
        return false;
      },
      90,
    );

    // An entry left here would keep the next call of ruin from adding its own payment.
    payments.length = 0;
    await time.pass(40_000);
    // The connection drops 40 seconds into the countdown. With 10 more seconds gone, 4 to 6 must
    // remain, so the reconnect may not start the countdown afresh.
    line.cut('/tt');
    await time.pass(10_000);
    expect(hub.uiManager.get_loaded_ui('uiGamebgbjgpochangift')!.left.text).toMatch(/：[456]秒/);
  };

  await ruin();
  me().user.quenti_score = 100_000;
  // Stands in for the purchase of the gift. The event alone tells the hall about it, and the
  // balance has been set by hand above.
  hall.emitPlayerEvent('sold', me(), { goods_id: GIFT } as never, 1);
  await time.pass(10_000);
  // The offer is closed, the client hasn't ended the game, and no seat has dropped out, so the
  // hand goes on.
  expect([isVisible('uiGamebgbjgpochangift'), countSent('C2s_Game_end'), game()!.hand.seatsOut.size]).toEqual([
    false,
    0,
    0,
  ]);

  // This time nothing is bought. The countdown runs out, and the client ends the game exactly
  // once.
  await ruin();
  await client.seen('uiActHZStart', 20);
  expect(countSent('C2s_Game_end')).toBe(1);

  me().user.quenti_score = 100_000;
  sendBattleCoins(hall, me());
  await client.seen('UiGameMatching', 20);
  // While the new search runs, the opponents of the last table must be gone, and only the player's
  // own seat is shown.
  expect(shownSeats()).toEqual(['seat0']);
  await client.until('the next table', () => globalData.deskStateType === DeskState.playing, 30);

  const { children } = hub.uiManager.get_loaded_ui('UiGameUser')!.node;
  // Offline marks from the previous table must not carry over to the new players.
  expect(children.some((panel) => panel.child('offline@')?.active)).toBe(false);
  tableClient(BattleClient).cmd_506(1);
  await ruin();
  await client.seen('uiActHZStart', 20);
  flow().handleEvent('leave');
  await inHall();
  expect([game(), globalData.deskStateType, problems]).toEqual([undefined, DeskState.none, []]);
});

test('a player who reconnects between the opening of the table and the deal gets their tiles', async () => {
  enter();
  await client.seen('uiActHZStart');
  flow().start(false);
  await client.until('the table', game);
  // The desk exists by now, but the deal is still to come. This is the gap in which the reconnect
  // has to happen.
  await time.pass(50);

  const table = tableClient(BattleClient);
  // Called directly to act out a reconnect without cutting the line.
  table.onSignedIn();
  await client.until('the player’s tiles', () => table.data.board.seats[globalData.mySite]?.hand.length, 10);
  // The desk is stopped before the client leaves, so that no hand goes on in the background of the
  // next test.
  deskOf(hall, me())!.stop();
  await client.leaveTable();
});

test('the table is restored even if its state arrives before the message that announces it', async () => {
  enter();
  await client.seen('uiActHZStart');
  flow().start(false);
  await client.until('the first turn', () => game()?.hand.openChoices.size, 120);

  const table = tableClient(BattleClient);
  const receive = table.onMessage.bind(table);
  // Does nothing until a reply has been held back, so the other message can safely arrive without
  // one.
  let deliverReply = () => {};

  table.onMessage = (name, message) => {
    // The reply is kept for later, and S2c_Skill_release lets it through. That way, the state of
    // the table comes before the message that announces it.
    if (name === 'C2s_Rsp_Going_play_game') deliverReply = () => receive(name, message);
    else receive(name, message);
    if (name === 'S2c_Skill_release') deliverReply();
  };

  line.cut('/tt');
  await client.until('the table', () => flow().hasTable, 20);

  const { tilesLeft } = game()!.hand;
  table.cmd_506(1);
  // Waits until at least five more tiles have left the wall on the client. A table that was
  // restored only in part wouldn't follow the draws.
  await client.until('the next draws', () => table.data.board.wall < tilesLeft - 4, 400);
  // The handler is put back because the test still needs the table client to leave.
  table.onMessage = receive;
  deskOf(hall, me())!.stop();
  await client.leaveTable();
});

test('a player who reconnects after a hand finds an empty table', async () => {
  enter();
  await client.seen('uiActHZStart');
  flow().start(false);
  await client.until('the first turn', () => game()?.hand.openChoices.size, 120);

  const isAutoPlayed = () => hub.uiManager.get_loaded_ui('UiGameMain')!.tuoguan.active;
  tableClient(BattleClient).cmd_506(1);
  await client.until('the auto-play bar', isAutoPlayed, 10);
  line.cut('/tt');
  // The desk stops while the line is cut, so the client isn't told and finds out only after
  // reconnecting.
  deskOf(hall, me())!.stop();
  await client.seen('uiActHZStart', 20);

  // The auto-play bar and everything else of that hand are hidden, and the other seats are empty.
  const { board } = tableClient(BattleClient).data;
  // Covers auto-play, the action buttons and the tiles, since any of them could remain from the
  // hand that the client last saw.
  expect([isAutoPlayed(), isVisible('uigamebgbjgBtns'), board.seats[0]!.hand]).toEqual([false, false, []]);

  expect(shownSeats()).toEqual(['seat0']);
  flow().leave();
  await inHall();
});

test('a player who missed the end of a hand sees its result, and plays the next one in the room of their choice', async () => {
  enter(1);
  await client.seen('uiActHZStart');
  flow().start(false);
  await client.until('the first turn', () => game()?.hand.openChoices.size, 120);

  // The client goes to the hall while the hand is still running on the server, so it misses the
  // end.
  await hub.scenceManager.enter_hall();
  game()!.stop();
  // Ends the hand with no gains or losses. The result is kept for the player's return.
  deskOf(hall, me())!.endHand([0, 0, 0, 0]);

  enter(0);
  await client.seen('uiGamebgbjgdiss');
  flow().start(false);
  await client.until('the next hand', game, 30);
  // The missed hand was played in room 1 for 100. A stake of 10 shows that the next one follows
  // the room entered last.
  expect(deskOf(hall, me())!.plan.stake).toBe(10);
  deskOf(hall, me())!.stop();
  await client.leaveTable();
});

test('a player with an opening card who left the settlement while disconnected can cancel the search that starts then', async () => {
  enter();
  await client.seen('uiActHZStart');
  const [openingCard] = OPENING_CARDS;
  // End times are in seconds and server time is in milliseconds. The card stays valid for another
  // minute.
  const endtime = Math.floor(globalData.getServerTime() / 1000) + 60;
  hub.GameModel.role.backpack = [{ id: openingCard!, num: 1, endtime }];
  flow().handleEvent('seated');
  flow().endHand();

  // Tells the client that there is no table to go back to. Having an opening card, it goes
  // straight into the search instead of showing the start window.
  flow().onMessage('C2s_Rsp_Going_play_game', { result: false });
  await client.seen('UiGameMatching');
  // True means that the flow accepted the event. The five seconds that follow show that no request
  // to join a team goes out after all.
  expect(flow().handleEvent('cancel')).toBe(true);
  await time.pass(5000);
  expect(countSent('C2s_OneClick_team')).toBe(0);
  flow().leave();
  await inHall();
});

test('a player who reconnects while the search window is open can still cancel the search', async () => {
  enter();
  await client.seen('uiActHZStart');
  flow().start(false);
  await client.seen('UiGameMatching');

  // The reply to a reconnect arrives in the middle of the search. It must leave the flow in a
  // state that still accepts cancel.
  flow().onMessage('C2s_Rsp_Going_play_game', { result: false });
  expect(flow().handleEvent('cancel')).toBe(true);
  await time.pass(5000);
  expect(countSent('C2s_OneClick_team')).toBe(0);
  flow().leave();
  await inHall();
});

test('the start window opens even if the player opens another window while it loads', async () => {
  enter();
  await client.seen('uiActHZStart');
  // After a reload during the last hand, this window hasn't loaded yet.
  hub.uiManager.get_loaded_ui('uiActHZStart')!.node.destroy();
  const load = hub.assetHelper.load_res.bind(hub.assetHelper);
  // Only the start window is slow to load. Everything else goes through the bound original at
  // once.
  const slowLoad = vi.spyOn(hub.assetHelper, 'load_res').mockImplementation(async (...args) => {
    if (args[0].includes('uiActHZStart')) await sleep(5000);
    return load(...args);
  });

  // The start window needs 5 seconds to load. The settings open at 4 seconds and the check comes
  // at 6, so the second tap falls within the loading time of the first.
  runTapAction(() => flow().showDoubleStartLayer());
  await time.pass(4000);
  runTapAction(() => showForm('UiGameSetting'));
  await time.pass(2000);
  slowLoad.mockRestore();
  expect(isVisible('uiActHZStart')).toBe(true);
  flow().leave();
  await inHall();
});

test('a tap outside the start window doesn’t take the player back to the hall, but the close button does', async () => {
  enter();
  await client.seen('uiActHZStart');
  await time.pass(2000);
  // A point outside the window, where a tap has to be ignored.
  tap(0, 320);
  await time.pass(500);
  expect(isVisible('uiActHZStart')).toBe(true);
  hub.uiManager.get_loaded_ui('uiActHZStart')!.btn_close.component(UIEventListener)!.click();
  await inHall();
});

test('an activity that the player has opened during the search for players closes when the hand begins', async () => {
  enter();
  await client.seen('uiActHZStart');
  flow().start(false);
  await client.seen('UiGameMatching');
  // The first activity button on the table screen, tapped while the search is still running.
  const [activity] = hub.uiManager.get_loaded_ui('UiGameMain')!.activeBtnArr.node.children;
  activity!.component(UIEventListener)!.click();
  await client.seen('UiActGameHongbao');
  await client.until('the table', () => globalData.deskStateType === DeskState.playing);
  await time.pass(500);
  expect(isVisible('UiActGameHongbao')).toBe(false);
  deskOf(hall, me())!.stop();
  await client.leaveTable();
});

test('a player whose connection drops during the search for players is back at the start, and isn’t seated by the old search', async () => {
  enter();
  await client.seen('uiActHZStart');
  flow().start(false);
  // Waits for the request itself, so that the server already has the search when the line is cut.
  await client.until('the search', () => countSent('C2s_OneClick_team'));
  await time.pass(200);
  line.cut('/tt');
  await client.seen('uiActHZStart');
  await time.pass(3000);
  // The server must have dropped the search along with the connection. Three seconds later, the
  // player is still at the start and has no desk.
  expect([isVisible('uiActHZStart'), !!game()]).toEqual([true, false]);
  flow().leave();
  await inHall();
});

test('a player who reloads the page during the search for players isn’t seated while they are in the hall', async () => {
  enter();
  await client.seen('uiActHZStart');
  flow().start(false);
  await client.until('the search', () => countSent('C2s_OneClick_team'));
  await time.pass(200);
  await hub.scenceManager.enter_hall();
  await time.pass(3000);
  // Being online in the hall isn't enough to be seated: the search belonged to the page that was
  // reloaded.
  expect([hall.isOnline(globalData.myUid), !!game()]).toEqual([true, false]);
});

test('a player who has left a table gets no more messages from it, even if another player plays on', async () => {
  const friend = hall.players.createPlayer('guest', 'friend');
  friend.user.quenti_score = 100_000;
  // The friend has no client of their own, so their connection discards what it is sent.
  linksOf(hall).inside.set(friend.user_id, { send: () => {} } as never);

  // The friend never signs in to the hall, so without this they would count as offline. It is
  // needed only until the hand has begun.
  const isOnline = vi.spyOn(hall, 'isOnline').mockReturnValue(true);
  enter();
  await client.seen('uiActHZStart');
  flow().start(false);
  await client.until('the search', () => countSent('C2s_OneClick_team'));
  // The friend joins through the server's message handler, in the same room as the player, so that
  // both can be seated together.
  handleBattlerMessage(hall, friend.user_id, {
    name: 'C2s_OneClick_team',
    message: contentOf('C2s_OneClick_team', { place_id: 1 }),
  });
  await client.until('the first turn', () => game()?.hand.openChoices.size, 90);
  isOnline.mockRestore();

  const receive = vi.spyOn(tableClient(BattleClient), 'onMessage');
  // Has the friend's coins sent out, and tells whether the player's client received such a
  // message.
  const receivesCoins = async () => {
    receive.mockClear();
    sendBattleCoins(hall, friend);
    await time.pass(100);
    return receive.mock.calls.some(([name]) => name === 'S2c_Game_coin');
  };

  // The check before leaving proves that the message normally arrives. Without it, the later false
  // would mean nothing.
  expect(await receivesCoins()).toBe(true);
  // Sent past the flow, so the client keeps its table and would still notice messages from the
  // desk.
  battleConnection.send('C2s_Leave');
  await time.pass(100);
  expect(await receivesCoins()).toBe(false);
  // The desk is looked up through the friend, because the player no longer has one.
  deskOf(hall, friend)!.stop();
  await client.leaveTable();
});

test.each([
  ['start', 'UiGameMatching'],
  ['leave', ''],
] as const)('a player who has given up a hand can choose to %s once that hand has ended', async (nextEvent, screen) => {
  enter();
  await client.seen('uiActHZStart');
  // These events take the flow to the point where the player has given up a hand and already
  // chosen what to do next, while the hand itself is still open.
  for (const event of ['seated', 'gaveUp', nextEvent] as const) flow().handleEvent(event);
  // The player has asked to leave the hand. It ends first, so its result arrives instead of a reply.
  tableClient(BattleClient).onMessage('S2c_Litter_play_result', { bills: [] });

  // An empty screen name stands for the case in which the player goes back to the hall.
  if (screen) {
    await client.seen(screen);
    expect(isVisible('uiGamebgbjgdiss')).toBe(false);
    await client.until('the next table', game, 30);
    deskOf(hall, me())!.stop();
    await client.leaveTable();
  } else await inHall();
});

test('a player who has given up a hand and buys a card that comes with coins isn’t offered more coins', async () => {
  enter();
  await client.seen('uiActHZStart');
  for (const event of ['seated', 'gaveUp'] as const) flow().handleEvent(event);
  await client.seen('uiActHZStart');

  // The cards and the coins arrive in a single message, as they do after a purchase of both
  // together.
  const goods_list = [...OPENING_CARDS, SONG_JING].map((id) => ({ id, num: 1, endtime: 0 }));
  tableClient(BattleClient).onMessage('S2c_Sync_goods', { goods_list });
  await time.pass(1000);
  // The client asks once to leave the hand that was given up, and the window that offers coins
  // stays closed.
  expect([countSent('C2s_Leave'), isVisible('uiGamebgbjgBuyTip')]).toEqual([1, false]);
  await client.leaveTable();
});

test.each([
  ['buys new ones and plays on', 0.1, 0],
  ['gives up, and the others play on', 0.9, 1],
])('a bot that has lost all its coins %s', async (_, randomNumber, defeats) => {
  enter();
  await client.seen('uiActHZStart');
  flow().start(false);
  await client.until('the first turn', () => game()?.hand.openChoices.size, 120);
  tableClient(BattleClient).cmd_506(1);

  const { model } = tableClient(BattleClient);
  const botSeat = model.players.findIndex((_, seat) => seat !== model.own);
  // The cast gives access to the running totals, which the test has to change.
  const { totals } = game() as unknown as { totals: number[] };
  // The result is undefined while the window hasn't loaded, which counts as no note being shown.
  const isNoteShown = () =>
    hub.uiManager.get_loaded_ui('uiGamegoldflytip')?.root.children.some((seat) => seat.child('note')!.active);
  // Takes all coins from the bot, including those that it has won in the meantime.
  const ruin = () => {
    // The total becomes the negative of the balance, so a bot with 7000 coins gets -7000 and is
    // left with nothing.
    totals[botSeat] = -deskOf(hall, me())!.plan.balance(botSeat);
  };

  // The bot decides by chance whether it buys coins.
  const chance = vi.spyOn(Math, 'random').mockReturnValue(randomNumber);
  // As ruin returns nothing, the wait goes on and takes the coins again at each poll, until the
  // note appears.
  await client.until('the bot’s loss of all coins', () => isNoteShown() || ruin(), 60);
  // Chance is needed only for this one decision. The rest of the hand runs with real random
  // numbers again.
  chance.mockRestore();
  const hasGivenUp = () => game()!.hand.seatsOut.has(botSeat);
  const isBack = () => !isNoteShown() && model.players[botSeat]!.gold > 0;
  await client.until('the bot’s decision', defeats ? hasGivenUp : isBack, 10);
  // Play has to go on in both cases, whether or not the bot has dropped out.
  await client.until('the next move', () => game()!.hand.openChoices.size, 10);
  expect([game()!.hand.seatsOut.size, problems]).toEqual([defeats, []]);
  await client.until('the end', () => !game(), 1500);
  await client.seen('uiGamebgbjgdiss');
  flow().leave();
  await inHall();
});

// With too few coins, the player has to go back to the hall. With too many, they stay at the start
// window.
test.each([
  [0, '匹配失败，松晶不足', false],
  [1e9, '匹配失败，松晶超过上限', true],
])('a player with %i coins can’t start a hand in the room', async (coins, refusalText, canStay) => {
  enter();
  await client.seen('uiActHZStart');
  flow().start(false);
  // Changed after the start, so that the client has let the player begin and the refusal comes
  // from the search.
  me().user.quenti_score = coins;
  await client.until('the refusal', () => read.length);
  // Players who have to leave see the message once they are in the hall.
  expect(hub.scenceManager.isInHall()).toBe(!canStay);
  await time.pass(3000);
  // Three seconds later there is still just one message, so the refusal isn't repeated.
  expect(read).toEqual([refusalText]);
  expect([isVisible('uiActHZStart'), !hub.scenceManager.isInHall()]).toEqual([canStay, canStay]);
  if (canStay) flow().leave();
  await inHall();
});

test('a player who receives coins during matching gets a table that suits the new balance', async () => {
  enter();
  await client.seen('uiActHZStart');
  flow().start(false);
  await time.pass(500);

  const buy = (prop_num: number) => addItems(hall, me(), [{ prop_id: COINS, prop_num }]);
  // Goes through the items, as a purchase would. The balance rises from 100,000 to 1,100,000,
  // which the purse shows as 110万.
  buy(1_000_000);
  await time.pass(100);

  const coins = hub.uiManager.get_loaded_ui('UiGameUser')!.node.find('seat0/purse@/lb_coins@Label')!;
  expect(coins.ensureComponent(Label).text).toBe('110万');
  await client.until('the table', game, 30);
  // The player entered the room with a stake of 10. With the new balance, they are seated at a
  // table for 100, without any message.
  expect([deskOf(hall, me())!.plan.stake, read]).toEqual([100, []]);
  // Takes the coins away again with a negative number.
  buy(-1_000_000);
  deskOf(hall, me())!.stop();
  await client.leaveTable();
});

test.each(['first', 'next'])(
  'before the %s hand, the window that sells cards stays in front of the start window after a purchase',
  async (hand) => {
    enter();
    await client.seen('uiActHZStart');

    // Leads the flow through a finished hand, so that the start window opens as it does between
    // hands.
    if (hand === 'next') {
      for (const event of ['seated', 'ended'] as const) flow().handleEvent(event);
      flow().showDoubleStartLayer(true);
    }

    hub.GameModel.battleData.sendEventCondition('ad_blessing');
    await client.seen('uiActGameArtifact');

    const isInFront = () => {
      const [start, offers] = (['uiActHZStart', 'uiActGameArtifact'] as const).map((name) => {
        const { node } = hub.uiManager.get_loaded_ui(name)!;
        // Later children of a parent are drawn on top, so the higher index is in front. This works
        // only as long as both windows have the same parent.
        return node.parent!.children.indexOf(node);
      });
      return offers! > start!;
    };

    hall.emitPlayerEvent('sold', me(), { goods_id: CARD_WITH_COINS } as never, 1);
    await time.pass(1000);
    expect([me().user.quenti_score! > 100_000, isInFront()]).toEqual([true, true]);
    flow().start(false);
    await client.until('the table', game, 30);
    // Once a hand begins, the window with the cards may no longer cover the table.
    expect(isVisible('uiActGameArtifact')).toBe(false);
    deskOf(hall, me())!.stop();
    await client.leaveTable();
  },
);

test('a player who starts matching and earns a bonus while disconnected gets a table and the bonus after the reconnect', async () => {
  const cards = () => JSON.stringify(hub.GameModel.role.getBackpackList());
  void hub.userManager.getMyHallUserInfo(0);
  await time.pass(1000);
  enter();
  await client.seen('uiActHZStart');

  // A snapshot as text, since the list itself could be changed in place and would then equal
  // itself.
  const before = cards();
  line.cut('/tt');
  await time.pass(30);
  // The bonus and the start are both triggered during the interruption, so both have to wait for
  // the new connection.
  hub.GameModel.role.sendEventBonus('ad_blessing', '{"type":1}');
  flow().start(true);
  await client.until('the deal', () => game()?.hand.board.seats.some(({ hand }) => hand.length), 30);
  expect(cards()).not.toBe(before);
  // The true given to start has to survive the reconnect and reach the server as is_goodcard.
  expect(sent).toHaveBeenCalledWith('C2s_OneClick_team', expect.objectContaining({ is_goodcard: true }));
});

test('a card for starting hands with three dragons is for sale again once it has expired', async () => {
  const { role } = hub.GameModel;
  // Replaces the bag with a single card that expires the given number of seconds from now, by
  // server time.
  const expireIn = (seconds: number) => {
    role.backpack = [{ id: 100130, num: 1, endtime: Math.floor(globalData.getServerTime() / 1000) + seconds }];
  };

  // The entries are in the order of mall_ids. The first offer contains the card that the player
  // owns.
  const content = [
    [{ id: 100130, num: 30 }],
    [
      { id: 100129, num: 1 },
      { id: SONG_JING, num: 5 },
    ],
  ];

  const form = (await hub.uiManager.getUiFrmPromise('uiActStartGodCard'))!;
  const isOwned = () => form.shopLayout.children[0]!.child('purchased@')!.active;

  expireIn(3);
  form.show(JSON.stringify({ mall_ids: [500331, 500330], content }));
  expect(isOwned()).toBe(true);
  // The card lasts 3 seconds and 4 go by. The window isn't shown again, so it has to notice the
  // expiry by itself.
  await time.pass(4000);
  expect(isOwned()).toBe(false);
});

test('a window that sells cards no longer shows earlier offers if the server has none', async () => {
  const openingCards = (await hub.uiManager.getUiFrmPromise('uiActStartGodCard'))!;
  const otherCards = (await hub.uiManager.getUiFrmPromise('uiActGameArtifact'))!;
  for (const form of [openingCards, otherCards]) form.show('');

  const offers = [...openingCards.shopLayout.children, ...otherCards.shops.children];
  // Hidden entries may remain in the lists. What matters is that none of them is active.
  expect(offers.filter(({ active }) => active)).toEqual([]);
});
