import { kShopMenu } from '../../core/constants/menus.ts';
import type { Node } from '../../engine/Node.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { text } from '../../ui/kit/elements/basic.ts';
import { roundBtn } from '../../ui/kit/elements/buttons.ts';
import { buildNode, type NodeProps } from '../../ui/kit/layout.ts';

const MAX_COUNT = 99;

/** Returns how many the player has of the first of these items that they own; 0 if they own none. */
export const ownedItemCount = (...items: number[]): number =>
  items.map((item) => hub.userBagManager.getValidItemCountById(item)).find((count) => count > 0) ?? 0;

export const openShop = (item: number): void => showForm('uiShoppingMallEx', kShopMenu.PROP, item);

/** Round button for an item from the bag, with the number of items left. */
export class ToolButton {
  readonly node: Node;
  private readonly number: Label;

  constructor(parent: Node, icon: string, place: NodeProps, onClick: () => void) {
    this.node = buildNode(roundBtn(icon, { size: [56, 56], iconSize: 42, ...place }), icon, parent);

    const labelProps = {
      at: [20, -20],
      fontSize: 20,
      weight: 900,
      color: '#ffffff',
      outline: '#7C0F18',
      outlineWidth: 6,
    };

    this.number = buildNode(text('', labelProps as object), 'num', this.node).component(Label)!;
    UIEventListener.forQuickTaps(this.node).Click(onClick);
  }

  show(count: number): void {
    this.number.text = count > 0 ? String(Math.min(MAX_COUNT, count)) : '';
  }
}
