import { Node } from '../../../engine/Node.ts';
import { Layout } from '../../../engine/widgets/Layout.ts';
import { Mask } from '../../../engine/widgets/Mask.ts';
import { ScrollView } from '../../../engine/widgets/ScrollView.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { Widget } from '../../../engine/widgets/Widget.ts';
import { ScrollBar } from '../../list/ScrollBar.ts';
import { addKids, buildNode, type Checked, type Element, type Fields, type Kids, type NodeProps } from '../layout.ts';
import { scrollGroove, scrollHandle } from '../skins/parts.ts';
import { element, image } from './basic.ts';

export interface ScrollOptions extends NodeProps {
  size: readonly [width: number, height: number];
  horizontal?: boolean;
  /** Places the children below each other with this gap, and makes the content as high as they need. */
  flow?: number;
  /** Whether a thin scroll bar is shown at the right edge; true by default, but never for horizontal content. */
  bar?: boolean;
}

/**
 * A scrollable view. Its children are in the node "content". Unless `flow` is given, the window's class sets the size
 * of that node. The children's origin is the middle of the node's upper edge, or of its left edge if the view scrolls
 * horizontally.
 */
export function scroll<K extends Kids>(
  options: ScrollOptions,
  kids: K & Checked<K>,
): Element<'ScrollView' | 'UITransform', Fields<K>> {
  return element<'ScrollView', Fields<K>>(options, (node) => {
    const content = addScrollView(node, options).content!;
    addKids(content, kids);

    const { flow } = options;
    if (flow !== undefined) {
      content.addComponent(Layout, { kind: 'column', align: 'start', spacingY: flow }).arrange();
    }
  });
}

/** Makes a horizontal content as wide as the row in it, and at least as wide as its visible part. */
export function fitToRow({ content }: ScrollView, row: Node): void {
  row.component(Layout)!.arrange();
  const visibleWidth = transformOf(content!.parent!).width;
  transformOf(content!).width = Math.max(visibleWidth, transformOf(row).width);
}

/** Makes a node scrollable. Its child "view" is the visible part, which clips the node "content" inside it. */
export function addScrollView(node: Node, { size, edge, horizontal = false, bar = true }: ScrollOptions): ScrollView {
  const view = node.add(new Node('view'));
  transformOf(view).setSize(...size);
  // A list that is attached to both sides of the screen also fills a wide screen.
  const isStretched = edge?.left !== undefined && edge.right !== undefined;
  if (isStretched) view.addComponent(Widget, { left: 0, right: 0 });
  view.addComponent(Mask);

  // The content grows to the right or downwards, so its anchor is at the left or upper edge.
  const content = view.add(new Node('content'));
  const contentTransform = transformOf(content);
  contentTransform.setSize(...size);
  if (horizontal) contentTransform.anchorX = 0;
  else contentTransform.anchorY = 1;

  const scrollView = node.addComponent(ScrollView, { content, horizontal, vertical: !horizontal });
  if (bar && !horizontal) addScrollBar(node, scrollView, size);

  return scrollView;
}

/** Adds a scroll bar along the right edge of a scroll view. */
function addScrollBar(node: Node, scrollView: ScrollView, [width, height]: readonly [number, number]): void {
  const grooveElement = image(scrollGroove(), { size: [10, height], at: [width / 2 + 11, 0] });
  const groove = buildNode(grooveElement, 'bar', node);
  const handle = buildNode(image(scrollHandle(), { size: [10, 60] }), 'handle', groove);
  node.addComponent(ScrollBar, { scrollView, groove, handle });
}
