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

/** Base class for pages that need to be notified by their tab. */
@registerClass('TabViewPage')
export class TabViewPage extends Component {
  setCurIndex(_index: number): void {}
  setTabView(_view: TabView): void {}
  setArgs(_args: unknown): void {}
  /** Called each time the page's tab is chosen. */
  onResume(): void {}
  /** Called after `onResume`, but only if another page, or none, was shown before. */
  onResumeNotSame(): void {}
}

/** Tabs with a page each, which is created when its tab is first chosen. Not used yet, because windows use `tabList`. */
@registerClass('TabView')
export class TabView extends Component {
  tabView: ToggleContainer | null = null;
  /** Container for the pages. */
  tabContainer: Node | null = null;
  /** The layout of each page. It is missing as long as it hasn't been loaded from its address in `tabPagesUri`. */
  tabPages: (Layout | undefined)[] = [];
  tabPagesUri: (string | undefined)[] = [];
  /** The tab whose page is shown. */
  currentSelect = 0;
  /** Whether pages are resized to fill their container. */
  isAdaptiveSize = true;
  /** Whether the first tab is chosen automatically. */
  initTag = true;

  /** The pages created so far. */
  private readonly tabContents: (Node | undefined)[] = [];
  /** The tab that was chosen last. Its page may still be loading. */
  private _lastSelected = -1;
  /** The tab whose page was last notified that it is shown. */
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

  // ---- choosing a tab

  /** Shows the page of a tab, immediately if the page already exists. */
  async tabChecked(_toggle: Toggle, index: number): Promise<void> {
    const isSameTab = index === this.currentSelect;
    this._lastSelected = index;

    if (!this.tabContents[index]) await this.addPage(index);
    const page = this.tabContents[index];
    if (!page?.isValid) return;

    // If another tab was chosen while this page was loading, the page stays hidden until its tab is chosen again.
    if (this._lastSelected !== index) {
      log.warn('>>>>Tabview 切换过快:', this._lastSelected, index);
      return;
    }

    this.currentSelect = index;
    for (const content of this.tabContents) if (content) content.active = content === page;

    const listener = page.component(TabViewPage);
    listener?.setArgs(this.args);
    listener?.onResume();
    if (this.lasSelected !== index) listener?.onResumeNotSame();
    this.lasSelected = index;

    this.callback(index, isSameTab);
  }

  /** Creates the page of a tab, if possible, and adds it to the container, still hidden. */
  private async addPage(index: number): Promise<void> {
    const page = await this.getPage(index);
    if (!page || !this.isValid || !this.tabContainer) {
      page?.destroy();
      log.warn('Tabview 未找到可用页面.');
      return;
    }

    // The tab was chosen twice while its page was loading.
    if (this.tabContents[index]) {
      log.warn('>>TabView重复添加同一View,已自动删除');
      this.removePage(index);
    }

    const listener = page.component(TabViewPage);
    listener?.setCurIndex(index);
    listener?.setTabView(this);

    page.active = false;
    this.tabContents[index] = page;
    this.tabContainer.add(page);
    this.lateUpdate();
  }

  private removePage(index: number): void {
    this.tabContents[index]?.destroy();
    this.tabContents[index] = undefined;
  }

  /** Fits the pages to their container, whose size may change in each frame. */
  override lateUpdate(): void {
    if (!this.isAdaptiveSize || !this.tabContainer) return;
    const { width, height } = transformOf(this.tabContainer);
    if (width <= 0 || height <= 0) return;
    for (const page of this.tabContents) if (page) transformOf(page).setSize(width, height);
  }

  // ---- loading the pages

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

  /** Loads the layouts that have an address, one after another, up to the first tab without one. */
  async preload(): Promise<void> {
    const tabCount = this.tabView?.toggles.length ?? 0;
    for (let index = 0; index < tabCount; index++) {
      if (!this.tabPagesUri[index]) return;
      await this.layoutOf(index);
    }
  }

  // ---- for the window that contains the tabs

  /** Index of the selected tab. */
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
    this.tabContents[this.currentSelect]?.component(TabViewPage)?.setArgs(args);
  }

  /** The callback receives the index of the chosen tab, and whether it was already chosen. */
  setTabSelectCallback(callback: (index: number, isSameTab: boolean) => void, target?: object): void {
    this.callback = target ? callback.bind(target) : callback;
  }

  /** Replaces a tab's page. The new one is created when its tab is next chosen. */
  alterTabContents(index: number, page: Layout): void {
    this.tabPages[index] = page;
    this.removePage(index);
  }

  /** Like `alterTabContents`, for a page that is loaded on demand. */
  alterTabContentUrls(index: number, address: string): void {
    this.tabPagesUri[index] = address;
    this.tabPages[index] = undefined;
    this.removePage(index);
  }
}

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
