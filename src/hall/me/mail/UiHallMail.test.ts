/*
 * Tests the mailbox window together with the real `MailManager`, against a fake hall and a virtual
 * clock. Before each test the window opens and loads the list and the text of mail 3. The tests
 * then tap buttons or send replies of their own, let virtual time pass so that the responses
 * arrive, and compare toasts, visible nodes and the requests sent.
 */
import { beforeEach, expect, test } from 'vitest';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import { D } from '../../../core/config/D.ts';
import { app } from '../../../engine/app.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import '../../../ui/common/forms.ts';
import { createUiServices } from '../../../ui/uiServices.ts';
import './forms.ts';
import { MailManager } from './MailManager.ts';
import type { UiHallMail } from './UiHallMail.ts';

/**
 * State 1 is `READ` with attachments to claim, so opening such a mail sends no `changeMailState`
 * that would show up among the expected requests.
 */
const entry = (user_mail_id: number) => ({
  user_mail_id,
  title: `${user_mail_id}`,
  send_time: 0,
  state: 1,
  prop_state: 1,
});
/** A mail without a text. Servers may leave out empty fields. */
const body = { title: '奖励', state: 1, prop_info: [{ prop_id: 2, prop_num: 5 }], valid_time: 0 };

let time: VirtualClock;
let hall: FakeHall;
let form: UiHallMail;

beforeEach(async () => {
  time = setClock(new VirtualClock());
  hall = new FakeHall({
    claimMailItems: { ret: 1, data: {} },
    getMails: { ret: 1, data: [entry(3), entry(2)] },
    // Only the text of mail 3, which is the newest in the list, can be loaded.
    getMailDetail: ({ user_mail_id }: { user_mail_id: number }) =>
      user_mail_id === 3 ? { ret: 1, data: body } : { ret: 0 },
    deleteMails: { ret: 1 },
  });

  // A new manager for each test, because the hub is shared and would keep the list, bodies and
  // selection of the previous test.
  Object.assign(hub, createUiServices(), { mailManager: new MailManager() });
  hub.UiToast = { showToast: (text: string) => hall.toasts.push(text) } as never;
  D.itemList = {};

  const stop = app.run();
  form = (await hub.uiManager.getUiFrmPromise('UiHallMail'))!;
  form.show();
  await time.pass(500);

  // Vitest runs the returned function after each test.
  return () => {
    stop();
    app.scene.canvas.removeChildren();
  };
});

/**
 * Calls the handler directly, so a tap works here even on a hidden button.
 */
const tap = (node: Node) => node.component(UIEventListener)!.onClick!({} as never);
/**
 * Skips the two requests sent while the window opened: `getMails` and the `getMailDetail` of mail
 * 3.
 */
const sentRequests = () => hall.sent.slice(2).map(({ request, user_mail_id }) => [request, user_mail_id]);

test('the buttons of the mailbox act on the mail whose text is shown', async () => {
  // Mail 2 becomes the selected one, but its text is refused, so mail 3 stays on show and the
  // claim below must carry id 3.
  form.on_mail_selectChange(entry(2));
  await time.pass(100);
  expect([hall.toasts, form.title.text]).toEqual([['获取信息失败！'], '奖励']);
  tap(form.btn_get);
  await time.pass(100);
  expect(sentRequests()).toEqual([
    ['getMailDetail', 2],
    ['claimMailItems', [3]],
  ]);
  expect([form.btn_get.active, form.btn_delete.active]).toEqual([false, true]);
});

test('the loading message disappears if the newest mail can’t be loaded', async () => {
  // Without this, the stored body of mail 3 would be used and no request could fail.
  hub.mailManager.mailsDetails.clear();
  hall.replies.getMailDetail = { ret: 0 };
  form.show();
  await time.pass(2000);
  const visibleMessages = form.note.node.children.filter(({ active }) => active);
  expect([hall.toasts, visibleMessages]).toEqual([['获取信息失败！'], []]);
});

test('scrolling with the mouse wheel loads older mails and shows a loading message, also after a reconnect', async () => {
  // Ids 30 down to 1, newest first. With a limit of 10, the request after id 21 returns 20 to 11.
  const mails = Array.from({ length: 30 }, (_, index) => entry(30 - index));
  let hasShownLoading = false;
  hall.replies.getMails = ({ page_info: { id, limit } }) => {
    // Checked while a request is being answered, because the message is hidden again by the end of
    // the test.
    hasShownLoading ||= form.loadingMore.active;
    const olderMails = mails.filter(({ user_mail_id }) => !id || user_mail_id < id);
    return { ret: 1, data: olderMails.slice(0, limit) };
  };
  const scrollToEnd = async () => {
    for (let turn = 0; turn < 10; turn++) {
      form.leftList.scrollView!.scrollByWheel({ x: 0, y: 500 });
      await time.pass(300);
    }
  };

  form.show();
  await time.pass(500);
  await scrollToEnd();
  // Starts the list again with its first page, so the other pages have to be loaded a second time.
  // A count of 30 shows that none is missing or listed twice.
  form.renew();
  await time.pass(500);
  await scrollToEnd();
  expect(form.leftList.count).toBe(30);
  expect([hasShownLoading, form.loadingMore.active]).toEqual([true, false]);
});

// Each case gives its name, the data of the claim's reply, whether the option is ticked, and the
// expected requests. In the last case the option is ticked too, but the mail is already gone, so
// no `deleteMails` may follow. The fake hall still lists mail 3 after a deletion, so its text is
// requested again.
test.each([
  ['a claimed mail stays in the list by default', {}, false, ['claimMailItems']],
  [
    'a claimed mail is deleted if the player has ticked the option to delete claimed mails',
    {},
    true,
    ['claimMailItems', 'deleteMails', 'getMails', 'getMailDetail'],
  ],
  [
    'a claimed mail disappears from the list if the server has deleted it',
    { del_mail_ids: [3] },
    true,
    ['claimMailItems', 'getMails', 'getMailDetail'],
  ],
])('%s', async (_name, data, deletes, requests) => {
  hall.replies.claimMailItems = { ret: 1, data };
  form.tog_delete.isChecked = deletes;
  tap(form.btn_get);
  await time.pass(100);
  expect(sentRequests().map(([request]) => request)).toEqual(requests);
});
