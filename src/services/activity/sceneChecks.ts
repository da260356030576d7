import { ActiveType } from '../../core/constants/ActiveType.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { showQuestion } from '../../net/questions.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { COINS } from '../player/items.ts';
import { me } from '../player/me.ts';
import { currentRoom, roomRow } from '../rooms/roomRows.ts';
import type { Parms } from './situation.ts';

const {
  OUT_OF_COINS,
  AFTER_HAND,
  BACK_IN_HALL,
  ROOM_CHANGE,
  NO_OTHER_TABLE,
  MISSING_STAMINA,
  MISSING_COINS,
  MISSING_HAMMERS,
} = SCENE_TYPE;
const HAMMER_ID = 7;
/** The value of `game_state` after a hand. */
const HAND_OVER = 2;

const showPopups = (scene: number, parms?: Parms) => hub.activityManager.checkActiveShow(scene, parms);

/** Describes the player's shortage of coins or other items, for requests about activities that may help. */
function describeShortfall(room_lv: number, prop_num: number, prop_id: number) {
  return { hall: 1, prop_id, prop_num, room_lv, ruletype: roomRow(currentRoom())?.ruletype ?? 0 };
}

/** Describes the situation after a hand that took the player's last coins. */
function describeKnockout() {
  // The server may seat the player in another room than the one that they see.
  const shownRoom = roomRow(currentRoom());
  const actualRoom = roomRow(globalData.goldSiteID);
  return {
    game_state: HAND_OVER,
    game_id: shownRoom?.gameid ?? 0,
    hall: 1,
    enter_limit: actualRoom?.mincoins ?? 0,
    current_play_id: actualRoom?.playId ?? 0,
    current_room_level: actualRoom?.roomlve ?? 0,
    current_gold_num: me().gold_bean,
    ruletype: shownRoom?.ruletype ?? 0,
    room_lv: actualRoom?.roomlve ?? 0,
  };
}

/**
 * Opens the activities for particular situations as popups. Unless stated otherwise, each method returns true if a
 * popup has opened.
 */
export const sceneChecks = {
  /**
   * Called when the result of a hand is shown. `golds_value` is the number of coins that the player has won or lost.
   * Returns null outside coin rooms.
   */
  async checkGoldResultActList(golds_value?: number | string): Promise<boolean | null> {
    const roomId = currentRoom();
    if (roomId <= 0) return null;

    const room = roomRow(roomId);
    return showPopups(AFTER_HAND, {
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
    showPopups(ROOM_CHANGE, describeShortfall(roomLv, propNum, propId)),

  /** Like `checkNextSessionsActList`, but only returns the details of the offer without opening it. */
  checkNextSessionsActList_airddropGift: (
    roomLv: number,
    propNum: number,
    propId = COINS,
    actType: number = ActiveType.ActTypeAirddropGift,
  ) =>
    hub.activityManager.getActivityDetailInfoByExtra(
      ROOM_CHANGE,
      actType,
      0,
      describeShortfall(roomLv, propNum, propId),
    ),

  /** Called when the player has lost their last coins during a hand. */
  checkGameFlyActList: async () => !globalData.isAmongFriends() && showPopups(OUT_OF_COINS, describeKnockout()),
  /** Called when a player who has lost their last coins looks for another table. */
  chekGameHitFlyAfterAct: async () => !globalData.isAmongFriends() && showPopups(NO_OTHER_TABLE, describeKnockout()),

  /**
   * Called when the player lacks stamina for the make-ten game. If no popup opens, `showTip` shows a dialog that offers
   * to buy stamina.
   */
  async checkC10EnterActList(showTip = false, onExchange: (() => void) | null = null): Promise<boolean> {
    const isShown = await showPopups(MISSING_STAMINA, { hall: 0, prop_num: hub.GC10ttlService.strength || 0 });
    if (isShown || !showTip) return isShown;

    const message = '现在体力不足,请等待体力恢复或前往兑换体力';
    showQuestion({ message, ok: '兑换', cancel: '取消' }, () => {
      showForm('c10ttlBuyStrength');
      onExchange?.();
    });

    return false;
  },

  /** Called when the player lacks hammers for the town. */
  checkDownBtnActList: (missing: number) =>
    showPopups(MISSING_HAMMERS, { hall: 1, prop_id: HAMMER_ID, prop_num: missing }),
  /** Called when the player lacks coins for the buy-tiles game. */
  checkMaiPaiActList: (missing: number) => showPopups(MISSING_COINS, { hall: 1, prop_id: COINS, prop_num: missing }),

  /** Called when the player has returned from a table, to the lobby or to the start page of the make-ten game. */
  checkReturnRoomActList: () => showPopups(BACK_IN_HALL),
  checkC10BackActList: () => showPopups(BACK_IN_HALL),
};
