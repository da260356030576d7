/*
 * Checks the rules for experience, hunts and refill cards by calling their functions directly, and
 * the windows around them by opening and tapping real forms. The program is booted once, so all
 * tests share its hub, windows and global state; the setup before each test resets the tables, the
 * session and the recorded hands. Window tests open a form, tap, let virtual time pass and then
 * compare `actions`, which the stubbed sender and the listener for leaving the table fill in
 * order.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { boot } from '../../boot.ts';
import { D } from '../../core/config/D.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { showNoRoomMessage } from '../../services/rooms/entry.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import type { FormOf, WindowName } from '../../ui/forms/Forms.ts';
import { closerOf } from '../../ui/kit/elements/closeOnTap.ts';
import { huntMark } from './hunt.ts';
import { levelBarFills, recordHandProfit } from './profit.ts';
import { refillCardText } from './refillCard.ts';

/**
 * Installed before `boot()` runs, so that the tests decide with `time.pass` how much time goes by.
 */
const time = setClock(new VirtualClock());
/** Requests that were sent, and whether the player left the table. */
let actions: unknown[];

beforeAll(async () => {
  vi.spyOn(log, 'write').mockReturnValue();
  boot();
  await hub.addFeatures();
  app.run();
  setSession({ loginState: true });
  // The event may carry a callback that explains why the player leaves. It is compared by
  // identity, so only `showNoRoomMessage` itself counts as the explanation.
  eventMananger.AddListener(EventName.on_gamebf__closeroom, (then?: () => void) =>
    actions.push(then === showNoRoomMessage ? 'left, and told why' : 'left'),
  );

  // Nothing goes to a server. The id of the message is noted and the answer is given before
  // `sendMsg` returns, so the order in `actions` is the order of the calls.
  hub.msgHelper.sendMsg = ((_key: number, _module: number, message: any, answer?: (reply: object) => void) => {
    actions.push(message.GetFuncID());
    answer?.({ ret: 0, __retErr: true });
  }) as any;
});

beforeEach(() => {
  // The listener and the stub read this variable when they run, so a new array is enough to
  // separate the tests.
  actions = [];
  // Level 1 spans 100 points and level 2 spans 200. Level 3 has no successor, so it has no bar.
  D.accountLevel = { 1: { level: 1, exp: 0 }, 2: { level: 2, exp: 100 }, 3: { level: 3, exp: 300 } };

  const room = { playId: 1, ruletype: 0, maxcoins: -1, rulename: '大众麻将' };
  // The rooms differ in their minimum: 3000 coins are enough for the first room only, and 10 for
  // neither.
  D.roomRule = {
    1: { ...room, roomid: 1, roomname: '新手场', mincoins: 1000 },
    2: { ...room, roomid: 2, roomname: '中级场', mincoins: 5000 },
  } as any;

  D.gameRule = { 1: { ruleid: 1, gameid: 1066, roomid: [1, 2], rulename: '大众麻将' } };
  setSession({ goldSiteID: 2, gameData: { is_GoldFly: true }, deskID: 7 });
  // A negative `gold_profit_initLevel` marks the first hand. A value left by an earlier test would
  // keep the old starting level.
  globalData.clearProfitData();
});

async function open<Name extends WindowName>(name: Name): Promise<FormOf<Name>> {
  // The promise is awaited only after the clock has moved, because loading may itself wait for
  // virtual time.
  const loading = hub.uiManager.getUiFrmPromise(name);
  await time.pass(100);
  const form = (await loading)!;
  (form as any).show();
  await time.pass(600);
  return form;
}

const tapButton = (button: Node) => (button.component(UIEventListener) as any).onClick();

test.each([
  ['experience within a level fills part of the level bar', 40, 1, [0.4]],
  ['experience for the next level fills the level bar', 100, 1, [1]],
  ['experience beyond the next level fills the level bar, then part of the next one', 200, 1, [1, 0.5]],
  ['experience at the highest level doesn’t fill the level bar', 900, 3, []],
])('%s', (_, exp, level, parts) => {
  // For 200 points from level 1, the bar of level 1 is full, and level 2 gives (200 - 100) / 200 =
  // 0.5. Exactly 100 points give just [1], because only experience above the threshold continues
  // to the next level.
  expect(levelBarFills(exp, level)).toEqual(parts);
});

test('the window that sums up the gains since sitting down lists the ten newest hands; closing it leaves the table', async () => {
  // The first hand ends at 20 points after gaining 20, so the player started with 0 at level 1.
  // Hand 5 reaches 100 points and thus level 2.
  for (let hand = 1; hand <= 12; hand++) {
    recordHandProfit(
      { account_exp: 20, final_account_exp: 20 * hand, final_account_level: hand < 5 ? 1 : 2 },
      hand === 12,
    );
  }

  const form = await open('uigameProfit');
  const rows = form.ScrollView_recordlist.content!.children;

  expect([rows.length, form.label_level.text]).toEqual([10, '1级']);
  // Presses the button that Esc would press.
  closerOf(form)!.click();
  // Closing first plays the rise from level 1 to 2. After 1700 ms the new level is shown but the
  // table hasn't been left; that happens, and the recorded hands are cleared, within the next 300
  // ms.
  await time.pass(1700);
  expect([form.label_level.text, actions]).toEqual(['2级', []]);
  await time.pass(300);
  expect([actions, globalData.gold_profit_recordList, globalData.gold_profit_initLevel]).toEqual([['left'], [], -1]);
});

test.each<[string, boolean, number, unknown[], string | undefined]>([
  [
    'a player who has lost all coins leaves the table if no activity offers new ones',
    false,
    9000,
    [Hall.leaveDeskDuringHand.id, 'left, and told why'],
    undefined,
  ],
  [
    'a player who has lost all coins and bought new ones is offered a room that accepts them',
    true,
    3000,
    [],
    '前往新手场',
  ],
  [
    'a player with too few coins for any room gives up their seat and returns to the hall',
    true,
    10,
    [Hall.leaveDeskDuringHand.id, 'left'],
    undefined,
  ],
])('%s', async (_, isOffered, coins, expected, button) => {
  hub.userManager.getLocalUserData(globalData.myUid).gold_bean = coins;
  // A plain assignment outlasts the test, so each test that depends on this answer sets its own.
  hub.activityManager.chekGameHitFlyAfterAct = async () => isOffered;

  const form = await open('uigameHitFly');
  tapButton(form.btn_start);
  await time.pass(600);
  // With an offer, the first tap doesn't finish the matter and a second one is needed. Without an
  // offer, the first tap already makes the player leave, even with 9000 coins, which would be
  // enough for both rooms.
  if (isOffered) tapButton(form.btn_start);
  await time.pass(600);

  const tip = hub.uiManager.getUIVisible('uihalldoubletip') ? hub.uiManager.get_loaded_ui('uihalldoubletip') : null;
  expect([actions, tip?.okLab.text]).toEqual([expected, button]);
  // The windows are shared by all rows, so a tip left open would be found by the next one.
  tip?.hide();
});

test('a player who continues with a refill is offered the same room again after closing the offer', async () => {
  hub.userManager.getLocalUserData(globalData.myUid).gold_bean = 3000;
  hub.activityManager.chekGameHitFlyAfterAct = async () => false;
  const refill = { type: 0, reward: [{ prop_id: 2, prop_num: 3000 }], end_time: 0, count: 0 };
  // Only the first request yields a refill. Later ones resolve to null, so the second tap can't
  // rely on another refill.
  vi.spyOn(hub.doubleCardHelper, 'getInfiniteReward').mockResolvedValueOnce(refill).mockResolvedValue(null);

  const form = await open('uigameHitFly');
  for (const _ of ['first tap', 'second tap']) {
    tapButton(form.btn_start);
    await time.pass(600);
    expect(hub.uiManager.getUIVisible('uihalldoubletip')).toBe(true);
    hub.uiManager.HideFrm('uihalldoubletip');
  }
});

test('the question whether to buy double cards closes when one of the offers next to it has been paid for', async () => {
  const detail = { act_id: 84, act_type: 84, act_data: '{}' };
  vi.spyOn(hub.activityManager, 'getActivityDetailInfo').mockResolvedValue(detail as never);
  await open('uigameDoubleStartBuyTip');

  // Both events name the same goods and differ only in the activity. 83 comes first, because it
  // must leave the window open for 84 to close.
  const visibility = [83, 84].map((act_id) => {
    eventMananger.sendEvent(EventName.on_bought, { goods: [1, 2], act_id, reward: [] });
    return hub.uiManager.getUIVisible('uigameDoubleStartBuyTip');
  });
  expect(visibility).toEqual([true, false]);
});

test('a player who has already left a hand stays at their next table when the reply to the earlier request arrives', async () => {
  const { sendMsg } = hub.msgHelper;
  // Holds back the answer, so that the test can deliver it after the form has been destroyed.
  let reply = () => {};
  hub.msgHelper.sendMsg = ((_key: number, _module: number, _message: object, answer: (reply: object) => void) => {
    reply = () => answer({ ret: 1 });
  }) as never;

  const form = await open('uigameHitFly');
  tapButton(form.btn_leave);
  form.node.destroy();
  reply();
  await time.pass(100);
  expect(actions).toEqual([]);
  // The shared stub is installed only once, before all tests, so it has to be put back here.
  hub.msgHelper.sendMsg = sendMsg;
});

test.each([
  [200_000, 3, '剩余2天，3次'],
  [7300, 1, '剩余2小时，1次'],
  [90, 1, '剩余1分钟，1次'],
  [-1, 3, ''],
  [500, 0, ''],
])(
  'a refill card that lasts %i more seconds and has %i uses left shows both, or nothing if it can’t be used any more',
  (seconds, count, words) => {
    // The largest unit that fits is used and rounded down: 200,000 / 86,400 is about 2.3, which
    // gives 2 days, and 90 seconds give 1 minute.
    expect(refillCardText(seconds, count)).toBe(words);
  },
);

test.each([
  [
    'players who hunt a streamer for their coins succeed if the streamer loses coins',
    [
      { target: 2, score: 5 },
      { anchor: 1, score: -5 },
    ],
    '追击成功',
  ],
  [
    'players who hunt a streamer for their coins fail if the streamer wins coins',
    [
      { target: 2, score: 5 },
      { anchor: 1, score: 5 },
    ],
    '追击失败',
  ],
  [
    'players who hunt a streamer for their coins fail if the streamer loses nothing',
    [
      { target: 2, score: -5 },
      { anchor: 1, score: 0 },
    ],
    '追击失败',
  ],
  [
    'a player who is hunted for their coins has defended successfully if they lose nothing',
    [{ score: 0 }, { target: 1, score: -5 }],
    '防守成功',
  ],
  [
    'a player who is hunted for their coins has failed to defend themselves if they lose some',
    [{ score: -1 }, { target: 1, score: 5 }],
    '防守失败',
  ],
  [
    'hunting a player for their coins has no result if that player isn’t a streamer',
    [{ target: 2, score: 5 }, { score: -5 }],
    undefined,
  ],
])('%s', (_, rows, words) => {
  // Ids follow from the position, starting at 1, so `target: 2` means the second row. Player 1 is
  // the one whose view is tested.
  const players = rows.map(({ score, ...row }: { score: number; target?: number; anchor?: number }, at) => {
    return {
      user_id: at + 1,
      real_score: score,
      init_score: 0,
      is_double: 0,
      target: row.target,
      is_anchor: row.anchor,
    };
  });

  expect(huntMark(players, 1, 1)?.words).toBe(words);
  // The target mark depends only on whom player 1 hunts. It appears even in the last case, where
  // the hunt has no outcome because player 2 isn't a streamer.
  expect(huntMark(players, 2, 1)?.words).toBe(players[0]!.target === 2 ? '目标' : undefined);
});
