import { globalData } from '../core/state/GlobalData.ts';
import { type Seat, type Side, seatAt, sideOf, type View, viewOf } from './protocol/seats.ts';

/** Who sits where at the table being played, seen from the own or the watched seat. What isn't there is -1. */
export const mjTools = {
  get ownerSite(): Seat {
    return globalData.ownerSite;
  },

  site_2_index: (site: Seat): View => viewOf(site, globalData.pNumMax, globalData.ownerSite),
  index_2_site: (index: View): Seat => seatAt(index, globalData.pNumMax, globalData.ownerSite),
  site_2_fengIdx: (site: Seat): Side => sideOf(site, globalData.pNumMax, globalData.ownerSite),

  getUidToSiteInGame: (uid: number): Seat => globalData.deskPlayers.find((player) => player.uid === uid)?.site ?? -1,
  getuidBySite: (site: Seat): number => globalData.deskPlayers.find((player) => player.site === site)?.uid ?? -1,
};
