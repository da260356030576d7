import { BfStatus } from '../../core/state/BfStatus.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { successOrShowFailure } from '../../core/tools/replies.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';

const NO_MONEY = 1017001;

/**
 * Requests a throw at a player and shows an error if it is refused. The animation starts for everybody with the
 * server's push message.
 */
export async function throwAt(target_user_id: number, goods_id: number, noMoneyText: string): Promise<boolean> {
  const { bfID, bfStatus, matchID, goldSiteID, deskID: key } = globalData;
  if (bfID > 0 && bfStatus !== BfStatus.playing) return false;
  const fields = { goods_id, target_user_id };
  const reply =
    bfID > 0
      ? await request(Hall.throwItemInFriendRoom, { bf_id: bfID, ...fields }, { key })
      : matchID > 0
        ? await request(Hall.throwItemInTournament, { desk_id: key, ...fields }, { key })
        : await request(Hall.throwItemAtDesk, { room_id: goldSiteID, ...fields }, { key });
  if (reply?.err_id !== NO_MONEY) return !!successOrShowFailure(reply);
  hub.UiToast.showToast(noMoneyText);
  return false;
}
