import { report } from '../../core/events/report.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { OneAtATime } from '../../core/tools/OneAtATime.ts';
import type { HandResult } from '../../core/wire/hall/coinRooms.ts';
import { hub } from '../../hub.ts';
import { firstGifts } from '../../net/login/firstGifts.ts';
import { me } from '../../services/player/me.ts';
import { POOR } from '../../services/rooms/leaveOffer.ts';
import { againCheckNextSessions } from '../../services/rooms/roomChoice.ts';
import { roomRow } from '../../services/rooms/roomRows.ts';
import { frontForm } from '../../ui/forms/restBelow.ts';
import { UI_NAME } from '../../ui/UI_NAME.ts';
import { isWatching } from './mjClientBase.ts';

/** Codes of `NextRoom` for a player who has to move to another room. */
const [LOWER_ROOM, HIGHER_ROOM] = [2, 3];

/** Players who have played fewer hands may still have a gift to claim. */
const NEWCOMER_HANDS = 3;

/** Only one gift at a time, because the previous hand's gift may still be waiting for its turn. */
const giftOffers = new OneAtATime();

/**
 * Offers appear only while the settlement is in front, so that they don't cover what the player has opened meanwhile.
 */
function isSettlementInFront(): boolean {
  const settlement = hub.uiManager.get_loaded_ui('uiGamediss');
  return !!settlement && frontForm() === settlement.node.name;
}

/**
 * Shows offers over the settlement, one after another: first to share a big win, then an activity or, if none is due,
 * another rule set. They wait while another window is in front, such as the one about a higher dan (rank). `isCurrent`
 * returns false once the player has closed the settlement.
 */
export function showOffersAfterHand({ players }: HandResult, isCurrent: () => boolean): void {
  const ownResult = players.find(({ user_id }) => user_id === globalData.myUid);
  if (!ownResult) return;

  const onSharingClosed = () => hub.userManager.showNextFun(() => void offerActivityOrRules(ownResult.real_score));
  const offerSharing = () => hub.strenghelper.showGameShareDlg_ByMultiple(ownResult.multiple ?? 0, onSharingClosed);

  const coinsBefore = me().gold_bean;
  const prepareOffers = async () => {
    // Players who have just claimed relief coins can continue without closing further offers.
    const hasClaimedCoins = me().gold_bean > coinsBefore;
    return isCurrent() && !hasClaimedCoins ? offerSharing : null;
  };
  void hub.userManager.queueOffer(prepareOffers, [UI_NAME.uiGamediss]);
}

/** Offers an activity that fits the coins won or lost. If there is none, offers another rule set. */
async function offerActivityOrRules(coinsWon: number): Promise<void> {
  if (!isSettlementInFront()) return;
  const isActivityShown = await hub.activityManager.checkGoldResultActList(String(coinsWon));
  if (!isActivityShown && isSettlementInFront()) void hub.deskManager.checkGoldLeave(null, POOR);
}

/** Reports the result of a hand in a coin room to the analytics, and offers new players their gifts. */
export function reportHandResult(score: number): void {
  const { gameID, goldSiteID, deskID } = globalData;
  const room = roomRow(goldSiteID);
  const { gold_bean: coins, all_ju: playedHands } = me();
  const [roomChange] = againCheckNextSessions();

  report('c_gold_game_end', {
    game_id: gameID,
    game_rule: room?.playId,
    room_id: goldSiteID,
    room_level: room?.roomlve ?? 0,
    desk_id: deskID,
    cur_golds: coins,
    golds_value: score,
    is_roomlevel_up: roomChange === HIGHER_ROOM,
    is_roomlevel_down: roomChange === LOWER_ROOM,
  });

  const isNewcomer = playedHands < NEWCOMER_HANDS;
  if (isNewcomer && !isWatching()) {
    void giftOffers.run(() => hub.userManager.queueOffer(firstGifts, [UI_NAME.uiGamediss]));
  }
}
