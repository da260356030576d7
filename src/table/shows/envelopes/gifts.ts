import { D } from '../../../core/config/D.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import type { RewardRow } from '../../../services/player/items.ts';

/** What the face of a card shows. */
export interface Gift {
  name: string;
  icon: string;
  isSuper: boolean;
  row?: RewardRow;
}

/** Returns the gifts of a step, with the best one first. */
export function giftsOf(gifts: readonly { gift_id: number }[]): Gift[] {
  return gifts.map(({ gift_id }, at) => {
    const row: RewardRow | undefined = D.rewardConfig[gift_id];
    return { name: row?.reward_name ?? '', icon: row?.reward_icon ?? '', isSuper: at === 0, row };
  });
}

/** The order in which the gifts are shown first, with the best in the middle. */
export const bestInMiddle = ([first, second, ...rest]: readonly Gift[]): Gift[] => [second!, first!, ...rest];

/** Puts the prize under the card that was pressed. If it is none of the gifts, it replaces the one there. */
export function laidOpen(gifts: readonly Gift[], pressed: number, won: Prop): Gift[] {
  const arranged = [...gifts];
  const at = arranged.findIndex(
    ({ row }) => row?.prop_ids[0] === won.prop_id && Number(row.prop_nums[0]) === Number(won.prop_num),
  );
  if (at >= 0) [arranged[at], arranged[pressed]] = [arranged[pressed]!, arranged[at]!];
  else {
    const item = D.itemList[won.prop_id];
    arranged[pressed] = { name: `${item?.itemName ?? ''}x${won.prop_num}`, icon: item?.itemIcon ?? '', isSuper: false };
  }
  return arranged;
}
