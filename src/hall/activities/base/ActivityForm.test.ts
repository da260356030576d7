/*
 * Checks `ActivityForm` through a small `TestActivity`, opened both as a window of its own and as
 * a page that `HostedPages` puts into a host. Each test starts with a fresh virtual clock and a
 * fake hall server whose answers depend on the shared variable `left`, the number of rewards still
 * to claim. Tests steer the server by changing `left` or replacing an entry of `hall.replies`, let
 * the clock run, and then compare results such as the drawn text, the recorded `dots` and
 * `hall.toasts`.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import type { ActUiConfig } from '../../../core/constants/activityWindows.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { app } from '../../../engine/app.ts';
import { bundle } from '../../../engine/assets/bundles.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import { Node } from '../../../engine/Node.ts';
import { registerClass } from '../../../engine/registry.ts';
import { hub } from '../../../hub.ts';
import { activityService } from '../../../services/activity/activityService.ts';
import type { WindowName } from '../../../ui/forms/Forms.ts';
import { registerForms } from '../../../ui/forms/UI_CONFIG.ts';
import { UiFrmBase } from '../../../ui/forms/UiFrmBase.ts';
import { AnswerNote } from '../../../ui/kit/elements/answerNote.ts';
import { group, text } from '../../../ui/kit/elements/basic.ts';
import { createUiServices } from '../../../ui/uiServices.ts';
import '../../../ui/common/forms.ts';
import { activityFormOf } from './ActivityForm.ts';
import { activityWindow } from './activityWindow.ts';
import { HostedPages } from './HostedPages.ts';

const page = group({ size: [200, 100] }, { 'words@Label': text('') });

@activityWindow('test_activity://TestActivity', { title: '活动', hostedAt: 'test_page://one' }, page)
class TestActivity extends activityFormOf(page) {
  take = () => this.claim();

  protected override draw({ left }: { left: number }): void {
    this.words.text = `${this.parms.act_id}: ${left}`;
  }

  /**
   * Decides whether `setActUi` clears the dot: with 1 reward left it stays, with 0 a `[1, 0]`
   * change follows for activity 1.
   */
  protected override keepsRedDot({ left }: { left: number }): boolean {
    return left > 0;
  }
}
for (const name of ['test_activity', 'test_page']) bundle(name);
registerForms('test_activity', { TestActivity: {} } as object);

let time: VirtualClock;
let hall: FakeHall;
let left: number;
/**
 * Pairs of activity id and change: -1 takes one off the count, 0 clears the dot.
 */
let dots: [number, number][];

beforeEach(() => {
  time = setClock(new VirtualClock());
  left = 2;
  dots = [];

  const act_data = () => JSON.stringify({ left });
  hall = new FakeHall({
    // Activity 9, and any activity while `left` is negative, is refused here, which the window
    // treats as ended.
    getActivityDetail: ({ act_id }) =>
      act_id === 9 || left < 0 ? { ret: 0, err_id: 5 } : { ret: 1, act_id, act_type: 1, act_data: act_data() },
    // Counts down before it answers. Starting from 2, the first two claims are granted with 1 and
    // 0 left; the third reaches -1 and is refused.
    claimActivityReward: () => {
      left--;
      return left < 0 ? { ret: 0, err_id: 0 } : { ret: 1, act_data: act_data() };
    },
  });

  const activityManager = { clearDetailCache: () => {}, act_center_list: {} };
  Object.assign(hub, createUiServices(), { activityService, activityManager });
  hub.redPointHelper = { setActValChange: (...change: [number, number]) => dots.push(change) } as never;
  hub.UiToast = { showToast: (message: string) => hall.toasts.push(message) } as never;
  const stop = app.run();

  return () => {
    stop();
    app.scene.canvas.removeChildren();
  };
});

async function open(act_id = 1): Promise<TestActivity> {
  const form = (await hub.uiManager.getUiFrmPromise('TestActivity' as WindowName)) as unknown as TestActivity;
  form.show({ act_id });
  await time.pass(100);
  return form;
}

test('an activity’s window shows its details, claims rewards until one is refused, and reports that it has closed', async () => {
  const form = await open();
  expect(form.words.text).toBe('1: 2');
  expect(await form.take()).toMatchObject({ ret: 1 });
  expect([form.words.text, form.isGotReward, dots]).toEqual(['1: 1', true, [[1, -1]]]);
  await form.take();
  expect(dots).toEqual([
    [1, -1],
    [1, -1],
    [1, 0],
  ]);

  left = 0;
  expect(await form.take()).toBeNull();
  // The refused claim took `left` to -1, at which the details are refused too. With 3, the refresh
  // finds the activity again.
  left = 3;
  await form.refresh();
  expect(form.words.text).toBe('1: 3');

  const closed = vi.fn();
  form.onHideCallBack = closed;
  // `onPlayHideEnd` empties `onHideCallBack` before calling it, so the second `hide` can't call it
  // again.
  form.leave();
  form.hide();
  expect(closed).toHaveBeenCalledOnce();
});

test('a window that several activities share never shows the details of another one', async () => {
  const form = await open(1);
  const page = form.root!.child('framedPage@')!;
  expect(page.opacity).toBe(255);

  form.leave();
  // With this failed request nothing is drawn for activity 2. The page is at opacity 0 because
  // `reload` dropped the details of activity 1 when the id changed; otherwise it would stay at
  // 255.
  hall.replies.getActivityDetail = { __retErr: true };
  await open(2);
  expect(page.opacity).toBe(0);
});

test('a claim interrupted by a lost connection blocks neither closing nor reopening the window', async () => {
  const form = await open();
  hall.replies.claimActivityReward = undefined;
  void form.take();
  eventMananger.sendEvent(EventName.on_net_disconnect, 1);
  await time.pass(100);
  // The first claim is still waiting for its response, so the second one isn't sent.
  expect(await form.take()).toBeNull();
  expect(hall.sent.filter(({ request }) => request === 'claimActivityReward')).toHaveLength(1);
  form.leave();
  expect(form.node.active).toBe(false);
  expect((await open(2)).words.text).toBe('2: 2');
});

test('a reward can be claimed again after the first claim has timed out', async () => {
  const form = await open();
  const originalReply = hall.replies.claimActivityReward;

  hall.replies.claimActivityReward = undefined;
  void form.take();
  // Has to outlast the time limit of the claim. Until the claim ends, `claimingActId` is still 1
  // and another `take` would return null without sending anything.
  await time.pass(25_000);
  expect(hall.toasts).toEqual(['您的数据迷路了，赶快重新试试吧~']);
  hall.replies.claimActivityReward = originalReply;
  expect(await form.take()).toMatchObject({ ret: 1 });
});

test('the player sees an error if the response to a claim is empty', async () => {
  const form = await open();
  hall.replies.claimActivityReward = { __retErr: 2 };
  expect(await form.take()).toBeNull();
  expect(hall.toasts).toEqual(['您的数据迷路了，赶快重新试试吧~']);
});

test('a claim response that arrives after the window has closed doesn’t replace fresh data at its next opening', async () => {
  const form = await open();
  void form.take();
  form.leave();
  await time.pass(100);
  left = 5;
  // Passes the same `parms` object again. Had the late response, with 1 left, been stored in its
  // `detail_data`, the window would show `1: 1` without asking the server.
  form.show(form.parms);
  await time.pass(100);
  expect(form.words.text).toBe('1: 5');
});

test('no error is shown if a claim that was sent again after a reconnect is refused', async () => {
  const form = await open();
  hall.replies.claimActivityReward = () => {
    // `claim` compares this count before and after the request and takes a difference for a
    // reconnect, so it accepts the refusal silently.
    Object.assign(hub.msgHelper, { connections: 2 });
    return { ret: 0, err_id: 5 };
  };

  await form.take();
  expect(hall.toasts).toEqual([]);
});

test('an activity’s window closes automatically if the activity no longer exists', async () => {
  expect((await open(9)).node.active).toBe(false);
});

/**
 * Pages need a form around them, because their `leave` hides that form instead of the page.
 */
@registerClass('TestHost')
class TestHost extends UiFrmBase {}

function openHost(page = { component: 'TestActivity', prefabPath: 'test_page://one' }) {
  const host = app.scene.canvas.add(new Node('host'));
  host.addComponent(TestHost).init(host);
  const holder = host.add(new Node('holder'));
  const config: ActUiConfig = { 1: page };
  return { host, holder, pages: new HostedPages(holder, config) };
}

test('a window with activity pages shows one at a time, creates each only once, and closes if the activity has ended', async () => {
  const { host, holder, pages } = openHost();
  // The calls overlap, as none is awaited, and the last one must win. Three calls for two ids make
  // two nodes, because activity 1 reuses its first.
  for (const act_id of [1, 2, 1]) void pages.show(1, { act_id });
  await time.pass(200);

  const shown = () =>
    holder.children.filter(({ active }) => active).map((node) => node.component(TestActivity)!.words.text);
  expect([holder.children.length, shown()]).toEqual([2, ['1: 2']]);
  await pages.show(7, { act_id: 3 });
  expect(shown()).toEqual([]);
  await pages.show(1, { act_id: 9 });
  await time.pass(100);
  expect([host.active, hall.toasts, hub.activityManager.act_center_list]).toEqual([false, ['活动已结束'], null]);
});

test('if the code of an activity page can’t be loaded, the player is told so, as with windows', async () => {
  const { pages } = openHost({ component: 'TestActivity', prefabPath: 'missing://page' });
  const report = vi.fn();
  const stopListening = eventMananger.AddListener(EventName.on_load_bundle_err, report);
  await pages.show(1, { act_id: 1 });
  stopListening();
  expect(report.mock.calls).toEqual([['TestActivity']]);
});

// Neither reply yields null, the sign of an ended activity, so the host stays open and the page
// offers a retry through its `AnswerNote`.
test.each([
  ['its request has failed', { __retErr: true }],
  ['the server has sent no data for it', { ret: 1, act_id: 1, act_type: 1 }],
])('an activity page can be loaded again after %s', async (_, reply) => {
  const { host, holder, pages } = openHost();
  const originalReply = hall.replies.getActivityDetail;

  hall.replies.getActivityDetail = reply;
  void pages.show(1, { act_id: 1 });
  await time.pass(100);
  expect([host.active, hall.toasts]).toEqual([true, []]);
  hall.replies.getActivityDetail = originalReply;
  holder.componentsBelow(AnswerNote)[0]!.retried.emit();
  await time.pass(100);
  expect(holder.componentsBelow(TestActivity)[0]!.words.text).toBe('1: 2');
});

test('an activity page never shows the progress of the player who was signed in before', async () => {
  const { holder, pages } = openHost();
  await pages.show(1, { act_id: 1 });
  await time.pass(100);
  const page = holder.children[0]!;
  expect(page.opacity).toBe(255);

  pages.hide();
  // The hidden page still hears this event and drops its details. The activity id is unchanged, so
  // `reload` alone would keep them and the page would still be visible after the failed request.
  eventMananger.sendEvent(EventName.on_account_change, 1, 2);
  hall.replies.getActivityDetail = { __retErr: true };
  await pages.show(1, { act_id: 1 });
  await time.pass(100);
  expect(page.opacity).toBe(0);
});

test('a window with activity pages closes without a message after the player has claimed the last reward', async () => {
  const { host, holder, pages } = openHost();
  await pages.show(1, { act_id: 1 });
  await time.pass(100);

  const shown = holder.children[0]!.component(TestActivity)!;
  // Set only after the page has opened, since `reload` resets it. While it is true,
  // `closeEndedActivity` shows no message.
  shown.isGotReward = true;
  // A negative value makes the server report the activity as ended; at 0 it would still exist and
  // the host would stay open.
  left = -1;
  await Promise.all([shown.refresh(), time.pass(100)]);
  expect([host.active, hall.toasts]).toEqual([false, []]);
});
