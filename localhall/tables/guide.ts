import type { TableRows } from '../resources.ts';

/** The gifts of a new player's first three days, as the window shows them. */
// biome-ignore format: a table
export const guide: TableRows<'guide'> = {
  id: 'id',
  rows: [
    { id: 1, rewardid: [311, 312], btn_text: ['直接领取', '订阅领双倍'], btn_state: [4], btn_Magnification: [2] },
    { id: 2, rewardid: [311, 312], btn_text: ['直接领取', '看视频领取'], btn_state: [2], btn_Magnification: [2] },
    { id: 3, rewardid: [313, 314], btn_text: ['直接领取', '看视频领取', '收藏领三倍'], btn_state: [2, 5], btn_Magnification: [2, 3] },
  ],
};
