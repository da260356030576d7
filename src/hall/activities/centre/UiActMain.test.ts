/*
 * Runs the activity center against a fake server and a virtual clock, and checks `firstTag`
 * directly on plain lists. Before each test, a new center is built from services that are put into
 * the shared `hub`; the tests about free coins then replace the stubbed activity manager with a
 * real one. These tests show lists, let time pass until the opening animation and the loading of
 * the page are over, and then read the nodes.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import { ActiveType } from '../../../core/constants/ActiveType.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { app } from '../../../engine/app.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { Toggle } from '../../../engine/widgets/Toggle.ts';
import { hub } from '../../../hub.ts';
import { createActivityServices } from '../../../services/activity/activities.ts';
import { activityService } from '../../../services/activity/activityService.ts';
import '../../../ui/common/forms.ts';
import { createUiServices } from '../../../ui/uiServices.ts';
import '../../../ui/rules/forms.ts';
import { firstTag } from './centreTabs.ts';
import '../bars/forms.ts';
import './forms.ts';
import type { UiActMain } from './UiActMain.ts';

const NOTICE = 2;
const entry = (act_id: number, act_name = `${act_id}`) => ({ act_id, act_type: NOTICE, act_name });
const lists = (active: number[], welfare: number[], notice: number[], default_actid?: number) => ({
  acitve_list: active.map((id) => entry(id)),
  welfare_list: welfare.map((id) => entry(id)),
  notice_list: notice.map((id) => entry(id)),
  default_actid,
});

// The last column is the position of the category's tab. In the fourth row, activity 2 is both in
// welfare (1) and in the notices (2), and the lower position wins.
test.each([
  ['the activity center opens with the notices if there are any', lists([1], [2], [3]), 2],
  ['the activity center opens with the current activities if there are no notices', lists([1], [2], []), 0],
  ['the activity center opens with the welfare activities if there is nothing else', lists([], [2], []), 1],
  [
    'the activity center opens with the first category that contains the requested activity',
    lists([1], [2], [2], 2),
    1,
  ],
  ['the activity center opens with the notices if the requested activity is unknown', lists([1], [2], [3], 9), 2],
  ['the activity center selects no category if there are no activities at all', lists([], [], []), -1],
])('%s', (_, all, tag) => expect(firstTag(all)).toBe(tag));

let time: VirtualClock;
let centre: UiActMain;
/**
 * The fake server reads this at each request, so a test can still set it after `beforeEach`.
 */
let freeCoinReply: object;

beforeEach(async () => {
  time = setClock(new VirtualClock());
  new FakeHall({
    getActivityDetail: ({ act_id }) => ({
      ret: 1,
      act_id,
      act_type: NOTICE,
      act_data: JSON.stringify({ title: `page ${act_id}` }),
    }),
    getSceneActivities: () => freeCoinReply,
  });

  // `getBtnData` finds nothing here, so pages get only the `act_id` that `showActContent` adds
  // itself.
  const activityManager = { getBtnData: () => undefined, checkStaticActive: () => {}, checkSpecialRedPoint: () => {} };
  Object.assign(hub, createUiServices(), { activityService, activityManager });

  const stop = app.run();
  centre = (await hub.uiManager.getUiFrmPromise('UiActMain'))!;

  // Vitest calls the returned function after each test. The canvas is shared, so the old window
  // would otherwise still be there in the next test.
  return () => {
    stop();
    app.scene.canvas.removeChildren();
  };
});

/** Titles of the visible pages. */
const shown = () =>
  centre.act_content.children
    .filter(({ active }) => active)
    .map((page) => page.find('lb_title@Label')!.component(Label)!.text);

test('tabs of the activity center open pages, and closing the center hides the page and reports this', async () => {
  const all = lists([1, 2], [3], []);
  all.acitve_list[1]!.act_name = '花灯\\n节';
  all.default_actid = 2;
  centre.show(all);
  // `show` only selects the activity; its page opens in `onPlayShowEnd`.
  await time.pass(1000);
  expect(shown()).toEqual(['page 2']);
  // The tab for free coins is added to a separate list, so the caller's list keeps its two
  // entries.
  expect(all.acitve_list).toHaveLength(2);
  expect(centre.tags.toggles.map(({ node }) => node.active)).toEqual([true, true, false]);
  centre.act_toggle_group.choose(1);
  await time.pass(500);
  expect(shown()).toEqual(['page 1']);

  const reports: string[] = [];
  const stopListening = eventMananger.AddListener(EventName.on_actmain_hide, () => reports.push('hidden'));

  centre.onHideCallBack = () => reports.push('next popup');
  centre.hide();
  stopListening();
  // The callback comes before the event, as in `onPlayHideEnd`.
  expect([reports, shown()]).toEqual([['next popup', 'hidden'], []]);
});

test('if a page of the activity center can’t be loaded, a second tap on its tab tries again', async () => {
  centre.show(lists([1, 2], [], []));
  await time.pass(1000);
  // The tab at index 0 is the one for free coins, so index 1 is activity 1.
  const tab = centre.act_toggle_group.node.componentsBelow(Toggle)[1]!;

  // Only the next load fails. This has to come after the first page has opened, or that page would
  // use up the failure.
  vi.spyOn(hub.assetHelper, 'load_res').mockResolvedValueOnce(null);
  tab.tap();
  await time.pass(500);
  expect(shown()).toEqual([]);
  tab.tap();
  await time.pass(500);
  expect(shown()).toEqual(['page 1']);
});

test.each([
  ['a message if the server lists no activities', {}, ['暂无免费金币']],
  ['a retry button if the server refuses the list', { ret: 0 }, ['您的数据迷路了，赶快重新试试吧~', '重试']],
  [
    'the activities that the server lists',
    { act_list: [{ act_id: 1, act_type: ActiveType.ActTypeSign }] },
    ['每日签到'],
  ],
])('the page for free coins shows %s', async (_, reply, expectedTexts) => {
  // The spread comes last, so `ret: 0` in a row replaces the 1.
  freeCoinReply = { ret: 1, ...reply };
  const { activityManager } = createActivityServices();
  Object.assign(hub, { activityManager, userManager: { getLocalUserData: () => ({ gold_bean: 0 }) } });

  // Without a requested activity the first tab opens, which is the one for free coins.
  centre.show(lists([1], [], []));
  await time.pass(1000);

  const labels = centre.act_content.componentsBelow(Label).filter(({ node }) => node.activeInTree);
  expect(labels.map(({ text }) => text)).toEqual(expectedTexts);
});

test('the tab with the free coins has a red dot while coins wait, even if another page opens', async () => {
  freeCoinReply = { ret: 1, act_list: [{ act_id: 1, act_type: ActiveType.ActTypeSign, state: 1 }] };
  Object.assign(hub, createActivityServices());

  // Activity 2 is requested, so the page for free coins stays closed and `initToggles` has to
  // update the red dot itself.
  centre.show(lists([2], [], [], 2));
  await time.pass(1000);

  const [freeCoins] = centre.act_toggle_group.node.componentsBelow(Toggle);
  expect([shown(), freeCoins!.node.child('redPoint')!.active]).toEqual([['page 2'], true]);
});
