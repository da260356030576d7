import { globalData } from '../../core/state/GlobalData.ts';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { STAMINA } from './propIds.ts';
import { stamina } from './stamina.ts';

export interface Use {
  prop_id: number;
  prop_num: number;
}

const left = (item: number): number =>
  item === STAMINA ? stamina.amount : hub.userBagManager.getValidItemCountById(item);

/** Where it stands what there was before a use without an answer: on a bad line the page is often loaded anew. */
const keyOf = (item: number): string => `doubted_use_${globalData.myUid}_${item}`;

/** Whether it was taken by an earlier try that got no answer. */
export const isPaidAlready = ({ prop_id, prop_num }: Use): boolean =>
  left(prop_id) + prop_num <= Number(storage.get(keyOf(prop_id)));

/** How often a prop can be used before more has to be got. */
export const usesLeft = (prop_id: number): number => left(prop_id) + +isPaidAlready({ prop_id, prop_num: 1 });

/**
 * Takes what a game or a prop costs; false when that failed. Only what is left tells later whether it was taken without
 * an answer: then it pays for the next time.
 */
export async function useUp(use: Use, schema_type: number, room_id: number): Promise<boolean> {
  const key = keyOf(use.prop_id);
  // Changes of the bag are told to every screen, those of stamina only where it is looked at.
  if (use.prop_id === STAMINA && storage.get(key)) await stamina.pull();
  let isTaken = true;
  if (!isPaidAlready(use)) {
    storage.set(key, `${left(use.prop_id)}`);
    const reply = await hub.userBagManager.useUp([use], undefined, undefined, { schema_type, room_id });
    if (!reply) return false;
    isTaken = reply.ret === 1;
  }
  storage.remove(key);
  return isTaken;
}
