import { D } from '../../core/config/D.ts';
import { BubbleSide, commonPropToast } from '../../core/tools/bubbles.ts';
import type { Vec3 } from '../../engine/math.ts';
import type { Node } from '../../engine/Node.ts';

/** How long a tip is shown by default, in seconds. */
const TIP_SECONDS = 1;
/** Keeps a tip open until the player taps outside it. */
export const UNTIL_TAP = 0;

/** Shows a bubble next to a node, with a description of an item. */
export function showItemTip(
  itemId: number,
  target: Node,
  offset: Vec3 = { x: 0, y: 25, z: 0 },
  seconds = TIP_SECONDS,
): void {
  const item = D.itemList[itemId];
  if (item) showTip({ title: item.itemName, desc: item.itemDes, url: item.itemIcon }, target, offset, seconds);
}

/** Like `showItemTip`, for a reward that combines several items. */
export function showRewardTip(rewardId: number, target: Node): void {
  const reward = D.rewardConfig[rewardId];
  if (reward) showTip({ title: reward.reward_name, desc: reward.reward_info ?? '', url: reward.reward_icon }, target);
}

/** Shows a bubble next to a node, with any title, description and picture. */
export function showTip(tip: object, target: Node, offset: Vec3 = { x: 0, y: 25, z: 0 }, seconds = TIP_SECONDS): void {
  const closesOnTapOutside = true;
  commonPropToast(
    'ui_common://prefab/uiproptoast_new',
    'UiPropToast_New',
    tip,
    target,
    BubbleSide.RIGHT,
    seconds,
    closesOnTapOutside,
    null,
    offset,
  );
}
