import { D } from '../../../../core/config/D.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { successOrNull } from '../../../../core/tools/replies.ts';
import { Hall } from '../../../../core/wire/hallMessages.ts';
import { hub } from '../../../../hub.ts';
import { request } from '../../../../net/request.ts';
import { currentRoom } from '../../../../services/rooms/roomRows.ts';
// Registers the pictures here, because tables and the activity center show them without loading the streamers' windows.
import '../banner.ts';
import './cardPictures.ts';

declare module '../../../../hub.ts' {
  interface Hub {
    fansClubHelper: typeof fansClubHelper;
  }
}

/**
 * The requests for streamers' fan clubs. Unless stated otherwise, they return the response as it is, or null if there
 * is none.
 */
export const fansClubHelper = {
  getFansClubList: () => request(Hall.getClubs),
  getFansClubInfo: (id: number) => request(Hall.getClubDetail, { id }),
  leaveFansClub: (id: number) => request(Hall.leaveClub, { id }),
  /** Equips the club's card, or removes it. The response names the card that is equipped afterwards. */
  wearFansCard: (id: number) => request(Hall.toggleClubCard, { id }),

  /** Returns the cards that players have equipped, in the order of the request. */
  getUserFansCardState: (user_id: number[]) => request(Hall.getClubCards, { user_id, game_id: 0, desk_id: 0 }),

  /** Buys the club's card, which arrives with a push message. */
  async buyFansCard(clubId: number): Promise<void> {
    const goods = D.fans[clubId]?.entry_cost;
    if (goods) await hub.shopManager.buy(goods);
  },

  /** Shows a streamer's win to their fans. Returns true if the server has passed it on. */
  async anchorShare(win: object, endTime: number): Promise<boolean> {
    const { gameID: gameid, deskID: deskid } = globalData;
    const data = JSON.stringify({ ...win, gameid, deskid, roomid: currentRoom(), type: 1, endTime });
    return !!successOrNull(await request(Hall.shareWithClub, { data, game_id: gameid }));
  },
};
