import { globalData } from '../../core/state/GlobalData.ts';
import { successOrShowFailure, successOrShowRefusal } from '../../core/tools/replies.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { ANY_AGE } from '../../services/player/UserManager.ts';
import { STAMINA } from './propIds.ts';
import { stamina } from './stamina.ts';

export interface PropCost {
  prop_id: number;
  prop_num: number;
}

const amountOf = (item: number): number =>
  item === STAMINA ? stamina.amount : hub.userBagManager.getValidItemCountById(item);

/**
 * Storage key for the amount of an item that the player had before the server was asked to take some. It is removed
 * when the server responds. It must survive a reload, because players often reload the page on a slow connection.
 */
const keyOf = (item: number): string => `doubted_use_${globalData.myUid}_${item}`;

/** Whether the server has already taken the price for an earlier attempt, although its response was lost. */
export function isAlreadyPaid({ prop_id, prop_num }: PropCost): boolean {
  // Until the bag has loaded, it is empty, as if the server had taken everything.
  const isAmountKnown = prop_id === STAMINA || hub.userBagManager.isBagLoaded;
  return isAmountKnown && amountOf(prop_id) + prop_num <= Number(storage.get(keyOf(prop_id)));
}

/**
 * Waits until the player's items have loaded. Before that, `usesLeft` returns 0, and players would be led to buy props
 * that they already have. Shows an error and returns false if the items couldn't be loaded.
 */
export async function waitForItems(): Promise<boolean> {
  if (hub.userBagManager.isBagLoaded) return true;
  const response = await withWaitingOverlay(hub.userBagManager.getUserBag(ANY_AGE));
  return !!successOrShowFailure(response);
}

/** How many times a prop can be used before the player has to get more. */
export function usesLeft(prop_id: number): number {
  const paidUses = isAlreadyPaid({ prop_id, prop_num: 1 }) ? 1 : 0;
  return amountOf(prop_id) + paidUses;
}

/**
 * Takes the price of a game or a prop. Returns false if that failed. If an earlier request got no response but the
 * server has taken the price anyway, that payment counts and nothing is charged again.
 */
export async function useUp(use: PropCost, schema_type = 0, room_id = 0): Promise<boolean> {
  const key = keyOf(use.prop_id);
  const hasUnansweredUse = !!storage.get(key);
  // Fetch the current amount of stamina, to see whether the earlier request has taken some. Other items needn't be
  // fetched, because the server reports every change of them.
  if (hasUnansweredUse && use.prop_id === STAMINA) await stamina.pull();

  if (isAlreadyPaid(use)) {
    storage.remove(key);
    return true;
  }

  // Store the current amount. If the response gets lost, a lower amount will show that the server has taken the price.
  storage.set(key, `${amountOf(use.prop_id)}`);
  const response = await hub.userBagManager.useUp([use], undefined, undefined, { schema_type, room_id });
  if (!response) return false;

  storage.remove(key);
  return !!successOrShowRefusal(response);
}
