/*
 * Tests the coin lobby in one running client that the whole file shares, from loading and links to
 * offers and the places of the room cards. A typical test opens the lobby through `navTo(2)`,
 * waits until `UiGoldMain` is seen and hides it at the end, so that the next test starts from a
 * closed lobby. Waiting goes through the client's own clock, and requests are observed with spies
 * on the members of `hub`, which have to be restored because later tests use the same objects.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { WholeClient } from '../../../../testing/wholeClient.ts';
import { D } from '../../../core/config/D.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { navTo } from '../../../core/tools/navigation.ts';
import { setSession } from '../../../demo/setSession.ts';
import { Node } from '../../../engine/Node.ts';
import { nodesAt } from '../../../engine/touch/hits.ts';
import { Toggle } from '../../../engine/widgets/Toggle.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import { me } from '../../../services/player/me.ts';
import { type RoomRow, roomRow, ruleRow } from '../../../services/rooms/roomRows.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import type { WindowName } from '../../../ui/forms/Forms.ts';
import { openForm, showForm } from '../../../ui/forms/showForm.ts';
import { cardPlaces, heightOfCards, ROOM_GRID } from './cardPlaces.ts';
import { CARD_SHAPES, RoomCard } from './roomCard.ts';

const client = new WholeClient();
beforeAll(() => client.start());
afterAll(() => client.stop());

/**
 * Looked up on each call, because the form can be fetched only after it has been loaded.
 */
const lobby = () => hub.uiManager.get_loaded_ui('UiGoldMain')!;
const isOpen = (name: WindowName) => hub.uiManager.getUIVisible(name);
const GIFT_RULE = 411;

// This has to be the first test, because the lobby only loads once.
test('a player on a slow connection sees that a lobby is loading', async () => {
  // Bound before the spy is installed. Calling `hub.assetHelper.load_res` inside the mock would
  // run the mock again instead of loading anything.
  const load = hub.assetHelper.load_res.bind(hub.assetHelper);
  const slowLoad = vi.spyOn(hub.assetHelper, 'load_res').mockImplementation(async (address, kind) => {
    await new Promise<void>((done) => client.time.after(8000, done));
    return load(address, kind);
  });

  navTo(2);
  // The checks happen 1000 ms and 7000 ms after the tap, both before the 8000 ms that every load
  // is held back.
  for (const ms of [1000, 6000]) {
    await client.time.pass(ms);
    expect(isOpen('UiWaiting')).toBe(true);
  }

  await client.seen('UiGoldMain');
  expect(isOpen('UiWaiting')).toBe(false);
  slowLoad.mockRestore();
  lobby().hide();
});

test('the hall can’t be tapped through a lobby', async () => {
  navTo(2);
  await client.seen('UiGoldMain');
  const town = hub.uiManager.get_loaded_ui('UiHallMain')!.btn_town;
  // Finds whichever of the two comes first among the nodes under the town button's position. Other
  // nodes there are skipped, so only the order of the button and the lobby's background decides
  // the result.
  const first = [...nodesAt(town.worldPosition)].find((node) => node === town || node === lobby().bg.node);
  expect(first?.name).toBe(lobby().bg.node.name);
  lobby().hide();
});

test('a lobby also shows a red dot for free coins that can be claimed', async () => {
  navTo(2);
  await client.seen('UiGoldMain');
  await client.until('the dot', () => lobby().freecoin_redPoint.active);
  lobby().hide();
});

test('a lobby updates the player counts of its rooms after a login and when the player’s own coins change', async () => {
  navTo(2);
  await client.seen('UiGoldMain');
  // Lets the requests caused by opening the lobby pass, so that they aren't attributed to the
  // first change.
  await client.time.pass(500);

  const spied = vi.spyOn(hub.deskService, 'getGoldPlayers');
  // Returns the distinct room lists, each joined into one string, that were requested within 9000
  // ms after the change. Repeated requests for the same list count once, and clearing the spy
  // drops the calls of the previous change.
  const countedRooms = async (change: () => unknown) => {
    spied.mockClear();
    change();
    await client.time.pass(9000);
    return [...new Set(spied.mock.calls.map(([rooms]) => rooms.join()))];
  };

  // The empty result expected here also shows that no request comes merely from time passing, so
  // those after the other two changes must be caused by them.
  const others = await countedRooms(() => Object.assign(hub.userManager.getLocalUserData(7), { gold_bean: 5 }));
  const coins = await countedRooms(() => Object.assign(me(), { gold_bean: me().gold_bean + 1 }));
  const login = await countedRooms(() => eventMananger.sendEvent(EventName.on_sys_login));
  const rooms = ruleRow(globalData.selectedRuleID)!.roomid.join();

  expect([others, coins, login]).toEqual([[], [rooms], [rooms]]);
  spied.mockRestore();
  lobby().hide();
});

test('a room without players has no icon for their number', () => {
  const card = new RoomCard(new Node());
  // This room must have no opening hours. `setPlayerCount` returns early for a room that has them,
  // and the icon would stay hidden even for 12 players.
  card.setData(roomRow(ruleRow(403)!.roomid[0]!)!);
  const isIconShown = (count: number) => {
    card.setPlayerCount(count);
    return card.node.find('people/countIcon@')!.active;
  };
  expect([isIconShown(0), isIconShown(12)]).toEqual([false, true]);
});

test('a lobby doesn’t offer the jackpot of the previous game while that of the next one is still loading', async () => {
  const [withJackpot, withoutJackpot] = [403, 440];
  const lobbyForm = await openForm('UiGoldMain', { rule_ids: [withJackpot, withoutJackpot], left_active: true });
  lobbyForm!.games.choose(withJackpot);
  await client.time.pass(500);
  expect(lobby().btn_img.active).toBe(true);

  // The promise never settles, so no answer for the next game can hide the button. It has to be
  // hidden by `choose` itself, which is why the check follows without any time passing.
  const slowRequest = vi.spyOn(hub.deskManager, 'checkBlessingBigReward').mockReturnValue(new Promise(() => {}));
  lobbyForm!.games.choose(withoutJackpot);
  expect(lobby().btn_img.active).toBe(false);
  slowRequest.mockRestore();
  lobby().hide();
});

test.each([
  ['UiGoldMain', 2],
  ['UiGoldCollection', 1],
  ['UiBfMain', 7],
] as const)(
  'the window %s requests everything again after the login if it was opened while the connection was lost',
  async (name, target) => {
    const spied = [
      vi.spyOn(hub.activityManager, 'checkStaticActive'),
      vi.spyOn(hub.deskService, 'getHallEntranceCount'),
      vi.spyOn(hub.deskManager, 'checkBlessingBigReward'),
    ];

    // Returns, for each spy, the arguments of its calls within 500 ms after the action. Sorting
    // makes the order of the calls irrelevant, while their number still counts: two equal calls
    // appear twice.
    const requestsOf = async (action: () => void) => {
      for (const spy of spied) spy.mockClear();
      action();
      await client.time.pass(500);
      return spied.map(({ mock }) => mock.calls.map((args) => JSON.stringify(args)).sort());
    };
    const before = await requestsOf(() => navTo(target));
    // Without this check, the comparison below would also succeed if neither opening nor renewing
    // the window requested anything.
    expect(before.flat()).not.toEqual([]);

    const form = hub.uiManager.get_loaded_ui(name)!;
    expect(await requestsOf(() => form.renew())).toEqual(before);
    for (const spy of spied) spy.mockRestore();
    form.hide();
  },
);

test.each<[WindowName, number]>([
  ['UiBfMain', 7],
  ['UiCityMain', 231],
  ['UiRank', 233],
  ['UiAssistantMain', 241],
])('a link in a lobby opens %s in front of the lobby, which is still there afterwards', async (name, link) => {
  navTo(2);
  await client.seen('UiGoldMain');
  navTo(link);
  await client.seen(name);

  // Only the window in front is closed. The lobby has to be seen again without another `navTo`.
  hub.uiManager.HideFrm(name);
  await client.seen('UiGoldMain');
  lobby().hide();
});

test('in a lobby, several activity buttons fit next to each other without covering the quick-start button', async () => {
  navTo(2);
  await client.seen('UiGoldMain');

  const { activeBtnArr, activeBtnArr2, btnFastEnter } = lobby();
  // The offer's button appears on its own some time after the lobby. Waiting for it ensures that
  // the first strip holds two buttons once one has been added, next to three added ones in the
  // second strip.
  await client.until('the button of an offer', () => activeBtnArr.children.length);
  const addedButtons = [activeBtnArr, activeBtnArr2, activeBtnArr2, activeBtnArr2].map((strip) => {
    const button = strip.add(new Node());
    transformOf(button).setSize(92, 84);
    return button;
  });
  // Gives the strips time to arrange their new children before positions are read.
  await client.time.pass(100);

  const buttons = [...activeBtnArr.children, ...activeBtnArr2.children];
  const ends = [...buttons, btnFastEnter].map((node) => transformOf(node).worldBox);
  // The boxes are listed in the expected order from left to right, ending with the quick-start
  // button. That one has no right neighbor, so the loop leaves it out but still reaches it through
  // `index + 1`.
  for (const [index, { x, width }] of ends.slice(0, -1).entries())
    expect(ends[index + 1]!.x).toBeGreaterThan(x + width);
  // The form is reused by later tests, so the extra buttons must not stay in it.
  for (const button of addedButtons) button.destroy();
  lobby().hide();
});

test('the lobby shows a game’s rules or an offer only on the first visit, and can show the rules once more before the player enters a room', async () => {
  navTo(401);
  await client.seen('uigoldmainpop');
  hub.uiManager.HideFrm('uigoldmainpop');

  const flagOf = (at: number) => lobby().games.node.componentsBelow(Toggle)[at]!.node.child('corner');
  await client.until('the promise', () => flagOf(2));
  lobby().games.choose(GIFT_RULE);
  await client.seen('uiActSecondCoin');
  // No rules appear after this offer, because this game has the same rule pages as the first one, and those have
  // already been shown.
  hub.uiManager.HideFrm('uiActSecondCoin' as never);
  lobby().games.choose(401);
  await client.time.pass(3000);
  expect([isOpen('uigoldmainpop'), isOpen('uiActSecondCoin')]).toEqual([false, false]);

  // With this setting, the first press on a room shows the rules and keeps the player in the hall,
  // and the second press enters the table.
  D.gameInfo[4041]!.click_onoff = 1;

  const press = () => UIEventListener.Get(lobby().roomScrollView.content!.children[0]!).onClick!(null!);
  press();
  await client.seen('uigoldmainpop');
  hub.uiManager.HideFrm('uigoldmainpop');
  // Leaves time for an unwanted entry into the room to happen before the check.
  await client.time.pass(1000);
  expect(hub.scenceManager.isInHall()).toBe(true);
  press();
  await client.until('the table', () => !hub.scenceManager.isInHall());
  await client.leaveTable();
});

test('a lobby can open with an offer', async () => {
  // With a single rule set, `firstTabIndex` returns 0 whether or not it was played last, so the
  // lobby opens on the tab with the offer.
  showForm('UiGoldMain', { rule_ids: [GIFT_RULE] });
  await client.seen('uiActSecondCoin');
  hub.uiManager.HideFrm('uiActSecondCoin' as never);
  lobby().hide();
});

test('leaving the lobby after a table opens the hall, even if the hall hasn’t been loaded yet', async () => {
  // These parameters make the return from the table lead to the lobby. They have to be null again
  // once the player has left it, or the lobby would still count as the place to return to.
  setSession({ enterGoldMainParms: { rule_ids: [401] } });
  void hub.scenceManager.enter_game(4041);
  await client.until('the table', () => !hub.scenceManager.isInHall());
  void hub.scenceManager.enter_hall();
  await client.seen('UiGoldMain');
  // Confirms the precondition: the back button has to load the hall, not just reveal it.
  expect(hub.uiManager.get_loaded_ui('UiHallMain')).toBe(null);
  UIEventListener.Get(lobby().btn_back).onClick!(null!);
  await client.seen('UiHallMain');
  expect([isOpen('UiGoldMain'), globalData.enterGoldMainParms]).toEqual([false, null]);
});

const EVENT = 8;
test.each([
  ['the cards for a few rooms don’t overlap', [1, 2, 3]],
  ['the cards for many rooms don’t overlap', [1, 2, 3, 4, 5, 6, 7]],
  ['the cards for an event’s room and a few other rooms don’t overlap', [EVENT, 1]],
  ['the cards for an event’s room and many other rooms don’t overlap', [1, EVENT, 2, 3, 4, 5, 6, 7]],
])('in the lobby, where each room has a card, %s, and no card reaches beyond the edges of the list', (_, levels) => {
  // The rows carry only a level, so the places here can depend on nothing but the levels and their
  // order.
  const places = cardPlaces(levels.map((roomlve) => ({ roomlve }) as RoomRow));
  expect(places.map(({ row }) => row.roomlve).sort()).toEqual([...levels].sort());

  // `at` is the center of a card, with x = 0 in the middle of the list and y = 0 at its top, going
  // negative downward. A wide card of 296 x 196 at [0, -98] spans -148 to 148 across and 0 to -196
  // down.
  const boxes = places.map(({ shape, at: [x, y] }) => {
    const [width, height] = CARD_SHAPES[shape].size;
    return { left: x - width / 2, right: x + width / 2, top: y + height / 2, bottom: y - height / 2 };
  });

  for (const [at, a] of boxes.entries()) {
    expect(Math.max(-a.left, a.right)).toBeLessThanOrEqual(ROOM_GRID.size[0] / 2);
    expect([a.top <= 0, -a.bottom <= heightOfCards(places)]).toEqual([true, true]);
    // Two cards are apart if one ends before the other begins in either direction; touching edges
    // are allowed. Starting at `at + 1` checks each pair once and no card against itself.
    for (const b of boxes.slice(at + 1)) {
      expect(a.right <= b.left || b.right <= a.left || a.bottom >= b.top || b.bottom >= a.top).toBe(true);
    }
  }
});
