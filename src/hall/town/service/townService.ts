import { retryUntilReply } from '../../../core/tools/retryUntilReply.ts';
import { request } from '../../../net/request.ts';

declare module '../../../hub.ts' {
  interface Hub {
    townService: typeof townService;
  }
}

const spendingOptions = { spends: true };

/** The town's requests. Each returns the response unchanged. */
export const townService = {
  getTownInfo: () => request(134001),
  /** `operate_type` 1 builds or upgrades, 2 repairs. */
  operTown: (building_id: number, operate_type: number) =>
    request(134002, { operate_type, building_id }, spendingOptions),
  getGoldNum: () => request(134003),
  receiveGold: () => request(134004, {}, spendingOptions),
  attOtherTown: (target_uid: number, building_id: number) =>
    request(134005, { target_uid, building_id }, spendingOptions),
  /** The same `index` can be requested again, because the server draws each result only once in a turn. */
  tuxiOtherTown: (target_uid: number, index: number) => request(134006, { target_uid, index }),
  getEnimyUserList: () => request(134007),
  getTargetTownInfo: (t_uid: number) => request(134008, { t_uid }),
  getTownNoticeList: (off_line = 0) => retryUntilReply(() => request(134009, { off_line })),
  getPetList: () => retryUntilReply(() => request(134010)),
  useFreePowerItem: (pet_id: number) => request(134011, { pet_id }, spendingOptions),
  usePayPowerItem: (pet_id: number, prop_id: number, prop_num: number) =>
    request(134012, { pet_id, prop_id, prop_num }, spendingOptions),
  useExpItem: (pet_id: number, prop_id: number, prop_num: number) =>
    request(134013, { pet_id, prop_id, prop_num }, spendingOptions),
  getTownMedalList: () => retryUntilReply(() => request(134014)),
  getTownCardList: (medal_id: number) => retryUntilReply(() => request(134015, { medal_id })),
  getTownMedalReward: (medal_id: number) => request(134016, { medal_id }, spendingOptions),
  transTownCard: (card_id: number) => request(134017, { card_id }, spendingOptions),
  getCardByStar: () => request(134020, {}, spendingOptions),
  /** `reset_cd` 0 opens the box with card stars, 1 ends its waiting time with hammers. */
  exchangeTownBox: (box_id: number, reset_cd: number) => request(134021, { box_id, reset_cd }, spendingOptions),
  getCardNum: () => retryUntilReply(() => request(134028)),
  getOtherGlod: (target_uid: number) => request(134029, { target_uid }, spendingOptions),
  /** Announces a raid (`ctype` 1) or an attack (2). */
  doOperOtherTown: (ctype: number, target_uid: number) => request(134031, { ctype, target_uid }),
  getTownRankListData: (rtype: number) => retryUntilReply(() => request(134032, { rtype })),
  getFriendUserList: (ftype: number) => request(134033, { ftype }),
  getTownShopInfo: () => retryUntilReply(() => request(134034)),
  exchangeKeyBox: (paibox_id: number) => request(134035, { paibox_id }, spendingOptions),
  /** If `get_reward` is 1, the reward of the daily tasks is claimed. */
  getTownTaskInfo: (get_reward: number) => request(134036, { get_reward }),
};
