import { currencyOfItem } from '../../core/config/currencies.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { formatItemNum } from '../../core/tools/numbers.ts';
import { hub } from '../../hub.ts';

/** Returns the record of the player who is signed in. */
export const me = () => hub.userManager.getLocalUserData(globalData.myUid);

/**
 * Returns how many of an item the player has, whether it is kept in the bag or as a balance in the record. To show this
 * number, use `itemCountText`.
 */
export function countOf(item: number): number {
  const { balanceField } = currencyOfItem(item);
  return balanceField ? me()[balanceField] : hub.userBagManager.getValidItemCountById(item);
}

/**
 * Returns a text with how many of an item the player has. It is empty until the server has sent that number, because
 * players would take a 0 for the loss of their items. `write` formats the number.
 */
export function itemCountText(item: number, write = (count: number) => formatItemNum(item, count)): string {
  const isInRecord = !!currencyOfItem(item).balanceField;
  const isLoaded = isInRecord ? !!me().name : hub.userBagManager.isBagLoaded;
  return isLoaded ? write(countOf(item)) : '';
}
