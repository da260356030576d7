import { defineMessages, request } from '../defineMessages.ts';

export const mailMessages = defineMessages({
  /** Claims the items attached to the listed mails, or to all mails if the list is empty. */
  claimMailItems: request(106001, { user_mail_id: 'int[]' }).returns<{
    data: { reward_count: number; del_mail_ids: number[] };
  }>({ data: { reward_count: 0, del_mail_ids: [] } }),
  getMails: request(106002, { page_info: { limit: 'int(100)', id: 'int', asc: 'int' } }).returns<{ data: MailEntry[] }>(
    { data: [{ title: '', state: 0, prop_state: 0 }] },
  ),
  getMailDetail: request(106003, { user_mail_id: 'int' }).returns<{ data: MailBody }>({
    data: { title: '', info: '', state: 0, prop_info: [] },
  }),
  /** Marks mails as read (1), or as done (2). */
  changeMailState: request(106004, { user_mail_id: 'int[]', state: 'int(2)' }),
  deleteMails: request(106005, { user_mail_id: 'int[]' }),
});

export interface MailBody {
  title: string;
  title_replace?: string[];
  info: string;
  info_replace?: string[];
  prop_info: { prop_id: number; prop_num: number }[];
  /** The time at which the mail is deleted, as a timestamp in seconds. */
  valid_time: number;
  sender: string;
  state: number;
}

export interface MailEntry {
  user_mail_id: number;
  title: string;
  title_replace?: string[];
  /** The time at which the mail was sent, as a timestamp in seconds. */
  send_time: number;
  state: number;
  /** 1 while the mail has attached items to claim. */
  prop_state: number;
}
