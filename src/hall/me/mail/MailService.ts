import { request } from '../../../net/request.ts';

/** Of a list entry and of a body. */
export const MailState = {
  UNREAD: 0,
  /** Read, with attachments that wait for the player. */
  READ: 1,
  /** Read without attachments, or all claimed. */
  DONE: 2,
} as const;

const PAGE = 10;

/** Every operation gives the reply as it came; null when none came in time. */
export const mailService = {
  /** An empty list claims every mail. */
  getMailReward: (user_mail_id: number[]) => request(106001, { user_mail_id }),
  /** The page after that mail; 0 for the first one. */
  getMails: (lastId: number) => request(106002, { page_info: { limit: PAGE, id: lastId, asc: 0 } }),
  getMailDetail: (user_mail_id: number) => request(106003, { user_mail_id }),
  changeMailState: (user_mail_id: number[], state: number) => request(106004, { user_mail_id, state }),
  deleteMail: (user_mail_id: number[]) => request(106005, { user_mail_id }),
};

declare module '../../../hub.ts' {
  interface Hub {
    mailService: typeof mailService;
  }
}
