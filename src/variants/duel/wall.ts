import { globalData } from '../../core/state/GlobalData.ts';
import { currentOptions } from '../../table/client/roomOf.ts';

const [ALL_TILES, FLOWERS, TREASURE_TILES] = [72, 8, 1];

/** Counts the tiles that are dealt or drawn. The treasure tile is turned up before the first discard. */
export function countWallTiles(): number {
  const friendsOptions = globalData.isAmongFriends() ? currentOptions(4040) : {};
  const hasNoFlowers = currentOptions(4115).noFlowers === 1 || friendsOptions.noFlowers === 1;
  const hasNoTreasure = friendsOptions.noTreasure === 1;
  return ALL_TILES - (hasNoFlowers ? FLOWERS : 0) - (hasNoTreasure ? 0 : TREASURE_TILES);
}
