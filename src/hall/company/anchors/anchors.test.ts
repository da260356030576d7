/*
 * Checks the streamers' area of the hall, from pure text and parsing helpers up to whole windows,
 * against a faked hall server and a virtual clock. Before each test, the setup builds a new clock,
 * server and set of UI services. The tests then replace entries of `hall.replies` or tables in
 * `D`, open a window or tap a button, and let `time.pass` run the work that this starts. A reply
 * has to be replaced before the step that requests it. The tests of the fan club window share
 * `openClub` for opening it.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import { D } from '../../../core/config/D.ts';
import { ShopCurrency } from '../../../core/constants/shopGoods.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { serverTime } from '../../../core/tools/serverTime.ts';
import type { Club } from '../../../core/wire/hall/clubs.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { setSession } from '../../../demo/setSession.ts';
import { app } from '../../../engine/app.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import { Node } from '../../../engine/Node.ts';
import { parseRich } from '../../../engine/text/richText.ts';
import { RichText } from '../../../engine/widgets/RichText.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import { Hunt } from '../../../table/coins/hunt.ts';
import { showFansCards } from '../../../table/screens/fansCards.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { createUiServices } from '../../../ui/uiServices.ts';
import '../../../ui/common/forms.ts';
import { type GradedTask, toShownTask } from '../../activities/taskPages/gradedTasks.ts';
import { priceText } from '../priceText.ts';
import { fansClubHelper } from './clubs/fansClubHelper.ts';
import { parseSharedWin } from './clubs/sharedWin.ts';
import { sortTargets, timeAgoText } from './hunt/hunts.ts';
import { liveTimeWords } from './live/liveTasks.ts';
import './forms.ts';

/**
 * In seconds, like the begin and end times of cards. The clock takes milliseconds, hence the
 * factor 1000 in the setup.
 */
const NOW = 1_800_000_000;
let time: VirtualClock;
let hall: FakeHall;

// Vitest runs the returned function after each test, so neither the running app nor the nodes on
// the canvas reach the next one.
beforeEach(() => {
  time = setClock(new VirtualClock(1000 * NOW));
  serverTime.offset = 0;
  D.fans = { 1: { anchor_name: '清风', fans_name: '明月团' }, 2: {} } as never;
  // The equipped card belongs to club 2, while `openClub` shows club 1 by default. A window opened
  // without further changes therefore starts with a card that the player owns but hasn't equipped.
  hall = new FakeHall({ getClubCards: { ret: 1, id: [2], end_time: [NOW + 5] }, toggleClubCard: { ret: 1, id: 1 } });

  const fakeUserManager = {
    getUserBaseInfo: async (of: { target_user_id: number }) => ({ name: `玩家${of.target_user_id}` }),
  };

  Object.assign(hub, createUiServices(), { fansClubHelper, userManager: fakeUserManager });
  // Toasts are collected in a list instead of being drawn.
  hub.UiToast = { showToast: (words: string) => hall.toasts.push(words) } as never;
  const stop = app.run();

  return () => {
    stop();
    app.scene.canvas.removeChildren();
  };
});

// ---- winning hands that streamers share with their fans

const tile = (paiVal: number, paiflg = 0) => ({ paiVal, paiflg });

test('when a streamer shares a winning hand with their fans, its melds are listed separately, followed by the other tiles', () => {
  const kong = [tile(5, 10), tile(5, 10), tile(5, 10), tile(5, 10)];
  const data = {
    huname: '清一色',
    extra_data: '清一色 自摸 ',
    cpg_Arr: [{ gangpai_arr: kong }],
    hand_Arr: [tile(7, 1)],
  };

  // The added type 1 is what makes the hand replayable; without it, `replay` would be null. The
  // space at the end of `extra_data` would give a third, empty pattern if the parser didn't filter
  // it out.
  const { patterns, tiles, replay } = parseSharedWin(
    JSON.stringify({ ...data, type: 1, roomid: 3, deskid: 4, endTime: 5 }),
  );

  // The null is the gap after the meld, so four tiles of the kong and one other tile make six
  // entries.
  expect([patterns, tiles]).toEqual([
    ['清一色', '自摸'],
    [...kong, null, tile(7, 1)],
  ]);
  expect(replay).toEqual({ room_id: 3, desk_id: 4, end_time: 5 });
});

// The first four inputs have no usable fields at all. In the fifth, numbers stand where arrays are
// expected, and its melds without tiles must not leave a gap behind. In the last one, neither null
// nor an object without `paiVal` counts as a tile.
test.each(['', '{', 'null', '[]', '{"hand_Arr":5,"cpg_Arr":[null,{"gangpai_arr":7},{}]}', '{"hand_Arr":[null,{}]}'])(
  'a winning hand shared by a streamer is shown as empty if its data can’t be read: %s',
  (data) => expect(parseSharedWin(data)).toEqual({ gameid: 0, huname: '', patterns: [], tiles: [], replay: null }),
);

test('each player’s fan card (the badge of a streamer’s fan club) is shown for a moment, unless it has expired', async () => {
  // One entry per player, in the order of the request: a card that never expires (-1), one with 5
  // seconds left, one that ended 5 seconds ago, and no card at all (id 0). Only the first two may
  // appear.
  hall.replies.getClubCards = { ret: 1, id: [1, 1, 1, 0], end_time: [-1, NOW + 5, NOW - 5, -1] };
  D.fans = { 1: { fans_dp: 'art://face-01' } } as never;
  hub.util_ui = { setStatic: async () => {} } as never;

  const cards = [1, 2, 3, 4].map(() => app.scene.canvas.add(new Node()).addComponent(Sprite));
  for (const { node } of cards) node.active = false;
  await showFansCards(cards, [7, 8, 9, 0]);
  expect(cards.map(({ node }) => node.active)).toEqual([true, true, false, false]);
  // The second card is still valid for 2.5 seconds at this point, so it is the display time that
  // hides it, not its expiry.
  await time.pass(2500);
  expect(cards.some(({ node }) => node.active)).toBe(false);
});

// ---- texts

test.each([
  [30, '1分钟前'],
  [3600, '1小时前'],
  [90_061, '1天1小时1分钟前'],
])('shows a time %i seconds ago as text', (ago, words) => expect(timeAgoText(NOW - ago)).toBe(words));

// Prices in money are stored in hundredths, so 600 becomes 6. Diamonds are shown unchanged, and
// 600,000 coins are shortened to 60 units of ten thousand.
test.each([
  [ShopCurrency.money, 600, '6元'],
  [ShopCurrency.diamond, 600, '600钻石'],
  [ShopCurrency.coin, 600_000, '60万金币'],
])('shows a price in currency %i as text', (currency, goods_price, words) => {
  D.shopGoods = { 5: { currency, goods_price } } as never;
  expect(priceText(5)).toBe(words);
});

test('live streamers come first, then the others with the highest id first', () => {
  // Some servers leave out fields that are 0.
  const list = [1, 2, 3, 4].map((uid) => (uid === 2 ? { uid, online: 1 } : { uid }));
  // Only 2 is online, so it comes first, and the others follow as 4, 3, 1. A missing `online` has
  // to count as offline.
  expect(sortTargets(list).map(({ uid }) => uid)).toEqual([2, 4, 3, 1]);
});

test('shows the length of a stream as text, and a finished task with its last reward', () => {
  // 4500 seconds are 75 minutes, so 1 hour and 15 minutes. With 900 seconds, the hours are left
  // out instead of being shown as 0.
  expect([4500, 900].map(liveTimeWords)).toEqual(['今日直播时长：1时15分', '今日直播时长：15分']);

  const task: GradedTask = {
    task_id: 1,
    task_type: 0,
    task_des: '',
    status: [2, 2],
    param_a: [1, 3],
    pool_id: [7, 8],
    progress: 5,
  };

  // When both stages have status 2, a single stage remains. It shows the progress of 5 instead of
  // the last parameter, 3, together with the last pool, 8.
  expect(toShownTask(task)).toMatchObject({ param_a: [5], pool_id: [8] });
  // One stage with another status is enough to keep both parameters.
  expect(toShownTask({ ...task, status: [2, 0] })).toMatchObject({ param_a: [1, 3] });
});

// ---- windows

async function openClub(club: Partial<Club>) {
  // Opens the window for club 1 with a card that is valid for another 100 seconds, unless `club`
  // overrides these fields. The returned `club` is the very object that the window received, so
  // tests can see what the window writes to it. The 500 ms give the first requests time to finish.
  const form = (await hub.uiManager.getUiFrmPromise('uiAnchorFansClubInfo'))!;
  const clubData = { id: 1, type: 0, begin_time: NOW, end_time: NOW + 100, ...club };
  form.show({ user_num: 3, logs: [] }, clubData);
  await time.pass(500);
  return { form, club: clubData };
}

test('buying another fan club’s card doesn’t change the club on the screen', async () => {
  const { form, club } = await openClub({});
  expect(form.state.text).toBe('未佩戴');
  // The first message names club 2 and must leave the shown club alone. The second one names club
  // 1, and its end time of -1 means that the card never expires.
  form.on_deal_hallmsg(Hall.clubCardChanged.id, { id: 2, type: 0, begin_time: 1, end_time: 2 });
  expect(club.end_time).toBe(NOW + 100);
  form.on_deal_hallmsg(Hall.clubCardChanged.id, { id: 1, type: 0, begin_time: 1, end_time: -1 });
  expect(club.end_time).toBe(-1);
  // A player who owns the card forever can't buy it again.
  form.btn_buy.component(UIEventListener)!.click();
  await time.pass(500);
  expect(hub.uiManager.getUIVisible('uiAnchorTips')).toBe(false);
});

test('a fan club’s card that the player bought while the connection was lost is shown after the next login', async () => {
  const { form, club } = await openClub({ end_time: 0 });
  expect(form.state.text).toBe('未获得');
  // The reply contains a copy with a new end time. The object that the window already holds stays
  // unchanged here, so the text can only change if `renew` really fetches the clubs.
  hall.replies.getClubs = { ret: 1, fanclub_list: [{ ...club, end_time: NOW + 100 }] };
  form.renew();
  await time.pass(500);
  expect(form.state.text).toBe('未佩戴');
});

test('if loading the player’s equipped fan club card has failed, a tap on the card button loads it again', async () => {
  // Has to happen before the window opens, because it asks for the equipped card right away.
  // Without a reply, the state is unknown and its text stays blank.
  hall.replies.getClubCards = undefined;

  const { form } = await openClub({});
  expect(form.state.text).toBe('');
  // Id 0 means that no card is equipped. The same tap that loads this also goes on to open the
  // dialog.
  hall.replies.getClubCards = { ret: 1, id: [0], end_time: [0] };
  form.btn_card.component(UIEventListener)!.click();
  await time.pass(500);
  expect(form.state.text).toBe('未佩戴');
  expect(hub.uiManager.getUIVisible('uiAnchorTips')).toBe(true);
});

test('if the response to equipping a fan club’s card is lost, the dialog closes, so that a second tap can’t remove the card again', async () => {
  const { form } = await openClub({});
  const press = async (button: Node) => {
    button.component(UIEventListener)!.click();
    await time.pass(500);
  };

  await press(form.btn_card);
  // Replaced only now that the dialog is open. Together, the two replies imitate a server that has
  // equipped the card although its answer got lost: the request reports an error, but the next
  // query names card 1. As the request is a toggle, sending it twice would undo it.
  hall.replies.toggleClubCard = { __retErr: 1 };
  hall.replies.getClubCards = { ret: 1, id: [1], end_time: [NOW + 5] };
  await press(hub.uiManager.get_loaded_ui('uiAnchorTips')!.btnok);
  await time.pass(500);
  expect([hub.uiManager.getUIVisible('uiAnchorTips'), form.state.text]).toEqual([false, '已佩戴']);
});

test.each([
  ['when the announcement closes after a few seconds', () => time.pass(3000)],
  ['when the announcement is hidden before its time is over', () => hub.uiManager.HideFrm('SnipePopDialog')],
])('the dialog that announces a streamer’s defeat runs its callback exactly once %s', async (_, close) => {
  const onClosed = vi.fn();
  const form = (await hub.uiManager.getUiFrmPromise('SnipePopDialog'))!;

  // The name contains a closing tag of the rich text markup, which must appear as plain letters
  // and not end the color early.
  hub.userManager.getUserBaseInfo = async () => ({ name: '</c>甲' }) as never;
  form.show({ type: Hunt.WON, uidArr: [7, 8, 9, 10] }, onClosed);
  await time.pass(500);

  const lines = form.txt_root.node.children.filter(({ active }) => active);
  // Four players are passed, but the dialog has room for three lines.
  expect(lines).toHaveLength(3);

  const words = parseRich(lines[0]!.component(RichText)!.text, {} as never);
  expect(words.map(({ text }) => text)).toEqual(['玩家 ', '</c>甲', '  狙击成功']);
  await close();
  // Long enough for a leftover timer to fire. If hiding the dialog early didn't cancel it, the
  // callback would be counted twice.
  await time.pass(5000);
  expect([onClosed.mock.calls.length, form.node.active]).toEqual([1, false]);
});

test.each([
  ['in the middle of a mahjong table', {}],
  ['next to a chessboard', { asideAt: [478, -40] }],
])('all texts of the warning about a hunt fit into its panel %s', async (_, table) => {
  // The session is shared by all tests, so the original function is put back even if this test
  // fails.
  const { getMjconfig } = globalData;
  onTestFinished(() => {
    setSession({ getMjconfig });
  });
  setSession({ getMjconfig: () => ({ table }) as never });

  const form = (await hub.uiManager.getUiFrmPromise('SnipePopDialog'))!;
  form.show({ type: Hunt.BEGUN, uidArr: [] });
  await time.pass(500);

  const { x, y } = form.txt_time.node;
  const { width, height } = transformOf(form.root);
  const textWidth = 120;
  // The text is centered on x, so half of its assumed width, 60, is added to its distance from the
  // center of the panel.
  expect(Math.abs(x) + textWidth / 2).toBeLessThan(width / 2);
  expect(Math.abs(y)).toBeLessThan(height / 2);
});
