import { D } from '../../../../core/config/D.ts';

export interface BlindData {
  /**
   * One box contains table skins, the other hall scenes. `table` and `scene` are the rows of `rewardConfig` with the
   * possible contents; `table_prop` and `scene_prop` are the goods to buy for each box.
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

export const boxReward = ({ table, scene }: BlindData, page: number): number => (page === Page.DESK ? table : scene);
export const boxGoods = ({ table_prop, scene_prop }: BlindData, page: number): number =>
  page === Page.DESK ? table_prop : scene_prop;

/**
 * Returns what a box can contain, and whether the player already has each item. The bag lists skins instead of items,
 * so skin ids are compared.
 */
export function boxContents(reward: number, dresses: ReadonlySet<number>): BoxItem[] {
  return (D.rewardConfig[reward]?.prop_ids ?? []).flatMap((id) => {
    const itemid = D.rewardConfig[id]?.prop_ids[0] ?? 0;
    const item = D.itemList[itemid];
    return item ? [{ itemid, ishave: dresses.has(item.effectParameter ?? 0) }] : [];
  });
}
