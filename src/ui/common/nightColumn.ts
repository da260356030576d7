/*
 * Draws a night panel as the background of a node and stacks the given children in a column on it.
 */
import { Layout } from '../../engine/widgets/Layout.ts';
import { element, image } from '../kit/elements/basic.ts';
import { addKids, type Checked, type Element, type Fields, type Kids, type NodeProps } from '../kit/layout.ts';
import { nightPanel } from '../kit/skins/parts.ts';

/** Dark panel whose height fits the texts in it. */
export function nightColumn<K extends Kids>(
  place: NodeProps,
  kids: K & Checked<K>,
): Element<'Layout' | 'Sprite' | 'UITransform', Fields<K>> {
  return element<'Layout' | 'Sprite', Fields<K>>(place, (node) => {
    // The picture goes onto the node itself, not onto a child, so it isn't an entry of the column.
    image(nightPanel(16), place).build(node);
    addKids(node, kids);
    node.addComponent(Layout, { kind: 'column', spacingY: 6, padding: [18, 16, 18, 18] });
  });
}
