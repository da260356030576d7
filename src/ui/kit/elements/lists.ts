import { Node } from '../../../engine/Node.ts';
import { Layout } from '../../../engine/widgets/Layout.ts';
import { Mask } from '../../../engine/widgets/Mask.ts';
import { ScrollView } from '../../../engine/widgets/ScrollView.ts';
import { sizeOf } from '../../../engine/widgets/UITransform.ts';
import { Widget } from '../../../engine/widgets/Widget.ts';
import { ListView } from '../../list/ListView.ts';
import { ScrollBar } from '../../list/ScrollBar.ts';
import { addKids, type Checked, type Element, type Fields, type Kids, make, type Place } from '../layout.ts';
import { INK } from '../palette.ts';
import { scrollGroove, scrollHandle } from '../skins/parts.ts';
import { element, image, text } from './basic.ts';

interface ScrollOptions extends Place {
  size: readonly [width: number, height: number];
  horizontal?: boolean;
  /** Keeps the kids one below the other with that gap, and the content as high as they need. */
  flow?: number;
  /** A thin bar at the right edge that shows where one is; yes, unless false or horizontal. */
  bar?: boolean;
}

/** A window onto a larger content. The kids hang in "content", whose size the window's class sets; its origin is the upper middle. */
export function scroll<K extends Kids>(
  options: ScrollOptions,
  kids: K & Checked<K>,
): Element<'ScrollView' | 'UITransform', Fields<K>> {
  return element<'ScrollView', Fields<K>>(options, (node) => {
    const content = scrolling(node, options).content!;
    addKids(content, kids);
    if (options.flow !== undefined)
      content.addComponent(Layout, { kind: 'column', align: 'start', spacingY: options.flow }).arrange();
  });
}

/** A horizontal content becomes as wide as the row in it, and at least as what is seen of it. */
export function fitToRow({ content }: ScrollView, row: Node): void {
  row.component(Layout)!.arrange();
  sizeOf(content!).width = Math.max(sizeOf(content!.parent!).width, sizeOf(row).width);
}

interface ListOptions extends ScrollOptions {
  item: Element<any, any>;
  column?: number;
  gap?: number;
  margin?: readonly [left: number, top: number, right: number, bottom: number];
  /** Said while there is nothing to show. */
  empty?: string;
}

/** A long list or grid of equal cells; data comes with `setAdapterV2`. */
export function list(options: ListOptions): Element<'ListView' | 'ScrollView' | 'UITransform'> {
  const { item, column = 1, gap = 10, margin: [left, top, right, bottom] = [0, 0, 0, 0], empty } = options;
  return element<'ListView' | 'ScrollView'>(options, (node) => {
    const scrollView = scrolling(node, options);
    node.addComponent(ListView, {
      scrollView,
      itemTemplate: () => make(item, 'item'),
      column,
      spacing: { x: gap, y: gap },
      margin: { left, top, right, bottom },
      emptyView: empty ? make(text(empty, { color: INK.faded, hidden: true }), 'empty', node) : null,
    });
  });
}

function scrolling(node: Node, { size, edge, horizontal = false, bar = true }: ScrollOptions): ScrollView {
  const view = node.add(new Node('view'));
  sizeOf(view).setSize(...size);
  // Across the screen its cells go on to the sides of a wide one.
  if (edge?.left !== undefined && edge.right !== undefined) view.addComponent(Widget, { left: 0, right: 0 });
  view.addComponent(Mask);
  const content = view.add(new Node('content'));
  const box = sizeOf(content);
  box.setSize(...size);
  if (horizontal) box.anchorX = 0;
  else box.anchorY = 1;
  const scrollView = node.addComponent(ScrollView, { content, horizontal, vertical: !horizontal });
  if (bar && !horizontal) addBar(node, scrollView, size);
  return scrollView;
}

function addBar(node: Node, scrollView: ScrollView, [width, height]: readonly [number, number]): void {
  const groove = make(image(scrollGroove(), { size: [10, height], at: [width / 2 + 11, 0] }), 'bar', node);
  const handle = make(image(scrollHandle(), { size: [10, 60] }), 'handle', groove);
  node.addComponent(ScrollBar, { scrollView, groove, handle });
}
