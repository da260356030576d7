import { Hall } from '../../../core/wire/hallMessages.ts';
import { request } from '../../../net/request.ts';

/** State of a mail, used both in the list and in its body. */
export const MailState = {
  UNREAD: 0,
  /** Read, with attachments that haven't been claimed yet. */
  READ: 1,
  /** Without attachments left to claim: all were claimed, or the mail had none and was read. */
  DONE: 2,
} as const;

const PAGE_SIZE = 10;

/** All methods return the server's response, including refusals, or null if the request failed. */
export const mailService = {
  /** Claims the attachments of the given mails; an empty list claims those of all mails. */
  getMailReward: (user_mail_id: number[]) => request(Hall.claimMailItems, { user_mail_id }),
  /** Returns the page after the mail with this id; 0 returns the first page. */
  getMails: (lastId: number) => request(Hall.getMails, { page_info: { limit: PAGE_SIZE, id: lastId, asc: 0 } }),
  getMailDetail: (user_mail_id: number) => request(Hall.getMailDetail, { user_mail_id }),
  changeMailState: (user_mail_id: number[], state: number) => request(Hall.changeMailState, { user_mail_id, state }),
  deleteMail: (user_mail_id: number[]) => request(Hall.deleteMails, { user_mail_id }),
};

declare module '../../../hub.ts' {
  interface Hub {
    mailService: typeof mailService;
  }
}
