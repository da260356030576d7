/*
 * Prepares screens of the profile and related windows with made-up data, one function per entry of
 * `shots`. Those with their own data enter the hall first, then replace service methods on the
 * shared `hub`, and open the form last, so that its requests meet the replacements. The replies
 * are derived from the player's own uid and the server's clock, which keeps them consistent with
 * the running hall.
 */
import { globalData } from '../../../core/state/GlobalData.ts';
import { enterHall, overHall } from '../../../demo/enterHall.ts';
import { openForm } from '../../../demo/shots.ts';
import { hub } from '../../../hub.ts';
import { encodePaiData } from '../../../table/players/bestHand.ts';
import type { details_user, SeatDetails } from '../records/details_user.ts';
import { RecordType } from '../settings/SettingService.ts';

/** Opens the profile at the given page, for a player who has played some hands. */
const openAtPage = (subpage_index: number) => async () => {
  await enterHall();

  const tiles = (values: number[]) => values.map((val) => ({ val, flg: 0 }));
  const handspaiArr = tiles([12, 12, 13, 13, 14, 14, 15, 15]);
  const kong = { operCode: 302, paiArr: tiles([11, 11, 11, 11]) };
  const pai_data = encodePaiData({ handspaiArr, lpaiVal: 15, cpgArr: [kong, kong], txt: '清一色七对' });

  // The hand count is the remainder of the rule's id divided by 4: rule 4 gets 0 hands and rule 5
  // gets 1. So played and unplayed rule sets can both appear. The rate 3333 reads as 33.33%.
  hub.userService.getGameHistorical = async (_uid, rules = []) => ({
    ret: 1,
    data: rules.map((rule_id) => ({ rule_id, total_count: rule_id % 4, win_rate: 3333, pai_data })),
  });

  const end_time = globalData.getServerTime() / 1000;
  // `result` is 1, 2 or 3 and selects the score by `result - 1`, so 1 gives 12,800 and 2 gives
  // -1500. Each hand ended an hour before the previous one; the oldest is six hours old, within
  // the seven days in which details are offered.
  hub.goldRecordService.getFightHistory = async () => ({
    ret: 1,
    game_record_list: [1, 2, 3, 1, 2, 1, 1].map((result, at) => ({
      result,
      room_id: at % 2 ? 1041 : 1011,
      desk_id: at,
      end_time: end_time - 3600 * at,
      score: [12_800, -1500, 0][result - 1]!,
      consume_type: 2,
    })),
  });
  await openForm('UiUserHome', { uid: globalData.myUid, subpage_index });
};

function makeDetails(): details_user {
  const tile = (paiVal: number, paiflg = 0) => ({ paiVal, paiflg });
  // Varies the seats so that one window shows several cases: seat 0 has three more tiles and a
  // final tile, seats 1 and 3 have a meld of four, and seat 2 has two entries in `huPaiArr`.
  const seat = (site: number): SeatDetails => ({
    site,
    uid: globalData.myUid + site,
    showPaiArr: [12, 13, 14, 21, 21, 32, 33, 34, ...(site ? [] : [35, 35, 35])].map((value) => tile(value)),
    lpaiVal: site ? 0 : 21,
    lpaiflg: 0,
    cpgArr: site % 2 ? [{ operCode: 302, paiArr: [5, 5, 5, 5].map((value) => tile(value)) }] : [],
    buhuaArr: [],
    desArr: site ? ['', '', '-1200'] : ['清一色', '自摸 碰碰胡 杠上开花', '+3600'],
    huPaiArr: site === 2 ? [tile(5), tile(17)] : [],
  });

  return { zhuangSite: 1, playerNum: 4, playerData: [0, 1, 2, 3].map(seat) };
}

export const shots = {
  profile: openAtPage(1),
  profileStats: openAtPage(2),
  profileRecords: openAtPage(3),
  profilePhone: openAtPage(4),
  changeInfo: overHall('uiHallChangeInfo'),
  exchange: overHall('uiexchangesuibei'),
  userInfo: overHall('uiUserInfoManagement'),
  recordFlow: async () => {
    await enterHall();

    const { settingService } = hub;
    const now = Math.floor(globalData.getServerTime() / 1000);
    // The fields follow the order of `keys` below. The first row is [now, 1, 2, 70], and the last
    // is 54,000 seconds older with the amount 10.
    const items = [2, 1, 901, 903, 2, 904, 1].map((item, at) => [now - 9000 * at, 1 + (at % 3), item, 10 * (7 - at)]);

    settingService.getUserPrivacyRecordBrief = async (type) =>
      Object.assign(settingService.getRecords(type), {
        keys: ['useTime', 'eventType', 'propName', 'num'],
        values: items,
      });
    await openForm('UiHallInformationflow', { type: RecordType.ITEMS, title: '查询物品信息' });
  },
  uihallresult: async () => {
    await enterHall();

    const names = ['清风明月', '云淡风轻', '小桥流水', '一路顺风'];
    // Seat uids are `myUid` plus the site, so the difference is an index from 0 to 3.
    const nameOf = (uid: number) => names[uid - globalData.myUid];

    Object.assign(hub.userManager, {
      getUserBaseInfo: async (of: { target_user_id: number }) => ({ name: nameOf(of.target_user_id), vip_level: 0 }),
    });
    await openForm('uihallresult', makeDetails());
  },
};
