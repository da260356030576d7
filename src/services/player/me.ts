import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { COINS, DIAMONDS } from './items.ts';

/** Returns the record of the player who is signed in. */
export const me = () => hub.userManager.getLocalUserData(globalData.myUid);

/** Returns how many of an item the player has, whether it is kept in the bag or as a balance in the record. */
export function countOf(item: number): number {
  if (item === DIAMONDS) return me().holy_bean;
  return item === COINS ? me().gold_bean : hub.userBagManager.getValidItemCountById(item);
}
