/*
 * Prepares sample data and opens the record windows and the code input with it. Each entry enters
 * the hall first. The two list windows then get a replaced method on a `hub` service, set before
 * the form opens, while the other two receive their data as arguments of `openForm`.
 */
import { globalData } from '../../../core/state/GlobalData.ts';
import type { FriendsRecord } from '../../../core/wire/hall/friendsRooms.ts';
import { enterHall } from '../../../demo/enterHall.ts';
import { openForm } from '../../../demo/shots.ts';
import { hub } from '../../../hub.ts';
import { ruleRow } from '../../../services/rooms/roomRows.ts';

/**
 * Totals are summed per seat from the hands, so the list and the hand scores agree: seat 0 gets
 * 250 - 1200 + 300 = -650. Each hand adds up to zero, and so do the totals.
 */
function record(at: number): FriendsRecord {
  const hands = [
    [250, -150, 0, -100],
    [-1200, 400, 400, 400],
    [300, -300, 0, 0],
  ];

  return {
    game_id: 4041,
    end_time: 1_800_000_000 - at * 9000,
    play_type: 1,
    max_jushu: 3,
    jushu: 3,
    bf_pwd: 123_457 + at,
    owner_id: globalData.myUid,
    desk_id: 7 + at,
    user_list: [globalData.myUid, 100_123, 200_456, 300_789].map((user_id, seat) => ({
      user_id,
      score: hands.reduce((sum, hand) => sum + hand[seat]!, 0),
    })),
    score_list: hands.map((score) => ({ score })),
  };
}

export const shots = {
  UiBfRecord: async () => {
    await enterHall();
    const room_record_list = [0, 1, 2, 3, 4].map(record);
    hub.fightInfoService.getStateRoomFightInfo = async () => ({ ret: 1, err_id: 0, room_record_list });
    await openForm('UiBfRecord');
  },
  UiBfRecordDetail: async () => {
    await enterHall();
    await openForm('UiBfRecordDetail', record(0));
  },
  UiGoldRecord: async () => {
    await enterHall();

    // `result` also picks the score: 0 gives 0, 1 a gain and 2 a loss, so the second entry gets
    // -3600.
    const game_record_list = [1, 2, 1, 0, 2, 1].map((result, at) => ({
      result,
      room_id: ruleRow(401)!.roomid[at % 3]!,
      desk_id: at,
      end_time: 1_800_000_000 - 700 * at,
      score: [0, 12_800 * (at + 1), -3600 * at][result]!,
      consume_type: 1,
    }));

    hub.goldRecordService.getFightHistory = async () => ({ ret: 1, game_record_list });
    await openForm('UiGoldRecord');
  },
  uiInputNumber: async () => {
    await enterHall();
    await openForm('uiInputNumber', () => {}, '输入比赛回放码');
  },
};
