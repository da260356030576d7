/*
 * Pairs the id of each reason for refusing a friend room request with the message for it.
 */
import type { TableRows } from '../resources.ts';

/** Error ids for refused requests about friend rooms. */
export const FriendsError = {
  NO_SUCH_ROOM: 1160250,
  ROOM_FULL: 1160251,
  IN_ANOTHER_ROOM: 1160252,
  SEAT_TAKEN: 1160253,
  NOT_SEATED: 1160254,
  PLAYING: 1160255,
  WRONG_ROOM: 1160256,
  NOT_OWNER: 1160257,
  IN_TOURNAMENT: 1160258,
  SAME_ADDRESS: 1160281,
} as const;

/**
 * `errorCode.ts` spreads this array into its table and passes over the object above, which isn't
 * an array. The ids needn't be consecutive: the last one, 1160281, is apart from the run that ends
 * at 1160258. The table's key is the id, so each must be unique.
 */
export const friendsErrors: TableRows<'errorCode'>['rows'] = [
  { id: FriendsError.NO_SUCH_ROOM, type: 1, errorInfo: '房间不存在或已解散' },
  { id: FriendsError.ROOM_FULL, type: 1, errorInfo: '房间人数已满' },
  { id: FriendsError.IN_ANOTHER_ROOM, type: 1, errorInfo: '您已在其他房间中' },
  { id: FriendsError.SEAT_TAKEN, type: 1, errorInfo: '该座位已有玩家' },
  { id: FriendsError.NOT_SEATED, type: 1, errorInfo: '您还没有入座' },
  { id: FriendsError.PLAYING, type: 1, errorInfo: '游戏已经开始' },
  { id: FriendsError.WRONG_ROOM, type: 1, errorInfo: '房间设置有误' },
  { id: FriendsError.NOT_OWNER, type: 1, errorInfo: '只有房主可以解散房间' },
  { id: FriendsError.IN_TOURNAMENT, type: 1, errorInfo: '您的比赛还没有结束' },
  { id: FriendsError.SAME_ADDRESS, type: 1, errorInfo: '相同IP无法入座' },
];
