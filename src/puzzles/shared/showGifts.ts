import type { Prop } from '../../core/wire/Prop.ts';
import type { Node } from '../../engine/Node.ts';
import { showItemTip } from '../../hall/widgets/itemTip.ts';
import { showRewards } from '../../hall/widgets/rewardCells.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';

/** Shows rewards next to each other. A tap on one shows its description. */
export function showGifts(holder: Node, props: readonly Prop[], side: number): void {
  showRewards(holder, props, side);
  for (const [at, { prop_id }] of props.entries()) {
    const cell = holder.children[at]!;
    UIEventListener.Get(cell).Click(() => showItemTip(prop_id, cell));
  }
}
