/*
 * Plays at a table with a whole client whose hall is simulated, and checks what the seat panels,
 * notes, payments, settlement and profile windows show. One client and one hand serve all tests:
 * messages are pushed into the hall or its handlers are replaced, time is made to pass, and then
 * the nodes on the screen are read. The tests run in order and partly build on each other, such as
 * balances that one leaves behind and a later one expects. What a test changes in the session, the
 * configuration or the handlers is therefore mostly put back before its expectations, so that a
 * failed one doesn't disturb the tests after it.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { D } from '../../core/config/D.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient, tableData, tableDataOrNull } from '../../core/state/openTable.ts';
import type { DeskPlayer } from '../../core/state/tableRecords.ts';
import { serverTime } from '../../core/tools/serverTime.ts';
import type { HandScores } from '../../core/wire/hall/coinRooms.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { preloadRequested } from '../../engine/assets/preloading.ts';
import type { Node } from '../../engine/Node.ts';
import { Touch } from '../../engine/touch/Touch.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { me } from '../../services/player/me.ts';
import { roomRow } from '../../services/rooms/roomRows.ts';
import { seatPlayers as seatFoundPlayers } from '../../services/rooms/seats.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';
import { openForm } from '../../ui/forms/showForm.ts';
import { mjClientBase } from '../client/mjClientBase.ts';
import { mjDataBase } from '../client/mjDataBase.ts';
import { playerBadges } from '../client/playerBadges.ts';
import { seatPlayers } from '../client/start.ts';
import type { GameDesk } from '../desk/GameDesk.ts';
import { STANDING_HEIGHT, TILE_DEPTH } from '../tiles/places.ts';
import { COIN_NOTE } from './coinNote.ts';
import { SeatPanel } from './SeatPanel.ts';

/** A room in which the players of game 4041 play for the second currency, with a rule set of its own. */
const CRYSTAL_ROOM = 1101;

const client = new WholeClient();
const { time, hall, problems } = client;

// Nothing here awaits the entry to the room itself. The hand counts as begun when at least one
// seat holds tiles. Until the table's data and its board exist, the condition is undefined, so the
// waiting goes on instead of failing.
beforeAll(async () => {
  await client.start();
  void hub.deskManager.checkAndEnterGameByRoomId(1011);
  await client.until('a hand', () => {
    // The guide can open at some moment during the waiting, so it is closed within the condition,
    // which is checked repeatedly.
    if (hub.uiManager.getUIVisible('uigameguidepop')) hub.uiManager.HideFrm('uigameguidepop');
    return tableDataOrNull(mjDataBase)?.board?.seats.some(({ hand }) => hand.length);
  });
  // Otherwise, the hand could end during these tests.
  client.desk!.stop();
});
// The table is left while the client still runs; after the stop, nothing would be there to carry
// that out.
afterAll(async () => {
  await client.leaveTable();
  await client.stop();
});

/**
 * Edges of a node in world coordinates, where x grows to the right and y upwards. The position is
 * taken as the node's center, so it suits only nodes anchored in their middle: one that is 150
 * wide at x = 100 with scale 1 reaches from 25 to 175.
 */
type Sides = Record<'left' | 'right' | 'low' | 'high', number>;
function sidesOf(node: Node): Sides {
  const { x, y } = node.worldPosition;
  // The size is unscaled. Only the node's own scale and that of its direct parent are applied to
  // it, so a scale further up in the tree would not be noticed. A parent scale of 0 counts as 1.
  const { width, height } = transformOf(node);
  // On phones, the panel and everything placed at it are larger.
  const scale = node.scaleX * (node.parent!.scaleX || 1);
  const [across, up] = [(width * scale) / 2, (height * scale) / 2];
  return { left: x - across, right: x + across, low: y - up, high: y + up };
}
/**
 * Views count from the player's own seat: 0 is their own panel, and 1 belongs to the site after
 * theirs. The panel is looked up anew on each call, and the window with the seats must have been
 * loaded before.
 */
const panel = (view: number) => hub.uiManager.get_loaded_ui('UiGameUser')!.node.child(`seat${view}`)!;

test('a balance that changes right after a hand is shown with a delay, because the hand’s payments may still arrive', async () => {
  const coins = () => panel(0).find('purse@/lb_coins@Label')!.ensureComponent(Label).text;
  const { deskStateType } = globalData;

  // The player buys coins during the hand. This message must not count as one of the hand's payments.
  hall.push(globalData.myUid, Hall.deskBalancesChanged, { type: 3, players: [] });
  await time.pass(100);
  setSession({ deskStateType: DeskState.over });
  hall.push(globalData.myUid, Hall.balanceChanged, { change_type: 2, cur_value: 6600 });
  // The two checks enclose the delay: 2.5 seconds after the message the new balance must still be
  // missing, and after 5.5 seconds it must be there.
  await time.pass(2500);
  expect(coins()).not.toBe('6600');
  await time.pass(3000);
  expect(coins()).toBe('6600');
  setSession({ deskStateType });
});

test('after several payments, the final balance appears only when the last payment has been shown', async () => {
  const coins = () => panel(0).find('purse@/lb_coins@Label')!.ensureComponent(Label).text;
  const { deskStateType } = globalData;
  // Each player gets the same balance and the same gain, because only the text in the player's own
  // panel is compared. The names of the winning hands are a list with one entry per site,
  // separated by commas, so here only site 0 has one.
  const pay = (cur_score: number) => {
    const players = globalData.deskPlayers.map(({ uid }) => ({ user_id: uid, cur_score, real_score: 100 }));
    hall.push(globalData.myUid, Hall.coinsPaid, {
      desk_id: globalData.deskID,
      is_over: 0,
      extradata: '七对,,,',
      players,
    });
  };

  // The first payment has four seconds to be shown completely. The second is just 100 ms old when
  // the hand ends and the final balance of 5200 arrives, so that balance has to wait behind it.
  pay(5000);
  await time.pass(4000);
  pay(5100);
  await time.pass(100);
  setSession({ deskStateType: DeskState.over });
  hall.push(globalData.myUid, Hall.balanceChanged, { change_type: 2, cur_value: 5200 });
  // One second after the second payment, its 5100 must be visible and not yet the 5200. Four
  // seconds later, the final balance has to have replaced it.
  await time.pass(900);
  expect(coins()).toBe('5100');
  await time.pass(4000);
  expect(coins()).toBe('5200');
  setSession({ deskStateType });
});

test('coins that a player buys during a hand are shown in their panel', async () => {
  // The site after the player's own is the one that view 1 shows. The remainder closes the circle:
  // if the player sits at site 3, the neighbor is at site 0.
  const { uid: user_id } = globalData.deskPlayers.find(({ site }) => site === (globalData.mySite + 1) % 4)!;
  hall.push(globalData.myUid, Hall.deskBalancesChanged, { type: 3, players: [{ user_id, gold: 6600 }] });
  await time.pass(1500);
  const coins = () => panel(1).find('purse@/lb_coins@Label')!.ensureComponent(Label).text;
  expect(coins()).toBe('6600');

  // A payment that is still being announced ends with the balance from before the purchase.
  const players = [{ user_id, cur_score: 6600, real_score: 100 }];
  hall.push(globalData.myUid, Hall.coinsPaid, {
    desk_id: globalData.deskID,
    is_over: 0,
    extradata: '七对,,,',
    players,
  });
  await time.pass(500);
  // The purchase arrives half a second after the payment, whose balance of 6600 is then out of
  // date. If the end of the announcement wrote that value into the panel, the purchased coins
  // would disappear from it, so the check comes long after both.
  hall.push(globalData.myUid, Hall.deskBalancesChanged, { type: 3, players: [{ user_id, gold: 7700 }] });
  await time.pass(8000);
  expect(coins()).toBe('7700');
  expect(problems).toEqual([]);
});

// The expected texts are those that earlier tests leave behind: 5200 for the player's own balance,
// and 7700 for the neighbor in view 1. Changing the amounts there, or running this test alone,
// changes what is shown here.
test('if the other players are found before the panels have loaded, the player doesn’t see 0 coins, and the others not yet', async () => {
  const { deskPlayers, deskStateType } = globalData;
  setSession({ deskStateType: DeskState.searching });
  seatFoundPlayers(deskPlayers.map(({ uid }) => uid));

  const seats = hub.uiManager.get_loaded_ui('UiGameUser')!;
  seats.show();
  // Gives false for a panel that is hidden and otherwise the text of its balance, so one
  // comparison covers both whether a panel is shown and what it says.
  const shownCoins = () =>
    [0, 1, 2, 3].map((view) => panel(view).active && panel(view).find('purse@/lb_coins@Label')!.component(Label)!.text);
  expect(shownCoins()).toEqual(['5200', false, false, false]);

  // The records from before the search return together with the state. Showing the seats again
  // must then bring back the neighbor's panel with its old balance.
  setSession({ deskPlayers, deskStateType });
  seats.show();
  expect(shownCoins()[1]).toBe('7700');
});

test('a player’s title is shown again with each hand', async () => {
  const { uid } = globalData.deskPlayers.find(({ site }) => site === (globalData.mySite + 1) % 4)!;
  const titles = Object.keys(D.itemDress).map(Number);
  // Only some of the entries have a name to display, and without one no title would be added to
  // the panel. The first entry that has a name is enough.
  hub.userManager.getLocalUserData(uid).title = titles.find((id) => D.itemDress[id]!.dressAlias)!;

  for (let hand = 0; hand < 2; hand++) {
    hub.uiManager.get_loaded_ui('UiGameUser')!.show();
    // The title waits 1.5 seconds, slides in for 0.3, stays for 1 and leaves within 0.5, which
    // makes 3.3 seconds. After one second its node exists though it is still transparent, and
    // after five it is destroyed. The second round needs that, because a title isn't added while
    // the previous one is there.
    await time.pass(1000);
    expect(panel(1).child('title')).toBeTruthy();
    await time.pass(4000);
    expect(panel(1).child('title')).toBeFalsy();
  }
});

test("a double tap on the menu button opens the menu and doesn't close it again", async () => {
  const { btnMenu, bgmask, btns } = hub.uiManager.get_loaded_ui('UiGameMain')!;
  btnMenu.ensureComponent(UIEventListener).click();

  const tapAgain = async (ms: number) => {
    await time.pass(ms);
    // The open menu has a mask behind it, which receives the second tap at the place of the
    // button. The touch therefore carries the button's position.
    bgmask.ensureComponent(UIEventListener).click(new Touch(1, btnMenu.worldPosition));
    return btns.active;
  };
  // The entries are evaluated one after the other, so the second tap comes 150 ms after the menu
  // was opened and the third 750 ms after. The second must leave the menu open, and the third must
  // close it.
  expect([await tapAgain(150), await tapAgain(600)]).toEqual([true, false]);
});

test('a double tap on the leave button, which is refused during a hand, doesn’t open the profile below the menu', async () => {
  const { btnMenu, btnLeave } = hub.uiManager.get_loaded_ui('UiGameMain')!;
  btnMenu.ensureComponent(UIEventListener).click();
  await time.pass(600);
  btnLeave.ensureComponent(UIEventListener).click();
  await time.pass(120);
  // This stands for the second half of the double tap, 120 ms after the first. It goes straight to
  // the panel, as if the menu no longer covered it.
  panel(1).ensureComponent(UIEventListener).click();
  await time.pass(600);
  expect(hub.uiManager.getUIVisible('UiToast')).toBe(true);
  expect(hub.uiManager.getUIVisible('uigameuserinfoSimple')).toBe(false);
});

test('items can be thrown again after the players were hidden during a throw', async () => {
  const seats = hub.uiManager.get_loaded_ui('UiGameUser')!;
  const countThrown = () => seats.node.children.filter(({ name }) => name === 'thrown').length;

  seats.attack(1, 2, 170);
  // Hiding the seats interrupts the throw before it can end by itself. If something still marked
  // it as running, the next throw would add no nodes.
  seats.hide();
  await time.pass(1000);
  seats.show();

  // The number is compared with the one from just before, not with 0, so nodes left by the
  // interrupted throw don't count as a success.
  const before = countThrown();
  seats.attack(1, 2, 170);
  expect(countThrown()).toBeGreaterThan(before);
  // Lets the second throw end, so that it doesn't reach into the next test.
  await time.pass(3000);
});

test('a change of charm doesn’t cover the coins that the player wins or loses', async () => {
  const throwFlower = () => hub.uiManager.get_loaded_ui('UiGameUser')!.attack(1, 2, 170);
  const charmTexts = () => hub.uiManager.get_loaded_ui('uiGameUserCharm')!.users.children[2]!.children;

  throwFlower();
  // This first throw shows that the charm text is visible 2.7 seconds after a throw. Without it,
  // the empty list further down could also mean that the test looked at the wrong moment.
  await time.pass(2700);
  expect(charmTexts()).toHaveLength(1);
  await time.pass(2000);

  throwFlower();
  // The payment arrives 2.2 seconds after the throw, and the check follows 0.5 seconds later. That
  // is again 2.7 seconds after the throw, when the text would be visible without the payment.
  await time.pass(2200);
  const players = globalData.deskPlayers.map(({ uid: user_id }) => ({ user_id, real_score: -100 }));
  hall.push(globalData.myUid, Hall.coinsPaid, { desk_id: globalData.deskID, is_over: 0, extradata: '', players });
  await time.pass(500);
  expect(charmTexts()).toHaveLength(0);
  await time.pass(3000);
});

test('a payment changes the balance that is shown if the server doesn’t send the old one', async () => {
  // The records are copied because the payment changes the balances of the players at the table.
  // Compared with the same objects, the old score would already be the new one.
  const [own, other] = globalData.deskPlayers.map((player) => ({ ...player })) as [DeskPlayer, DeskPlayer];
  // The message has the amount but no balance, so the client has to work out the new one from what
  // it knows: the old score minus 600.
  const players = [own, other].map(({ uid: user_id }) => ({ user_id, real_score: -600 }));
  hall.push(globalData.myUid, Hall.coinsPaid, { desk_id: globalData.deskID, is_over: 0, extradata: '', players });
  await time.pass(4000);
  expect(globalData.deskPlayers.slice(0, 2).map(({ score }) => score)).toEqual([own.score - 600, other.score - 600]);
});

test('a payment also changes the balances that are shown if it arrives while the page is hidden', async () => {
  // The score is taken out as a number before the payment, so a later change of the record doesn't
  // affect the value to compare with.
  const [player] = globalData.deskPlayers;
  const { uid: user_id, score } = player!;
  client.hidePage();
  const players = [{ user_id, real_score: -600 }];
  hall.push(globalData.myUid, Hall.coinsPaid, { desk_id: globalData.deskID, is_over: 0, extradata: '', players });
  await time.pass(3000);
  expect(globalData.deskPlayers[0]!.score).toBe(score! - 600);
});

test('a payment that arrives while the previous one is still shown is shown, too', async () => {
  // The first player gets what the three others pay, so the amounts add up to zero. With a sum of
  // 100 they are +300 and three times -100; with 200 they are +600 and three times -200.
  const pay = (sum: number) => {
    const players = globalData.deskPlayers.map(({ uid }, at) => ({ user_id: uid, real_score: at ? -sum : 3 * sum }));
    hall.push(globalData.myUid, Hall.coinsPaid, {
      desk_id: globalData.deskID,
      is_over: 0,
      extradata: '七对,,,',
      players,
    });
  };

  pay(100);
  await time.pass(2000);
  pay(200);
  // The second payment comes two seconds after the first. Its +600 can't be mistaken for the +300
  // of the first, so finding it proves that the second one is shown as well. Another two seconds
  // later, the window must have closed by itself.
  await time.pass(2000);

  const sums = hub.uiManager
    .get_loaded_ui('uigamegoldscore')!
    .root.children.map((sum) => sum.ensureComponent(Label).text);

  expect(sums).toContain('+600');
  await time.pass(2000);
  expect(hub.uiManager.getUIVisible('uigamegoldscore')).toBe(false);
});

/**
 * Opens the settlement with four players who had 600 coins and neither won nor lost. The overrides
 * come last and replace whole entries, so a test that passes its own players gets just those. The
 * window stays open, and the caller has to hide it.
 */
async function openSettlement(overrides: object = {}) {
  const players = globalData.deskPlayers.map(({ uid }) => ({
    user_id: uid,
    init_score: 600,
    real_score: 0,
    is_double: 0,
  }));
  const settlement = (await hub.uiManager.getUiFrmPromise('uiGamediss'))!;

  settlement.show(() => {}, { players, is_last_ju: 0, ...overrides });
  return settlement;
}

test.each([
  ['coins that a player received before the settlement opened are included in the balance there', 3200, 3200],
  ['coins that a player receives while the settlement is open are added to the balance there', 0, 3200],
])('%s', async (_what, first, then) => {
  const before = me().gold_bean;
  // The balance is set before the window opens and again while it is open. In the first case both
  // values are 3200, so the second assignment changes nothing; in the second case the balance
  // rises from 0 under the open window.
  me().gold_bean = first;

  const settlement = await openSettlement();
  me().gold_bean = then;

  const shown = settlement.rows.children.map((row) => row.find('player/lb_coins@Label')?.ensureComponent(Label).text);
  // The texts have been read, so the window and the old balance are restored before the
  // expectation. If it fails, the next tests still start from the usual state.
  settlement.hide();
  me().gold_bean = before;
  // Exactly one row may show 3200, the player's own. The others start with 600, and a sum such as
  // 600 + 3200 = 3800 in the own row would be wrong, too.
  expect(shown.filter((text) => text === '3200')).toHaveLength(1);
});

test('the settlement converts amounts of the second currency to the unit that players see', async () => {
  const { goldSiteID } = globalData;
  const config = D.Client_Config;

  // The configuration is replaced by a changed copy, so putting the old object back later restores
  // it completely. With the factor 10, the balance 600 - 5 = 595 becomes 5950, and the loss of 5
  // becomes -50.
  D.Client_Config = { ...config, 11: { globalInt32: 10 } };
  setSession({ goldSiteID: 1101 });

  // Another player is used because the own row follows the coins of the client's own account, as
  // the previous test shows, and not only the numbers in the message. With a single player in the
  // settlement, the first row is theirs.
  const { uid: user_id } = globalData.deskPlayers.find(({ uid }) => uid !== globalData.myUid)!;
  const settlement = await openSettlement({ players: [{ user_id, init_score: 600, real_score: -5, is_double: 0 }] });
  const row = settlement.rows.children[0]!.child('player')!;
  const shown = ['lb_coins@Label', 'lb_score@Label'].map((name) => row.child(name)!.ensureComponent(Label).text);

  settlement.hide();
  setSession({ goldSiteID });
  D.Client_Config = config;
  expect(shown).toEqual(['5950', '-50']);
});

test("in the settlement, a long description of the player's hand doesn't overlap their dan (rank)", async () => {
  const data = tableData(mjDataBase);
  const sums = ['胡x3+1500', '杠-1000', '点炮-1000', '查大叫+1000', '被自摸x2-2000'];
  // Replaces the description on this one object with five long entries. The property is deleted
  // again at the end, which removes the override instead of leaving another function in its place.
  data.resultWords = () => ({ patterns: [], details: sums });

  const change = { old_dan_id: 1, old_score: 0, cur_dan_id: 1, cur_score: 120 };
  const settlement = await openSettlement({ new_grade_info: { [globalData.myUid]: change } });
  await time.pass(100);

  // The message contains a rank change for the player's own account only, so the row with a
  // visible rank is the one to measure.
  const row = settlement.rows.children
    .map((place) => place.child('player')!)
    .find((candidate) => candidate.child('dan@')!.active)!;
  // The last child of the description is the one furthest to the right. Its right edge is compared
  // with the left edge of the rank's icon.
  const [words, dan] = [row.child('kinds@')!.children.at(-1)!, row.child('dan@')!.child('icon@Sprite')!].map(sidesOf);

  settlement.hide();
  Reflect.deleteProperty(data, 'resultWords');
  expect(words!.right).toBeLessThan(dan!.left);
});

test('in the settlement, the rank points for a doubled win don’t overlap the note about the doubling', async () => {
  // Only the player's own gain is positive, and so only their row is marked as doubled: the
  // comparison gives true, which becomes 1, and 0 for the others.
  const players = globalData.deskPlayers.map(({ uid }) => {
    const real_score = uid === globalData.myUid ? 200 : 0;
    return { user_id: uid, init_score: 600, real_score, is_double: Number(real_score > 0) };
  });

  // Five digits make the points wide: 15,100 - 0 is shown as +15100. The text is read after three
  // seconds and checked as well, so that the position isn't measured with a shorter number.
  const change = { old_dan_id: 1, old_score: 0, cur_dan_id: 1, cur_score: 15_100 };
  const settlement = await openSettlement({ players, new_grade_info: { [globalData.myUid]: change } });
  await time.pass(3000);

  const row = settlement.rows.children[0]!.child('player')!;
  const [points, note] = [row.child('dan@')!.child('change@Label')!, row.child('note@')!.child('note')!];
  // The label with the points begins at its position and extends to the right, so its end is the
  // position plus the full width. The function for centered nodes would give an edge half a width
  // too far to the left.
  const end = points.worldPosition.x + transformOf(points).width;

  settlement.hide();
  expect(points.ensureComponent(Label).text).toBe('+15100');
  expect(end).toBeLessThan(sidesOf(note).left);
});

test('the settlement shows no dan (rank) in a game without them, even if the server sends one', async () => {
  const { VQrankgame } = D;
  // With this table empty, no game counts as one with ranks, although the message still contains a
  // rank.
  D.VQrankgame = {};

  const change = { old_dan_id: 1, old_score: 0, cur_dan_id: 1, cur_score: 0 };
  const settlement = await openSettlement({ new_grade_info: { [globalData.myUid]: change } });
  const shownDans = settlement.rows.children.filter((row) => row.find('player/dan@')?.active);

  settlement.hide();
  D.VQrankgame = VQrankgame;
  expect(shownDans).toHaveLength(0);
});

test('the chat window closes when the settlement opens, so that it doesn’t cover the next hand', async () => {
  const chat = (await openForm('Mjchat'))!;
  await time.pass(100);
  expect(chat.node.active).toBe(true);

  const settlement = await openSettlement();
  settlement.hide();
  expect(chat.node.active).toBe(false);
});

test('a player who continues before their new rank is announced sees it after the next hand, not during it', async () => {
  const change = { old_dan_id: 5, old_score: 420, cur_dan_id: 6, cur_score: 20 };
  const isAnnounced = () => hub.uiManager.getUIVisible('uiNewDan');
  const settlement = await openSettlement({ new_grade_info: { [globalData.myUid]: change } });

  // The settlement is closed after 0.9 seconds, before the announcement has appeared. In the four
  // seconds after that, it must not come up, because the next hand would be running.
  await time.pass(900);
  settlement.hide();
  await time.pass(4000);
  expect(isAnnounced()).toBe(false);
  // This second settlement contains no rank change of its own. If the announcement appears now,
  // the client has kept the one from the first settlement.
  await openSettlement();
  await time.pass(4000);
  expect(isAnnounced()).toBe(true);
  hideWindows('uiNewDan', 'uiGamediss');
});

test.each([
  [1280, 720],
  [844, 390],
  [1024, 768],
])(
  'on a screen of %i × %i, notes about players are next to their panels and don’t cover them',
  async (width, height) => {
    // Each site gets a note before the screen is resized, so the test also covers notes that are
    // already visible when the size changes.
    const note = await hub.uiManager.getUiFrmPromise('uiGamegoldflytip');
    for (const { site } of globalData.deskPlayers) note!.show(site, 0);
    app.resize(width, height);

    // A view without a problem adds an empty list and so disappears from the result. For the
    // others, the view and both rectangles are kept, which makes the message of a failed test show
    // where the note was.
    const problem = [0, 1, 2, 3].flatMap((view) => {
      const [own, seat] = [note!.root.find(`${view}/note`)!, panel(view)].map(sidesOf) as [Sides, Sides];
      const overlapsPanel =
        own.left < seat.right && own.right > seat.left && own.low < seat.high && own.high > seat.low;
      // The gap between note and panel may be at most 40 to either side. If a panel ends at 200, a
      // note that starts at 240 is still accepted, and one that starts at 241 is not.
      const isTooFar = own.left > seat.right + 40 || own.right < seat.left - 40;
      // The middle of the screen is x = 0, so each half is compared with half the width. With a
      // width of 1280 the limit is 640 on both sides, and a note from 500 to 650 would exceed it.
      const isOffScreen = Math.max(-own.left, own.right) > app.size.width / 2;
      return overlapsPanel || isTooFar || isOffScreen ? [{ view, own, seat }] : [];
    });

    note!.hide();
    app.resize(1280, 720);
    expect(problem).toEqual([]);
  },
);

test('the amount that a doubling adds to a gain doesn’t cover the player’s own tiles', async () => {
  const { tiles, handCamera } = tableClient(mjClientBase).gameDesk as GameDesk;
  // The pose is missing until the tile has been placed on the table, which is why the test waits
  // for it before it calculates with the coordinates.
  const ownTilePose = () => tiles.poseOf(tableData(mjDataBase).board.seats[globalData.mySite]!.hand[0]!);
  await client.until('the dealt tiles', ownTilePose);
  const { x, y, z } = ownTilePose()!;
  // The camera looks down on the tiles, so their back edge is the highest on the screen.
  const upperEdge = handCamera.toInterface({ x, y: y + STANDING_HEIGHT, z: z + TILE_DEPTH / 2 })!.y;

  const form = (await hub.uiManager.getUiFrmPromise('uigamegoldscore'))!;
  form.show();
  void form.showScore({ players: [{ user_id: globalData.myUid, real_score: 1000, is_double: 1 }] } as HandScores);
  await time.pass(500);
  const addedAmount = form.root.children.at(-1)!;
  const { fontSize, outlineWidth } = addedAmount.component(Label)!;
  // The lower edge of the text is estimated from its center: half the font size plus half the
  // outline's width. With a size of 40 and an outline of 6, it lies 23 below the center, and it
  // must still be above the tiles.
  expect(addedAmount.worldPosition.y - (fontSize + outlineWidth) / 2).toBeGreaterThan(upperEdge);
});

test.each([
  ['a new search for players removes the note about a player without coins', EventName.gold_re_start_match],
  [
    'a reconnect removes the note about a player without coins, because they may have bought some',
    EventName.ON_GAME_RECONNECT,
  ],
])('%s', async (_, event) => {
  const note = (await hub.uiManager.getUiFrmPromise('uiGamegoldflytip'))!;
  note.show(1, 0);
  eventMananger.sendEvent(event);
  await time.pass(1000);
  expect(note.node.active).toBe(false);
});

test('after a reconnect, a player without coins is marked until they have some again', async () => {
  const { uid: user_id } = globalData.deskPlayers.find(({ site }) => site === (globalData.mySite + 1) % 4)!;
  // A window that hasn't been loaded counts as one without a note. The state within the whole tree
  // is asked for, because a note can be active itself while its window is hidden.
  const isNoteShown = () => !!hub.uiManager.get_loaded_ui('uiGamegoldflytip')?.root.find('1/note')?.activeInTree;
  const isDarkened = () => hub.uiManager.get_loaded_ui('UiGameUser')!.node.find('seat1/grayImg@')!.active;

  eventMananger.sendEvent(EventName.ON_GAME_RECONNECT);
  // The answer about the state of the desk is what marks the player after the reconnect. Both the
  // note and the dark cover have to appear, and both have to go when a balance above zero arrives.
  hall.push(globalData.myUid, Hall.getDeskState, { ret: 1, players: [{ user_id, state: 2 }] } as any);
  await client.until('the marks', () => isNoteShown() && isDarkened(), 10);
  hall.push(globalData.myUid, Hall.deskBalancesChanged, { players: [{ user_id, gold: 7700 }] });
  await client.until('their end', () => !isNoteShown() && !isDarkened(), 3);
});

test('the countdown for a player without coins shows that the others wait longer once the player has gone to the shop', async () => {
  const note = (await hub.uiManager.getUiFrmPromise('uiGamegoldflytip'))!;
  note.show((globalData.mySite + 1) % 4, COIN_NOTE.countdown, 2);
  await time.pass(1000);
  // The end of the waiting time is given in seconds, while the clock counts milliseconds. After
  // 3.5 of the 30 seconds, 26.5 are left, which are rounded up to 27.
  hall.push(globalData.myUid, Hall.deskPlayerWentShopping, { wait_to: serverTime.now() / 1000 + 30 });
  await time.pass(3500);
  expect(note.root.find('1/note/words')!.component(Label)!.text).toBe('充值中 27');
  note.hide();
});

test('a player without a portrait doesn’t get that of the previous player', async () => {
  // A separate panel is created, so the real ones at the table keep their players. Its picture
  // before the first player is the default portrait, which the test takes as the unknown face.
  const seat = new SeatPanel(hub.uiManager.get_loaded_ui('UiGameUser')!.node, 1);
  const face = () => seat.node.find('head@Sprite')!.ensureComponent(Sprite).picture;
  const before = globalData.deskPlayers.find(({ site }) => site !== globalData.mySite)!;
  const unknown = face();

  seat.show(before);
  await time.pass(1000);
  expect(face()).not.toBe(unknown);
  // The next player has another id and no portrait. The picture is checked without any waiting,
  // since even a short glimpse of the previous player's face would be wrong.
  seat.show({ ...before, uid: before.uid + 1, head: '' });
  expect(face()).toBe(unknown);
  seat.node.destroy();
});

test('a player without a portrait doesn’t keep that of the story’s host after taking over her hand', async () => {
  const seat = new SeatPanel(hub.uiManager.get_loaded_ui('UiGameUser')!.node, 0);
  const face = () => seat.node.find('head@Sprite')!.ensureComponent(Sprite).picture;
  const unknown = face();
  const player = { uid: globalData.myUid, site: globalData.mySite, score: 0, head: '' };

  const { storyGuideHelper } = hub;
  // While this helper is in place, the panel shows the host's portrait although the player has
  // none. The same player is then shown again with the old helper, so the id alone gives no reason
  // to reset the picture.
  hub.storyGuideHelper = { isCanju: true, canjuStartCallBack: () => {} } as never;
  seat.show(player);
  await time.pass(1000);
  expect(face()).not.toBe(unknown);
  hub.storyGuideHelper = storyGuideHelper;
  seat.show(player);
  expect(face()).toBe(unknown);
  seat.node.destroy();
});

test('a portrait that failed to load is requested again when the panel is tapped', async () => {
  const seat = new SeatPanel(hub.uiManager.get_loaded_ui('UiGameUser')!.node, 1);
  const face = () => seat.node.find('head@Sprite')!.ensureComponent(Sprite).picture;
  const unknown = face();
  // Only the first request fails, with null instead of a picture. The original function is back
  // before the tap, so the second request can succeed.
  const load = vi.spyOn(hub.remoteAssetsHelper, 'load_res').mockResolvedValueOnce(null);

  seat.show(globalData.deskPlayers.find(({ site }) => site !== globalData.mySite)!);
  await time.pass(1000);
  expect(face()).toBe(unknown);
  load.mockRestore();
  seat.node.ensureComponent(UIEventListener).click();
  await time.pass(1000);
  expect(face()).not.toBe(unknown);
  seat.node.destroy();
  // The tap that repeats the request also opens the player's profile, which would otherwise stay
  // open for the next tests.
  hub.uiManager.HideFrm('uigameuserinfoSimple');
});

test('a portrait that the player changes at the table is shown in their panel', async () => {
  const face = () => panel(0).find('head@Sprite')!.ensureComponent(Sprite).picture;
  const before = face();
  // Takes a portrait from the table that differs from the player's own, because the same one would
  // make the comparison meaningless. The panel isn't shown again by the test; the change alone
  // must reach it.
  me().head = globalData.deskPlayers.find(({ head }) => head && head !== me().head)!.head!;
  await time.pass(1000);
  expect(face()).not.toBe(before);
});

test('there is no warning glow for a player who is out of coins', () => {
  const seat = new SeatPanel(hub.uiManager.get_loaded_ui('UiGameUser')!.node, 1);
  const player = globalData.deskPlayers.find(({ site }) => site !== globalData.mySite)!;

  seat.show(player);
  seat.showMarks({ glows: true }, player.site);

  // The two steps run in this order on the same panel: out of coins, the glow must be off although
  // it was asked for; with coins again, it must return without another request.
  const glows = [true, false].map((isBroke) => {
    seat.showBroke(isBroke);
    return seat.node.child('glow@')!.active;
  });

  expect(glows).toEqual([false, true]);
  seat.node.destroy();
});

test('badges of a player that consist of text show no separate number', () => {
  const player = { ...globalData.deskPlayers[0]!, rank: 2, isHost: true };
  // The comparison ignores properties that are undefined but not a number that is set, so a badge
  // with an additional count would fail here.
  expect(playerBadges({ bells: [0, 0, 0, 0] }, player)).toEqual([
    { words: '第2名', color: 'gold' },
    { words: '主场', color: 'jade' },
  ]);
});

test('a player who sits down doesn’t get the marks of the previous player', () => {
  const seat = new SeatPanel(hub.uiManager.get_loaded_ui('UiGameUser')!.node, 1);
  const before = globalData.deskPlayers.find(({ site }) => site !== globalData.mySite)!;
  const marks = () => [!!seat.node.find('badges@/主场'), seat.node.child('offline@')!.active];

  seat.show(before);
  seat.showMarks({ badges: [{ words: '主场' }] }, before.site);
  seat.setMark('offline', true);
  // Showing the same player again must keep the badge and the mark, as this happens during a game,
  // too. Only another id counts as a new player and clears both.
  seat.show(before);
  expect(marks()).toEqual([true, true]);
  seat.show({ ...before, uid: before.uid + 1 });
  expect(marks()).toEqual([false, false]);
  seat.node.destroy();
});

test('tournament points stay visible when a hand begins and when coins change', async () => {
  const { matchID, mySite } = globalData;
  const own = globalData.deskPlayers.find(({ site }) => site === mySite)!;
  const { score } = own;
  const seats = hub.uiManager.get_loaded_ui('UiGameUser')!;

  setSession({ matchID: 9 });
  seats.set_matchfenArr(985, mySite);
  seats.show();
  // The event brings a coin balance of 7 for the player, which would replace the 985 points if the
  // panel didn't distinguish between the two in a tournament.
  eventMananger.sendEvent(GmeventName.g_goldPiaofenEnd, [{ uid: own.uid, cur_score: 7 }]);
  await time.pass(1500);

  const shown = panel(0).find('purse@/lb_coins@Label')!.ensureComponent(Label).text;
  setSession({ matchID });
  // The event may have changed the player's record. Their score is put back before the seats are
  // shown again, now outside a tournament, so that the panel has its coins for the next tests.
  own.score = score;
  seats.show();
  expect(shown).toBe('985');
});

/**
 * Session of a tournament. The id of the streamer is the only difference between the two kinds:
 * without it, the tournament is an ordinary one.
 */
const tournament = (anchor_uid?: number) => ({ matchID: 9, CurMatchConfig: { match_entry_conf: { anchor_uid } } });

test.each([
  ['a tap on another player opens their profile', {}, 'uigameuserinfoSimple'],
  ['a tap on another player in a tournament only shows a message', tournament(), 'UiToast'],
  ['a tap on another player in a streamer’s tournament opens their profile', tournament(7), 'uigameuserinfoSimple'],
  ['a tap on a player in a replay does nothing', { IsReplaying: true }, undefined],
])('%s', async (_, place, window) => {
  const { matchID, CurMatchConfig, IsReplaying } = globalData;
  setSession(place);
  panel(1).ensureComponent(UIEventListener).click();
  // The session is restored directly after the tap, so what the tap leads to has to be decided at
  // once and not when the window opens. An empty set of changes in the first case leaves the
  // session as it is.
  setSession({ matchID, CurMatchConfig, IsReplaying });
  await time.pass(600);

  const answers = ['uigameuserinfoSimple', 'UiToast'] as const;
  // If neither window is visible, the search gives undefined, which is what the case with the
  // replay expects.
  expect(answers.find((name) => hub.uiManager.getUIVisible(name))).toBe(window);
  hideWindows(...answers);
});

test('a bot has the name that the server gives it at the table, in its panel as well as in its profile', async () => {
  const { deskID: deskId, deskPlayers: playerArr } = globalData;
  const names = vi.spyOn(hub.userManager, 'getAiRandomInfo');
  names.mockImplementation(async (uid) => ({ ret: 1, err_id: 0, name: `雀友${uid}`, rule_data: [] }));

  const message = { gameId: 0, deskId, playerNum: playerArr.length, playerArr, roleNum: 0, roleArr: [] };
  void seatPlayers(tableClient(mjClientBase), message);
  await time.pass(1500);
  // The replaced function is gone before the profiles open, so they can't get the name through it.
  // They have to show the one that was received when the players sat down.
  names.mockRestore();

  const { uid } = globalData.deskPlayers.find(({ site }) => site === (globalData.mySite + 1) % 4)!;
  expect(panel(1).child('lb_name@Label')!.ensureComponent(Label).text).toBe(`雀友${uid}`);
  await openForm('uigameuserinfoSimple', { uid, idx: 1 });
  await openForm('UiGameUserInfo', { uid });
  await time.pass(600);
  for (const profile of ['uigameuserinfoSimple', 'UiGameUserInfo'] as const)
    expect(hub.uiManager.get_loaded_ui(profile)!.lb_name.text).toBe(`雀友${uid}`);
  hideWindows('uigameuserinfoSimple', 'UiGameUserInfo');
});

test('the short profile shows the player’s results under the rule set of their room, not under another one of the game', async () => {
  const { gameID, goldShowSiteID } = globalData;
  setSession({ gameID: 4041, goldShowSiteID: CRYSTAL_ROOM });
  const { getGameStatistics } = hall.handlers;
  // Each rule set reports its own id as the number of hands. The number in the profile thus
  // reveals which rule set was chosen, and it has to be that of the room.
  hall.handlers.getGameStatistics = ({ fields }) => ({
    data: fields.rule_ids.map((rule_id: number) => ({ rule_id, total_count: rule_id, win_rate: 0 })),
  });

  const profile = (await openForm('uigameuserinfoSimple', { uid: globalData.myUid, idx: 0 }))!;
  await time.pass(600);
  expect(profile.lb_record.text).toContain(`对局 ${roomRow(CRYSTAL_ROOM)!.playId} `);
  profile.hide();
  hall.handlers.getGameStatistics = getGameStatistics!;
  setSession({ gameID, goldShowSiteID });
});

test('the profile of a bot without results doesn’t show those of the previous player', async () => {
  const card = (await hub.uiManager.getUiFrmPromise('UiGameUserInfo'))!;
  const loadHandCount = async (uid: number) => {
    card.show({ uid });
    // Directly after opening, before the answer has arrived, the results must be hidden.
    // Otherwise, those of the previous player would be visible for a moment.
    expect(card.played.active).toBe(false);
    await time.pass(600);
    return card.total_count.text;
  };
  expect(await loadHandCount(123_001)).toMatch(/^[1-9]/);

  // Some servers leave out empty lists.
  const { getBotStatistics } = hall.handlers;
  hall.handlers.getBotStatistics = () => ({ name: '雀友' });
  // The first bot had a number above zero. If an answer without lists were simply skipped, that
  // number would still be there instead of 0.
  expect(await loadHandCount(123_002)).toBe('0');
  hall.handlers.getBotStatistics = getBotStatistics!;
  card.hide();
});

test('an item can’t be thrown again for some seconds, even if the player’s profile is reopened', async () => {
  // The second throw follows one second after the first: 400 ms of waiting, then 600 ms for the
  // profile to open again. The message must name the remaining seconds, although the window was
  // opened anew.
  for (const _ of ['first', 'again']) {
    panel(1).ensureComponent(UIEventListener).click();
    await time.pass(600);
    hub.uiManager
      .get_loaded_ui('uigameuserinfoSimple')!
      .face_list.children[0]!.ensureComponent(UIEventListener)
      .click();
    await time.pass(400);
  }

  expect(hub.uiManager.get_loaded_ui('UiToast')!.desc.text).toMatch(/^您还需\d秒/);
});

test('a flower thrown at another player raises the charm in their profile', async () => {
  const openProfile = async () => {
    panel(3).ensureComponent(UIEventListener).click();
    await time.pass(600);
    return hub.uiManager.get_loaded_ui('uigameuserinfoSimple')!;
  };

  // The last flower was thrown a moment ago.
  await time.pass(4000);
  const profile = await openProfile();
  expect(profile.lb_charm.text).toBe('魅力 0');
  profile.face_list.children[0]!.ensureComponent(UIEventListener).click();
  await time.pass(600);
  expect((await openProfile()).lb_charm.text).toBe('魅力 1');
  profile.hide();
});

test('opening another player’s profile removes the items that would be thrown at the previous one', async () => {
  const others = globalData.deskPlayers.filter(({ uid }) => uid !== globalData.myUid);
  const card = (await hub.uiManager.getUiFrmPromise('UiGameUserInfo'))!;

  card.show({ uid: others[0]!.uid });
  await time.pass(600);

  const before = card.face_content.children.length;
  // The count is read immediately, before the items for the second player can have loaded. That
  // there were some before is checked as well, because an empty list would otherwise prove
  // nothing.
  card.show({ uid: others[1]!.uid });
  expect([before > 0, card.face_content.children.length]).toEqual([true, 0]);
  card.hide();
});

test('an item that can be thrown for free has no price, even if the server leaves out the 0', async () => {
  const { getThrowableItems } = hall.handlers;
  // The item comes without any price. The handler is put back only after the window has had time
  // to ask for the list.
  hall.handlers.getThrowableItems = () => ({ data: [{ goods_id: 170, dress_id: 0 }] });

  const { uid } = globalData.deskPlayers.find(({ site }) => site !== globalData.mySite)!;
  const card = (await openForm('uigameuserinfoSimple', { uid, idx: 1 }))!;
  await time.pass(600);
  hall.handlers.getThrowableItems = getThrowableItems!;
  expect(card.face_list.children[0]!.child('price@Label')!.ensureComponent(Label).text).toBe('免费');
  card.hide();
});

test.each([
  ['uigameuserinfoSimple', 'face_list', '货币不足'],
  ['UiGameUserInfo', 'face_content', '钻石不足'],
] as const)(
  'a player who can’t pay for an item that they throw from the window %s sees a message',
  async (name, things, words) => {
    // Ten seconds are enough for the pause after the last throw to end. Otherwise, the message
    // about the remaining seconds would appear instead of the one about the missing money.
    await time.pass(10_000);

    const { uid } = globalData.deskPlayers.find(({ site }) => site !== globalData.mySite)!;
    hall.handlers.throwItemAtDesk = () => ({ ret: 0, err_id: 1017001 });

    const card = (await openForm(name, { uid, idx: 1 })) as any;
    await time.pass(600);
    card[things].children[0].ensureComponent(UIEventListener).click();
    await time.pass(400);
    expect(hub.uiManager.get_loaded_ui('UiToast')!.desc.text).toBe(words);
    card.hide();
  },
);

test('a player who has agreed to another series of hands waits for the others and isn’t asked again', async () => {
  // The first request is refused and the later ones succeed. After the refusal, the button must
  // stay so that the player can try again; after the second request, it must disappear.
  const requestSpy = vi
    .spyOn(hub.deskManager, 'goldAgainPlayGame')
    .mockResolvedValueOnce(false)
    .mockResolvedValue(true);
  const settlement = await openSettlement({ is_last_ju: 1 });
  // This button is usually shown only in rooms where several hands are played in a row.
  settlement.btnNext_Qaun.active = true;

  const buttonStates = [];
  for (const _ of [1, 2, 3]) {
    // A hidden button isn't clicked, just as a player couldn't tap it. In the third round nothing
    // is sent, so there are two requests in total.
    if (settlement.btnNext_Qaun.active) settlement.btnNext_Qaun.ensureComponent(UIEventListener).click();
    await time.pass(600);
    buttonStates.push(settlement.btnNext_Qaun.active);
  }

  settlement.hide();
  expect([buttonStates, requestSpy.mock.calls.length]).toEqual([[true, false, false], 2]);
  requestSpy.mockRestore();
});

test('closing the settlement right after asking for another desk cancels the request', async () => {
  const requestSpy = vi.spyOn(hub.deskManager, 'goldAgainPlayGame').mockResolvedValue(false);

  // The first round shows that the request is sent within 600 ms if the window stays open. The
  // second closes it at once, so a single call in total means that this request was cancelled.
  for (const closesEarly of [false, true]) {
    const settlement = await openSettlement({ is_last_ju: 1 });
    settlement.btnhuan.ensureComponent(UIEventListener).click();
    if (closesEarly) settlement.hide();
    await time.pass(600);
    settlement.hide();
  }

  expect(requestSpy).toHaveBeenCalledOnce();
  requestSpy.mockRestore();
});

test('the name of an announced payment isn’t hidden when the previous announcement ends, nor covered by an earlier name that loads late', async () => {
  const form = (await hub.uiManager.getUiFrmPromise('uigamegoldscore'))!;
  const announce = async (extradata: string, ms: number) => {
    form.show();
    // This tells the later step whether its opening of the window is still the latest one. The
    // steps aren't awaited here, so that a new announcement can begin while the previous one is in
    // progress.
    const isCurrent = form.trackOpening();
    void form
      .showHuType({ extradata })
      .then(() => form.showScore({ players: [] as object[] } as HandScores, isCurrent));
    await time.pass(ms);
  };

  await announce('七对,,,', 1000);
  // The second announcement starts one second after the first and is checked 0.8 seconds later,
  // when the end of the first could hide the name that both share.
  await announce('清一色,,,', 800);
  expect(form.sign.node.active).toBe(true);

  // The added promise never settles, so pictures requested from now on don't finish loading. The
  // name from the next announcement is therefore still waiting when the one without a name
  // follows, and it must not appear there.
  const stop = preloadRequested.on((_picture, loads) => loads.push(new Promise(() => {})));
  await announce('七对,,,', 200);
  await announce(',,,', 800);
  stop();
  expect(form.words.text).toBe('');
});

test.each([
  [1, 'celebrated on the whole screen'],
  [2, 'only announced at their seat'],
])('if %i other players have won, a great hand of one of them is %s', async (winnerCount, _) => {
  tableData(mjDataBase).bigHuType = new Set(['清一色']);
  const form = (await hub.uiManager.getUiFrmPromise('uigamegoldscore'))!;
  form.show();

  const names = ['', '', '', ''];
  // Gives the hand to the players after the own seat. If the player sits at site 3 and two others
  // have won, sites 0 and 1 get it, and the list becomes 清一色,清一色 followed by two empty entries.
  for (let distance = 1; distance <= winnerCount; distance++) names[(globalData.mySite + distance) % 4] = '清一色';
  void form.showHuType({ extradata: names.join() });
  await time.pass(500);
  expect(form.rays.active).toBe(winnerCount === 1);
  form.hide();
});

test('a player who confirms only after the next hand has begun that they want to leave stays at the table', async () => {
  setSession({ deskStateType: DeskState.over });
  hub.uiManager.get_loaded_ui('UiGameMain')!.btnLeave.ensureComponent(UIEventListener).click();
  await client.seen('UiHallTip');
  await time.pass(500);

  // The question was opened while leaving was allowed. The state changes before the player
  // confirms, so it has to be checked again at the confirmation.
  setSession({ deskStateType: DeskState.playing });
  hub.uiManager.get_loaded_ui('UiHallTip')!.btnok.ensureComponent(UIEventListener).click();
  await time.pass(500);
  expect(hub.uiManager.get_loaded_ui('UiToast')!.desc.text).toBe('游戏过程中不能退出');
  expect(hub.uiManager.getUIVisible('UiGameMain')).toBe(true);
});

test('a player can’t leave once the other players have been found, even if the hand hasn’t started yet', async () => {
  setSession({ deskStateType: DeskState.waiting });
  hub.uiManager.get_loaded_ui('UiGameMain')!.btnLeave.ensureComponent(UIEventListener).click();
  await time.pass(500);
  expect(hub.uiManager.getUIVisible('UiGameMain')).toBe(true);
});

test('a payment that is shown after the hand doesn’t change the player’s new balance again if the server sends only the amount', async () => {
  setSession({ deskStateType: DeskState.over });
  const player = globalData.getPlayerByUID(globalData.myUid)!;
  // The score already equals the account's balance, and the message contains only an amount. After
  // the hand, adding these 500 would count them twice, whereas during a hand such an amount does
  // change the score.
  player.score = me().gold_bean;

  const form = (await hub.uiManager.getUiFrmPromise('uigamegoldscore'))!;
  form.show();
  void form.showScore({ players: [{ user_id: player.uid, real_score: 500 }] } as HandScores);
  await time.pass(1000);
  expect(player.score).toBe(me().gold_bean);
});
