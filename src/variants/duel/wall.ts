import { globalData } from '../../core/state/GlobalData.ts';
import { ruleValue } from '../../table/client/roomOf.ts';

/** Index in the list of any room's rules, which can leave out the flowers. */
const NO_FLOWERS_RULE = 4;
/** Indexes in the list of a friend room's rules, which can leave out the flowers and the treasure tile. */
const [FRIENDS_NO_FLOWERS_RULE, FRIENDS_NO_TREASURE_RULE] = [0, 1];
const [ALL_TILES, FLOWERS, TREASURE_TILES] = [72, 8, 1];

const isChosen = (index: number) => ruleValue(index) === 1;

/** Counts the tiles that are dealt or drawn. The treasure tile is turned up before the first discard. */
export function countWallTiles(): number {
  const areFriends = globalData.isAmongFriends();
  const hasNoFlowers = isChosen(NO_FLOWERS_RULE) || (areFriends && isChosen(FRIENDS_NO_FLOWERS_RULE));
  const hasNoTreasure = areFriends && isChosen(FRIENDS_NO_TREASURE_RULE);
  return ALL_TILES - (hasNoFlowers ? FLOWERS : 0) - (hasNoTreasure ? 0 : TREASURE_TILES);
}
