import { expect, test } from 'vitest';
import { HallServer } from '../HallServer.ts';
import { DIAMONDS } from '../items.ts';
import { countOf } from './bagItems.ts';
import { handlers, sendMail } from './mails.ts';

test('the items of a letter can only be claimed once, even if the letter is marked as read just afterwards', () => {
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const request = (name: keyof typeof handlers, fields: object) => (handlers[name] as any)({ hall, player, fields });

  sendMail(hall, player, { title: '', info: '', prop_info: [{ prop_id: DIAMONDS, prop_num: 5 }] });
  const { data } = request('getMails', { page_info: { id: 0, limit: 1 } });
  request('claimMailItems', { user_mail_id: [] });
  const balance = countOf(player, DIAMONDS);

  request('changeMailState', { user_mail_id: [data[0].user_mail_id], state: 1 });
  request('claimMailItems', { user_mail_id: [] });
  expect(countOf(player, DIAMONDS)).toBe(balance);
});
