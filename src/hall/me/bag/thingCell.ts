/*
 * Lays out the cell that both `ThingsPage` and `UiHallBag` use in their lists. They fill in the
 * picture and name, and switch `selectFrame` and `redPoint` on or off for each item.
 */
import { group, text } from '../../../ui/kit/elements/basic.ts';
import { dot } from '../../../ui/kit/elements/marks.ts';
import { rewardCell } from '../../../ui/kit/elements/rewards.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';

const CELL = [136, 150] as const;
/** Cell for an item in a bag. */
export const thingCell = group(
  { size: CELL },
  {
    ground: rowCard({ size: CELL }, {}),
    'selectFrame@': rowCard({ size: CELL, state: 'chosen' }, {}),
    'goods@': rewardCell({ at: [0, 14], side: 100 }),
    'goodsLabel@Label': text('', { at: [0, -56], size: [130, 28], fit: 'cut', fontSize: 20, weight: 700 }),
    'redPoint@': dot({ at: [58, 62] }),
  },
);
