import { clamp } from '../../engine/math.ts';
import type { ListView } from './ListView.ts';

/** Scrolls a list page by page. Unused so far; for windows with buttons that turn the pages. */
export class Pager {
  currentPageIndex = 0;
  private onPageChangeListener: ((list: ListView, page: number) => void) | null = null;

  constructor(
    readonly listView: ListView,
    /** The number of lines on a page. If it is 0, a page has as many lines as are visible. */
    public pageOfItems = 0,
  ) {}

  /** Returns the number of pages. If `pageOfItems` is still 0, it is set to the number of visible lines. */
  getPageCount(): number {
    const adapter = this.listView.getAdapter();
    if (!adapter) return 1;
    this.pageOfItems ||= Math.max(1, this.listView.getVisibleElements());
    return Math.ceil(adapter.getCount() / this.pageOfItems);
  }

  getCurrentPage(): number {
    return this.currentPageIndex;
  }

  prePage(): void {
    this.goTo(this.currentPageIndex - 1);
  }

  nextPage(): void {
    this.goTo(this.currentPageIndex + 1);
  }

  canPrePage(): boolean {
    return this.currentPageIndex > 0;
  }

  canNextPage(): boolean {
    return this.currentPageIndex < this.getPageCount() - 1;
  }

  setOnPageChangeListener(listener: (list: ListView, page: number) => void): void {
    this.onPageChangeListener = listener;
  }

  /** Scrolls to a page. If there is no such page, scrolls to the nearest one. */
  private goTo(page: number): void {
    this.currentPageIndex = clamp(page, 0, Math.max(0, this.getPageCount() - 1));
    this.listView.scrollToPage(this.currentPageIndex, this.pageOfItems, 0.2);
    this.onPageChangeListener?.(this.listView, this.currentPageIndex);
  }
}
