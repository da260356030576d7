import type { Prop } from '../../core/wire/Prop.ts';
import type { Node } from '../../engine/Node.ts';
import { showItemTip } from '../../hall/widgets/itemTip.ts';
import { showRewards } from '../../hall/widgets/rewardCells.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';

/** Shows rewards next to each other. A tap on one shows its description. */
export function showGifts(container: Node, props: readonly Prop[], side: number): void {
  showRewards(container, props, side);
  for (const [index, { prop_id }] of props.entries()) {
    const cell = container.children[index]!;
    UIEventListener.Get(cell).Click(() => showItemTip(prop_id, cell));
  }
}
