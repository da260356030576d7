import { D } from '../../core/config/D.ts';
import { format } from '../../core/tools/numbers.ts';
import type { Prop } from '../../core/wire/Prop.ts';
import { rewardOf } from '../../services/player/items.ts';

/** Rows of `globalConfig` for a new player's two gifts: one before the first hand, and one after it. */
export const Stage = { FIRST: 63, SECOND: 64 } as const;
export type Stage = (typeof Stage)[keyof typeof Stage];

/** Which gifts the player has claimed. A gift that is 0 or undefined hasn't been claimed yet. */
export interface Gifts {
  is_reward_0?: number;
  is_reward_1?: number;
}

export interface GiftView {
  name: string;
  count: string;
  icon: string;
}

/** Returns the stage whose gift the new player can claim, or null if both have been claimed. */
export function stageOf({ is_reward_0, is_reward_1 }: Gifts): Stage | null {
  if (!is_reward_0) return Stage.FIRST;
  return is_reward_1 ? null : Stage.SECOND;
}

export const rewardsOf = (stage: Stage): Prop[] => rewardOf(D.globalConfig[stage]?.globalInt32);

/**
 * Returns the gifts to show for a stage. In the first stage they include a box that the player gets after the first
 * hand.
 */
export function giftsOf(stage: Stage): GiftView[] {
  const gifts = rewardsOf(stage).map(giftViewOf);
  if (stage !== Stage.FIRST) return gifts;

  const laterGiftId = D.globalConfig[stage]?.globalInt64 ?? 0;
  const laterGift = D.rewardConfig[laterGiftId];
  if (laterGift) {
    const { reward_name: count = '', reward_icon: icon = '' } = laterGift;
    gifts.push({ name: '首局后获得', count, icon });
  }

  return gifts;
}

function giftViewOf({ prop_id, prop_num }: Prop): GiftView {
  const amount = typeof prop_num === 'string' ? prop_num : format(prop_num);
  const item = D.itemList[prop_id];
  if (!item) return { name: '', count: amount, icon: '' };

  // If the item has a unit, the amount and the unit come before the name. Otherwise, the amount comes after it.
  const { itemName: name, itemUnit: unit, itemIcon: icon = '' } = item;
  const count = unit ? amount + unit + name : `${name}*${amount}`;
  return { name, count, icon };
}
