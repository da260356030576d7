import type { DefaultFields } from '../defaultFields.ts';
import { defineRequests, type RequestsOf } from '../fieldKinds.ts';

export const requests = defineRequests({
  /** Claims the attachments of the listed mails, or of all mails if the list is empty. */
  106001: { user_mail_id: 'int[]' },
  106002: { page_info: { limit: 'int(100)', id: 'int', asc: 'int' } },
  106003: { user_mail_id: 'int' },
  106004: { user_mail_id: 'int[]', state: 'int(2)' },
  106005: { user_mail_id: 'int[]' },
});

export const leftOut = {
  106001: { data: { reward_count: 0, del_mail_ids: [] } },
  106002: { data: [{ state: 0, prop_state: 0 }] },
  106003: { data: { state: 0, prop_info: [] } },
} as const satisfies Record<number, DefaultFields>;

export interface MailBody {
  title: string;
  title_replace?: string[];
  info: string;
  info_replace?: string[];
  prop_info: { prop_id: number; prop_num: number }[];
  /** When the mail is deleted, in seconds. */
  valid_time: number;
  sender: string;
  state: number;
}

export interface MailEntry {
  user_mail_id: number;
  title: string;
  title_replace?: string[];
  /** In seconds. */
  send_time: number;
  state: number;
  /** 1 while there are attachments to claim. */
  prop_state: number;
}

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    106001: { data: { reward_count: number; del_mail_ids: number[] } };
    106002: { data: MailEntry[] };
    106003: { data: MailBody };
  }
}
