import type { Node } from '../../engine/Node.ts';
import type { ListView } from '../../ui/list/ListView.ts';

/** The page that each list shows. */
const shownPages = new WeakMap<ListView, string>();

/** Fills a list. If it already shows the same page, its scroll position stays. */
export function refillList<Item>(
  view: ListView,
  page: string,
  items: readonly Item[],
  showItem: (node: Node, item: Item) => void,
): void {
  view.setAdapterV2([...items], (node, _, item) => showItem(node, item), shownPages.get(view) !== page);
  shownPages.set(view, page);
}
