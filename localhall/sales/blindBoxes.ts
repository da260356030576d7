/*
 * Finds out what a blind box can still give a player and draws one of these rewards at random.
 * Both steps use the same filter, so a drawn skin is one that `remainingRewards` lists.
 */
import { ownsDress, type Prop } from '../handlers/bagItems.ts';
import type { Player } from '../Players.ts';
import { randomItem } from '../random.ts';
import { rewardOf } from '../rewards.ts';
import { itemList } from '../tables/itemList.ts';

/** Rewards that a blind box can still give the player: skins that they don't own permanently. */
export function remainingRewards(player: Player, box: number): Prop[][] {
  const rewards = rewardOf(box).map(({ prop_id }) => rewardOf(prop_id));
  return rewards.filter(([skin]) => skin && lacksSkin(player, skin.prop_id));
}

function lacksSkin(player: Player, item: number): boolean {
  const row = itemList.rows.find(({ itemId }) => itemId === item);
  // An item without a row counts as not lacking, which drops its reward.
  return !!row && !ownsDress(player, row.effectParameter ?? 0);
}

export function openBox(player: Player, box: number): Prop[] {
  const available = remainingRewards(player, box);
  return available.length ? randomItem(available) : [];
}
