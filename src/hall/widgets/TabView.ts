import { Component } from '../../engine/Component.ts';
import type { Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import type { Node } from '../../engine/Node.ts';
import { registerClass } from '../../engine/registry.ts';
import type { Toggle } from '../../engine/widgets/Toggle.ts';
import { ToggleContainer } from '../../engine/widgets/ToggleContainer.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { element } from '../../ui/kit/elements/basic.ts';
import { buildNode, type Element, type NodeProps } from '../../ui/kit/layout.ts';

declare module '../../ui/kit/layout.ts' {
  interface Kinds {
    TabView: TabView;
  }
}

type Layout = Element<any, any>;

/** Base class for pages that need to be notified by their tab. Not used yet, because windows use `tabList`. */
@registerClass('TabViewPage')
export class TabViewPage extends Component {
  setCurIndex(_index: number): void {}
  setTabView(_view: TabView): void {}
  setArgs(_args: any): void {}
  /**
   * `onResume` is called each time the page's tab is chosen, `onResumeNotSame` only if another page, or none, was shown
   * before.
   */
  onResume(): void {}
  onResumeNotSame(): void {}
}

/** Tabs with a page each, which is created when its tab is first chosen. */
@registerClass('TabView')
export class TabView extends Component {
  tabView: ToggleContainer | null = null;
  /** Container for the pages. */
  tabContainer: Node | null = null;
  tabPages: (Layout | undefined)[] = [];
  /** Addresses of pages that are loaded on demand. */
  tabPagesUri: (string | undefined)[] = [];
  currentSelect = 0;
  /** Whether pages are resized to fill their container. */
  isAdaptiveSize = true;
  /** Whether the first tab is chosen automatically. */
  initTag = true;

  private readonly tabContents: (Node | undefined)[] = [];
  /** The tab that was chosen last. Its page may still be loading. */
  private _lastSelected = -1;
  /** The tab whose page was shown last. */
  private lasSelected = -1;
  private args: unknown = {};
  private callback: (index: number, isSameTab: boolean) => void = () => {};
  private stopListening: Stop = () => {};

  override onLoad(): void {
    if (!this.tabView) {
      log.warn('TabView未设置 ToggleContainer');
      return;
    }

    this.tabView.refresh();
    this.stopListening = this.tabView.chosen.on((toggle, index) => void this.tabChecked(toggle, index));
    if (this.initTag) this.init();
  }

  override onDestroy(): void {
    this.stopListening();
  }

  /** Shows the page of the current tab. */
  init(): void {
    const toggle = this.tabView?.toggles[this.currentSelect];
    if (!toggle) return;
    // Checking the toggle shows its page.
    if (!toggle.isChecked) toggle.isChecked = true;
    else void this.tabChecked(toggle, this.currentSelect).then(() => this.preload());
  }

  /** Index of the selected tab. Unused so far; for windows that depend on it. */
  get currentIndex(): number {
    return this.currentSelect;
  }

  /**
   * Chooses a tab. Returns the page that is visible now, which is still the old one if the new one hasn't been created
   * yet.
   */
  setCurrent(index: number): Node | undefined {
    this.tabView?.chooseSilently(index);
    const toggle = this.tabView?.toggles[index];
    if (toggle) void this.tabChecked(toggle, index);
    return this.tabContents[this.currentSelect];
  }

  /** Passes `args` to the current page and to every page that is shown later. */
  setArgs(args: unknown): void {
    this.args = args;
    pageOf(this.tabContents[this.currentSelect])?.setArgs(args);
  }

  /**
   * The callback receives the index of the chosen tab, and whether it was already chosen. Unused so far; for windows
   * that depend on the selected tab.
   */
  setTabSelectCallback(callback: (index: number, isSameTab: boolean) => void, target?: object): void {
    this.callback = target ? callback.bind(target) : callback;
  }

  // Replaces a tab's page while the window is open. Unused so far, like `alterTabContentUrls`.
  alterTabContents(index: number, page: Layout): void {
    this.tabPages[index] = page;
    this.removePage(index);
  }

  alterTabContentUrls(index: number, address: string): void {
    this.tabPagesUri[index] = address;
    this.tabPages[index] = undefined;
    this.removePage(index);
  }

  /** Loads the layouts that have an address, one after another, up to the first tab without one. */
  async preload(): Promise<void> {
    const tabCount = this.tabView?.toggles.length ?? 0;
    for (let index = 0; index < tabCount; index++) {
      if (!this.tabPagesUri[index]) return;
      await this.layoutOf(index);
    }
  }

  /** Shows the page of a tab, immediately if the page already exists. */
  async tabChecked(_toggle: Toggle, index: number): Promise<void> {
    const isSameTab = index === this.currentSelect;
    // If another tab is chosen while this page is loading, `addPage` recognizes it by this field.
    this._lastSelected = index;

    const hasPage = !!this.tabContents[index] || (await this.addPage(index));
    if (!hasPage) return;

    this.currentSelect = index;
    for (const [tab, content] of this.tabContents.entries()) {
      if (content) content.active = tab === index;
    }

    this.resumePage(index);
    this.callback(index, isSameTab);
  }

  /** Notifies a page that it is shown. */
  private resumePage(index: number): void {
    const page = pageOf(this.tabContents[index]);
    page?.setArgs(this.args);
    page?.onResume();

    const wasAlreadyShown = this.lasSelected === index;
    if (!wasAlreadyShown) page?.onResumeNotSame();
    this.lasSelected = index;
  }

  /** Fits the pages to their container, whose size may change in each frame. */
  override lateUpdate(): void {
    if (!this.isAdaptiveSize || !this.tabContainer) return;
    const { width, height } = transformOf(this.tabContainer);
    if (width <= 0 || height <= 0) return;
    for (const page of this.tabContents) if (page) transformOf(page).setSize(width, height);
  }

  /** Creates the page of a tab. Returns false if there is no page, or if another tab was chosen in the meantime. */
  private async addPage(index: number): Promise<boolean> {
    const page = await this.getPage(index);
    if (!page || !this.isValid || !this.tabContainer) {
      page?.destroy();
      log.warn('Tabview 未找到可用页面.');
      return false;
    }

    if (this.tabContents[index]) {
      log.warn('>>TabView重复添加同一View,已自动删除');
      this.removePage(index);
    }

    this.tabContents[index] = page;
    pageOf(page)?.setCurIndex(index);
    pageOf(page)?.setTabView(this);

    // If another tab was chosen while this page was loading, keep the page hidden until its tab is chosen again.
    page.active = this._lastSelected === index;
    this.tabContainer.add(page);
    this.lateUpdate();
    if (!page.active) log.warn('>>>>Tabview 切换过快:', this._lastSelected, index);

    return page.active;
  }

  private async getPage(index: number): Promise<Node | undefined> {
    try {
      const layout = await this.layoutOf(index);
      return layout && buildNode(layout, `${index}`);
    } catch (error) {
      log.warn('Tabview getPage has Error.', error);
      return undefined;
    }
  }

  /** Returns the layout of a tab's page, which may have to be loaded first. */
  private async layoutOf(index: number): Promise<Layout | undefined> {
    const existing = this.tabPages[index];
    if (existing) return existing;

    const address = this.tabPagesUri[index];
    if (!address) {
      log.warn('TabView 页面不存在：', index);
      return undefined;
    }

    const layout = (await hub.assetHelper.load_res(address, 'prefab')) ?? undefined;
    // The address may have been changed in the meantime.
    if (this.tabPagesUri[index] === address) this.tabPages[index] = layout;

    return layout;
  }

  private removePage(index: number): void {
    this.tabContents[index]?.destroy();
    this.tabContents[index] = undefined;
  }
}

const pageOf = (node: Node | undefined) => node?.component(TabViewPage);

interface TabViewOptions extends NodeProps {
  size: readonly [width: number, height: number];
  tabs: Element<'ToggleContainer' | 'UITransform'>;
  /** A layout for each tab, or its address. */
  pages: readonly (Layout | string)[];
}

/** Creates a `TabView`. The tabs keep the position from their own layout, and the pages fill the element. */
export function tabView(options: TabViewOptions): Element<'TabView' | 'UITransform'> {
  const { size, tabs, pages } = options;
  return element<'TabView'>(options, (node) => {
    const tabContainer = buildNode(element({ size }, transformOf), 'pages', node);

    // Each page is in one of two lists: `tabPages` for layouts, and `tabPagesUri` for addresses.
    node.addComponent(TabView, {
      tabView: buildNode(tabs, 'tabs', node).component(ToggleContainer),
      tabContainer,
      tabPages: pages.map((page) => (typeof page === 'string' ? undefined : page)),
      tabPagesUri: pages.map((page) => (typeof page === 'string' ? page : undefined)),
    });
  });
}
