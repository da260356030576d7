import { BfStatus } from '../../core/state/BfStatus.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { OneAtATime } from '../../core/tools/OneAtATime.ts';
import { successOrShowFailure } from '../../core/tools/replies.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';

/** `err_id` of the reply if the player can't pay for the item that they want to throw. */
const NO_MONEY = 1017001;

/** Players tap again if the reply is late. They would have to pay for each further throw, too. */
const throws = new OneAtATime();

/**
 * Asks the server to throw an item at a player, and shows an error if the server refuses. Returns true if the server
 * has accepted. The animation starts for everybody with the server's push message.
 */
export async function throwAt(target: number, item: number, noMoneyText: string): Promise<boolean> {
  const { bfID, bfStatus, mySite } = globalData;
  const isWaitingForPlayers = bfID > 0 && bfStatus !== BfStatus.playing;
  if (isWaitingForPlayers || throws.isBusy) return false;

  // Only friend rooms have onlookers.
  const isOnlooker = bfID > 0 && mySite < 0;
  if (isOnlooker) {
    hub.UiToast.showToast('观战无法使用互动功能');
    return false;
  }

  const reply = await throws.run(() => requestThrow({ goods_id: item, target_user_id: target }));
  if (reply?.err_id === NO_MONEY) {
    hub.UiToast.showToast(noMoneyText);
    return false;
  }

  return !!successOrShowFailure(reply);
}

/** Sends the request that fits the kind of table: friend room, tournament or coin room. */
function requestThrow(fields: { goods_id: number; target_user_id: number }) {
  const { bfID: friendRoom, matchID: tournament, goldSiteID: coinRoom, deskID: key } = globalData;
  if (friendRoom > 0) return request(Hall.throwItemInFriendRoom, { bf_id: friendRoom, ...fields }, { key });
  if (tournament > 0) return request(Hall.throwItemInTournament, { desk_id: key, ...fields }, { key });
  return request(Hall.throwItemAtDesk, { room_id: coinRoom, ...fields }, { key });
}
