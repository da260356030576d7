import { D } from '../../../core/config/D.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import type { RewardRow } from '../../../services/player/items.ts';

/** A prize that can be on one of the three cards in the red envelope game. */
export interface Gift {
  name: string;
  icon: string;
  isSuper: boolean;
  row?: RewardRow;
}

/** Returns the prizes on the three cards. The server sends them with the best one first. */
export function giftsOf(gifts: readonly { gift_id: number }[]): Gift[] {
  return gifts.map(({ gift_id }, index) => {
    const row: RewardRow | undefined = D.rewardConfig[gift_id];
    return { name: row?.reward_name ?? '', icon: row?.reward_icon ?? '', isSuper: index === 0, row };
  });
}

/** Returns the prizes in the order in which the cards show them at first, with the best one in the middle. */
export const bestInMiddle = ([first, second, ...rest]: readonly Gift[]): Gift[] => [second!, first!, ...rest];

/**
 * Returns the prizes in an order that puts the won one on the card that the player has chosen. If the won prize is none
 * of those shown before, it replaces the one on that card.
 */
export function arrangeGifts(gifts: readonly Gift[], chosenIndex: number, wonPrize: Prop): Gift[] {
  const arranged = [...gifts];
  const prizeIndex = gifts.findIndex(({ row }) => !!row && isPrizeOf(row, wonPrize));
  if (prizeIndex < 0) {
    arranged[chosenIndex] = giftFor(wonPrize);
    return arranged;
  }

  // The won prize and the one on the chosen card change places.
  arranged[prizeIndex] = gifts[chosenIndex]!;
  arranged[chosenIndex] = gifts[prizeIndex]!;
  return arranged;
}

function isPrizeOf(row: RewardRow, { prop_id: itemId, prop_num: count }: Prop): boolean {
  return row.prop_ids[0] === itemId && Number(row.prop_nums[0]) === Number(count);
}

function giftFor({ prop_id: itemId, prop_num: count }: Prop): Gift {
  const item = D.itemList[itemId];
  return { name: `${item?.itemName ?? ''}x${count}`, icon: item?.itemIcon ?? '', isSuper: false };
}
