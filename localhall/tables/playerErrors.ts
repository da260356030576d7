/*
 * Defines ids for refused player requests, and a row with the Chinese text for each of them. The
 * rows refer to the constants instead of repeating numbers, so both stay in step when an id
 * changes.
 */
import type { TableRows } from '../resources.ts';

/** Error ids for refused requests about a player's profile, belongings and rewards. */
export const PlayerError = {
  NO_PROMOTION_CODE: 1021004,
  NOT_YOURS: 1005001,
  NOT_ENOUGH: 1005002,
  NO_SUCH_DRESS: 1005003,
  WRONG_CODE: 1005004,
  BAD_PHONE: 1005005,
  NO_SUCH_TITLE: 1007001,
  NO_LEVEL_REWARD: 1017002,
  NO_GIFT_TODAY: 1017003,
  NO_SKIPS_TODAY: 1017004,
  BAD_NAME: 1017008,
} as const;

/**
 * The order here differs from that of the constants, and the ids have gaps, so find a row by its
 * `id`, not by its position. All rows have type 1.
 */
export const playerErrors: TableRows<'errorCode'>['rows'] = [
  { id: PlayerError.NO_PROMOTION_CODE, type: 1, errorInfo: '您还没有绑定推广码' },
  { id: PlayerError.NOT_YOURS, type: 1, errorInfo: '您还没有获得该装扮' },
  { id: PlayerError.NOT_ENOUGH, type: 1, errorInfo: '道具数量不足' },
  { id: PlayerError.NO_SUCH_DRESS, type: 1, errorInfo: '该装扮不存在' },
  { id: PlayerError.WRONG_CODE, type: 1, errorInfo: '验证码错误' },
  { id: PlayerError.BAD_PHONE, type: 1, errorInfo: '手机号有误' },
  { id: PlayerError.NO_SUCH_TITLE, type: 1, errorInfo: '您还没有获得该称号' },
  { id: PlayerError.BAD_NAME, type: 1, errorInfo: '该昵称不可用' },
  { id: PlayerError.NO_LEVEL_REWARD, type: 1, errorInfo: '没有可领取的等级奖励' },
  { id: PlayerError.NO_GIFT_TODAY, type: 1, errorInfo: '今日礼包已领取' },
  { id: PlayerError.NO_SKIPS_TODAY, type: 1, errorInfo: '今日免广告次数已用完' },
];
