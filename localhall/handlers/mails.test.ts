/*
 * Checks that the items of a letter are paid out once and that the client's red dot agrees with
 * the mailbox. Each test builds its own hall and player and calls the handlers directly. The
 * expected number comes from `waitingMails`, which itself delivers letters that are due.
 */
import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { trackRedDot } from '../../testing/pushedDot.ts';
import { HallServer } from '../HallServer.ts';
import { DIAMONDS } from '../items.ts';
import { handlers as afterLogin } from './afterLogin.ts';
import { countOf } from './bagItems.ts';
import { handlers, sendMail, waitingMails } from './mails.ts';

test('the items of a letter can only be claimed once, even if the letter is marked as read just afterwards', () => {
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const request = (name: keyof typeof handlers, fields: object) => (handlers[name] as any)({ hall, player, fields });

  sendMail(hall, player, { title: '', info: '', prop_info: [{ prop_id: DIAMONDS, prop_num: 5 }] });
  const { data } = request('getMails', { page_info: { id: 0, limit: 1 } });
  request('claimMailItems', { user_mail_id: [] });
  // Taken after the first claim, because an empty id list claims the items of every letter, not
  // just this one.
  const balance = countOf(player, DIAMONDS);

  // Without the guard in `changeMailState`, this would turn state 2 back into 1, and the next
  // claim would pay the 5 diamonds again.
  request('changeMailState', { user_mail_id: [data[0].user_mail_id], state: 1 });
  request('claimMailItems', { user_mail_id: [] });
  expect(countOf(player, DIAMONDS)).toBe(balance);
});

test('letters that become due while the player is connected are added to the red dot when the day begins', () => {
  const time = setClock(new VirtualClock(new Date(2026, 9, 9, 12).getTime()));
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const dot = trackRedDot(hall, 'mail');
  afterLogin.requestRedDots!({ hall, player } as never);

  // The next letter is due two days after the first ones, which arrived at noon.
  time.advance(36 * 3600 * 1000);
  // Noon plus 36 hours is the midnight that begins the third letter's day; its exact time is still
  // 12 hours away.
  hall.emitPlayerEvent('newDay', player);
  const mailsAtMidnight = waitingMails(player);
  expect(mailsAtMidnight).toBe(3);
  expect(dot()).toBe(mailsAtMidnight);

  time.advance(12 * 3600 * 1000);
  expect(waitingMails(player)).toBe(dot());
});

test('a letter that arrives between a login and the request for the red dots counts only once', () => {
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const dot = trackRedDot(hall, 'mail');

  hall.emitPlayerEvent('entered', player);
  // Without items, the letter counts in `waitingMails` only because it is unread.
  sendMail(hall, player, { title: '', info: '', prop_info: [] });
  afterLogin.requestRedDots!({ hall, player } as never);
  expect(dot()).toBe(waitingMails(player));
});
