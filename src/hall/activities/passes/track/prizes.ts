import { D } from '../../../../core/config/D.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';
import type { Node } from '../../../../engine/Node.ts';
import { dressOf } from '../../../../services/player/items.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { group, image } from '../../../../ui/kit/elements/basic.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { rewardCell } from '../../../../ui/kit/elements/rewards.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { showItemTip } from '../../../widgets/itemTip.ts';
import { showReward } from '../../../widgets/rewardCells.ts';
import { sparkles } from './Glow.ts';

const CELL_SIZE = 84;
/** How long the description of a reward is shown, in seconds. */
const TIP_SECONDS = 2;

/** A reward of a pass, with a tick once it has been claimed and a lock while it isn't available. */
const prizeCell = group(
  { size: [CELL_SIZE, CELL_SIZE] },
  {
    'cell@': rewardCell({ side: CELL_SIZE }),
    'stars@': sparkles,
    'done@': image('art://glyph-check', { size: [54, 54], color: '#128562', hidden: true }),
    'lock@': image('art://game-lock', { at: [CELL_SIZE / 2 - 12, CELL_SIZE / 2 - 12], size: [36, 36], hidden: true }),
  },
);

interface PrizeView {
  isClaimed?: boolean;
  isLocked?: boolean;
  /** Called when the reward is tapped. Without it, a tap shows the item's description. */
  tap?: () => void;
}

/** Shows a cell for each item that the client knows. The holder's layout arranges them. */
export function showPrizes(container: Node, props: readonly Prop[], view: PrizeView = {}, side = CELL_SIZE): void {
  const { isClaimed = false, isLocked = false, tap } = view;
  const knownProps = props.filter(({ prop_id }) => D.itemList[prop_id]);
  repeat(container, prizeCell, knownProps, (node, prop) => {
    const { cell, stars, done, lock } = fieldsOf(node, prizeCell);
    node.setScale(side / CELL_SIZE);
    showReward(cell, prop);
    // Skins sparkle until they can be claimed.
    stars.active = !isClaimed && !tap && !!dressOf(D.itemList[prop.prop_id]);
    cell.opacity = isClaimed ? 120 : 255;
    done.active = isClaimed;
    lock.active = isLocked && !isClaimed;
    UIEventListener.Get(node).Click(tap ?? (() => showItemTip(prop.prop_id, node, undefined, TIP_SECONDS)));
  });
}
