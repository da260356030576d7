import type { Node } from '../../../../engine/Node.ts';
import { itemCountText } from '../../../../services/player/me.ts';
import { group, image, text } from '../../../../ui/kit/elements/basic.ts';
import { rewardCell } from '../../../../ui/kit/elements/rewards.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { showReward } from '../../../widgets/rewardCells.ts';
import type { LoveItemRow } from '../rules/rows.ts';

/**
 * Cell for an item that can be given to an assistant. It shows how many the player has, and how many points each one
 * adds to her experience, energy or closeness.
 */
export const propCell = group(
  { size: [104, 136] },
  {
    'item@': rewardCell({ side: 100, at: [0, 18] }),
    'special@': image('art://card-heart', { at: [-36, 58], size: [36, 36] }),
    'addval@Label': text('', { at: [0, -52], fontSize: 20, weight: 700, color: INK.sum }),
  },
);

export function showProp(node: Node, { id, addval }: LoveItemRow, isDouble: boolean): void {
  const parts = fieldsOf(node, propCell);
  showReward(parts.item, { prop_id: id, prop_num: itemCountText(id) });
  parts.special.active = isDouble;
  parts.addval.text = `+${addval}${isDouble ? '(双倍)' : ''}`;
}
