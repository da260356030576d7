import type { Node } from '../../engine/Node.ts';
import type { ListView } from '../../ui/list/ListView.ts';

/** The page that each list shows. */
const shownPages = new WeakMap<ListView, string>();

/**
 * Fills a list. `page` identifies the content: if the list already shows the same page, its scroll position stays.
 * Lists with a single page pass an empty text.
 */
export function refillList<Item>(
  view: ListView,
  page: string,
  items: readonly Item[],
  showItem: (node: Node, item: Item) => void,
): void {
  const isNewPage = shownPages.get(view) !== page;
  shownPages.set(view, page);
  view.setAdapterV2([...items], (node, _index, item) => showItem(node, item), isNewPage);
}
