/*
 * Pairs the error ids for mail requests with the texts that explain them to the player.
 */
import type { TableRows } from '../resources.ts';

export const MailError = { NO_SUCH_MAIL: 1006001, NOTHING_TO_CLAIM: 1006002 } as const;

export const mailErrors: TableRows<'errorCode'>['rows'] = [
  { id: MailError.NO_SUCH_MAIL, type: 1, errorInfo: '该邮件不存在' },
  { id: MailError.NOTHING_TO_CLAIM, type: 1, errorInfo: '没有可领取的附件' },
];
