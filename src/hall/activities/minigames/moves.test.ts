/*
 * Plays the small games through their real windows, with a whole client connected to a local hall
 * in the same process. The tests tap nodes, let the client's time pass, and compare the windows,
 * item counts and red dots with what is expected. Advertisements count as watched at once, reward
 * popups are collected in `popups` instead of being shown, and requests that reach the hall's two
 * activity handlers are counted in `moves`. The player and the hall are shared by all tests, so
 * several delete or rewrite a saved game first, and some need one that an earlier test has left.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { completeOrder } from '../../../../localhall/handlers/orders.ts';
import { addTaskCounts } from '../../../../localhall/handlers/tasks.ts';
import { TaskRequirement } from '../../../../localhall/taskRequirement.ts';
import { WholeClient } from '../../../../testing/wholeClient.ts';
import { AdResult } from '../../../core/constants/AdResult.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { sleep } from '../../../core/timers/sleep.ts';
import { env } from '../../../engine/env.ts';
import type { Node } from '../../../engine/Node.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import { countOf } from '../../../services/player/me.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import type { WindowsOf } from '../../../ui/forms/Forms.ts';
import { openForm } from '../../../ui/forms/showForm.ts';
import { tileSprites } from '../../../ui/kit/elements/tiles.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { PAGE_SIZE } from '../../../ui/rules/activityPage.ts';
import type { ActivityForm } from '../base/ActivityForm.ts';
import { turnableTile } from './turntiles/tile.ts';

const client = new WholeClient();
const popups: any[] = [];
let moves = 0;

beforeAll(async () => {
  await client.start();
  // Gives the player one hand and one win, so that tasks counting these don't start at zero.
  addTaskCounts(client.hall, client.hall.players.find(globalData.myUid)!, {
    [TaskRequirement.hands]: 1,
    [TaskRequirement.wins]: 1,
  });

  // The callback runs before `playAd` returns, so no time has to pass for the advertisement
  // itself.
  hub.adHelper.playAd = (_, done) => done(AdResult.WATCHED);
  // Keeps the popup's argument, so that a test can count the popups and call `adCallback` or
  // `okCallback` as a button would.
  hub.UiPropRewards.showProp = (popup) => void popups.push(popup);

  // The handlers are wrapped in the hall, not in the client, so a tap that a window ignores leaves
  // `moves` unchanged.
  for (const id of ['claimActivityReward', 'reportActivityAction'] as const) {
    const handler = client.hall.handlers[id]! as (call: any) => any;
    client.hall.handlers[id] = (call: any) => {
      moves++;
      return handler(call);
    };
  }
});
afterAll(() => client.stop());
beforeEach(() => {
  // The array is emptied in place, because the replaced `showProp` keeps adding to this same
  // array.
  popups.length = moves = 0;
  // Vitest calls the returned function after each test, even a failed one. It undoes the spies,
  // while the replacements from `beforeAll` are plain assignments and stay.
  return () => {
    env.browser = env.miniGame = false;
    vi.restoreAllMocks();
  };
});

/**
 * Calls the click handler directly, so it also works on a node that a real touch couldn't reach.
 */
const tap = (node: Node) => node.component(UIEventListener)!.onClick!({} as never);
/**
 * Returns the form as `any`, so that tests can use its private members and the named nodes of its
 * page.
 */
const open = async (name: WindowsOf<ActivityForm>, act_id: number) => {
  await openForm(name, { act_id });
  await client.time.pass(1500);
  return hub.uiManager.get_loaded_ui(name) as any;
};
/** Confirms the price if the player is asked to. */
async function confirmPrice(): Promise<void> {
  await client.time.pass(500);
  const tip = hub.uiManager.get_loaded_ui('UiHallTip') as any;
  // The tip may still be loaded but hidden after an earlier purchase, so its presence alone
  // doesn't mean that it is asking something.
  if (tip?.node.active) tap(tip.btnok);
  await client.time.pass(500);
}
/** Makes every random number equal to `value`, so that the server's draws are predictable. */
const mockRandom = (value: number) => vi.spyOn(Math, 'random').mockReturnValue(value);

// Each row has the window, its activity, the node to tap and the number of popups that one move
// opens. Turning over a tile in the first two games opens none.
test.each<[WindowsOf<ActivityForm>, number, (form: any) => Node, number]>([
  ['uiActGoldGod', 2095, (form) => form.row.children[0], 0],
  ['uiActHaiLao', 2096, (form) => form.tiles.children[0], 0],
  ['UiActHongyunfudai', 2081, (form) => form.btn_open, 1],
  ['uiActDigReward', 899, (form) => form.holes.children[0], 1],
  ['uiActDigBox', 2134, (form) => form.btn_free, 1],
])(
  'two taps in the small game %s make only one move, even if its window is hidden',
  async (name, actId, buttonIn, popupCount) => {
    const form = await open(name, actId);
    tap(buttonIn(form));
    // No time passes between the taps, so this one comes while the first move is still under way.
    tap(buttonIn(form));
    await client.time.pass(600);
    // Hides the window during the move. Opening it again must add neither a move nor a popup, and
    // the form must not stay busy.
    hub.uiManager.HideFrm(name);
    await client.time.pass(100);
    expect([moves, popups.length]).toEqual([1, popupCount]);
    await open(name, actId);
    await client.time.pass(4000);
    expect([moves, popups.length, form.isBusy]).toEqual([1, popupCount, false]);
    form.leave();
    expect(form.node.active).toBe(false);
  },
);

test('coins won by turning over tiles are collected only once, and a red dot shows that a free turn is available', async () => {
  mockRandom(0);

  const dots = () => hub.redPointHelper.redPointMap.get('act_2096')!.num;
  // Without a saved game the server starts a new one, which has a free turn and therefore a red
  // dot.
  delete client.hall.players.find(globalData.myUid)!.more.haul;

  const form = await open('uiActHaiLao', 2096);
  expect(dots()).toBe(1);
  tap(form.tiles.children[3]);
  await client.time.pass(3000);

  const { gold_num } = form.currDetailData;
  const before = countOf(2);

  expect([gold_num > 0, dots()]).toEqual([true, 0]);
  // The second tap comes before the first claim is answered. The coins may grow by `gold_num`
  // once, not twice, and the window then closes by itself.
  tap(form.btn_ad);
  tap(form.btn_ad);
  await client.time.pass(1000);
  expect([countOf(2) - before, form.node.active, dots()]).toEqual([gold_num, false, 1]);
});

test('an extra turn earned in one game of turning over tiles doesn’t count in the next one', async () => {
  const player = client.hall.players.find(globalData.myUid)!;
  delete player.more.haul;

  const form = await open('uiActHaiLao', 2096);
  const turn = async (index: number) => {
    tap(form.tiles.children[index]);
    await client.time.pass(3000);
  };

  // With random numbers of 0.9, three turns use up the game without a hit that would prolong it.
  const playUntilNoTurnIsLeft = async () => {
    mockRandom(0.9);
    for (const index of [0, 1, 2]) await turn(index);
  };

  await playUntilNoTurnIsLeft();
  // Earns an extra turn and uses it with a random number of 0, which makes it a hit, so that there
  // are coins to collect before the next game.
  tap(form.btn_again);
  mockRandom(0);
  await turn(3);
  tap(form.btn_ad);
  await client.time.pass(1000);
  await open('uiActHaiLao', 2096);
  await playUntilNoTurnIsLeft();
  expect(form.btn_again.active).toBe(true);
  // The tap must have no effect. If the extra turn of the previous game still counted, a fourth
  // tile would be uncovered here.
  await turn(3);
  expect((player.more.haul as any).faces.filter(Boolean)).toHaveLength(3);
  form.leave();
});

test('tiles that were uncovered at the end of a game are face down again in the next one', async () => {
  const { more } = client.hall.players.find(globalData.myUid)!;
  delete more.goldGod;

  const form = await open('uiActGoldGod', 2095);
  const game = more.goldGod as any;

  // The last tile was a hit. Without one, the turn that the player earns would be a hit, and the game wouldn't end.
  const row = [...Array(9).fill(10), 1];
  const seen = [...Array(9).fill(0), 1];
  // Changes the server's saved game directly. The hand holds only the number 1, so the last tile
  // is a hit and each tile with a 10 is a miss.
  Object.assign(game, { hand: [1], row, seen, misses: 1 });
  // The window was drawn before the saved game was changed, so the button is switched on by hand.
  form.btn_reborn.active = true;
  tap(form.btn_reborn);
  await client.time.pass(500);
  tap(form.row.children[0]);
  await client.time.pass(5000);

  // Finds the tiles that are face up: those whose face sprite has a picture.
  const faces = () =>
    form.row.children.filter((node: Node) => tileSprites(fieldsOf(node, turnableTile).body.node).face.picture);

  expect(faces()).toHaveLength(10);
  delete more.goldGod;
  // Loads the new game into the window that is already open, so its uncovered tiles have to be
  // turned back.
  form.renew();
  await client.time.pass(500);
  expect(faces()).toHaveLength(0);
  form.leave();
});

test('the reminder box next to the prize wheel stays unticked after a spin if the player has unticked it', async () => {
  env.miniGame = true;

  const form = await open('UiActLotteryWheel', 2072);
  // `free` is the number of free spins used today, so -1 gives the player an extra one.
  Object.assign(client.hall.players.find(globalData.myUid)!.more.lottery as object, { free: -1 });
  expect([form.dingyue.node.active, form.dingyue.isChecked]).toEqual([true, true]);
  form.dingyue.isChecked = false;
  tap(form.btn_free);
  // Long enough for the spin and the redraw after it, in which the box must not be ticked again.
  await client.time.pass(12_000);
  env.miniGame = false;
  expect([moves, form.dingyue.node.active, form.dingyue.isChecked]).toEqual([1, true, false]);
  form.leave();
});

test('the contents of a lucky bag can be multiplied as soon as they are shown, even on a slow connection', async () => {
  const { handlers } = client.hall;
  // Kept for restoring them at the end. `claimActivityReward` is already the counting wrapper from
  // `beforeAll`, so `moves` goes on counting.
  const { getActivityDetail, claimActivityReward } = handlers as Record<string, any>;
  delete client.hall.players.find(globalData.myUid)!.more.luckyBags;

  const form = await open('UiActHongyunfudai', 2081);
  // Leaves the details out of the reply, so the window has to fetch them separately, and that
  // takes two seconds.
  handlers.claimActivityReward = (call: any) => ({ ...claimActivityReward(call), act_data: undefined });
  handlers.getActivityDetail = async (call: any) => {
    await sleep(2000);
    return getActivityDetail(call);
  };

  tap(form.btn_open);
  await client.until('the contents', () => popups.length);
  // Accepts the offer as soon as the popup exists, without waiting for the details. The second
  // move and the second popup show that it was carried out.
  popups[0].adCallback();
  await client.time.pass(5000);
  // Comes before the comparison, so that a failure here doesn't leave the slow handlers to the
  // next tests.
  Object.assign(handlers, { getActivityDetail, claimActivityReward });
  expect([moves, popups.length]).toEqual([2, 2]);
});

test('coins won by turning over tiles can be collected even if the response to the last turn was lost', async () => {
  const game = client.hall.players.find(globalData.myUid)!.more.goldGod as any;
  // Covers all tiles of the game that an earlier test has started, and puts only the first tile's
  // number into the hand. Tile 0 is then a hit, while tiles 1 and 2 are misses.
  Object.assign(game, { hand: [game.row[0]], seen: game.row.map(() => 0), misses: 0 });

  const form = await open('uiActGoldGod', 2095);
  for (const at of [0, 1]) {
    tap(form.row.children[at]);
    await client.time.pass(5000);
  }

  tap(form.btn_reborn);
  await client.time.pass(500);
  // The turn that the player has earned is kept when the window closes.
  form.leave();
  await open('uiActGoldGod', 2095);
  tap(form.row.children[2]);
  await client.time.pass(20);
  // The request has reached the server by now, so `misses` goes from 1 to 2 there, but the window
  // doesn't get the reply. It has to find out after the connection is back that the game is over.
  client.line.cut();
  await client.time.pass(20_000);
  expect([game.misses, form.btn_collect.active]).toEqual([2, true]);
  form.leave();
});

test('an extra turn that hits lets the player turn over more tiles without another advertisement', async () => {
  const game = client.hall.players.find(globalData.myUid)!.more.goldGod as any;
  const { row } = game;
  // A number raised by 100 in `seen` marks a tile that was a miss, and 0 marks one that is still
  // covered.
  const seen = [row[0] + 100, ...Array(9).fill(0)];
  // The hand holds the numbers of tiles 1 and 2, so the extra turn is a hit and the turn after it
  // as well.
  Object.assign(game, { hand: [row[1], row[2]], seen, misses: 1, isExtraTurnUsed: false });

  const form = await open('uiActGoldGod', 2095);
  tap(form.btn_reborn);
  for (const at of [1, 2]) {
    await client.time.pass(3000);
    tap(form.row.children[at]);
  }
  await client.time.pass(3000);
  // Plain numbers without the added 100 mean that both turns were hits, and only one advertisement
  // was watched for them.
  expect(game.seen.slice(1, 3)).toEqual([row[1], row[2]]);
  expect(form.btn_reborn.active).toBe(false);
  form.leave();
});

test('after the last game of turning over tiles, a player who has collected coins isn’t told that they won nothing', async () => {
  const game = client.hall.players.find(globalData.myUid)!.more.goldGod as any;
  const { row } = game;
  const hiddenTiles = Array(7).fill(0);
  // Describes a finished last game: the first tile was a hit, the next two were misses, and the
  // other seven are covered.
  Object.assign(game, { round: 1, misses: 2, seen: [row[0], row[1] + 100, row[2] + 100, ...hiddenTiles] });
  const readTitle = async () => {
    const form = await open('uiActGoldGod', 2095);
    form.leave();
    return form.title.text;
  };

  Object.assign(game, { hand: [row[0]], isCollected: true });
  expect(await readTitle()).toBe('奖励已领取，下次再来吧');
  // Turns the only hit into a miss. `isCollected` is still true, so the title has to depend on the
  // tiles too.
  game.seen[0] = row[0] + 100;
  expect(await readTitle()).toBe('这次没有翻中，下次再来吧');
});

test('in the digging game, finding the grand prize of a layer opens the next layer', async () => {
  // Starts the digging game from the beginning, because an earlier test may have dug up the grand prize.
  delete client.hall.players.find(globalData.myUid)!.more.pit;

  const form = await open('uiActDigReward', 899);
  const { goodsid, chu_id } = form.currDetailData;

  // Not awaited, because the purchase may wait for the confirmation that the next line gives.
  void hub.shopManager.buy(goodsid, { count: 16 });
  await confirmPrice();
  expect(countOf(chu_id)).toBe(16);

  // Digs hole after hole, because the test doesn't know where the grand prize is. It recognizes
  // the prize by its amount of 50 in the latest popup.
  for (const hole of form.holes.children) {
    if (form.currDetailData.level > 1 || popups.at(-1)?.props[0].prop_num === 50) break;
    tap(hole);
    await client.time.pass(4000);
  }

  // The layer must not change while the popup is open. Only `okCallback` starts the change, and
  // `nexttips` is shown until the new layer, with no opened holes, is there.
  expect(form.currDetailData.level).toBe(1);
  popups.at(-1).okCallback();
  expect(form.nexttips.active).toBe(true);
  await client.time.pass(5000);
  expect([form.currDetailData.level, form.currDetailData.opened_hole, form.nexttips.active]).toEqual([2, [], false]);
  form.leave();
});

test('a mystery box never contains a skin that the player already has', async () => {
  const form = await open('uiActChristmas', 2122);
  const buy = async () => {
    tap(form.btnBuy);
    await confirmPrice();
    await client.time.pass(12_000);
  };

  // Every player owns one of the three skins from the start, so only two can be bought.
  for (let i = 0; i < 3; i++) await buy();
  // The third purchase has added no popup. The two ids are sorted, because the order in which the
  // skins come is left to chance.
  expect(popups.map(({ props }) => props[0].prop_id).toSorted()).toEqual([20202, 20203]);
  expect(form.contents.every(({ ishave }: { ishave: boolean }) => ishave)).toBe(true);
  form.leave();
});

test('the buy button sells the mystery box whose price it shows, even on a slow connection', async () => {
  const form = await open('uiActChristmas', 2122);
  const { handlers } = client.hall;
  const getSkins = handlers.getSkins!;
  // Delays the skins, so that they are still missing when the button is tapped right after the
  // change of page.
  handlers.getSkins = async (call) => {
    await sleep(2000);
    return getSkins(call);
  };
  // Records the id of the goods without buying anything.
  const buy = vi.spyOn(hub.shopManager, 'buy').mockResolvedValue({ is: 'refused' });

  form.pages.toggles[1].isChecked = true;
  tap(form.btnBuy);
  const [price] = form.btnBuy.componentsBelow(Label);
  // The id that was bought and the price on the button have to belong to the same box at the
  // moment of the tap.
  expect([buy.mock.calls[0]?.[0], price.text]).toEqual([2422, '6元']);
  handlers.getSkins = getSkins;
  form.leave();
});

test.each<[WindowsOf<ActivityForm>, number, string, object]>([
  ['uiActHaiLao', 2096, 'tiles', { pai_val: Array(12).fill(0) }],
  // This row of `rewardConfig` lists ten prizes.
  ['uiActChristmas', 2122, 'items', { table: 5000 }],
])('a long row in the window %s is scaled down until it fits', async (name, actId, rowName, changes) => {
  const form = await open(name, actId);
  // Replaces single fields of the real details, as if the server had sent a longer row.
  const act_data = JSON.stringify({ ...form.currDetailData, ...changes });
  form.setActUi({ ...form.currActiveData, act_data });
  await client.time.pass(500);
  const row = form[rowName] as Node;
  // The width itself stays larger than the page; only multiplied by the scale does it match the
  // page's width.
  expect(transformOf(row).width * row.scaleX).toBeCloseTo(PAGE_SIZE[0]);
  form.leave();
});

test('the contents of a mystery box that costs money are shown once it has been paid for', async () => {
  env.browser = true;

  const form = await open('uiActChristmas', 2122);
  form.pages.toggles[1].isChecked = true;
  await client.time.pass(500);
  tap(form.btnBuy);
  await client.time.pass(1000);

  const player = client.hall.players.find(globalData.myUid)!;
  // So far the purchase has only created an order. Completing it in the hall below takes the place
  // of the payment, and the contents may appear only after that.
  const [order] = Object.keys(player.more.orders as object);

  completeOrder(client.hall, player, order!);
  await client.time.pass(8000);

  const owned = form.contents.filter(({ ishave }: { ishave: boolean }) => ishave);
  expect([form.isBusy, popups.length, owned.length]).toEqual([false, 1, 1]);
  form.leave();
});

test('the red dot of a red envelope doesn’t return when the player looks at the list of receivers after sharing', async () => {
  const form = await open('UiActFreeHongbao', 2065);
  const dots = () => hub.redPointHelper.actCount(2065);
  const dotsBefore = dots();

  // No time passes between these taps and the comparison, so the dot has to go out without waiting
  // for a reply, and going back must not light it again.
  for (const button of [form.shareBtn, form.detailBtn, form.backBtn]) tap(button);
  expect([dotsBefore, dots()]).toEqual([1, 0]);
  form.leave();
});

test('a player gets the contents of their own red envelope only once', async () => {
  // Both requests are sent before either is answered, so the server itself has to refuse the
  // second one.
  const replies = [1, 2].map(() => hub.activityService.getActiveReward({ act_id: 2065 }));
  await client.time.pass(500);
  expect(await Promise.all(replies)).toMatchObject([{ ret: 1 }, { ret: 0 }]);
});

test('the link to a friend’s red envelope works even if the envelope of another friend is still open', async () => {
  const openedOwner = '7';
  const ownShare = { uid: globalData.myUid, name: '', head: '', money: 5 };
  // Replaces the server's answer: the envelope of owner 7 lists the player as a receiver, and that
  // of another owner has no list.
  vi.spyOn(hub.activityService, 'getActiveDetail').mockImplementation(async (act_id, fields) => {
    const isOpened = (fields as { red_bag_owner_uid?: string }).red_bag_owner_uid === openedOwner;
    const receive_detail = isOpened ? [ownShare] : undefined;
    return { ret: 1, act_id, act_type: 65, act_data: JSON.stringify({ min: 1, max: 9, shop_id: 2, receive_detail }) };
  });

  const entry = { act_id: 2065 };
  const canOpen: boolean[] = [];
  // The window isn't closed between the two links, so the second one meets it in the state that
  // the first has left, without a button for opening.
  for (const uid of [openedOwner, '8']) {
    vi.spyOn(hub.miniGame, 'getStartQuery').mockReturnValue({ scene: 1044, query: { uid, time: `${Date.now()}` } });
    const form = (await openForm('UiActFreeHongbao', entry, 1))!;
    await client.time.pass(1500);
    canOpen.push(form.openBtn.activeInTree);
  }

  expect(canOpen).toEqual([false, true]);
  hub.uiManager.HideFrm('UiActFreeHongbao');
});

test('the prize wheel keeps its red dot after the first free spin, because that spin brings an extra reward', async () => {
  const player = client.hall.players.find(globalData.myUid)!;
  delete player.more.lottery;
  delete player.more.lotteryTotals;
  // VIP players have another free spin.
  player.user.vip_level = 0;

  const dots = () => hub.redPointHelper.actCount(2072);
  const form = await open('UiActLotteryWheel', 2072);
  // Sets the count by hand, so that the test doesn't depend on what the server reported before.
  hub.redPointHelper.setActCount(2072, 1);
  tap(form.btn_free);
  await client.time.pass(12_000);
  const dotsAfterSpin = dots();

  // The first node that can be clicked among the steps is the extra reward. Claiming it removes
  // the last reason for the dot.
  const [extraReward] = form.steps.node.componentsBelow(UIEventListener);
  tap(extraReward.node);
  await client.time.pass(1000);
  expect([dotsAfterSpin, dots()]).toEqual([1, 0]);
  form.leave();
});

test('one button claims all available rewards for played games', async () => {
  const form = await open('uiActGameReward', 2123);
  const before = countOf(2);
  tap(form.btn_all);
  await client.time.pass(1000);
  // Nothing is left to claim after the one request, so the window offers a new game instead.
  expect([countOf(2) - before, form.btn_battle.active]).toEqual([1000, true]);
  form.leave();
});

test('the red dot of the collection stays until the gift of a completed group is claimed, even if the server didn’t count it', async () => {
  const form = await open('uiActCollection_JieRi', 2059);
  const claimable = () => hub.redPointHelper.actCount(2059);
  // This count is too low on purpose. After the claim below, the window has to arrive at 2 by
  // itself.
  hub.redPointHelper.setActCount(2059, 1);
  form.claimTask({ task_id: 2 });
  await client.time.pass(1000);
  expect([claimable(), form.btn_get_final_reward.active]).toEqual([2, true]);
  form.leave();
});

test('a task’s reward, and the gift for completing all tasks of a group, can be claimed only once', async () => {
  const form = await open('uiActCollection_JieRi', 2059);
  // The three claims are sent twice in a row without waiting. The task's reward and gift 1001
  // succeed the first time only, and gift 1002 is refused both times.
  const claims = [{ seven_type: 1, seven_task_id: 1 }, { seven_type: 1001 }, { seven_type: 1002 }];
  const replies = [...claims, ...claims].map((fields) =>
    hub.activityService.getActiveReward({ act_id: 2059, ...fields }),
  );

  await client.time.pass(1000);
  expect((await Promise.all(replies)).map((reply) => reply?.ret)).toEqual([1, 1, 0, 0, 0, 0]);
  // The claims were sent past the window, so it has to fetch the details before it can show the
  // gift as claimed, with a date in place of the button.
  void form.refresh();
  await client.time.pass(500);
  expect([form.btn_get_final_reward.active, form.giftDate.text]).toEqual([false, expect.stringMatching(/^\d{4}\./)]);
  form.leave();
});
