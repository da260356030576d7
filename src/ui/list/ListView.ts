import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { Component } from '../../engine/Component.ts';
import type { Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import type { Vec2 } from '../../engine/math.ts';
import type { Node } from '../../engine/Node.ts';
import { registerClass } from '../../engine/registry.ts';
import type { ScrollView } from '../../engine/widgets/ScrollView.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { formAround } from '../forms/UiFrmBase.ts';
import { type AbsAdapter, SimpleAdapter } from './AbsAdapter.ts';
import type { LoadingState } from './LoadingState.ts';
import { Pager } from './Pager.ts';
import { cellPosition, contentLength, type Plan, visibleLines, visibleRangeAt } from './placing.ts';

declare module '../kit/layout.ts' {
  interface Kinds {
    ListView: ListView;
  }
}

const EMPTY_RANGE: [number, number] = [-1, -1];

/**
 * A long list or grid that has only as many cells as are visible, plus a few. Cells that leave the view are reused for
 * the items that come into it.
 */
@registerClass('ListView')
export class ListView extends Component {
  /** Creates a new cell. Without it, `itemNode` is copied. */
  itemTemplate: (() => Node) | null = null;
  itemNode: Node | null = null;
  spacing: Vec2 = { x: 0, y: 0 };
  margin = { left: 0, top: 0, right: 0, bottom: 0 };
  /** The number of spare lines in addition to the visible ones. */
  spawnCount = 2;
  /** The number of cells in a line. */
  column = 1;
  scrollView: ScrollView | null = null;
  emptyView: Node | null = null;
  loadingView: Node | null = null;

  adapter: AbsAdapter | null = null;
  pager: Pager | null = null;
  visibleRange = EMPTY_RANGE;
  lastvisibleRange = EMPTY_RANGE;
  dataChanged = false;
  /** Names what the list shows, if it was filled with `show`. */
  private content: string | number | null = null;
  private _loadingState: LoadingState | null = null;
  private stopClearing: Stop | undefined;
  private stopResetting: Stop | undefined;
  private readonly _items: Node[] = [];
  private readonly _filledIds = new Map<number, Node>();
  private plan: Plan | null = null;

  override onLoad(): void {
    this.ensurePlan();
    this.pager = new Pager(this);
    // Another player must not see these rows while their own are loading.
    this.stopClearing = eventMananger.AddListener(EventName.on_account_change, () => {
      if (this.content !== null) this.clear();
    });
  }

  override onDestroy(): void {
    this.stopClearing?.();
    this.stopResetting?.();
    for (const node of [...this._items, ...this._filledIds.values()]) node.destroy();
  }

  /** Shows the data of an adapter. With `toTop` set to false, the list keeps its scroll position. */
  setAdapter(adapter: AbsAdapter | null, toTop = true): void {
    const isUnchanged = !!adapter && adapter === this.adapter;
    if (isUnchanged) {
      this.notifyUpdate();
      return;
    }

    this.adapter = adapter;
    if (!adapter) {
      log.warn('adapter 为空.');
      return;
    }

    adapter._view = this;
    this.stopResetting ??= formAround(this.node)?.opening.on(() => this.scrollView?.scrollTo({ x: 0, y: 0 }));
    if (!this.itemTemplate && !this.itemNode) {
      log.warn('Listview 未设置待显示的Item模板.');
      return;
    }

    this.visibleRange = EMPTY_RANGE;
    if (!toTop) {
      // Every item keeps its cell. If the items changed cells, their pictures would load again.
      this.notifyUpdate();
      return;
    }

    this.recycleAll();
    this.notifyUpdate();
    this.scrollView?.scrollTo({ x: 0, y: 0 });
  }

  /** Shows these items from the top. Windows use `show`, which keeps the scroll position when the same list is updated. */
  setAdapterV2<Item>(dataSet: Item[], callback: (node: Node, index: number, item: Item) => void): void {
    const adapter = new SimpleAdapter(callback);
    adapter.dataSet = dataSet;
    this.setAdapter(adapter);
  }

  /**
   * Shows these items. `content` names what is listed, for example the selected tab. While the window stays open, the
   * list keeps its scroll position if it already shows this content, and otherwise starts at the top.
   */
  show<Item>(
    content: string | number,
    items: readonly Item[],
    fill: (cell: Node, item: Item, index: number) => void,
  ): void {
    this.expectContent(content);
    const adapter = new SimpleAdapter<Item>((cell, index, item) => fill(cell, item, index));
    adapter.dataSet = [...items];
    this.setAdapter(adapter, false);
  }

  /** Empties the list unless it already shows this content. Called before the content is requested. */
  expectContent(content: string | number): void {
    if (content === this.content) return;
    this.clear();
    this.content = content;
  }

  /**
   * Removes all rows. The note for empty lists stays hidden, because the next rows are usually still being loaded.
   */
  clear(): void {
    this.content = null;
    if (!this.adapter) return;

    this.setAdapterV2([], () => {});
    this.adapter = null;
    if (this.emptyView) this.emptyView.active = false;
  }

  getAdapter(): AbsAdapter | null {
    return this.adapter;
  }

  /** The number of items in the list, including those out of sight. */
  get count(): number {
    return this.adapter?.getCount() ?? 0;
  }

  getScrollView(): ScrollView | null {
    return this.scrollView;
  }

  // The next four members are unused so far; they are for windows that arrange or replace rows themselves.
  getAllItems(): readonly Node[] {
    return this._items;
  }

  setItemNode(node: Node): void {
    this.itemNode = node;
  }

  get itemWidth(): number {
    return this.plan?.item.width ?? 0;
  }

  get itemHeight(): number {
    return this.plan?.item.height ?? 0;
  }

  get horizontal(): boolean {
    return this.scrollView?.horizontal ?? false;
  }

  /** The visible length along the scrolling direction. */
  get viewLength(): number {
    const size = transformOf(this.scrollView!.content!.parent!);
    return this.horizontal ? size.width : size.height;
  }

  get contentLength(): number {
    const size = transformOf(this.scrollView!.content!);
    return this.horizontal ? size.width : size.height;
  }

  /** Applies changed data: sizes at once, cells in the next frame. */
  notifyUpdate(): void {
    if (!this.adapter) return;

    const count = this.adapter.getCount();
    if (this.emptyView) this.emptyView.active = count === 0;

    const plan = this.ensurePlan();
    if (!plan) return;

    const length = contentLength(plan, count);
    const content = transformOf(this.scrollView!.content!);
    if (plan.horizontal) content.width = length;
    else content.height = length;

    // Makes `lateUpdate` fill all visible cells in the next frame.
    this.lastvisibleRange = this.visibleRange;
    this.visibleRange = EMPTY_RANGE;
    this.dataChanged = true;
  }

  /** Makes the list load more data when it is scrolled towards its end. */
  setLoadingState(state: LoadingState): void {
    this._loadingState = state;
    state.setStateView(this, this.loadingView);
  }

  /**
   * Turns scrolling on or off in the next frame. Unused so far; for windows that stop the list while it is animated.
   */
  enableScroll(isEnabled: boolean): void {
    this.scheduleOnce(() => {
      if (this.scrollView) this.scrollView.enabled = isEnabled;
    });
  }

  /** Scrolls to a page. Returns true if that page reaches the end of the list. */
  scrollToPage(page: number, linesPerPage = 0, seconds = 0): boolean {
    if (!this.adapter || !this.scrollView) return false;

    const lineCount = linesPerPage || this.getVisibleElements();
    const pageLength = this.lineLength * lineCount;
    const pageStart = pageLength * page;
    const pageEnd = pageLength * (page + 1);
    this.scrollView.scrollTo(this.horizontal ? { x: pageStart, y: 0 } : { x: 0, y: pageStart }, seconds);

    return pageEnd >= this.contentLength;
  }

  /** Returns how many whole lines are visible at once. */
  getVisibleElements(): number {
    if (!this.adapter || !this.scrollView) return 0;
    return Math.floor(this.viewLength / this.lineLength);
  }

  /** Fills the cells in every frame in which the data have changed or other items have come into view. */
  override lateUpdate(): void {
    this._loadingState?.checkState();

    const { plan, adapter, scrollView } = this;
    if (!plan || !adapter || !scrollView) return;

    const { x, y } = scrollView.offset;
    const scrolledLength = this.horizontal ? x : y;
    // Measured every time, because a larger screen may have made room for more.
    const lineCount = visibleLines(plan, this.viewLength) + this.spawnCount;
    const range = visibleRangeAt(plan, scrolledLength, lineCount, adapter.getCount());

    const { dataChanged, visibleRange } = this;
    const hasMoved = range[0] !== visibleRange[0] || range[1] !== visibleRange[1];
    if (!dataChanged && !hasMoved) return;

    this.visibleRange = range;
    // Reset this first, because filling a cell may change the data again.
    this.dataChanged = false;
    this.fill(plan, adapter, range, dataChanged);
  }

  /** The average length of a line, including its gap. */
  private get lineLength(): number {
    const itemCount = this.adapter!.getCount() || 1;
    const lineCount = itemCount / (this.column || 1);
    return this.contentLength / lineCount;
  }

  /**
   * Shows the items from `first` to `last`. Cells that already show their item are only filled again if `refillAll` is
   * true.
   */
  private fill(plan: Plan, adapter: AbsAdapter, [first, last]: [number, number], refillAll: boolean): void {
    // First, free the cells of all items that are out of sight, so that they can be reused.
    for (const [index, node] of this._filledIds) {
      const isVisible = first <= index && index <= last;
      if (!isVisible) this.recycle(index, node);
    }

    // Filling a cell may give the list another adapter, which ends this loop.
    for (let index = first; index <= last && this.adapter === adapter; index++) {
      const existingCell = this._filledIds.get(index);
      if (existingCell && !refillAll) continue;

      const node = existingCell ?? this.takeCell(index);
      const { x, y } = cellPosition(plan, index);
      node.setPosition(x, y);
      node.active = true;

      // If an item can't be shown, the others still are.
      try {
        adapter._getView(node, index);
      } catch (error) {
        log.error(`cell ${index} of "${this.node.name}"`, error);
      }
    }
  }

  /** Takes an unused cell, or creates one, and adds it to the content for this item. */
  private takeCell(index: number): Node {
    const node = this._items.pop() ?? this.createItem();
    this.scrollView!.content!.add(node);
    this._filledIds.set(index, node);
    return node;
  }

  /** Frees the cell of an item, which `takeCell` can then use for another one. */
  private recycle(index: number, node: Node): void {
    this._filledIds.delete(index);
    node.remove();
    this._items.push(node);
  }

  /**
   * Frees all cells, the last one first. When the list is filled again, each item then gets its previous cell, which
   * already shows its picture.
   */
  private recycleAll(): void {
    const cells = [...this._filledIds].sort(([index], [otherIndex]) => otherIndex - index);
    for (const [index, node] of cells) this.recycle(index, node);
  }

  private createItem(): Node {
    return this.itemTemplate?.() ?? this.itemNode!.copy();
  }

  /**
   * Returns how the cells are placed. The first call measures a cell, and attaches the content to the edge where the
   * list starts.
   */
  private ensurePlan(): Plan | null {
    if (this.plan) return this.plan;

    const content = this.scrollView?.content;
    if (!this.scrollView || !content) {
      log.warn('ListView need a scrollView for showing.');
      return null;
    }
    if (!this.itemTemplate && !this.itemNode) return null;

    const { horizontal, column, spacing, margin } = this;
    this.scrollView.vertical = !horizontal;
    attachToStart(content, horizontal);

    const item = this.measureCell();
    this.plan = { horizontal, column: column || 1, item, spacing, margin, content: transformOf(content) };

    return this.plan;
  }

  /** Measures the first unused cell, and creates one if there is none. */
  private measureCell(): Plan['item'] {
    if (!this._items.length) this._items.push(this.createItem());
    const { width, height, anchorX, anchorY } = transformOf(this._items[0]!);
    return { width: width || 10, height: height || 10, anchorX, anchorY };
  }
}

/** Attaches a list's content to the left edge of its view or, if it scrolls vertically, to the upper one. */
function attachToStart(content: Node, horizontal: boolean): void {
  const view = transformOf(content.parent!);
  const transform = transformOf(content);

  if (horizontal) {
    transform.anchorX = 0;
    transform.anchorY = view.anchorY;
    content.setPosition(-view.width * view.anchorX, 0);
    return;
  }

  transform.anchorX = view.anchorX;
  transform.anchorY = 1;
  content.setPosition(0, view.height * (1 - view.anchorY));
}
