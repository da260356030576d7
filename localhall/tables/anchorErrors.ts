/*
 * Gives each refusal about streamers' clubs and codes an id, and pairs that id with a message as a
 * row of the `errorCode` table.
 */
import type { TableRows } from '../resources.ts';

/** Error ids for refused requests about streamers' clubs or codes. */
export const AnchorError = {
  NO_SUCH_CLUB: 1049001,
  NO_CARD: 1049002,
  LEADS: 1049003,
  LEADS_NONE: 1049004,
  WRONG_CODE: 1049005,
  USED_CODE: 1049006,
} as const;

/**
 * `LEADS` refuses a leader who wants to leave the club; `LEADS_NONE` refuses sharing by
 * non-streamers.
 */
export const anchorErrors: TableRows<'errorCode'>['rows'] = [
  { id: AnchorError.NO_SUCH_CLUB, type: 1, errorInfo: '粉丝团不存在' },
  { id: AnchorError.NO_CARD, type: 1, errorInfo: '您还没有该粉丝团的灯牌' },
  { id: AnchorError.LEADS, type: 1, errorInfo: '您是团长，不可退团' },
  { id: AnchorError.LEADS_NONE, type: 1, errorInfo: '只有主播可以分享给粉丝团' },
  { id: AnchorError.WRONG_CODE, type: 1, errorInfo: '兑换码不正确' },
  { id: AnchorError.USED_CODE, type: 1, errorInfo: '您已经使用过兑换码' },
];
