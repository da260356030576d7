import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { COINS, DIAMONDS } from './items.ts';

/** The player's own record. */
export const me = () => hub.userManager.getLocalUserData(globalData.myUid);

/** How many of an item the player has, whether it lies in the bag or has a balance of its own. */
export function countOf(item: number): number {
  if (item === DIAMONDS) return me().holy_bean;
  return item === COINS ? me().gold_bean : hub.userBagManager.getValidItemCountById(item);
}
