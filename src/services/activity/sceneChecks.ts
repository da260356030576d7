import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { showQuestion } from '../../net/questions.ts';
import { COINS } from '../player/items.ts';
import { me } from '../player/me.ts';
import { currentRoom, roomRow } from '../rooms/roomRows.ts';
import type { Parms } from './situation.ts';

const { TYPE_2, TYPE_3, TYPE_6, TYPE_18, TYPE_29, TYPE_54, TYPE_91, TYPE_93 } = SCENE_TYPE;
const HAMMER_ID = 7;
const HAND_OVER = 2;

const showPopups = (scene: number, parms?: Parms) => hub.activityManager.checkActiveShow(scene, parms);

/** Describes what the player lacks to stay in the current room. */
function describeShortfall(room_lv: number, prop_num: number, prop_id: number) {
  return { hall: 1, prop_id, prop_num, room_lv, ruletype: roomRow(currentRoom())?.ruletype ?? 0 };
}

/** Describes the situation after a hand that took the player's last coins. */
function describeKnockout() {
  const site = roomRow(currentRoom());
  const room = roomRow(globalData.goldSiteID);
  return {
    game_state: HAND_OVER,
    game_id: site?.gameid ?? 0,
    hall: 1,
    enter_limit: room?.mincoins ?? 0,
    current_play_id: room?.playId ?? 0,
    current_room_level: room?.roomlve ?? 0,
    current_gold_num: me().gold_bean,
    ruletype: site?.ruletype ?? 0,
    room_lv: room?.roomlve ?? 0,
  };
}

/**
 * Shows the popups for particular situations, most of which need more parameters than the scene number. Unless stated
 * otherwise, each method returns true if a popup has opened.
 */
export const sceneChecks = {
  /** Called when the result of a hand is shown. */
  async checkGoldResultActList(golds_value?: number | string): Promise<boolean | null> {
    const site = currentRoom();
    if (site <= 0) return null;
    const room = roomRow(site);
    return showPopups(TYPE_3, {
      hall: 1,
      current_play_id: room?.playId ?? 0,
      current_room_level: room?.roomlve ?? 0,
      golds_value,
      enter_limit: room?.mincoins ?? 0,
      game_state: HAND_OVER,
      game_id: room?.gameid ?? 0,
      current_gold_num: me().gold_bean,
      ruletype: room?.ruletype ?? 0,
      room_lv: room?.roomlve ?? 0,
    });
  },

  /** Called when the player lacks the coins, or the room's other currency, to stay in the room. */
  checkNextSessionsActList: (roomLv: number, propNum: number, propId = COINS) =>
    showPopups(TYPE_18, describeShortfall(roomLv, propNum, propId)),

  /** Like `checkNextSessionsActList`, but only returns the offer without opening it. */
  checkNextSessionsActList_airddropGift: (roomLv: number, propNum: number, propId = COINS, actType = 58) =>
    hub.activityManager.getActivityDetailInfoByExtra(TYPE_18, actType, 0, describeShortfall(roomLv, propNum, propId)),

  checkGameFlyActList: async () => !globalData.isAmongFriends() && showPopups(TYPE_2, describeKnockout()),
  chekGameHitFlyAfterAct: async () => !globalData.isAmongFriends() && showPopups(TYPE_29, describeKnockout()),

  /**
   * Called when the player lacks stamina for the make-ten game. If no popup opens, `showTip` shows a dialog that offers
   * to buy stamina.
   */
  async checkC10EnterActList(showTip = false, onExchange: (() => void) | null = null): Promise<boolean> {
    const isShown = await showPopups(TYPE_54, { hall: 0, prop_num: hub.GC10ttlService.strength || 0 });
    if (isShown || !showTip) return isShown;
    const message = '现在体力不足,请等待体力恢复或前往兑换体力';
    showQuestion({ message, ok: '兑换', cancel: '取消' }, () => {
      hub.uiManager.getUiFrm('c10ttlBuyStrength', (form) => form.show());
      onExchange?.();
    });
    return false;
  },

  /** Called when the player lacks hammers for the town. */
  checkDownBtnActList: (missing: number) => showPopups(TYPE_93, { hall: 1, prop_id: HAMMER_ID, prop_num: missing }),
  /** Called when the player lacks coins for the buy-tiles game. */
  checkMaiPaiActList: (missing: number) => showPopups(TYPE_91, { hall: 1, prop_id: COINS, prop_num: missing }),

  /** Called when the player is back from a table, in the lobby or on the start page of the make-ten game. */
  checkReturnRoomActList: () => showPopups(TYPE_6),
  checkC10BackActList: () => showPopups(TYPE_6),
};
