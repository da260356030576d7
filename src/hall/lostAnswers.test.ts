/*
 * Checks that the hall recovers when responses get lost or the connection drops. After a normal
 * start, the handlers are wrapped so that, while `lostRequests` holds a set, the first response to
 * each request name is dropped and later ones arrive. A test switches this on with a new set, lets
 * time pass for the client to ask again, and sets the variable back to null. All tests share one
 * client and this variable, so each has to leave both usable for the next.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { WholeClient } from '../../testing/wholeClient.ts';
import { kOrnamentType } from '../core/constants/dress.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { Hall, type RequestName } from '../core/wire/hallMessages.ts';
import { Label } from '../engine/widgets/Label.ts';
import { hub } from '../hub.ts';
import { request } from '../net/request.ts';
import { stateRoomService } from '../services/friends/stateRoomService.ts';
import type { WindowName } from '../ui/forms/Forms.ts';
import { openForm } from '../ui/forms/showForm.ts';
import { defaultSettings } from './rooms/friends/panels.ts';

const LOGIN: RequestName[] = ['logIn', 'completeLogin'];
const GAME = 4041;
const FIRST_FRAME = 2_000_001;
const ROOM = 1001;
/** Goods that cost more diamonds than a new player has. */
const FOR_DIAMONDS = 203;
const client = new WholeClient();
const { time, hall, line } = client;
/** Requests whose first response has been lost. If null, all responses arrive. */
let lostRequests: Set<RequestName> | null = null;

beforeAll(async () => {
  await client.start();

  // Wraps the handlers only after the start, so the first login runs undisturbed.
  for (const [key, handler] of Object.entries(hall.handlers)) {
    const name = key as RequestName;
    if (name === 'keepAlive') continue;
    hall.handlers[name] = async (call) => {
      // The handler runs even if its response is then dropped, so the hall has already carried out
      // the request when it is repeated. For example, the first `getPlayerCounts` returns
      // undefined and adds its name to the set; the second finds the name there and gets its
      // response.
      const response = await handler(call);
      if (!lostRequests || lostRequests.has(name)) return response;
      lostRequests.add(name);
    };
  }
});
afterAll(() => client.stop());

/** Opens a window, and returns the texts that it shows once all responses have arrived. */
async function textsIn(name: WindowName, onOpened = () => {}): Promise<string[]> {
  const form = (await openForm(name))!;
  // Runs once the window is open but before time passes, so a cut here hits whatever the window is
  // still loading.
  onOpened();
  await time.pass(15_000);
  lostRequests = null;

  // Picks the labels while the window is still open, as only those active in the tree count.
  const labels = form.node.componentsBelow(Label).filter(({ node, text }) => node.activeInTree && text);
  hub.uiManager.HideFrm(name);
  hub.uiManager.get_loaded_ui('UiHallMain')!.show();
  await time.pass(60_000);

  // Sorted, so that only the texts matter and not the order of the labels.
  return labels.map(({ text }) => text).sort();
}

const WINDOWS: WindowName[] = [
  'MatchMainWindow',
  'MatchRecordWindow',
  'uiDan',
  'uiDanSeasonRecord',
  'uiShenshouRoom',
  'UiHallTask',
  'UiAchieveMain',
  'uiActBtnCollectNew',
  'UiRank',
  'UiTownNotice',
  'UiMedal',
  'UiPet',
  'c10ttlAchieve',
  'c10ttlShop',
  'c10ttlTaskCenter',
  'uidresssummon',
  'uipanicsummon',
];

test.each(WINDOWS)(
  'the window %s shows everything even if responses get lost, or the connection drops while it opens',
  async (name) => {
    // Only the first run loses responses, since `textsIn` resets the variable to null. The second
    // run cuts the connection instead, and the third is undisturbed and supplies the expected
    // texts.
    lostRequests = new Set();
    const afterLoss = await textsIn(name);
    const afterCut = await textsIn(name, () => line.cut());
    const expected = await textsIn(name);
    expect([afterLoss, afterCut]).toEqual([expected, expected]);
  },
);

test.each<WindowName>(['MatchRecordWindow', 'uiShenshouRoom'])(
  'the window %s shows a loading message until its response arrives',
  async (name) => {
    lostRequests = new Set();

    const { node } = (await openForm(name))!;
    const isLoading = () =>
      node.componentsBelow(Label).some((label) => label.node.activeInTree && label.text === '加载中...');
    await time.pass(1000);

    // After one second the first response has been lost, so the message must still be there. Ten
    // more seconds leave time for the repeated request.
    const wasLoading = isLoading();
    await time.pass(10_000);
    lostRequests = null;
    expect([wasLoading, isLoading()]).toEqual([true, false]);
    hub.uiManager.HideFrm(name);
  },
);

test.each([
  ['an expired session', { status: 1002, msg: '请重新登录' }],
  ['a failed request', null],
])('the list of exchanged prizes offers a retry after %s, instead of looking empty', async (_, response) => {
  // Replaces the HTTP helper's method for this case, with an answer that has an error status or is
  // null. `mockRestore` puts the real method back.
  const answer = vi.spyOn(hub.httpHelper, 'request').mockResolvedValue(response);
  const { node } = (await openForm('UiDuiHuanRecord'))!;
  await time.pass(1000);

  const texts = node.componentsBelow(Label).filter((label) => label.node.activeInTree);
  expect(texts.map(({ text }) => text)).toContain('重试');
  hub.uiManager.HideFrm('UiDuiHuanRecord');
  answer.mockRestore();
});

test('the selected game stays selected in the window for ranks after a reconnect', async () => {
  const form = (await openForm('uiDan'))!;
  await time.pass(1000);

  const first = form.curGameId;
  form.games.choose(GAME);
  line.cut();
  await time.pass(15_000);
  // Also checks that another game was selected at first. Otherwise a window that falls back to its
  // default after the reconnect could pass.
  expect([first === GAME, form.curGameId]).toEqual([false, GAME]);
  hub.uiManager.HideFrm('uiDan');
});

test("a lost response doesn't set the player counts of the hall's games to 0", async () => {
  const { node } = hub.uiManager.get_loaded_ui('UiHallMain')!;
  const seen = new Set<string>();
  lostRequests = new Set();

  // Looks every second, because a wrong 0 might be visible only until the next update. The hall's
  // game buttons ask every 8 seconds, so 16 seconds leave room for a lost response and a later
  // one.
  for (let second = 0; second < 16; second++) {
    await time.pass(1000);
    for (const { text } of node.componentsBelow(Label)) if (text.endsWith('人')) seen.add(text);
  }

  expect(lostRequests).toContain('getPlayerCounts');
  lostRequests = null;
  // Compares whole texts, so a count such as "10人" isn't mistaken for "0人". The check of the size
  // makes sure that some count was seen at all.
  expect([...seen]).not.toContain('0人');
  expect(seen.size).toBeGreaterThan(0);
});

test('a login over a bad connection still loads the player’s items', async () => {
  const { userBagManager } = hub;
  const owned = () => [userBagManager.userBagMap.size, userBagManager.userDressMap.size];
  const before = owned();

  // Empties both maps, as the items from the first login would otherwise hide that the second one
  // loaded nothing.
  Object.assign(userBagManager, { userBagMap: new Map(), userDressMap: new Map() });
  // Names already in the set count as lost before, so the responses to the login itself arrive,
  // while the first response to each other request is dropped.
  lostRequests = new Set(LOGIN);
  line.cut();
  await time.pass(15_000);
  lostRequests = null;
  expect(owned()).toEqual(before);
});

test('shows a waiting message while the shop for missing diamonds loads', async () => {
  lostRequests = new Set();
  // Not awaited, because the waiting message has to be checked while the purchase is still in
  // progress.
  void hub.shopManager.buy(FOR_DIAMONDS);
  await time.pass(1000);
  expect(hub.uiManager.getUIVisible('UiWaiting')).toBe(true);
  await time.pass(20_000);
  lostRequests = null;
  expect(hub.uiManager.getUIVisible('UiWaiting')).toBe(false);
});

test('shows a waiting message while offers load for a player who has too few coins for a room', async () => {
  const { user } = hall.players.find(globalData.myUid)!;
  const { gold_bean } = user;

  // Sets the balance to 0 both in the hall's record and in the client's own copy, so that the two
  // agree that the player can't afford the room.
  user.gold_bean = hub.userManager.getLocalUserData(globalData.myUid).gold_bean = 0;
  lostRequests = new Set();
  void hub.deskManager.checkAndEnterGameByRoomId(ROOM);

  const isCovered: boolean[] = [];
  for (let second = 0; second < 9; second++) {
    await time.pass(1000);
    isCovered.push(hub.uiManager.getUIVisible('UiWaiting'));
  }

  await time.pass(20_000);
  lostRequests = null;
  // The set reduces nine equal samples to one `true`, followed by the final `false`. A single gap
  // in the waiting message would add another `false` and make the list too long.
  expect([...new Set(isCovered), hub.uiManager.getUIVisible('UiWaiting')]).toEqual([true, false]);
  hub.activityManager.hideAllActUi();
  user.gold_bean = gold_bean;
});

test('a head frame is equipped even if the response gets lost', async () => {
  lostRequests = new Set();

  // Keeps the promise, so that the waiting message can be checked before the result is awaited.
  const reply = hub.userBagManager.useDress({ equip_type: kOrnamentType.HEAD_FRAME, equip_id: FIRST_FRAME });
  await time.pass(1000);
  expect(hub.uiManager.getUIVisible('UiWaiting')).toBe(true);
  await time.pass(5000);
  lostRequests = null;
  expect(await reply).toMatchObject({ ret: 1 });
});

test('a player who enters a room’s number joins it even if responses get lost', async () => {
  const created = request(Hall.createFriendRoom, { ...defaultSettings(GAME), ip: '', gps_x: 0, gps_y: 0 } as never);
  await time.pass(1000);

  // Creating the room returns its `bf_id`, but joining takes its `bf_pwd`, which this second
  // request supplies. Responses start getting lost only afterwards, so the setup isn't affected.
  const room = stateRoomService.getStateRoomInfo({ bf_id: (await created)!.bf_id });
  await time.pass(1000);

  const { bf_pwd } = (await room)!;
  lostRequests = new Set();
  void hub.stateRoomManger.joinRoom(`${bf_pwd}`);
  await time.pass(1000);
  expect(hub.uiManager.getUIVisible('UiWaiting')).toBe(true);
  // Passes only once the window of the table has appeared, which shows that the player got in.
  await client.seen('uiGameIndesk');
});
