import type { Node } from '../../engine/Node.ts';
import { UIEventListener } from '../click/UIEventListener.ts';
import type { ListView } from './ListView.ts';

interface ItemClick {
  index: number;
  curNode: Node;
}

type ItemClicked = (adapter: AbsAdapter, info: ItemClick) => void;

/** The data of a list, and the code that fills its cells with them. */
export abstract class AbsAdapter<Item = any> {
  /** Set by the list that uses this adapter. */
  _view: ListView | null = null;
  private onItemClickListener: ItemClicked | null = null;

  constructor(public dataSet: Item[] = []) {}

  abstract updateView(node: Node, index: number, item: Item): void;

  /** Replaces all items of the list. */
  setDataSet(list?: Item[] | null): void {
    this.dataSet = list ?? [];
    this._view?.notifyUpdate();
  }

  /** Adds items to the end of the list. */
  appendData(list?: Item[] | null): void {
    if (list) this.dataSet = [...this.dataSet, ...list];
    this._view?.notifyUpdate();
  }

  getCount(): number {
    return this.dataSet.length;
  }

  /** Returns the list that uses this adapter. Unused so far; for adapters that scroll their list. */
  getListView(): ListView | null {
    return this._view;
  }

  getItem(index: number): Item {
    return this.dataSet[index]!;
  }

  /** Fills a cell with the item at this index. Called by the list. */
  _getView(node: Node, index: number): Node {
    this.updateView(node, index, this.getItem(index));
    if (this.onItemClickListener) {
      UIEventListener.Get(node).Click(() => this.onItemClicked({ index, curNode: node }));
    }
    return node;
  }

  /** Sets what happens when a row is tapped. Unused so far; for lists in which a tap anywhere on a row selects it. */
  setOnItemClickListener(onClick: ItemClicked, target?: object): void {
    this.onItemClickListener = target ? onClick.bind(target) : onClick;
  }

  /** Calls the listener, and fills the cells again because the listener usually changes what is selected. */
  onItemClicked(info: ItemClick): void {
    this.onItemClickListener?.(this, info);
    this._view?.notifyUpdate();
  }
}

/** An adapter that fills each cell with a single function. */
export class SimpleAdapter<Item = any> extends AbsAdapter<Item> {
  constructor(readonly callback: (node: Node, index: number, item: Item) => void) {
    super();
  }

  updateView(node: Node, index: number, item: Item): void {
    this.callback(node, index, item);
  }
}
