import { D } from '../../../../core/config/D.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { image, text } from '../../../../ui/kit/elements/basic.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { card } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf, type NodeProps } from '../../../../ui/kit/layout.ts';
import { showItemTip } from '../../../widgets/itemTip.ts';

const itemCell = card(
  { size: [108, 124] },
  {
    'icon@Sprite': image(null, { at: [0, 16], size: [72, 72] }),
    'desc@Label': text('', { at: [0, -42], size: [100, 30], fit: 'shrink', fontSize: 19, weight: 700 }),
  },
);
/** The number of items that fit into the row at full size. */
const FULL_SIZE_COUNT = 4;

/** A row for the items of an offer, each with its name. */
export const offerItemsRow = (place: NodeProps = {}) => autoLayout({ ...place, layout: { spacingX: 10 } }, {});

export interface OfferItem {
  name?: string;
  /** Address of the picture of an item in the offer. */
  icon?: string;
  /** Called with the item's cell when the player taps it, to show more information next to it. */
  showDetails?: (cell: Node) => void;
}

/** Returns what the row shows for an item: its picture, and its name followed by `amount`. */
export function offerItem(id: number, amount: string): OfferItem {
  const { itemName = '', itemIcon: icon } = D.itemList[id] ?? {};
  return { name: itemName + amount, icon, showDetails: (cell) => showItemTip(id, cell) };
}

/** Shows the items of an offer as large as the row allows, enlarged at most by the factor `scale`. */
export function showOfferItems(row: Node, items: readonly OfferItem[], scale = 1): void {
  const largestFittingScale = FULL_SIZE_COUNT / items.length;
  row.setScale(Math.min(scale, largestFittingScale));

  repeat(row, itemCell, items, (node, item) => {
    const { icon, desc } = fieldsOf(node, itemCell);
    desc.text = item.name ?? '';
    void hub.util_ui.setStatic(icon, { url: item.icon }, null);
    UIEventListener.Get(node).Click(() => item.showDetails?.(node));
  });
}
