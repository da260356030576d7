import { D } from '../../../../core/config/D.ts';

export interface BlindData {
  /** The box of desks and that of hall scenes: what they can hold, and the goods. */
  table: number;
  table_prop: number;
  scene: number;
  scene_prop: number;
}

export const Page = { DESK: 0, SCENE: 1 } as const;

export interface Content {
  itemid: number;
  ishave: boolean;
}

export const rewardOf = ({ table, scene }: BlindData, page: number): number => (page === Page.DESK ? table : scene);
export const goodsOf = ({ table_prop, scene_prop }: BlindData, page: number): number =>
  page === Page.DESK ? table_prop : scene_prop;

/** What a box can hold, and which of it the player has already: the bag tells of dresses, not of items. */
export function contentsOf(reward: number, dresses: ReadonlySet<number>): Content[] {
  return (D.rewardConfig[reward]?.prop_ids ?? []).flatMap((id) => {
    const itemid = D.rewardConfig[id]?.prop_ids[0] ?? 0;
    const item = D.itemList[itemid];
    return item ? [{ itemid, ishave: dresses.has(item.effectParameter ?? 0) }] : [];
  });
}
