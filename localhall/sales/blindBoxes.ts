import { ownsDress, type Prop } from '../handlers/bagItems.ts';
import type { Player } from '../Players.ts';
import { randomItem } from '../random.ts';
import { rewardOf } from '../rewards.ts';
import { itemList } from '../tables/itemList.ts';

/** Rewards that a blind box can still give the player: skins that they don't own permanently. */
export function remainingRewards(player: Player, box: number): Prop[][] {
  return rewardOf(box)
    .map(({ prop_id }) => rewardOf(prop_id))
    .filter(([first]) => {
      const item = itemList.rows.find(({ itemId }) => itemId === first?.prop_id);
      return item && !ownsDress(player, item.effectParameter ?? 0);
    });
}

export function openBox(player: Player, box: number): Prop[] {
  const available = remainingRewards(player, box);
  return available.length ? randomItem(available) : [];
}
