/*
 * Plays whole visits to other players' towns: taps on the screen go through the client to a hall
 * in the same process, and the tests compare the screen with the hall's own records. The client,
 * the hall and the player are shared by the tests, so the bag carries over from one test to the
 * next, and expected counts are relative to counts read just before. Before each test, another
 * town is opened for looking around, and `form` is the window that shows it. A typical test taps
 * an action button, then targets, waits until the window accepts input again, and closes the
 * reward popup. Several tests drop one response on purpose, so that the hall knows more than the
 * window does.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { NO_SUCH_PLAYER } from '../../../../localhall/errorIds.ts';
import { addItems, countOf } from '../../../../localhall/handlers/bagItems.ts';
import { MaxGrade } from '../../../../localhall/tables/cityList.ts';
import { TownError } from '../../../../localhall/tables/townErrors.ts';
import { emptyStreet } from '../../../../localhall/town/Town.ts';
import { raidDelays } from '../../../../localhall/town/townRaiders.ts';
import { townOf } from '../../../../localhall/town/towns.ts';
import { WholeClient } from '../../../../testing/wholeClient.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { app } from '../../../engine/app.ts';
import { keys } from '../../../engine/keys.ts';
import type { Node } from '../../../engine/Node.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { openForm } from '../../../ui/forms/showForm.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { ListView } from '../../../ui/list/ListView.ts';
import { GuideStep } from '../guide/TownGuideConfig.ts';
import { NoticeKind, Pet, TownAction, TownItemID } from '../rules/kinds.ts';
import { townService } from '../service/townService.ts';
import type { Visit } from './Visit.ts';
import { actionBtn } from './visitLayout.ts';

const { LOOK, RAID, ATTACK, VISIT } = TownAction;
const { TownItem_Chuizi: HAMMER, TownItem_TuxiCard: BOMB, TownItem_AttCard: MISSILE } = TownItemID;
const client = new WholeClient();
const { time, hall } = client;

const player = () => hall.players.find(globalData.myUid)!;
/**
 * The counts come back in the order of the arguments, so callers can destructure them or compare
 * them with a list.
 */
const countItems = (...items: number[]) => items.map((item) => countOf(player(), item));
let form: Visit;
/** User ID of the player whose town is visited. Each test uses another town. */
let host = 123_458;

/**
 * Clicks the node's own listener, without going through screen coordinates, and lets 700 ms pass.
 * A longer animation can still be running afterwards, so callers that need the next move wait for
 * `isFree` as well.
 */
const tap = async (node: Node) => {
  UIEventListener.Get(node).click();
  await time.pass(700);
};
/**
 * While `forbid` is active, the window is busy with an action. The tests take its disappearance as
 * the sign that the player can tap again.
 */
const isFree = () => !form.forbid.active;
/** The markers of the targets that the player can choose from. */
const targets = () => form.view.markers.children.find((holder) => holder.active)!.children;
/**
 * Works only for actions that end with a reward: it waits for the popup, hides it, and then waits
 * until the window underneath is free. Used after a raid that hasn't ended yet, it would find no
 * popup, so it also proves that the action is over.
 */
const closeRewards = async () => {
  await client.seen('UiPropRewards');
  hub.uiManager.HideFrm('UiPropRewards');
  await client.until('the end', isFree);
};

/** Drops the response to the next bomb or missile, although the server receives the request. */
function loseResponse(method: 'tuxiOtherTown' | 'attOtherTown'): void {
  // Read before the spy is installed, so that the mock calls the real method and not the spy.
  const original = townService[method];
  // The replacement applies to a single call. After that, the spy passes calls on to the real
  // method, so a second try by the player gets its response.
  vi.spyOn(townService, method).mockImplementationOnce(async (...request) => {
    // Waiting for the real call means that the hall has already dealt with the request, and has
    // taken the item, when the window gets `null`.
    await original(...request);
    return null;
  });
}

beforeAll(async () => {
  // Bots that raid the player's town would change the lists of attackers and raiders.
  raidDelays.pace = 3600_000;
  hall.players.firstLevel = 8;
  await client.start();
});
afterAll(() => client.stop());
beforeEach(async () => {
  // Spies sit on objects that all tests share, such as `townService`, so one left over from a test
  // would also affect the next.
  vi.restoreAllMocks();
  // The step leaves room for tests that also visit `host + 1` or `host + 2`. If `host` is 123_464,
  // they use 123_465 and 123_466, and the next test starts at 123_470.
  host += 6;
  void hub.townBaseManager.enterOtherTown(LOOK, host);
  await client.seen('UiCityOther');
  form = hub.uiManager.get_loaded_ui('UiCityOther')!;
  // The window may still be loaded from the previous test and be free already, so the user ID has
  // to match too. Otherwise a test could start with the previous town on the screen.
  await client.until('the town', () => form.target_uid === host && isFree());
});

test('a raid uses one bomb item for three bombs and adds all hammers found, even after a lost response', async () => {
  const [hammers, bombs] = countItems(HAMMER, BOMB);
  const stock = form.townDataInfo.hammer_num;

  // Keeps this pet active for the whole raid, so that its finds can be part of the result. They
  // are counted as `pet_reward` below.
  townOf(hall, globalData.myUid).pets[0]!.until = Number.POSITIVE_INFINITY;
  await tap(form.tuxicard);
  loseResponse('tuxiOtherTown');
  await tap(targets()[0]!);
  // The hall has taken the bomb item, but the window has learned nothing. It has to stay in the
  // raid and accept another tap, rather than end the raid or stay blocked.
  expect([form.actType, isFree(), countItems(BOMB)]).toEqual([RAID, true, [bombs! - 1]]);

  // Box 0 is tapped a second time because its first response was lost. The hall has it open
  // already, so the repeat must neither cost an item nor use up one of the three bombs: in the
  // end, three boxes are open for one item.
  for (const at of [0, 1, 2]) {
    await tap(targets()[at]!);
    // The third bomb ends the raid, and the window is then free only after the popup is closed.
    // `closeRewards` takes care of that wait.
    if (at < 2) await client.until('the next bomb', isFree);
  }

  await closeRewards();
  const { found } = townOf(hall, globalData.myUid).raid!;
  // Adds up what the bombs and the pet found in each box. Boxes with 10 + 2, 5 + 0 and 0 + 0
  // hammers would give 17.
  const won = Object.values(found).reduce((sum, { hammer_num, pet_reward }) => sum + hammer_num + pet_reward, 0);

  // The three bombs count as one raid in the host's record of this player, and the pet's finds are
  // included in the hammers lost.
  expect(townOf(hall, host).foes[globalData.myUid]).toMatchObject({ raids: 1, hammers: won });
  expect([Object.keys(found).length, countItems(HAMMER, BOMB)]).toEqual([3, [hammers! + won, bombs! - 1]]);
  // The window's copy of the stock has to fall by the same amount as the hall's, which the next
  // line checks. Both include the pet's share.
  expect([form.actType, form.townDataInfo.hammer_num]).toEqual([LOOK, stock - won]);
  expect(townOf(hall, host).hammers).toBe(stock - won);
});

test('a raid in a town without hammers ends with its first bomb and shows the result', async () => {
  addItems(hall, player(), [{ prop_id: BOMB, prop_num: 1 }]);
  // The town is emptied after it has been opened, so the stock that the window loaded doesn't tell
  // it that there is nothing to find.
  townOf(hall, host).hammers = 0;

  const before = countItems(HAMMER);
  await tap(form.tuxicard);
  await tap(targets()[0]!);
  // Only one box has been tapped. If the raid still waited for two more bombs, no popup would
  // come, and this would fail.
  await closeRewards();
  expect([form.actType, countItems(HAMMER)]).toEqual([LOOK, before]);
});

test('the reward popup of a raid includes the hammers that the pet finds while the page is hidden', async () => {
  addItems(hall, player(), [{ prop_id: BOMB, prop_num: 1 }]);
  // This response replaces the request, so the hall isn't asked and the numbers are fixed: 5
  // hammers from the box and 2 from the pet.
  vi.spyOn(townService, 'tuxiOtherTown').mockResolvedValueOnce({ ret: 1, hammer_num: 5, full: 1, pet_reward: 2 });
  const strike = vi.spyOn(form, 'playPetStrike');
  const popup = vi.spyOn(hub.UiPropRewards, 'showProp');

  await tap(form.tuxicard);
  await tap(targets()[0]!);
  // The page has to be hidden while the pet's animation is running. The spy still runs the real
  // method and only shows when it has been called.
  await client.until('the pet', () => strike.mock.calls.length);
  client.hidePage(4000);
  await closeRewards();
  // One entry with 5 + 2 = 7 hammers is expected. Without the pet's part, which was due while the
  // page was hidden, it would be 5.
  expect(popup.mock.lastCall![0].props).toEqual([{ prop_id: HAMMER, prop_num: 7 }]);
});

test('the list of players stays off the screen during a raid, even if the screen is resized', async () => {
  addItems(hall, player(), [{ prop_id: BOMB, prop_num: 1 }]);
  await tap(form.tuxicard);
  app.resize(1560, 720);

  const { x, width } = transformOf(form.targetNode.node).worldBox;
  // World coordinates have their zero in the middle of the screen. With a width of 1560, the left
  // edge is at -780, and the right edge of the list has to be further left than that.
  const leftEdge = -app.size.width / 2;
  expect(x + width).toBeLessThan(leftEdge);
  // The app is shared, so the next tests need the usual size back.
  app.resize(1280, 720);
});

// The action that the player asks for makes no difference here: whether they return just to look
// or to raid, the open raid goes on.
test.each([LOOK, RAID])(
  'an interrupted raid continues with the remaining bombs when the player returns to the town for action %s',
  async (action) => {
    addItems(hall, player(), [{ prop_id: BOMB, prop_num: 1 }]);
    await time.pass(100);

    // The player leaves after the first bomb, whose response was lost, and returns.
    const [bombs] = countItems(BOMB);
    await tap(form.tuxicard);
    loseResponse('tuxiOtherTown');
    await tap(targets()[0]!);
    form.closePanel();
    void hub.townBaseManager.enterOtherTown(action, host, 0, -1, GuideStep.RAID);
    // The window was in a raid and free before the player left, so without this pause the
    // condition below might be met by that old state.
    await time.pass(500);
    await client.until('the raid', () => form.actType === RAID && isFree());
    await time.pass(500);
    // The visit was requested with a guide step for raids, but the guide must not cover a raid
    // that is already under way.
    expect(hub.uiManager.getUIVisible('UiTownGuide')).toBeFalsy();

    const found = () => Object.values(townOf(hall, globalData.myUid).raid!.found);
    // The response with this number was lost, so the window can know it only from what it loads on
    // returning. The label has to match the number exactly.
    expect(form.tuxiNode.componentsBelow(Label).map(({ text }) => text)).toContain(`${found()[0]!.hammer_num}`);

    // The first box is already open, so only the second one takes another bomb.
    await tap(targets()[0]!);
    // The tap on the open box changes nothing: one box is open, and one item has been paid, as
    // before the player left.
    expect([found().length, countItems(BOMB)]).toEqual([1, [bombs! - 1]]);
    await tap(targets()[1]!);
    await client.until('the next bomb', isFree);
    expect(found()).toHaveLength(2);
  },
);

test('a player who returns to a town for another action gives up the raid there', async () => {
  addItems(
    hall,
    player(),
    [BOMB, MISSILE].map((prop_id) => ({ prop_id, prop_num: 2 })),
  );

  // The player begins a raid, leaves, and returns for an attack.
  await tap(form.tuxicard);
  await tap(targets()[0]!);
  await client.until('the next bomb', isFree);
  form.closePanel();
  void hub.townBaseManager.enterOtherTown(ATTACK, host);
  await time.pass(500);
  await client.until('the attack', () => form.actType === ATTACK && isFree());
  await tap(targets()[0]!);
  await closeRewards();
  form.closePanel();

  // At the next visit, the raid doesn't continue.
  void hub.townBaseManager.enterOtherTown(LOOK, host);
  await time.pass(500);
  await client.until('the town', isFree);
  // If the raid had survived the attack, the window would switch to it by itself, as it does in
  // the test above, even though the player only asked to look.
  expect(form.actType).toBe(LOOK);
});

test('a player who switches to another action during a raid has to confirm that, and the next raid costs another bomb', async () => {
  // One bomb is for the raid that is given up, the other for the raid after it.
  addItems(hall, player(), [{ prop_id: BOMB, prop_num: 2 }]);
  await tap(form.tuxicard);
  await tap(targets()[0]!);
  await client.until('the next bomb', isFree);
  // The town's owner has been notified, whether the raid continues or not.
  expect(townOf(hall, host).notices[0]).toMatchObject({ op_uid: globalData.myUid, op_type: NoticeKind.RAIDED });
  await tap(form.attcard);

  const question = hub.uiManager.get_loaded_ui('UiHallTip')!;
  expect([question.node.active, form.actType]).toEqual([true, RAID]);
  // "No" must keep the raid. The same window object is used again for the second question, so
  // `question` stays valid.
  await tap(question.btnno);
  expect(form.actType).toBe(RAID);
  await tap(form.attcard);
  await tap(question.btnok);
  expect(form.actType).toBe(ATTACK);

  // Counted after the first raid was paid for, so the difference below belongs to the new raid
  // alone. If the old raid went on, its bombs would be paid already and the count would stay the
  // same.
  const [bombs] = countItems(BOMB);
  await tap(form.tuxicard);
  await tap(targets()[0]!);
  expect(countItems(BOMB)).toEqual([bombs! - 1]);
});

// The buttons are given as functions because this table is built before `beforeEach` has set
// `form`.
test.each([
  ['an attack', () => form.attcard],
  ['taking coins', () => form.stealBtn],
])('after a raid with a lost response and %s, the first bomb of the next raid isn’t refused', async (_, button) => {
  addItems(
    hall,
    player(),
    [BOMB, MISSILE].map((prop_id) => ({ prop_id, prop_num: 2 })),
  );

  await tap(form.tuxicard);
  loseResponse('tuxiOtherTown');
  await tap(targets()[0]!);
  // No question has to be answered here, unlike in the test above, because no response to a bomb
  // has reached the window.
  await tap(button());
  await tap(targets()[0]!);
  await closeRewards();

  const [bombs] = countItems(BOMB);
  await tap(form.tuxicard);
  // This is the same box that the hall opened in the first raid. A count that falls by one shows
  // that the hall has begun a new raid instead of repeating the old result.
  await tap(targets()[0]!);
  expect(countItems(BOMB)).toEqual([bombs! - 1]);
});

test('in the town of a player who has completed all streets, the last one is shown, and its boxes can be raided', async () => {
  addItems(hall, player(), [{ prop_id: BOMB, prop_num: 1 }]);
  form.closePanel();

  const getTown = townService.getTargetTownInfo;
  // A player who has completed the last street has a grade above the highest one in the table, and
  // no buildings.
  const beyondLastStreet = { city_grade: MaxGrade + 1, building_info: [] };
  vi.spyOn(townService, 'getTargetTownInfo').mockImplementation(async (uid) => {
    const town = await getTown(uid);
    // A failed request gives `null`, which is passed on unchanged.
    return town && { ...town, ...beyondLastStreet };
  });
  void hub.townBaseManager.enterOtherTown(RAID, host + 1);
  await client.until('the raid', () => form.target_uid === host + 1 && form.actType === RAID && isFree());

  // The street shown is limited to the last one, and there is a box for each of its five plots
  // although the list of buildings is empty.
  expect([form.townlevel.text, targets().length]).toEqual([`${MaxGrade}号街区`, 5]);
});

test('a town without buildings can’t be attacked', async () => {
  // Changes only the window's copy, where state 0 means that nothing has been built. The button
  // must then leave the window as it is, without waiting for anything.
  for (const building of form.townDataInfo.building_info) building.building_state = 0;
  await tap(form.attcard);
  expect([form.actType, isFree()]).toEqual([LOOK, true]);
});

test('an attack damages a building and wins hammers', async () => {
  const [hammers, missiles] = countItems(HAMMER, MISSILE);
  const target = townOf(hall, host);
  // Neither a defense card nor the pet that guards the buildings blocks the missile.
  target.defence = 0;
  // Pets are stored in the order of their kinds, which start at 1, so the index is one lower.
  target.pets[Pet.DEFENCE - 1]!.until = 0;
  await tap(form.attcard);

  // Only buildings in state 1 or 2 can be hit. A hit raises the state by one, so a building in
  // state 2 goes to 3 and is no longer a target.
  const standing = form.townDataInfo.building_info.filter(({ building_state: state }) => state === 1 || state === 2);
  const [first] = standing;
  // Saved as a number because `first` is the window's own object, which the attack changes in
  // place. The check below reads the new state from the same object.
  const before = first!.building_state;

  expect(targets().filter((node) => node.active)).toHaveLength(standing.length);
  await tap(targets()[0]!);
  await closeRewards();

  const [after] = countItems(HAMMER);
  expect([first!.building_state, after! > hammers!, countItems(MISSILE)]).toEqual([before + 1, true, [missiles! - 1]]);
  expect(townOf(hall, host).buildings).toContainEqual(first);
});

test('after a lost response the player fires at the same building again, and pays for only one missile', async () => {
  addItems(hall, player(), [{ prop_id: MISSILE, prop_num: 1 }]);

  const [hammers, missiles] = countItems(HAMMER, MISSILE);
  await tap(form.attcard);
  loseResponse('attOtherTown');
  await tap(targets()[1]!);

  // The hall has already recorded a hit on the second building, so the window offers only that one
  // for the second try.
  const sights = targets().filter((node) => node.active);
  expect([form.actType, isFree(), sights.length]).toEqual([ATTACK, true, 1]);
  await tap(sights[0]!);
  await closeRewards();

  const { hit } = townOf(hall, globalData.myUid).attack!;
  const [shot, ...others] = Object.values(hit);
  const won = shot!.reward + shot!.pet_reward;
  // Both shots went to one building, so the hall has one hit, one reward and one missile on its
  // books.
  expect([others, countItems(HAMMER, MISSILE)]).toEqual([[], [hammers! + won, missiles! - 1]]);
});

test('a player who leaves after a lost response can return to the attack without another missile', async () => {
  const [missiles] = countItems(MISSILE);
  // Leaves the player with exactly one missile. If they have 4, this adds -3.
  addItems(hall, player(), [{ prop_id: MISSILE, prop_num: 1 - missiles! }]);
  await time.pass(100);

  // The player fires their only missile, and leaves.
  await tap(form.attcard);
  loseResponse('attOtherTown');
  await tap(targets()[0]!);
  form.closePanel();
  // With no missile left, the return below works only because the attack has already been paid
  // for.
  expect(countItems(MISSILE)).toEqual([0]);

  void hub.townBaseManager.enterOtherTown(ATTACK, host);
  await client.seen('UiCityOther');
  await client.until('the attack', () => form.actType === ATTACK && isFree());
  await tap(targets().find((node) => node.active)!);
  await closeRewards();
  // The bag is empty of missiles now, so this restores the earlier number for the tests that
  // follow.
  addItems(hall, player(), [{ prop_id: MISSILE, prop_num: missiles! }]);
});

test('a visitor can take coins only once a day in each town', async () => {
  await tap(form.stealBtn);

  const before = player().user.gold_bean;
  await tap(targets()[0]!);
  // The caption changes as soon as the coins are taken, before the popup is closed.
  expect(fieldsOf(form.stealBtn, actionBtn).caption.componentBelow(Label)!.text).toBe('不可捞金');
  await closeRewards();
  expect(player().user.gold_bean).toBeGreaterThan(before);
  await tap(form.stealBtn);
  // The second tap on the button has to be ignored, so the window doesn't change to the mode for
  // taking coins.
  expect(form.actType).toBe(LOOK);
  // The limit applies to each town separately, so the player can still take coins in the next town.
  form.toOtherImmdi(host + 1, 3);
  await client.until('the next town', () => form.target_uid === host + 1 && isFree());
  await tap(form.stealBtn);
  expect(form.actType).toBe(VISIT);
});

test('a player who is in another town at midnight sees the visits of the new day', async () => {
  townOf(hall, globalData.myUid).visits = 4;
  // Calling `renew` stands in for midnight, so the clock needn't be moved. The window has to fetch
  // the new number from the hall.
  form.renew();
  await time.pass(100);
  expect(form.stealBtn.componentsBelow(Label).map(({ text }) => text)).toContain('x4');
});

test('closing another player’s town returns to the hall if the player came from there', async () => {
  expect(hub.uiManager.getUIVisible('UiHallMain')).toBeFalsy();
  form.closePanel();
  await client.seen('UiHallMain');
});

test('if the player leaves another player’s town during an attack, no reward popup opens, and the shield from that attack isn’t shown at the next visit', async () => {
  // The defense card blocks the missile, which is what makes the shield appear.
  townOf(hall, host).defence = 1;
  await tap(form.attcard);
  // Clicked directly, because `tap` would let more time pass. The player leaves 300 ms later, in
  // the middle of the attack.
  UIEventListener.Get(targets()[0]!).click();
  await time.pass(300);
  form.closePanel();
  await time.pass(8000);
  expect(hub.uiManager.getUIVisible('UiPropRewards')).toBe(false);
  void hub.townBaseManager.enterOtherTown(ATTACK, host);
  await time.pass(500);
  await client.until('the attack', () => form.actType === ATTACK && isFree());
  expect(form.view.markers.child('def')).toBeNull();
});

test('the back key doesn’t leave another player’s town while a missile is in the air, so that the player sees the result', async () => {
  // Otherwise the back key would close this window, which opens by itself.
  hub.uiManager.HideFrm('uiActSignIn');
  await tap(form.attcard);
  UIEventListener.Get(targets()[0]!).click();
  await time.pass(300);
  // The key press must be ignored now, but not forever: after the popup is closed, the second
  // press leaves the town.
  keys.back.emit({ taken: false });
  await closeRewards();
  expect(form.node.active).toBe(true);
  keys.back.emit({ taken: false });
  await client.seen('UiHallMain');
});

test('if the player leaves a town during a raid, the panel with the bombs isn’t shown in the next town', async () => {
  addItems(hall, player(), [{ prop_id: BOMB, prop_num: 1 }]);
  await tap(form.tuxicard);
  expect(form.tuxiNode.active).toBe(true);
  form.closePanel();
  // The same window serves the next town, so whatever a raid has switched on has to be switched
  // off again.
  void hub.townBaseManager.enterOtherTown(LOOK, host + 1);
  await client.until('the next town', () => form.target_uid === host + 1 && isFree());
  expect(form.tuxiNode.active).toBe(false);
});

test('the server refuses invalid actions in other players’ towns', async () => {
  // Returns the error number of a response, or 0 if there is none. The request is already running
  // when it's passed in, and time has to go by before its response can be awaited.
  const refused = async (request: Promise<{ err_id?: number } | null>) => {
    await time.pass(100);
    return (await request)?.err_id ?? 0;
  };

  const { attOtherTown, doOperOtherTown, getOtherGlod, tuxiOtherTown } = townService;
  const otherHost = host + 2;

  expect(await refused(doOperOtherTown(1, globalData.myUid))).toBe(TownError.OWN_TOWN);
  expect(await refused(doOperOtherTown(2, 7))).toBe(NO_SUCH_PLAYER);
  // A bomb or missile is accepted only after `doOperOtherTown` has announced the action for that
  // town.
  expect(await refused(tuxiOtherTown(otherHost, 1))).toBe(TownError.NOT_ANNOUNCED);
  expect(await refused(attOtherTown(otherHost, 101))).toBe(TownError.NOT_ANNOUNCED);
  await refused(doOperOtherTown(2, otherHost));
  // The attack has been announced by now, but 1 isn't the number of a building: the first building
  // of street 1 is 101.
  expect(await refused(attOtherTown(otherHost, 1))).toBe(TownError.CAN_NOT_BE_ATTACKED);
  expect(await refused(getOtherGlod(otherHost))).toBe(0);
  expect(await refused(getOtherGlod(otherHost))).toBe(TownError.TOO_OFTEN);
});

test('a raid in the view of a single street shuffles the boxes once, and then sends the number of the box that the player taps', async () => {
  const town = form.townDataInfo;
  form.closePanel();
  // `form` now refers to the window for a single street, so that `targets` and `isFree` work on
  // it. The next `beforeEach` sets it again.
  form = (await openForm('UiTownOther'))!;
  void form.initScene({ uid: host, action: RAID, town, page: 0, rank: 1 });
  await client.until('the shuffle', () => form.actType === RAID && isFree(), 4);

  // After the shuffle, the boxes have to stand in the regular grid again, in the order of their
  // numbers.
  const places = targets().map(({ x, y }) => [x, y]);
  const request = vi.spyOn(townService, 'tuxiOtherTown');

  await tap(targets()[2]!);
  await client.until('the next bomb', isFree);
  await tap(targets()[2]!);
  // Index 2 is box 3, because the boxes count from 1. The second tap hits an open box and must
  // send nothing, so there is one request.
  expect(request.mock.calls).toEqual([[host, 3]]);
  expect(places).toEqual([
    [-150, 150],
    [150, 150],
    [-150, -100],
    [150, -100],
  ]);
  form.closePanel();
});

test('if the player quickly switches between the lists of other players, each disappears at once, and the list selected last is shown', async () => {
  const list = form.targetNode;
  const names = () => list.node.componentsBelow(ListView)[0]!.count;

  expect([list.friendType, names()]).toEqual([0, 8]);
  void list.setFriendList(1, false);
  // Checked without letting time pass: the old names must disappear at once, before the response
  // arrives.
  expect(names()).toBe(0);
  void list.setFriendList(2, false);
  await time.pass(500);
  // The response for list 1 was still due when list 2 was chosen. It must not replace the one name
  // in list 2.
  expect([list.friendType, names()]).toEqual([2, 1]);
  void list.setFriendList(1, false);
  await time.pass(500);
  expect(names()).toBe(2);
  // After a lost response the list is requested again.
  hub.townBaseManager.myFriendList = [[], [], []];
  vi.spyOn(townService, 'getFriendUserList').mockResolvedValueOnce(null);
  void list.setFriendList(0, false);
  await time.pass(500);
  expect(names()).toBe(8);
});

test('after a lost response the player can attack any building if the town has moved on to the next street', async () => {
  addItems(hall, player(), [{ prop_id: MISSILE, prop_num: 2 }]);
  await tap(form.attcard);
  loseResponse('attOtherTown');
  await tap(targets()[0]!);
  form.closePanel();

  const town = townOf(hall, host);
  // Moves on by one street and goes from the last back to the first. With 6 streets, 3 becomes 4,
  // and 6 becomes 1.
  town.street = (town.street % MaxGrade) + 1;
  town.buildings = emptyStreet(town.street).map((plot) => ({ ...plot, building_state: 1, building_grade: 1 }));

  void hub.townBaseManager.enterOtherTown(ATTACK, host);
  await client.seen('UiCityOther');
  await client.until('the attack', () => form.actType === ATTACK && isFree());
  // The building that was hit belongs to the previous street, so the choice must not be limited to
  // one target as it is after other lost responses.
  expect(targets().filter((node) => node.active)).toHaveLength(town.buildings.length);
  await tap(targets()[0]!);
  await closeRewards();
});
