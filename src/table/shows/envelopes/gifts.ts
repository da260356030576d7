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
  return gifts.map(({ gift_id }, index) => {
    const row: RewardRow | undefined = D.rewardConfig[gift_id];
    return { name: row?.reward_name ?? '', icon: row?.reward_icon ?? '', isSuper: index === 0, row };
  });
}

/** The order in which the gifts are shown first, with the best in the middle. */
export const bestInMiddle = ([first, second, ...rest]: readonly Gift[]): Gift[] => [second!, first!, ...rest];

/** Puts the prize under the card that was pressed. If it is none of the gifts, it replaces the one there. */
export function arrangeGifts(gifts: readonly Gift[], chosenIndex: number, wonPrize: Prop): Gift[] {
  const arranged = [...gifts];
  const prizeIndex = arranged.findIndex(({ row }) => !!row && isPrizeOf(row, wonPrize));
  if (prizeIndex < 0) arranged[chosenIndex] = giftFor(wonPrize);
  else {
    arranged[prizeIndex] = gifts[chosenIndex]!;
    arranged[chosenIndex] = gifts[prizeIndex]!;
  }
  return arranged;
}

function isPrizeOf(row: RewardRow, { prop_id, prop_num }: Prop): boolean {
  return row.prop_ids[0] === prop_id && Number(row.prop_nums[0]) === Number(prop_num);
}

function giftFor({ prop_id, prop_num }: Prop): Gift {
  const item = D.itemList[prop_id];
  return { name: `${item?.itemName ?? ''}x${prop_num}`, icon: item?.itemIcon ?? '', isSuper: false };
}
