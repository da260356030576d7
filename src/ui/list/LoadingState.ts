import { clock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import type { Node } from '../../engine/Node.ts';
import type { AbsAdapter } from './AbsAdapter.ts';
import type { ListView } from './ListView.ts';

type LoadingMore = (state: LoadingState, adapter: AbsAdapter | null) => void;

/** Requests more data when a list is scrolled towards its end. The function that loads them has to call `finish`. */
export class LoadingState {
  private loadingSince: number | null = null;
  private loadingMoreFun: LoadingMore | null = null;
  private _listView: ListView | null = null;
  private _stateView: Node | null = null;
  /** How far the list was scrolled in the previous frame. */
  private scrolledLength = 0;

  constructor(
    /** The distance to the end of the list at which loading starts. */
    readonly extraOffset = 100,
    /** Time after which a load counts as finished, in milliseconds. */
    readonly defaultTimeOut = 5000,
  ) {}

  /** Whether a new load can start. Ends a load that has taken too long. */
  get isIdle(): boolean {
    const hasTimedOut = this.loadingSince !== null && clock.now() - this.loadingSince > this.defaultTimeOut;
    if (hasTimedOut) this.markIdle();
    return this.loadingSince === null;
  }

  /** Sets the list, and the node that is visible while more data are loading. */
  setStateView(listView: ListView, view: Node | null): void {
    this._listView = listView;
    this._stateView = view;
    if (view) view.active = false;
  }

  setLoadingMore(loadMore: LoadingMore): void {
    this.loadingMoreFun = loadMore;
  }

  /** Starts loading more data. */
  loading(): void {
    log.debug('触发加载更多.');
    this.loadingSince = clock.now();
    if (this._stateView) this._stateView.active = true;
    this.loadingMoreFun?.(this, this._listView?.getAdapter() ?? null);
  }

  finish(): void {
    log.debug('加载完成,耗时(ms):', clock.now() - (this.loadingSince ?? clock.now()));
    this.markIdle();
  }

  /**
   * Starts to load more data when the player scrolls towards the end of the list. The list calls this in every frame.
   */
  checkState(): void {
    const scroll = this._listView?.getScrollView();
    if (!scroll) return;

    const { maxOffset, offset } = scroll;
    const { horizontal } = this._listView!;
    const scrolledLength = horizontal ? offset.x : offset.y;
    const fullLength = horizontal ? maxOffset.x : maxOffset.y;

    // `isIdle` also ends a load that has taken too long, so it is read in every frame.
    const { isIdle } = this;
    const isNearEnd = fullLength - scrolledLength <= this.extraOffset;
    // Doesn't ask whether the list is still moving: on a slow device, a turn of the mouse wheel may reach the end in its
    // last frame.
    const hasMovedToEnd = scrolledLength > this.scrolledLength;
    if (isIdle && isNearEnd && hasMovedToEnd) this.loading();

    this.scrolledLength = scrolledLength;
  }

  /** Ends a load and hides the message about it. */
  private markIdle(): void {
    this.loadingSince = null;
    if (this._stateView) this._stateView.active = false;
  }
}
