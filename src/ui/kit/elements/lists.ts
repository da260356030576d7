/*
 * Builds a node that scrolls and hands its scroll view, a cell template and the spacing to a
 * `ListView`. The element itself holds no data.
 */
import { ListView } from '../../list/ListView.ts';
import { buildNode, type Element } from '../layout.ts';
import { INK } from '../palette.ts';
import { element, text } from './basic.ts';
import { addScrollView, type ScrollOptions } from './scroll.ts';

interface ListOptions extends ScrollOptions {
  item: Element<any, any>;
  column?: number;
  gap?: number;
  margin?: readonly [left: number, top: number, right: number, bottom: number];
  /** Text shown while there is nothing to list. */
  empty?: string;
}

/** A long list or grid of equal cells. Its data are set with `ListView.show`. */
export function list(options: ListOptions): Element<'ListView' | 'ScrollView' | 'UITransform'> {
  const { item, column = 1, gap = 10, margin: [left, top, right, bottom] = [0, 0, 0, 0], empty } = options;
  return element<'ListView' | 'ScrollView'>(options, (node) => {
    const scrollView = addScrollView(node, options);
    // `gap` applies both horizontally and vertically. Without an `empty` text there is no
    // placeholder node; with one, it starts hidden.
    node.addComponent(ListView, {
      scrollView,
      // Each call builds a separate cell, which has no parent yet.
      itemTemplate: () => buildNode(item, 'item'),
      column,
      spacing: { x: gap, y: gap },
      margin: { left, top, right, bottom },
      emptyView: empty ? buildNode(text(empty, { color: INK.faded, hidden: true }), 'empty', node) : null,
    });
  });
}
