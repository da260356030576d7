/*
 * Plays the player's own town through its screens, with a real hall in the same process. Many
 * tests change or read the town on both sides: `serverTown` is the hall's record and `clientTown`
 * is the client's copy, which follows after a message or a new request. The hammers are set to 200
 * before each test, but buildings, streets and other progress carry over, so the order of the
 * tests matters. For example, the first test that builds expects an untouched street. Some tests
 * replace the whole street on the server and make the client load it again.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { DAY, dayOf, today } from '../../../localhall/days.ts';
import { addItems, countOf } from '../../../localhall/handlers/bagItems.ts';
import { attackBuilding } from '../../../localhall/town/townChanges.ts';
import { attractRaider, raidDelays } from '../../../localhall/town/townRaiders.ts';
import { townOf } from '../../../localhall/town/towns.ts';
import { down, move, tap as press, up } from '../../../testing/fakeFinger.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { navTo } from '../../core/tools/navigation.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { clock } from '../../engine/clock.ts';
import { keys } from '../../engine/keys.ts';
import type { Node } from '../../engine/Node.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import { me } from '../../services/player/me.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import type { WindowName } from '../../ui/forms/Forms.ts';
import { Hit, TownAction, TownItemID } from './rules/kinds.ts';
import { FriendList } from './service/friends.ts';
import { townService } from './service/townService.ts';
import { MapView } from './views/MapView.ts';

const HAMMER = TownItemID.TownItem_Chuizi;
const client = new WholeClient();
const { time, hall, line } = client;

const player = () => hall.players.find(globalData.myUid)!;
const serverTown = () => townOf(hall, globalData.myUid);
const clientTown = () => hub.townBaseManager.getLocalTownData(globalData.myUid);
const screen = () => hub.uiManager.get_loaded_ui('UiCityMain')!;
const list = () => hub.uiManager.get_loaded_ui('UiTownUp')!;
/**
 * Doesn't let time pass, unlike a finger on a real screen, so each caller decides how long to
 * wait.
 */
const tap = (node: Node) => node.component(UIEventListener)!.click();
/** Opens the list of buildings and taps the button for work on the building at index `at`. */
async function build(at: number): Promise<void> {
  tap(screen().buildBtn);
  await time.pass(1000);
  // A card has several buttons, and only those that fit the state of its building are running. The
  // last of them starts the work, which is a repair if the house is damaged.
  const buttons = list().items.children[at]!.componentsBelow(Button);
  tap(buttons.filter((button) => button.isRunning).at(-1)!.node);
  // Long enough for the work to begin but not to end. Tests that need the result wait several
  // seconds more.
  await time.pass(400);
}
/** Puts the player in a street of which only the last star of the first building is missing, and builds that star. */
async function completeStreet(street: number): Promise<void> {
  const buildings = [1, 2, 3, 4, 5].map((place) => {
    // Building numbers combine the street and the place, so street 3 has the buildings 301 to 305.
    const building_id = 100 * street + place;
    const missingStars = place === 1 ? 1 : 0;
    // Each grade is the highest that the table allows, less one for the first building. With a
    // limit of 5, the grades are 4, 5, 5, 5, 5.
    const building_grade = D.buildList[building_id]!.buildLmt - missingStars;
    return { building_id, building_grade, building_state: 1 };
  });

  Object.assign(serverTown(), { street, buildings });
  // The change above was made directly in the hall, so the client has to ask for the town again
  // before the screen is drawn.
  void hub.townBaseManager.townInfo(0);
  await time.pass(100);
  screen().show();
  await time.pass(1000);
  await build(0);
}

beforeAll(async () => {
  // With an hour between raids, no bot changes the town while a test compares numbers.
  raidDelays.pace = 3600_000;
  hall.players.firstLevel = 8;
  await client.start();
});
beforeEach(async () => {
  // Brings the number of hammers to exactly 200, whatever the previous test left. With 197 this
  // adds 3, and with more than 200 it takes some away. Tests can therefore expect fixed totals.
  addItems(hall, player(), [{ prop_id: HAMMER, prop_num: 200 - countOf(player(), HAMMER) }]);
  await time.pass(100);
  void hub.townBaseManager.townInfo(0);
  await time.pass(100);
  await hub.townBaseManager.enterSelfTown();
  await time.pass(1000);
});
afterAll(() => client.stop());

test('the gift for taking revenge opens on the first visit of a day, but neither again nor on a new player’s first day', async () => {
  const isOpenAfterEntering = async () => {
    await hub.townBaseManager.enterSelfTown();
    await time.pass(1000);
    return hub.uiManager.getUIVisible('uiActRevengeGift');
  };

  // A player without an entry counts as new, so the gift stays closed. The entry from yesterday
  // below then makes this the first visit of the day.
  player().more.revengeGift = undefined;
  expect(await isOpenAfterEntering()).toBe(false);
  player().more.revengeGift = { day: today() - 1 };
  expect(await isOpenAfterEntering()).toBe(true);
  hub.uiManager.HideFrm('uiActRevengeGift');
  // Opening the gift has used up today's chance, so the next visit on the same day doesn't show
  // it.
  expect(await isOpenAfterEntering()).toBe(false);
});

test('work on a building costs hammers and raises the building’s grade, and no other work can start in the meantime', async () => {
  await build(0);
  // The work on the first building is still going on, so this tap must have no effect: the second
  // grade stays 0, and only the 3 hammers for the first one are gone.
  await build(1);
  await time.pass(5000);
  expect([clientTown().building_info.map((building) => building.building_grade), clientTown().user_star]).toEqual([
    [1, 0, 0, 0, 0],
    1,
  ]);

  expect([countOf(player(), HAMMER), screen().starnum.text]).toEqual([197, '1']);
  // The same tap works now that the first building is finished, which shows that the block was
  // only temporary.
  await build(1);
  await time.pass(5000);
  expect(serverTown().buildings[1]).toMatchObject({ building_grade: 1, building_state: 1 });
});

test('a tap on a plot of the town opens the list of buildings, but dragging the map doesn’t', async () => {
  const { x, y } = screen()
    .buildNode.ensureComponent(MapView)
    .holder(clientTown().building_info[4]!.building_id)!.worldPosition;

  // A finger that moves 60 to the side before it is lifted drags the map, even though it came down
  // on a plot.
  down(x, y);
  move(x + 60, y);
  up(x + 60, y);
  await time.pass(600);
  expect(hub.uiManager.getUIVisible('UiTownUp')).toBe(false);
  // The plot may have followed the finger by anything from 0 to 60. A point halfway is at most 30
  // from its center in either case.
  press(x + 30, y);
  await time.pass(600);
  expect(hub.uiManager.getUIVisible('UiTownUp')).toBe(true);
  list().closeDlg();
  await time.pass(1000);
});

test('the map shows as many streets as the table has, and buildings without a picture of their own', async () => {
  // A seventh street is made from a copy of the sixth, with one building whose picture name has no
  // picture. The map has to draw both without knowing them in advance.
  D.cityList[7] = { ...D.cityList[6]!, Id: 7, buildId_1: 701 };
  D.buildList[701] = { ...D.buildList[601]!, Id: 701, buildTM: 'castle' };

  const map = screen().buildNode.ensureComponent(MapView);
  const building_info = [{ building_id: 701, building_grade: 1, building_state: 1 }];
  await map.draw({ ...clientTown(), city_grade: 7, building_info });
  const house = map.holder(701)!.find('body@/standing/house')!;
  expect(house.component(Sprite)!.picture?.source).toContain('town-');

  // The tables are shared, and the sixth street has to be the last one again for the test that
  // completes the town.
  delete D.cityList[7];
  delete D.buildList[701];
});

test('the town still works after the connection was lost during a tap, and shows what was built', async () => {
  const before = serverTown().buildings[2]!.building_grade;
  await build(2);
  // The connection breaks only 400 ms after the tap, while the work is still going on.
  line.cut();
  await client.until('the line', () => globalData.loginState);
  await time.pass(8000);
  // Whatever the hall made of the interrupted work, the client has to show the same after logging
  // in again.
  expect(clientTown().building_info).toEqual(serverTown().buildings);
  expect(hub.uiManager.getUIVisible('UiHallMain')).toBe(false);
  await build(2);
  await time.pass(5000);
  // The interrupted tap may have counted or not, so an exact grade can't be expected.
  expect(serverTown().buildings[2]!.building_grade).toBeGreaterThan(before);
});

test('attacks on the town are shown at once: the first uses up the defense card, the second damages the house', async () => {
  // This is the hall's own object, so each attack changes the town that the client is then told
  // about.
  const [house] = serverTown().buildings;
  const attack = () => attackBuilding(hall, globalData.myUid, house!, 100_007);
  const seen = () => [
    clientTown().defense_card,
    clientTown().building_info[0]!.building_state,
    screen().noticeRed.active,
  ];

  // Switched off first, so that the check can tell that the attack turned the mark on.
  screen().noticeRed.active = false;
  expect(attack()).toBe(Hit.BLOCKED);
  await time.pass(100);
  // The card goes from 1 to 0 and saves the house, which stays in state 1. The next attack finds
  // no card and puts the house in state 2.
  expect(seen()).toEqual([0, 1, true]);

  expect(attack()).toBe(Hit.THROUGH);
  await time.pass(100);
  expect(seen()).toEqual([0, 2, true]);

  // Repair the house.
  await build(0);
  await time.pass(5000);
  expect(seen()).toEqual([0, 1, true]);
  // The repair cost 2 of the 200 hammers and brought the house back to state 1.
  expect(countOf(player(), HAMMER)).toBe(198);
});

test('the town’s daily tasks become available again at midnight, even while the player stays in the town', async () => {
  const now = clock.now() / 1000;
  // All five tasks are done and the reward has been paid today, so there is nothing left to
  // collect and the button is hidden.
  Object.assign(serverTown(), { tasks: { t1: now, t2: now, t3: now, t4: now, t5: now }, tasksPaid: now });
  await hub.townBaseManager.enterSelfTown();
  await time.pass(100);
  expect(screen().taskBtn.active).toBe(false);

  // Moves the payment back by a day instead of moving the clock forward. The tasks are still done,
  // so the reward is due again.
  serverTown().tasksPaid = now - DAY;
  screen().renew();
  await time.pass(100);
  expect(screen().taskBtn.active).toBe(true);

  // If the request for the reward fails, the button stays, so that the player can try again.
  vi.spyOn(townService, 'getTownTaskInfo').mockResolvedValueOnce(null);
  tap(screen().taskBtn);
  await time.pass(1000);
  expect(screen().taskBtn.active).toBe(true);
});

test('the list of buildings shows houses damaged by other players, even if that happened while the connection was lost', async () => {
  const [house, next] = serverTown().buildings;
  // Without this, a defense card could stop the first attack, and no house would need a repair.
  Object.assign(serverTown(), { defence: 0 });

  const toRepair = () => list().items.children.map((card) => card.child('btn_repair@')!.active);
  tap(screen().buildBtn);
  await time.pass(1000);
  attackBuilding(hall, globalData.myUid, house!, 100_007);
  await time.pass(100);
  expect(toRepair()).toEqual([true, false, false, false, false]);

  line.cut();
  // The client can't be told about this attack because the line is cut. The open list has to catch
  // up by itself after the new login.
  attackBuilding(hall, globalData.myUid, next!, 100_007);
  await client.until('the line', () => globalData.loginState);
  await time.pass(1000);
  expect(toRepair()).toEqual([true, true, false, false, false]);
  list().closeDlg();
  await time.pass(500);
});

test.each([
  ['the last star of a street of the town opens the next street after the celebration', 30_000, false],
  [
    'the last star of a street of the town opens the next street even if the player leaves during the celebration',
    500,
    true,
  ],
])('%s', async (_, ms, leaves) => {
  await completeStreet(1);
  await time.pass(4000);
  // The hall moves to street 2 at once, while the client stays on street 1 until the celebration
  // is over, so that the finished street remains on the screen.
  expect([serverTown().street, clientTown().city_grade, screen().levelUp.node.active]).toEqual([2, 1, true]);
  if (leaves) tap(screen().closeBtn);
  else tap(screen().levelUp.parts.boxclose);
  // A player who leaves gets 3.5 seconds, far less than the 33 seconds for the celebration, and
  // must find the new street all the same.
  await time.pass(ms + 3000);
  await hub.townBaseManager.enterSelfTown();
  await time.pass(1000);
  expect([clientTown().city_grade, clientTown().building_info.map((building) => building.building_id)]).toEqual([
    2,
    [201, 202, 203, 204, 205],
  ]);
  expect(screen().townlv.text).toBe('2号街区');
});

test('if a street is completed while another player’s town is open, the next street is shown when the player returns to their own town', async () => {
  // Returns while the last star is still being built, so the street is completed during the visits
  // below.
  await completeStreet(3);

  // The player taps twice in the list of players: the second response arrives when their own town is already hidden.
  for (const host of [123_458, 123_459]) {
    void hub.townBaseManager.enterOtherTown(TownAction.LOOK, host);
    await client.until('the other town', () => !screen().node.active);
  }

  await time.pass(3000);
  hub.uiManager.get_loaded_ui('UiCityOther')!.closePanel();
  // Closing the other town leads back to the player's own town and not to the hall, and street 3
  // has become street 4 there.
  expect([screen().node.active, clientTown().city_grade, screen().townlv.text]).toEqual([true, 4, '4号街区']);
  expect(hub.uiManager.getUIVisible('UiHallMain')).toBe(false);
});

test('only one of the two screens for the player’s own town is open at a time', async () => {
  const seen = () => (['UiCityMain', 'uitownmain'] as const).filter((name) => hub.uiManager.getUIVisible(name));
  navTo(232);
  await client.until('the street', () => !seen().includes('UiCityMain'));
  await time.pass(1000);
  expect(seen()).toEqual(['uitownmain']);
  await hub.townBaseManager.enterSelfTown();
  await time.pass(1000);
  expect(seen()).toEqual(['UiCityMain']);
  tap(screen().closeBtn);
  await time.pass(1000);
  expect([seen(), hub.uiManager.getUIVisible('UiHallMain')]).toEqual([[], true]);
});

test('the town’s vault opens when the player takes its coins, and closes with the reward popup', async () => {
  const { vault } = screen();
  const before = me().gold_bean;

  tap(vault.parts.goldboxclose);
  await time.pass(2000);

  const won = me().gold_bean - before;
  expect(won).toBeGreaterThan(0);
  hub.uiManager.HideFrm('UiPropRewards');
  await time.pass(1000);
  // The closed box is back, and its gauge is below full because the coins have just been taken.
  expect([vault.parts.goldboxclose.active, vault.parts.goldMask.progress < 1]).toEqual([true, true]);
});

test('the login backdrop is hidden once the town has opened', async () => {
  const backdrop = app.scene.canvas.child('background')!;
  backdrop.active = true;
  screen().show();
  await time.pass(1000);
  expect(backdrop.active).toBe(false);
});

/** Simulates that a window's code can't be loaded. */
function mockLoadFailure(form: string) {
  // Taken before the spy replaces it, and bound because it's called without its object below.
  const load = hub.uiManager.getUiFrmPromise.bind(hub.uiManager);
  const broken = (name: WindowName) => (name === form ? Promise.resolve(null) : load(name));
  // The spy is returned so that the test can restore loading as soon as the failure has been seen.
  return vi.spyOn(hub.uiManager, 'getUiFrmPromise').mockImplementation(broken as typeof load);
}

test('a player whose town can’t be opened returns to the hall', async () => {
  // Hidden first, so that entering the town has to open the screen again and runs into the
  // failure.
  screen().hide();
  const loadSpy = mockLoadFailure('UiCityMain');
  await hub.townBaseManager.enterSelfTown();
  loadSpy.mockRestore();
  expect(hub.uiManager.getUIVisible('UiHallMain')).toBe(true);
});

test('the town’s vault closes again if the reward popup can’t be loaded', async () => {
  const { vault } = screen();
  serverTown().vault = { coins: 0, at: 0 };

  const loadSpy = mockLoadFailure('UiPropRewards');
  tap(vault.parts.goldboxclose);
  await time.pass(2000);
  loadSpy.mockRestore();
  expect([vault.parts.goldboxclose.active, vault.parts.goldboxopen.active]).toEqual([true, false]);
});

test('players who stay in their town aren’t raided again for a while', async () => {
  // Another town than the one the other tests play in, so its notices come only from this test.
  const host = 100_100;
  vi.spyOn(hall, 'isOnline').mockReturnValue(true);
  Object.assign(raidDelays, { pace: 1000, rest: 10_000 });

  for (let second = 0; second < 20; second++) {
    attractRaider(hall, host);
    await time.pass(1000);
  }

  // Of the 20 attempts, one per second, the first raid is followed by 10 seconds of rest, which
  // leaves time for just one more. A third would fall due after the loop has ended.
  expect(townOf(hall, host).notices).toHaveLength(2);
});

test('new players find attackers in the list next to their town, even if a bot visits it before they first open it', async () => {
  vi.spyOn(hall, 'isOnline').mockReturnValue(true);
  raidDelays.pace = 1000;

  const newPlayer = hall.players.createPlayer('guest', 'new');
  // The handler is called directly, without a screen, so that the town is created before the
  // player has ever opened it.
  void hall.handlers.getVault!({ hall, player: newPlayer } as never);
  await time.pass(1000);

  // Requests count the lists from 1, so `ftype` is one higher than the number in `FriendList`.
  const fields = { ftype: FriendList.ATTACKERS + 1 };
  const response = await hall.handlers.getTownOpponents!({ hall, player: newPlayer, fields } as never);
  expect((response as { list: unknown[] }).list).toHaveLength(2);
});

test('after the last star of the town’s last street, all of its buildings stay complete', async () => {
  await completeStreet(6);
  await time.pass(4000);

  // A phone's back key opens the box with the cards instead of leaving the town.
  keys.back.emit({ taken: false });
  await time.pass(1000);
  expect(hub.uiManager.getUIVisible('UiGetCard')).toBe(true);
  await time.pass(32_000);

  const shown = () => [
    clientTown().city_grade,
    clientTown().user_grade,
    clientTown().building_info.map((building) => building.building_grade),
  ];
  // The client stays on street 6 with 5 buildings of grade 5, which makes 25 stars, although the
  // hall has already moved on to 7. There is no next street to celebrate, so that panel stays
  // closed.
  const all = [6, 25, [5, 5, 5, 5, 5]];

  expect([serverTown().street, screen().levelUp.node.active, shown()]).toEqual([7, false, all]);
  // A fresh response carries the hall's street 7, and the client still has to show the complete
  // street 6.
  void hub.townBaseManager.townInfo(0);
  await time.pass(100);
  expect(shown()).toEqual(all);
  // With no building left to upgrade, the daily task for building counts as done on every later day. Otherwise, the
  // player could never get the daily reward again.
  Object.assign(serverTown(), { day: today() - 1, tasks: { ...serverTown().tasks, t1: 0 } });
  // `serverTown` looks up the town again, and this alone starts the new day: the task that was set
  // to 0 has a time of today without any building work.
  expect(dayOf(serverTown().tasks.t1)).toBe(today());
});

test('after a switch to another account, creating that account’s town causes no errors while the town screen is still loaded', async () => {
  const { myUid } = globalData;
  // Loads the screen without entering the town, so that it's there to react when the account
  // changes.
  hub.uiManager.getUiFrm('UiCityMain');
  await time.pass(1000);
  // Forgets the problems that earlier tests have caused, so that the check covers only the switch.
  client.problems.length = 0;
  setSession({ myUid: 500_777 });
  // This first look at the new account's town creates it while the screen still belongs to the old
  // account.
  expect([clientTown().uid, client.problems]).toEqual([500_777, []]);
  setSession({ myUid });
});
