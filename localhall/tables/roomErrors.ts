import type { TableRows } from '../resources.ts';

/** Error ids for refused requests about rooms, desks and the items used there. */
export const RoomError = {
  /** The player can't afford to change desks. */
  NOT_ENOUGH_TO_CHANGE: 1013000,
  DESK_FOUND: 1013001,
  NOT_ENOUGH: 1013002,
  NO_SUCH_ROOM: 1013003,
  NO_SUCH_DESK: 1013004,
  AT_A_DESK: 1013016,
  NO_CARDS: 1013017,
  NOTHING_TO_INSURE: 1013018,
  /** Element cards can only be summoned while tiles are still played. */
  NO_SUMMONS_NOW: 1013019,
  /** The player holds too many of the element cards that they could summon now. */
  TOO_MANY_ELEMENT_CARDS: 1013020,
  NO_FREE_DOUBLINGS: 1017005,
  LESSON_DONE: 1017006,
  ROOM_CLOSED: 1045001,
} as const;

export const roomErrors: TableRows<'errorCode'>['rows'] = [
  { id: RoomError.NOT_ENOUGH_TO_CHANGE, type: 1, errorInfo: '余额不足，无法换桌' },
  { id: RoomError.DESK_FOUND, type: 1, errorInfo: '匹配已成功' },
  { id: RoomError.NOT_ENOUGH, type: 1, errorInfo: '余额不足' },
  { id: RoomError.NO_SUCH_ROOM, type: 1, errorInfo: '该场次暂未开放' },
  { id: RoomError.NO_SUCH_DESK, type: 1, errorInfo: '牌桌已解散' },
  { id: RoomError.AT_A_DESK, type: 1, errorInfo: '您还在另一张牌桌上' },
  { id: RoomError.NO_CARDS, type: 1, errorInfo: '道具不足' },
  { id: RoomError.NOTHING_TO_INSURE, type: 1, errorInfo: '没有可以保赔的牌局' },
  { id: RoomError.NO_SUMMONS_NOW, type: 1, errorInfo: '现在不能召唤元素卡' },
  { id: RoomError.TOO_MANY_ELEMENT_CARDS, type: 1, errorInfo: '元素卡太多了，等会再来召换！' },
  { id: RoomError.NO_FREE_DOUBLINGS, type: 1, errorInfo: '免费加倍次数已用完' },
  { id: RoomError.LESSON_DONE, type: 1, errorInfo: '奖励已领取' },
  { id: RoomError.ROOM_CLOSED, type: 1, errorInfo: '宝藏尚未开启' },
];
