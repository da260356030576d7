import { globalData } from '../../core/state/GlobalData.ts';
import { formatItemNum } from '../../core/tools/numbers.ts';
import { hub } from '../../hub.ts';
import { COINS, DIAMONDS } from './items.ts';

/** Returns the record of the player who is signed in. */
export const me = () => hub.userManager.getLocalUserData(globalData.myUid);

/**
 * Returns how many of an item the player has, whether it is kept in the bag or as a balance in the record. To show this
 * number, use `itemCountText`.
 */
export function countOf(item: number): number {
  if (item === DIAMONDS) return me().holy_bean;
  return item === COINS ? me().gold_bean : hub.userBagManager.getValidItemCountById(item);
}

/**
 * Returns a text with how many of an item the player has. It is empty until the server has sent that number, because
 * players would take a 0 for the loss of their items. `write` formats the number.
 */
export function itemCountText(item: number, write = (count: number) => formatItemNum(item, count)): string {
  const isBalance = item === DIAMONDS || item === COINS;
  const isLoaded = isBalance ? !!me().name : hub.userBagManager.isBagLoaded;
  return isLoaded ? write(countOf(item)) : '';
}
