import { D } from '../../../../core/config/D.ts';

export interface BlindData {
  /**
   * One mystery box contains table skins, the other hall scenes. `table` and `scene` are the rows of `rewardConfig`
   * with the possible contents; `table_prop` and `scene_prop` are the goods that the player buys to open each box.
   */
  table: number;
  table_prop: number;
  scene: number;
  scene_prop: number;
}

export const Page = { DESK: 0, SCENE: 1 } as const;

export interface BoxItem {
  itemid: number;
  ishave: boolean;
}

/** Returns the row of `rewardConfig` that lists what the mystery box on a page of the window can contain. */
export const boxReward = ({ table, scene }: BlindData, page: number): number => (page === Page.DESK ? table : scene);
/** Returns the goods that the player buys to open the mystery box on a page of the window. */
export const boxGoods = ({ table_prop, scene_prop }: BlindData, page: number): number =>
  page === Page.DESK ? table_prop : scene_prop;

/**
 * Returns what a mystery box can contain, and whether the player already has each item. The bag lists skins instead of
 * items, so skin ids are compared.
 */
export function boxContents(boxRewardId: number, ownedSkins: ReadonlySet<number>): BoxItem[] {
  const rewardIds = D.rewardConfig[boxRewardId]?.prop_ids ?? [];
  const contents: BoxItem[] = [];
  for (const rewardId of rewardIds) {
    const itemid = D.rewardConfig[rewardId]?.prop_ids[0] ?? 0;
    const item = D.itemList[itemid];
    if (item) contents.push({ itemid, ishave: ownedSkins.has(item.effectParameter ?? 0) });
  }

  return contents;
}
