import type { Node } from '../../engine/Node.ts';
import { SimpleAdapter } from '../../ui/list/AbsAdapter.ts';
import type { ListView } from '../../ui/list/ListView.ts';

/** What each list shows. */
const shown = new WeakMap<ListView, string>();

/** Fills a list; the same page that comes anew stays where it was scrolled to. */
export function fillAnew<Item>(
  view: ListView,
  page: string,
  items: readonly Item[],
  show: (node: Node, item: Item) => void,
): void {
  const adapter = new SimpleAdapter<Item>((node, _at, item) => show(node, item));
  adapter.dataSet = [...items];
  view.setAdapter(adapter, shown.get(view) !== page);
  shown.set(view, page);
}
