import { globalData } from '../core/state/GlobalData.ts';
import { type Seat, seatAt, type View, viewOf, type Wind, windOf } from './protocol/seats.ts';

/**
 * Rotation of the arrow that points to the player who gave a tile, in degrees. The first index is the screen position
 * of the player who took the tile, the second one that of the player who gave it. 1 marks positions that can't occur,
 * because nobody takes their own tile.
 */
const ARROW_ANGLES = [
  [1, -90, 0, 90],
  [180, 1, 0, -90],
  [180, -90, 1, 90],
  [180, -90, 0, 1],
];

/** First and last tile value of each type of tile, starting with type 1: the three suits, flowers and treasures. */
const TILE_TYPES = [
  { first: 10, last: 18 },
  { first: 21, last: 29 },
  { first: 32, last: 40 },
  { first: 46, last: 53 },
  { first: 54, last: 55 },
];
const [FLOWER_TYPE, TREASURE_TYPE] = [4, 5];

/**
 * Functions about the seats, players and tiles at the current table. Functions that convert between seats, positions on
 * the screen and players return -1 if there is no such seat, position or player.
 */
export const mjTools = {
  get ownerSite(): Seat {
    return globalData.ownerSite;
  },

  site_2_index: (site: Seat): View => viewOf(site, globalData.pNumMax, globalData.ownerSite),
  index_2_site: (index: View): Seat => seatAt(index, globalData.pNumMax, globalData.ownerSite),
  site_2_fengIdx: (site: Seat): Wind => windOf(site, globalData.pNumMax),

  getUidToSiteInGame: (uid: number): Seat => globalData.deskPlayers.find((player) => player.uid === uid)?.site ?? -1,
  getuidBySite: (site: Seat): number => globalData.deskPlayers.find((player) => player.site === site)?.uid ?? -1,

  getPlayersUid: () =>
    globalData.deskPlayers.flatMap(({ uid, site }) =>
      uid ? [{ site, userID: uid, index: mjTools.site_2_index(site) }] : [],
    ),

  /** The seat opposite the player, or -1 at a table for three. Unused so far; meant for games with partners. */
  get get_duijia_site(): Seat {
    return mjTools.index_2_site(2);
  },

  getArrowAngle: (takerView: View, giverView: View): number => ARROW_ANGLES[takerView]?.[giverView] ?? 0,
  getOptArrowData: (options: readonly { arrow: { from: Seat; visible: boolean } }[], takerView: View) =>
    options.map(({ arrow: { from, visible } }) => ({
      visible,
      angle: mjTools.getArrowAngle(takerView, mjTools.site_2_index(from)),
    })),

  /** Returns the type of a tile: 1 to 3 for the suits, 4 for flowers, 5 for treasures, and 0 for all others. */
  getCardType: (value: number): number => {
    const index = TILE_TYPES.findIndex(({ first, last }) => value >= first && value <= last);
    return index + 1;
  },
  isHuaPai: (value: number): boolean => mjTools.getCardType(value) === FLOWER_TYPE,
  isBaoPai: (value: number): boolean => mjTools.getCardType(value) === TREASURE_TYPE,
};
