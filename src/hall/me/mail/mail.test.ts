/*
 * Tests the mail list, the details of single mails and the mail texts against a fake server. Each
 * test gets a new `MailManager` and a `FakeHall` whose replies it can change while it runs. The
 * list starts with mail 3, which has no attachments, followed by mail 2, which has some to claim.
 * `changes` counts the events that report changed mails.
 */
import { beforeEach, expect, test } from 'vitest';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import type { RequestName } from '../../../core/wire/hallMessages.ts';
import { flushPromises } from '../../../engine/clock.ts';
import { MailManager } from './MailManager.ts';
import { fillPlaceholders, timeLeftText } from './mailTexts.ts';

/**
 * A `prop_state` of 1 stands for attachments that can still be claimed. Claiming them sets it to
 * 0.
 */
const entry = (user_mail_id: number, prop_state = 0) => ({
  user_mail_id,
  title: '',
  send_time: 0,
  prop_state,
});
/** Some servers leave out the list of attachments if it is empty, and the state if the mail is unread. */
const body = (gifts = 0, state = 0) => ({
  info: '',
  ...(state && { state }),
  ...(gifts && { prop_info: [{ prop_id: 2, prop_num: gifts }] }),
});

let hall: FakeHall;
let mail: MailManager;
let changes: number;

beforeEach(() => {
  hall = new FakeHall({
    claimMailItems: { ret: 1, data: { reward_count: 3, del_mail_ids: [2] } },
    getMails: { ret: 1, data: [entry(3), entry(2, 1)] },
    getMailDetail: ({ user_mail_id }: { user_mail_id: number }) => ({ ret: 1, data: body(user_mail_id === 2 ? 5 : 0) }),
    changeMailState: { ret: 1 },
    deleteMails: { ret: 1 },
  });

  mail = new MailManager();
  changes = 0;

  const countChange = () => changes++;
  eventMananger.AddListener(EventName.on_mail_change, countChange);
  const stopListening = mail.wake();

  // Vitest runs the returned function after each test. `changes` is shared by the whole file, so a
  // listener left over from one test would make the next one count its events twice.
  return () => {
    stopListening();
    eventMananger.RemoveListener(EventName.on_mail_change, countChange);
  };
});

/**
 * Only settles if the details arrive, because the callback isn't called when the request is
 * refused.
 */
const openMail = (id: number) => new Promise<void>((done) => void mail.getMailDetail(id, done));
const loadPage = (id = 0) => new Promise((done) => mail.getMails(id, done));
const sent = (name: RequestName) => hall.sent.filter(({ request }) => request === name);

test('opening a mail marks it as read only once, and also as done if it has no attachments to claim', async () => {
  await loadPage();
  // The second opening of each mail must not send another request to change its state.
  for (const id of [3, 2, 3, 2]) await openMail(id);
  expect(sent('changeMailState').map(({ user_mail_id, state }) => [user_mail_id, state])).toEqual([
    [[3], 2],
    [[2], 1],
  ]);

  expect(mail.mails.map(({ state, prop_state }) => [state, prop_state])).toEqual([
    [2, 0],
    [1, 1],
  ]);
  expect(changes).toBe(1);
});

test('a mail that couldn’t be marked as read is marked when it is opened again, and opening it twice at the same time counts only once', async () => {
  await loadPage();
  hall.replies.changeMailState = { ret: 0 };
  await openMail(3);
  expect([mail.mails[0]!.state, changes]).toEqual([0, 0]);
  hall.replies.changeMailState = { ret: 1 };
  // Both openings start before either of them has received a response.
  await Promise.all([openMail(3), openMail(3)]);
  expect([mail.mails[0]!.state, changes]).toEqual([2, 1]);
});

test('attachments can be claimed from one mail or from all', async () => {
  await loadPage();
  await openMail(2);
  await new Promise((done) => mail.getMailReward([2], done));
  expect([changes, mail.mails[1], mail.mailsDetails.has(2)]).toMatchObject([1, { state: 2, prop_state: 0 }, false]);
  // An empty list of ids claims the attachments of all mails.
  await new Promise((done) => mail.getMailReward([], done));
  expect(changes).toBe(4);
});

test('a mail on two overlapping pages is listed once, and a page requested for a discarded list is ignored', async () => {
  await loadPage();
  // Mail 2 is already in the list, so only mail 1 may be added and passed to the callback.
  hall.replies.getMails = { ret: 1, data: [entry(2), entry(1)] };
  expect(await loadPage(2)).toMatchObject([entry(1)]);
  void mail.getMails(1, () => expect.unreachable());
  // Replaces the list while the request for the next page is still under way.
  mail.mails = [];
  await flushPromises();
  expect(mail.mails).toEqual([]);
});

test('a mail that can’t be loaded shows an error, a refused deletion keeps the mail, and switching accounts empties the list', async () => {
  await loadPage();
  Object.assign(hall.replies, { getMailDetail: { ret: 0 }, deleteMails: { ret: 0 } });
  void mail.getMailDetail(3, () => expect.unreachable());
  // The callback has to come even after a refusal, or this promise would never settle.
  await new Promise((done) => mail.deleteMail([3], done));
  expect([hall.toasts, mail.mails.length]).toEqual([['获取信息失败！'], 2]);
  eventMananger.sendEvent(EventName.on_account_change, 1, 2);
  expect(mail.mails).toEqual([]);
});

test('mail texts have their placeholders filled in, and the time left for a mail is shown in days, hours and minutes', () => {
  // In a replacement string, `$&` would insert the matched text, but here it has to appear
  // unchanged. The third placeholder stays because there are only two texts.
  expect(fillPlaceholders('{$}与{$}，{$}', ['$&', '乙'])).toBe('$&与乙，{$}');
  // 90061 seconds are one day, one hour, one minute and one second. For 7200 seconds, the minutes
  // are 0 and left out.
  expect([90061, 7200, 59].map(timeLeftText)).toEqual(['01天01小时01分钟', '02小时', '']);
});
