/*
 * Derives rewards from the packs on sale, so their contents are written down only once.
 */
import type { TableRows } from '../resources.ts';
import { packs } from '../sales/packs.ts';

/**
 * Packs with a single entry or none get no row; the others use their `goods_id` as the
 * `reward_id`.
 */
export const rewardConfig: TableRows<'rewardConfig'>['rows'] = packs
  .filter(({ content }) => content.length > 1)
  .map(({ goods_id, goods_name, content }) => ({
    reward_id: goods_id,
    reward_name: goods_name,
    prop_ids: content.map(([item]) => item),
    prop_nums: content.map(([, count]) => count),
  }));
