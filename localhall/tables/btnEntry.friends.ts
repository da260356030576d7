/*
 * Builds banner rows that differ only in id, destination and picture.
 */
import type { TableRows } from '../resources.ts';

const BANNER = 1;
const banner = (id: number, goto: number, name: string) => ({
  id,
  goto,
  icon: `hall_icon://banner-${name}`,
  scene_type: BANNER,
});

/** The rotating banners in the friends hall. */
export const btnEntry: TableRows<'btnEntry'>['rows'] = [
  banner(101, 71, 'invite'),
  banner(102, 8, 'tournament'),
  banner(103, 1, 'newgame'),
];
