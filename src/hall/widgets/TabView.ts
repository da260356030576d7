import { Component } from '../../engine/Component.ts';
import type { Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import type { Node } from '../../engine/Node.ts';
import { named } from '../../engine/registry.ts';
import type { Toggle } from '../../engine/widgets/Toggle.ts';
import type { ToggleContainer } from '../../engine/widgets/ToggleContainer.ts';
import { sizeOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { element } from '../../ui/kit/elements/basic.ts';
import { type Element, make, type Place } from '../../ui/kit/layout.ts';

declare module '../../ui/kit/layout.ts' {
  interface Kinds {
    TabView: TabView;
  }
}

type Layout = Element<any, any>;

/** The base of a page that wants to hear of its tab. Nothing is one yet: windows have `tabList`. */
@named('TabViewPage')
export class TabViewPage extends Component {
  setCurIndex(_index: number): void {}
  setTabView(_view: TabView): void {}
  setArgs(_args: any): void {}
  /** Each time its tab is chosen; the second only when another was shown before. */
  onResume(): void {}
  onResumeNotSame(): void {}
}

/** Tabs of which each has a page, made when it is first chosen. */
@named('TabView')
export class TabView extends Component {
  tabView: ToggleContainer | null = null;
  /** Holds the pages. */
  tabContainer: Node | null = null;
  tabPages: (Layout | undefined)[] = [];
  /** Addresses of the pages; when there are any they count. */
  tabPagesUri: (string | undefined)[] = [];
  currentSelect = 0;
  /** Whether pages are as large as their holder. */
  isAdaptiveSize = true;
  /** Whether it chooses the first tab by itself. */
  initTag = true;

  private readonly tabContents: (Node | undefined)[] = [];
  private _lastSelected = -1;
  private lasSelected = -1;
  private args: unknown = {};
  private callback: (index: number, again: boolean) => void = () => {};
  private deaf: Stop = () => {};

  override onLoad(): void {
    if (!this.tabView) return void log.warn('TabView未设置 ToggleContainer');
    this.tabView.refresh();
    this.deaf = this.tabView.chosen.on((toggle, index) => void this.tabChecked(toggle, index));
    if (this.initTag) this.init();
  }

  override onDestroy(): void {
    this.deaf();
  }

  init(): void {
    const toggle = this.tabView?.toggles[this.currentSelect];
    if (!toggle) return;
    if (!toggle.isChecked) toggle.isChecked = true;
    else void this.tabChecked(toggle, this.currentSelect).then(() => this.preload());
  }

  get currentIndex(): number {
    return this.currentSelect;
  }

  /** The page that shows when this returns: the old one while the new one loads. */
  setCurrent(index: number): Node | undefined {
    this.tabView?.chooseSilently(index);
    const toggle = this.tabView?.toggles[index];
    if (toggle) void this.tabChecked(toggle, index);
    return this.tabContents[this.currentSelect];
  }

  /** For every page that is shown from now on, and the one that is. */
  setArgs(args: unknown): void {
    this.args = args;
    pageOf(this.tabContents[this.currentSelect])?.setArgs(args);
  }

  /** Told the tab that was chosen, and whether it was already. */
  setTabSelectCallback(callback: (index: number, again: boolean) => void, target?: object): void {
    this.callback = target ? callback.bind(target) : callback;
  }

  alterTabContents(index: number, page: Layout): void {
    this.tabPages[index] = page;
    this.dropPage(index);
  }

  alterTabContentUrls(index: number, address: string): void {
    this.tabPagesUri[index] = address;
    this.tabPages[index] = undefined;
    this.dropPage(index);
  }

  /** Loads what the other tabs will need, one after the other. */
  async preload(): Promise<void> {
    for (let i = 0; i < (this.tabView?.toggles.length ?? 0) && this.tabPagesUri[i]; i++) await this.layoutOf(i);
  }

  /** Without anything to wait for when the page is there. */
  async tabChecked(_toggle: Toggle, index: number): Promise<void> {
    const again = index === this.currentSelect;
    this._lastSelected = index;
    if (!this.tabContents[index] && !(await this.addPage(index))) return;
    this.currentSelect = index;
    this.tabContents.forEach((page, i) => {
      if (page) page.active = i === index;
    });
    const page = pageOf(this.tabContents[index]);
    page?.setArgs(this.args);
    page?.onResume();
    if (this.lasSelected !== index) page?.onResumeNotSame();
    this.lasSelected = index;
    this.callback(index, again);
  }

  override lateUpdate(): void {
    if (!this.isAdaptiveSize || !this.tabContainer) return;
    const { width, height } = sizeOf(this.tabContainer);
    if (width > 0 && height > 0) for (const page of this.tabContents) if (page) sizeOf(page).setSize(width, height);
  }

  /** False when there is none, or when another tab was chosen meanwhile. */
  private async addPage(index: number): Promise<boolean> {
    const page = await this.getPage(index);
    if (!page || !this.isValid || !this.tabContainer) {
      page?.destroy();
      log.warn('Tabview 未找到可用页面.');
      return false;
    }
    if (this.tabContents[index]) {
      log.warn('>>TabView重复添加同一View,已自动删除');
      this.dropPage(index);
    }
    this.tabContents[index] = page;
    pageOf(page)?.setCurIndex(index);
    pageOf(page)?.setTabView(this);
    page.active = this._lastSelected === index;
    this.tabContainer.add(page);
    this.lateUpdate();
    if (page.active) return true;
    log.warn('>>>>Tabview 切换过快:', this._lastSelected, index);
    return false;
  }

  private async getPage(index: number): Promise<Node | undefined> {
    try {
      const layout = await this.layoutOf(index);
      return layout && make(layout, `${index}`);
    } catch (error) {
      log.warn('Tabview getPage has Error.', error);
      return undefined;
    }
  }

  private async layoutOf(index: number): Promise<Layout | undefined> {
    const known = this.tabPages[index];
    const address = this.tabPagesUri[index];
    if (known) return known;
    if (!address) {
      log.warn('TabView 页面不存在：', index);
      return undefined;
    }
    const layout = (await hub.assetHelper.load_res(address, 'prefab')) ?? undefined;
    // Another address may have been set meanwhile.
    if (this.tabPagesUri[index] === address) this.tabPages[index] = layout;
    return layout;
  }

  private dropPage(index: number): void {
    this.tabContents[index]?.destroy();
    this.tabContents[index] = undefined;
  }
}

const pageOf = (node: Node | undefined) => node?.component(TabViewPage);

interface TabViewOptions extends Place {
  size: readonly [width: number, height: number];
  tabs: Element<'ToggleContainer' | 'UITransform'>;
  /** A layout for each tab, or where it lies. */
  pages: readonly (Layout | string)[];
}

/** The tabs stand where they say; the pages fill the element. */
export function tabView(options: TabViewOptions): Element<'TabView' | 'UITransform'> {
  const { size, tabs, pages } = options;
  return element<'TabView'>(options, (node) => {
    const tabContainer = make(element({ size }, sizeOf), 'pages', node);
    node.addComponent(TabView, {
      tabView: make(tabs, 'tabs', node).component('ToggleContainer'),
      tabContainer,
      tabPages: pages.map((page) => (typeof page === 'string' ? undefined : page)),
      tabPagesUri: pages.map((page) => (typeof page === 'string' ? page : undefined)),
    });
  });
}
