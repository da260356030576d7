import { retryUntilReply } from '../../../core/tools/retryUntilReply.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { request } from '../../../net/request.ts';

declare module '../../../hub.ts' {
  interface Hub {
    townService: typeof townService;
  }
}

const spendingOptions = { spends: true };

/** The town's requests. Each returns the response unchanged. */
export const townService = {
  getTownInfo: () => request(Hall.getOwnTown),
  /** `operate_type` 1 builds or upgrades a building, 2 repairs it. */
  operTown: (building_id: number, operate_type: number) =>
    request(Hall.buildOrRepair, { operate_type, building_id }, spendingOptions),
  getGoldNum: () => request(Hall.getVault),
  receiveGold: () => request(Hall.emptyVault, {}, spendingOptions),
  attOtherTown: (target_uid: number, building_id: number) =>
    request(Hall.attackBuilding, { target_uid, building_id }, spendingOptions),
  /**
   * Drops a bomb on a box in a raid. If the response is lost, the same `index` can be requested again, because the
   * server then returns the same result.
   */
  tuxiOtherTown: (target_uid: number, index: number) => request(Hall.throwRaidBomb, { target_uid, index }),
  getEnimyUserList: () => request(Hall.getTownEnemies),
  getTargetTownInfo: (t_uid: number) => request(Hall.getOtherTown, { t_uid }),
  getTownNoticeList: (off_line = 0) => retryUntilReply(() => request(Hall.getTownNotices, { off_line })),
  getPetList: () => retryUntilReply(() => request(Hall.getPets)),
  useFreePowerItem: (pet_id: number) => request(Hall.usePetFreePower, { pet_id }, spendingOptions),
  usePayPowerItem: (pet_id: number, prop_id: number, prop_num: number) =>
    request(Hall.givePetPower, { pet_id, prop_id, prop_num }, spendingOptions),
  useExpItem: (pet_id: number, prop_id: number, prop_num: number) =>
    request(Hall.givePetExperience, { pet_id, prop_id, prop_num }, spendingOptions),
  getTownMedalList: () => retryUntilReply(() => request(Hall.getMedals)),
  getTownCardList: (medal_id: number) => retryUntilReply(() => request(Hall.getTownCards, { medal_id })),
  getTownMedalReward: (medal_id: number) => request(Hall.claimMedal, { medal_id }, spendingOptions),
  transTownCard: (card_id: number) => request(Hall.replaceMissingTownCard, { card_id }, spendingOptions),
  getCardByStar: () => request(Hall.exchangeSpareTownCards, {}, spendingOptions),
  /** `reset_cd` 0 opens the box with card stars, 1 ends its waiting time with hammers. */
  exchangeTownBox: (box_id: number, reset_cd: number) =>
    request(Hall.openStarBox, { box_id, reset_cd }, spendingOptions),
  getCardNum: () => retryUntilReply(() => request(Hall.countSpareTownCards)),
  getOtherGlod: (target_uid: number) => request(Hall.takeFromOtherVault, { target_uid }, spendingOptions),
  /** Notifies the server that the player is about to raid (`ctype` 1) or attack (2) another player's town. */
  doOperOtherTown: (ctype: number, target_uid: number) => request(Hall.announceTownAttack, { ctype, target_uid }),
  getTownRankListData: (rtype: number) => retryUntilReply(() => request(Hall.getTownRanking, { rtype })),
  getFriendUserList: (ftype: number) => request(Hall.getTownOpponents, { ftype }),
  getTownShopInfo: () => retryUntilReply(() => request(Hall.getTownBoxes)),
  exchangeKeyBox: (paibox_id: number) => request(Hall.openKeyBox, { paibox_id }, spendingOptions),
  /** If `get_reward` is 1, the reward of the daily tasks is claimed. */
  getTownTaskInfo: (get_reward: number) => request(Hall.getTownTasks, { get_reward }),
};
