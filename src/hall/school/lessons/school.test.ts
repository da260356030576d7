/*
 * Tests the teaching hall, the picture window and the three-button dialog against a fake hall, a
 * virtual clock and a fake platform object. `beforeEach` puts fresh services on `hub` and refills
 * the config tables and the feature switch, so a test may overwrite them freely. A test then opens
 * a window through `hub.uiManager`, moves time with `time.pass` and taps. Results are read from
 * `openedPages`, `hall.toasts` and the visibility of nodes. Taps take two routes: ordinary buttons
 * get a fake finger, while videos and streams are reached through `wechatClickManager`.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { resetScreen, tap } from '../../../../testing/fakeFinger.ts';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import { D } from '../../../core/config/D.ts';
import { onOffManager } from '../../../core/config/OnOffManager.ts';
import { app } from '../../../engine/app.ts';
import { flushPromises, type Stop, setClock, VirtualClock } from '../../../engine/clock.ts';
import { env } from '../../../engine/env.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { WechatClickManager } from '../../../net/miniGame/WechatClickManager.ts';
import type { WindowName } from '../../../ui/forms/Forms.ts';
import { createUiServices } from '../../../ui/uiServices.ts';
import { GuideManager } from '../../main/managers/GuideManager.ts';
import '../../../ui/common/forms.ts';
import './forms.ts';

let time: VirtualClock;
let hall: FakeHall;
let stop: Stop;
/** Pages of the platform's video channel that were opened. */
let openedPages: object[];
/** Simulates the player's return to the game. */
let returnToGame: () => void;

const video = (videoId: number) => ({
  videoId,
  video_name: '认牌',
  show_time: '03:12',
  videoimg_url: '',
  videonum: [100, 200] as const,
  video_url: `feed${videoId}`,
});
/**
 * Without `live_openid` the row counts as the operator's own channel, which `livesByButton` offers
 * on `zhib1`.
 */
const stream = (id: number, live_openid?: string[]) => ({ id, live_name: `直播${id}`, liveimg_url: '', live_openid });

beforeEach(() => {
  resetScreen();
  time = setClock(new VirtualClock());
  // Type 3 is the `mgang` lesson, so that is the one card expected to be marked as finished.
  hall = new FakeHall({ getLessonProgress: { ret: 1, err_id: 0, finishType: [3] } });
  openedPages = [];
  returnToGame = () => {};

  const open = (options: { success?(): void }) => {
    // The JSON round trip drops the callbacks, so the expectations can compare plain data such as
    // `openIds` or `feedId`.
    openedPages.push(JSON.parse(JSON.stringify(options)));
    // Reports success at once, as if the platform had opened the page without delay.
    options.success?.();
  };

  Object.assign(hub, createUiServices(), {
    guidemanager: new GuideManager(),
    wechatClickManager: new WechatClickManager(),
    miniGame: {
      openChannelsActivity: open,
      openChannelsLive: open,
      openChannelsLiveCollection: open,
      // Keeps the callback that is registered for the player's return, so that a test can trigger
      // it after letting time pass. Until then `returnToGame` does nothing.
      addCollageEvent: (callback: () => void) => {
        returnToGame = callback;
      },
    },
    UiToast: { showToast: (text: string) => hall.toasts.push(text) },
  });

  onOffManager.getOnff = () => true;
  D.eclipsecollege = { 1: video(1), 2: video(2) };
  // Rows 1 and 2 have streamers and go to `testopenLive` and `zhib2`. Rows 3 and 4 have none;
  // `zhib1` takes the first match, row 3.
  D.collegelive = { 1: stream(1, ['1']), 2: stream(2, ['a', 'b']), 3: stream(3), 4: stream(4) };
  D.gameRule = { 7: { ruleid: 7 }, 8: { ruleid: 8 } } as any;
  // Must be set before the form opens, because `reload` reads it to pick the first tab and to show
  // or hide the tabs for videos and streams.
  env.miniGame = true;
  stop = app.run();
});
afterEach(() => {
  // The flag is global state and would otherwise stay on after the test.
  env.miniGame = false;
  stop();
});

async function openSchool() {
  const form = (await hub.uiManager.getUiFrmPromise('uiGuide'))!;
  form.show();
  await time.pass(1000);
  return form;
}
/**
 * Videos and streams don't listen for ordinary clicks, so the position is handed straight to the
 * manager that holds their tap targets.
 */
const tapOnPlatform = ({ worldPosition }: Node) => hub.wechatClickManager.checkEvent(worldPosition);
const tapOn = ({ worldPosition: { x, y } }: Node) => tap(x, y);
const isShown = (name: WindowName) => hub.uiManager.getUIVisible(name);

test('the teaching hall opens with the videos, or with the live streams if there are no videos', async () => {
  const form = await openSchool();
  const pages = () => [form.page1, form.page2, form.page3].map(({ active }) => active);

  expect([pages(), form.tabMenu.current, form.up.active]).toEqual([[false, true, false], 1, true]);
  // The initial tab is computed anew at each `reload`, so emptying the table and showing the form
  // again is enough to switch to the streams.
  D.eclipsecollege = {};
  await openSchool();
  expect([pages(), form.tabMenu.current]).toEqual([[false, false, true], 2]);
  tapOn(form.tabMenu.toggles[0]!.node);
  expect(pages()).toEqual([true, false, false]);
});

test('the teaching hall shows only the lessons if the video channel can’t be opened', async () => {
  env.miniGame = false;
  const form = await openSchool();
  expect(form.page1.active).toBe(true);
  expect(form.tabMenu.toggles.map(({ node }) => node.active)).toEqual([true, false, false]);
});

test('finished lessons are marked in the teaching hall; if the request fails, all lessons still show their reward', async () => {
  const form = await openSchool();
  const marks = () =>
    [form.mgang_finish, form.mgang_reward, form.peng_finish, form.peng_reward].map((mark) => mark.active);

  expect(marks()).toEqual([true, false, false, true]);
  // `reload` first marks all lessons as unfinished. With the failed request nothing overwrites
  // that, so the `mgang` mark from the first opening disappears.
  hall.replies.getLessonProgress = { ret: 0, err_id: 9 };
  await openSchool();
  expect([marks(), hall.toasts.at(-1)]).toEqual([[false, true, false, true], '获取失败!']);
});

test('each stream button in the teaching hall opens its own stream, not the video that the previous tab showed in the same place', async () => {
  const form = await openSchool();
  const buttons = [form.btn_testopenLive, form.btn_zhib2, form.btn_zhib1];

  form.tabMenu.toggles[2]!.isChecked = true;
  // Stream buttons start to listen 0.2 s after their page is shown, so a tap right after the
  // switch would have no effect.
  await time.pass(1000);
  for (const button of buttons) tapOnPlatform(button);
  // Row 1 has the id '1', which stands for any streamer and is sent as an empty id. Row 2 passes
  // its ids on unchanged.
  expect(openedPages).toEqual([{ openIds: [''] }, { openIds: ['a', 'b'] }, { finderUserName: '' }]);
  expect(form.txt_zhib1.text).toBe('直播3');
  // The switch hides `testopenLive` alone. The second stream isn't moved up into its place, so
  // `zhib2` and `zhib1` stay visible.
  onOffManager.getOnff = () => false;
  await openSchool();
  expect(buttons.map(({ active }) => active)).toEqual([false, true, true]);
});

// The limit itself doesn't count: exactly 180 s gives no invitation, 181 s does.
test.each([
  [180, false],
  [181, true],
])('a player who returns from a video after %i s is invited to play: %s', async (seconds, isInvited) => {
  const form = await openSchool();
  tapOnPlatform(form.upView.children[1]!);
  await time.pass(seconds * 1000);
  returnToGame();
  await flushPromises();
  expect([openedPages, isShown('UiHallTip')]).toEqual([
    [{ finderUserName: '', feedId: 'feed2', nonceId: '' }],
    isInvited,
  ]);
});

test('the player is told if the platform can’t open a video or a live stream, but not after deciding to stay in the game', async () => {
  let errMsg = 'openChannelsActivity:fail cancel';
  // `errMsg` is read when the platform is called, so assigning it later changes the next refusal
  // without a new fake.
  const refuse = ({ fail }: WechatMinigame.OpenChannelsLiveOption) => fail?.({ errMsg });
  // Replaced before the form opens; the spread keeps the other platform functions.
  hub.miniGame = { ...hub.miniGame, openChannelsActivity: refuse, openChannelsLive: refuse };

  const form = await openSchool();
  hall.toasts.length = 0;
  tapOnPlatform(form.upView.children[0]!);
  expect(hall.toasts).toEqual([]);

  errMsg = 'openChannelsActivity:fail';
  tapOnPlatform(form.upView.children[0]!);
  form.tabMenu.toggles[2]!.isChecked = true;
  await time.pass(1000);
  tapOnPlatform(form.btn_zhib1);
  expect(hall.toasts).toEqual(['视频打开失败，请稍后再试！', '直播打开失败，请稍后再试！']);
});

test('taps on videos in the teaching hall are ignored while the dialog that invites to a game is open, and for one second afterwards', async () => {
  const form = await openSchool();
  const [first] = form.upView.children as [Node];

  tapOnPlatform(first);
  // 200 s is well above the 180 s after which the invitation appears.
  await time.pass(200_000);
  returnToGame();
  await time.pass(500);
  // Hits nothing, because `offerGame` removed the tap targets before it showed the question.
  tapOnPlatform(first);
  // Declining starts the delay of 1 s after which the videos listen again. The tap at 900 ms is
  // therefore still ignored, and the one at 1100 ms opens the second page.
  tapOn(hub.uiManager.get_loaded_ui('UiHallTip')!.btnno);
  await time.pass(900);
  tapOnPlatform(first);
  expect([openedPages.length, isShown('UiHallTip'), isShown('uiGuide')]).toEqual([1, false, true]);
  await time.pass(200);
  tapOnPlatform(first);
  expect(openedPages.length).toBe(2);
});

test('the window for pictures shows them one after another, and calls `onClose` once at the end', async () => {
  const form = (await hub.uiManager.getUiFrmPromise('uiGuidePic'))!;
  const shownUrls: string[] = [];
  // Records the address instead of loading a picture. `push` returns the new length, which is
  // above zero, so the result is `true`.
  hub.util_ui.setStatic = async (_, { url }) => !!shownUrls.push(url!);

  let closeCount = 0;
  // The empty address is filtered out, which leaves two pictures of 5 s each. After 4.5 s the
  // first has its last second on display; after 5.5 s the second has just begun with '(5s)'.
  form.showUiGuidePic(['', 'a', 'b'], () => closeCount++);
  await time.pass(4500);
  expect([shownUrls, form.txt_time.text]).toEqual([['a'], '(1s)']);
  await time.pass(1000);
  expect([shownUrls, form.txt_time.text, closeCount]).toEqual([['a', 'b'], '(5s)', 0]);
  tapOn(form.img.node);
  // The tap on the last picture already closes the window. Hiding it once more must not raise the
  // count, which holds because `onPlayHideEnd` swaps the callback for an empty one before calling
  // it.
  form.hide();
  expect([isShown('uiGuidePic'), closeCount]).toEqual([false, 1]);
});

test('a dialog of the guide has as many buttons as texts', async () => {
  const form = (await hub.uiManager.getUiFrmPromise('uiGuidelTip'))!;
  form.show();

  const buttons = () => [form.btnok, form.btnno, form.btnex].map(({ active }) => active);
  expect(buttons()).toEqual([true, true, false]);
  form.setBtnText('好');
  expect(buttons()).toEqual([true, false, false]);
  form.setBtnText('好', '不', '再看');

  let answer: number | null = null;
  form.setExClickListener((button) => {
    answer = button;
  });

  await time.pass(500);
  tapOn(form.btnex);
  expect(answer).toBe(3);
});
