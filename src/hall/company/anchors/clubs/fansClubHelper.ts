import { D } from '../../../../core/config/D.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { hub } from '../../../../hub.ts';
import { request } from '../../../../net/request.ts';
import { currentRoom } from '../../../../services/rooms/roomRows.ts';
import { done } from '../../../../services/shared/replies.ts';
// Tables and the activity centre show these pictures without any of the windows.
import '../banner.ts';
import './cardPictures.ts';

declare module '../../../../hub.ts' {
  interface Hub {
    fansClubHelper: typeof fansClubHelper;
  }
}

/** The requests about streamers' clubs. Where nothing else is said the reply comes as it is, null without one. */
export const fansClubHelper = {
  getFansClubList: () => request(149001),
  getFansClubInfo: (id: number) => request(149002, { id }),
  leaveFansClub: (id: number) => request(149006, { id }),
  /** Wears the club's card, or takes it off: the reply names the one that is worn then. */
  wearFansCard: (id: number) => request(149007, { id }),

  /** Whose cards players wear, in the order asked. */
  getUserFansCardState: (user_id: number[], game_id = 0, desk_id = 0) => request(149003, { user_id, game_id, desk_id }),

  /** The card itself comes as a push. */
  async buyFansCard(clubId: number): Promise<void> {
    const goods = D.fans[clubId]?.entry_cost;
    if (goods) await hub.shopManager.buy(goods);
  },

  /** Shows a streamer's fans what he has won; true when it has reached them. */
  async anchorShare(win: object, endTime: number): Promise<boolean> {
    const { gameID: gameid, deskID: deskid } = globalData;
    const data = JSON.stringify({ ...win, gameid, deskid, roomid: currentRoom(), type: 1, endTime });
    return !!done(await request(149004, { data, game_id: gameid }));
  },
};
