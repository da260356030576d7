/*
 * Opens the settlement and the start window in a booted app and checks which buttons they offer,
 * what these cost and what a tap leads to. Replaced methods of `hub` answer from variables that
 * `beforeEach` resets, so a test changes a variable and then opens the window. Time is virtual: a
 * test starts an action, lets time pass and only then looks at the result. Methods that a test
 * assigns directly, rather than through a spy it restores, keep their replacement in the tests
 * after it.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { tap } from '../../../testing/fakeFinger.ts';
import { boot } from '../../boot.ts';
import { D } from '../../core/config/D.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import type { FreeDoublings } from '../../core/wire/hall/coinRooms.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { storage } from '../../engine/storage.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { type Rect, transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { buildActivityRequest } from '../../services/activity/situation.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { common } from '../protocol/common.ts';
import { findStayOffer } from './roomMove.ts';
import { toNextsessions } from './toNextsessions.ts';

/**
 * Set before `boot` runs, so that the app starts on the virtual clock. Waiting code moves on when
 * a test calls `time.pass`.
 */
const time = setClock(new VirtualClock());
const CARD = 104;

/**
 * The replaced methods read these three variables when they are called, so a change takes effect
 * the next time a window asks.
 */
let free: FreeDoublings;
let cards: number;
let isAllowed: boolean;

beforeAll(async () => {
  vi.spyOn(log, 'write').mockReturnValue();
  boot();
  await hub.addFeatures();
  app.run();
  Object.assign(hub.doubleCardHelper, {
    canshowDoubleCard: async (callback: (isAllowed: boolean, hands: number) => void) => callback(isAllowed, 9),
    getDoubleUnLockInfo: async () => free,
    getInfiniteInfo: async () => null,
  });

  hub.activityManager.checkNextSessionsActList_airddropGift = async () => null;
  hub.userBagManager.getValidItemCountById = (id) => (id === CARD ? cards : 0);
});

beforeEach(() => {
  // By default doubling is unlocked but no free one is left, and the player owns two double cards.
  // `chooseStartOption` then gets as far as the checkbox.
  [free, cards, isAllowed] = [{ ex_tm: 2_000_000_000, tm: 0, total_tm: 5 }, 2, true];
  storage.set('double_useCard', 'true');

  const room = { playId: 1, roomlve: 1, ruletype: 0, maxcoins: -1, itemuse: [CARD, 1, 1] };
  // Both rooms belong to the same game, listed from low to high as `findHigherRoom` expects. The
  // player sits in room 2 with 9000 coins, enough for its minimum of 5000, and there is no room
  // above it. With 300 coins, only room 1 with its minimum of 100 is left.
  D.roomRule = { 1: { ...room, roomid: 1, mincoins: 100 }, 2: { ...room, roomid: 2, mincoins: 5000 } } as any;
  D.gameRule = { 1: { ruleid: 1, gameid: 1066, roomid: [1, 2] } } as any;
  setSession({ goldSiteID: 2, goldShowSiteID: 0, gameData: {} });
  hub.userManager.getLocalUserData(globalData.myUid).gold_bean = 9000;
});

/** Opens a settlement and returns the positions of its buttons, by name. */
async function openSettlement(): Promise<Map<string, Rect>> {
  // The promise isn't awaited yet, because loading may need the virtual time that passes on the
  // next line. Awaiting it first could block the test for good.
  const loading = hub.uiManager.getUiFrmPromise('uiGamediss');
  await time.pass(100);

  const form = (await loading)!;
  (form as any).show(() => {}, { players: [] });
  await time.pass(900);
  const shown = [form.btnHall, form.btndetail, ...form.next.children].filter(({ activeInTree }) => activeInTree);

  // Node names can end in a suffix that starts with `@`, so `btn_start@` is stored as `btn_start`.
  // If two visible buttons shared the part before it, the later one would replace the earlier.
  return new Map(shown.map((button) => [button.name.split('@')[0]!, transformOf(button).worldBox]));
}

test('the buttons for the next hand keep their places, and one that costs something never appears where the plain start was', async () => {
  const places = new Map<string, Rect>();
  const names: string[][] = [];
  // The changes add up, since nothing is reset between them: the last situation has no free
  // doublings, no cards, no permission to double and too few coins for room 2.
  const situations = [
    () => Object.assign(free, { tm: 3 }),
    () => Object.assign(free, { tm: 0 }),
    () => {
      cards = 0;
    },
    () => {
      isAllowed = false;
    },
    () => {
      hub.userManager.getLocalUserData(globalData.myUid).gold_bean = 300;
    },
  ];

  for (const change of situations) {
    change();
    const shown = await openSettlement();
    names.push([...shown.keys()].filter((name) => /start|Double|Room/.test(name)));
    // A button seen for the first time is compared with itself and passes. From then on it must be
    // exactly where it was first seen.
    for (const [name, place] of shown) expect(places.get(name) ?? place, name).toEqual(place);
    for (const [name, place] of shown) places.set(name, place);
  }

  // One row for each situation. The second and third are equal because a player without double
  // cards still gets the button for doubling.
  expect(names).toEqual([
    ['btn_start', 'btn_newPlayerDouble'],
    ['btn_start', 'btn_doublestart'],
    ['btn_start', 'btn_doublestart'],
    ['btn_start'],
    ['btn_downRoom'],
  ]);

  const paid = places.get('btn_doublestart')!;
  // Two boxes are apart if one ends before the other begins, horizontally or vertically. Boxes
  // that merely touch count as apart.
  const isApart = ({ x, y, width, height }: Rect) =>
    x + width <= paid.x || paid.x + paid.width <= x || y + height <= paid.y || paid.y + paid.height <= y;
  // These buttons needn't be visible together with the paid one, but each must have appeared in
  // some situation, or its place is undefined and the check throws.
  const others = ['btnHall', 'btn_start', 'btn_downRoom', 'checkBtn'];
  expect(others.filter((name) => !isApart(places.get(name)!))).toEqual([]);
});

test('the settlement shows what doubling costs in the room of the desk, even if the player has chosen another room', async () => {
  // Replaces the array instead of changing it, because both rooms share the one from `beforeEach`.
  // Room 2 now costs two cards and room 1 still one, so `x2` can only come from room 2.
  Object.assign(D.roomRule[2]!, { itemuse: [CARD, 2, 1] });
  setSession({ goldShowSiteID: 1 });
  await openSettlement();

  const button = hub.uiManager.get_loaded_ui('uiGamediss')!.next.find('btn_doublestart@')!;
  expect(button.child('sub')!.component(Label)!.text).toContain('x2');
});

test('the start button no longer counts the hands until a red envelope in a room that has none', async () => {
  await openSettlement();
  // The button is looked up once, so the last check examines the same node after the settlement
  // has opened again.
  const button = hub.uiManager.get_loaded_ui('uiGamediss')!.next.find('btn_start@')!;
  eventMananger.sendEvent(EventName.on_game_hongbao_change, [2, {} as never]);
  expect(button.child('hongbaoTag')).not.toBeNull();

  await openSettlement();
  expect(button.child('hongbaoTag')).toBeNull();
});

test('the checkbox for doubling keeps its state if a lost reply hides it once', async () => {
  const state = vi
    .spyOn(hub.doubleCardHelper, 'canshowDoubleCard')
    .mockImplementation(async (callback) => callback(false, -1));
  await openSettlement();
  state.mockRestore();
  expect(storage.get('double_useCard')).toBe('true');
});

test('a player with double cards is offered to use them even if their items load late', async () => {
  // With the box unticked, `doubles` in `chooseStartOption` depends on owned cards alone. It is
  // false while the count is 0 and true once the two cards are there.
  storage.set('double_useCard', 'false');
  const ownedCards = cards;
  cards = 0;
  const loading = vi.spyOn(hub.userBagManager, 'getUserBag').mockImplementation(async () => {
    await sleep(2000);
    cards = ownedCards;
    return null;
  });

  await openSettlement();
  // Opening the settlement takes 1000 ms of virtual time. These 2000 ms more let the slow loading
  // of the items finish.
  await time.pass(2000);
  expect(hub.uiManager.get_loaded_ui('uiGamediss')!.next.find('btn_doublestart@')!.active).toBe(true);
  loading.mockRestore();
});

test('the notice about free doublings opens in front of the settlement, unless the player has used one before or has to leave the room', async () => {
  const isNoticeOpen = () => hub.uiManager.getUIVisible('uigameDoubleunlockTips');
  // All 5 of 5 doublings are left, which means that none has been used. Further down, 4 of 5
  // stands for a player who has used one.
  free.tm = free.total_tm;
  await openSettlement();
  hub.uiManager.HideFrm('uiGamediss');

  free.tm--;
  await openSettlement();
  await time.pass(5000);
  expect(isNoticeOpen()).toBe(false);

  free.tm = free.total_tm;
  const player = hub.userManager.getLocalUserData(globalData.myUid);
  // 3000 coins are below the 5000 that room 2 needs, so the player has to move, and the notice
  // must stay closed although no doubling has been used.
  player.gold_bean = 3000;
  await openSettlement();
  await time.pass(5000);
  expect(isNoticeOpen()).toBe(false);

  player.gold_bean = 9000;
  await openSettlement();
  await time.pass(5000);
  expect(isNoticeOpen()).toBe(true);
  hub.uiManager.HideFrm('uigameDoubleunlockTips');
});

test('a player who leaves before a free doubling is confirmed isn’t taken to another hand', async () => {
  free.tm = 3;
  let confirm = (_isDoubled: boolean) => {};
  // The promise runs its callback at once, so `confirm` is already the real resolver here. The
  // test can thus hold the answer back until the settlement is closed.
  const answer = new Promise<boolean>((resolve) => {
    confirm = resolve;
  });
  const doubling = vi.spyOn(hub.doubleCardHelper, 'useFreeDoubleCard').mockReturnValue(answer);
  const again = vi.spyOn(hub.deskManager, 'goldAgainPlayGame').mockResolvedValue(true);

  const { x, y } = (await openSettlement()).get('btn_newPlayerDouble')!;
  // The offset of 10 from the corner of the box puts the tap inside the button.
  tap(x + 10, y + 10);
  await time.pass(900);
  expect(doubling).toHaveBeenCalledOnce();

  hub.uiManager.HideFrm('uiGamediss');
  confirm(true);
  await time.pass(900);
  expect(again).not.toHaveBeenCalled();
  doubling.mockRestore();
  again.mockRestore();
});

test('a double card that never expires is labeled as permanent and causes no repeated requests', async () => {
  const owned = vi
    .spyOn(hub.userBagManager, 'getValidItemCountById')
    .mockImplementation((id) => Number(id === common.OPT_FAN_LAIZI));

  // The spy counts the calls and still returns `free`. The three seconds below leave time for
  // repeated requests to show up in the count.
  const requestSpy = vi.spyOn(hub.doubleCardHelper, 'getDoubleUnLockInfo');
  const loading = hub.uiManager.getUiFrmPromise('uigameDoubleStart');
  await time.pass(100);

  const form = (await loading)!;
  form.show();
  form.setData(1);
  await time.pass(3000);

  const words = form.btn_doubleWeeklyCard.child('sub')!.ensureComponent(Label).text;
  expect([words, requestSpy.mock.calls.length]).toEqual(['永久有效', 1]);
  owned.mockRestore();
  form.hide();
});

test('a player of a card game without coins can go from the settlement to the shop if no activity helps them', async () => {
  hub.userManager.getLocalUserData(globalData.myUid).gold_bean = 0;
  hub.activityManager.checkNextSessionsActList = async () => false;
  const config = vi.spyOn(globalData, 'getMjconfig').mockReturnValue({ table: { offersCoins: true } } as never);

  const { x, y } = (await openSettlement()).get('btn_start')!;
  tap(x + 10, y + 10);
  await time.pass(900);
  config.mockRestore();
  expect(hub.uiManager.get_loaded_ui('UiHallTip')!.lbmsg.text).toContain('请前往商城购买');
  hub.uiManager.HideFrm('UiHallTip');
});

test('a player without coins sees a message if no activity gives them enough to stay at the table', async () => {
  const { activityManager, userManager } = hub;
  userManager.getLocalUserData(globalData.myUid).gold_bean = 0;
  // Both lookups in `findStayOffer` get this same reply. It also stays in place for the next test,
  // which taps the same button without setting up an offer.
  activityManager.checkNextSessionsActList_airddropGift = async () => ({
    ret: 1,
    act_id: 1,
    act_type: 116,
    act_data: '',
  });
  activityManager.checkNextSessionsActList = async () => false;

  // Calls back at once, as if the player had already left the room, so that whatever waits for
  // this can go on.
  const stop = eventMananger.AddListener(EventName.on_gamebf__closeroom, (arrived) => arrived?.());
  const { x, y } = (await openSettlement()).get('btn_buy_lim')!;

  tap(x + 10, y + 10);
  await time.pass(900);
  stop();
  expect(hub.uiManager.getUIVisible('UiHallTip')).toBe(true);
  hub.uiManager.HideFrm('UiHallTip');
});

test('a player who continues while the offer of coins is loading isn’t taken to the hall', async () => {
  hub.userManager.getLocalUserData(globalData.myUid).gold_bean = 0;
  hub.activityManager.checkNextSessionsActList = async () => {
    // Closing the settlement inside the request imitates a player who continues before the answer
    // arrives.
    hub.uiManager.HideFrm('uiGamediss');
    return false;
  };

  const onLeave = vi.fn();
  const stop = eventMananger.AddListener(EventName.on_gamebf__closeroom, onLeave);
  const { x, y } = (await openSettlement()).get('btn_buy_lim')!;
  tap(x + 10, y + 10);
  await time.pass(900);
  stop();
  expect(hub.uiManager.getUIVisible('uiGamediss')).toBe(false);
  expect(onLeave).not.toHaveBeenCalled();
});

test('the offer of coins that keeps a player in the room shows the price, and the amount including the VIP bonus', async () => {
  D.shopGoods = { 7: { goods_id: 7, currency: 1, goods_price: 6, goods_nums: 60_000, goods_reward: 2 } } as any;

  const offerTextFor = async (bonus: object) => {
    const act_data = JSON.stringify({ goods_list: [{ goods_id: 7, ...bonus }] });
    // The reply goes to both lookups, but goods for sale take precedence over a refill, so the
    // text describes the goods.
    const offerSpy = vi
      .spyOn(hub.activityManager, 'checkNextSessionsActList_airddropGift')
      .mockResolvedValue({ ret: 1, act_id: 1, act_type: 147, act_data });
    const offer = await findStayOffer();
    offerSpy.mockRestore();

    return offer?.words;
  };

  expect(await offerTextFor({})).toBe('6钻购买6万金币');
  // A bonus of 50 percent turns 60,000 coins into 90,000, which is written as 9万. With
  // `vip_tolevel` -1 below, the amount stays at 6万.
  expect(await offerTextFor({ vip_times: 50 })).toBe('6钻购买9万金币');
  expect(await offerTextFor({ vip_times: 50, vip_tolevel: -1 })).toBe('6钻购买6万金币');
});

test('a player who has changed desks in the middle of a hand can still go to the hall', async () => {
  const onLeave = vi.fn();
  const stop = eventMananger.AddListener(EventName.on_gamebf__closeroom, onLeave);
  const main = hub.uiManager.getUiFrmPromise('UiGameMain');

  await time.pass(100);
  // The hand has to count as running before the change of desks, since that is the state in which
  // leaving is tested.
  setSession({ deskStateType: DeskState.playing });
  toNextsessions(2);
  await time.pass(900);
  UIEventListener.Get((await main)!.btnLeave).click();
  stop();
  expect(onLeave).toHaveBeenCalledOnce();
});

test('a player who moves to another room is offered the activities of that room, not those of the last one', async () => {
  // Room 1 is the earlier choice. The request must name room 2 after the move, and it carries the
  // id as text.
  setSession({ goldShowSiteID: 1 });
  toNextsessions(2);
  await time.pass(900);
  expect(await buildActivityRequest(SCENE_TYPE.MISSING_CARDS, {})).toMatchObject({ parameters: { room_id: '2' } });
});
