import { withBreak } from '../../../core/tools/texts.ts';
import { pictureAt } from '../../../engine/assets/pictures.ts';
import { Component } from '../../../engine/Component.ts';
import type { Stop } from '../../../engine/clock.ts';
import type { Node } from '../../../engine/Node.ts';
import type { Picture } from '../../../engine/Picture.ts';
import { registerClass } from '../../../engine/registry.ts';
import { Signal } from '../../../engine/Signal.ts';
import { Layout } from '../../../engine/widgets/Layout.ts';
import { ScrollView } from '../../../engine/widgets/ScrollView.ts';
import type { Toggle } from '../../../engine/widgets/Toggle.ts';
import { ToggleContainer } from '../../../engine/widgets/ToggleContainer.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import type { RedPointKey } from '../../redDots/RedPointKey.ts';
import { buildNode, type Element, type NodeProps } from '../layout.ts';
import type { FlagColor } from '../skins/parts.ts';
import { element, image } from './basic.ts';
import { tab, tabLabels } from './inputs.ts';
import { dot, flag, RIBBONS } from './marks.ts';
import { scroll } from './scroll.ts';

declare module '../layout.ts' {
  interface Kinds {
    TabList: TabList;
  }
}

type Size = readonly [width: number, height: number];

export interface Tab {
  id: number;
  /** A "\n" starts a second line, also if it is written as a backslash and an n. */
  name: string;
  /** Address of a picture in front of the name. */
  icon?: string;
  /** 1 to 4 add one of the `RIBBONS`. */
  corner?: number;
  /** A ribbon with a text of its own. */
  flag?: readonly [words: string, color: FlagColor];
  /** Key of a count in `RedPointHelper`. The tab's red dot is visible while this count is above 0. */
  dot?: string;
  /**
   * Key of a counter of new items. The tab's red dot is visible while this counter is above 0. Ignored if `dot` is set.
   */
  news?: RedPointKey;
  /** Whether the tab has a red dot without a count. */
  isNew?: boolean;
}

/** The ribbon's scale, and how far the name is moved down so that the ribbon doesn't cover it. */
const RIBBON_SCALE = 0.95;
const NAME_OFFSET = -4;

/** Shows a red dot while a count in `RedPointHelper` is above 0. Returns a function that ends this. */
function bindServerCount(key: string, redDot: Node): Stop {
  hub.redPointHelper.setRedPointNode(key, redDot);
  return () => hub.redPointHelper.removeRedPointNode(key, redDot);
}

/** Shows a red dot while a counter of new items is above 0. Returns a function that ends this. */
function bindNewsCounter(key: string, redDot: Node): Stop {
  const view = {
    onRedPointUpdate(count: number) {
      redDot.active = count > 0;
    },
  };

  hub.GRedSystem.bindUI(key, view);
  view.onRedPointUpdate(hub.GRedSystem.getNews(key));
  return () => hub.GRedSystem.unbindUI(key, view);
}

/** Any number of tabs below each other, of which one is selected. */
@registerClass('TabList')
export class TabList extends Component {
  /** Emitted for every selection. */
  readonly chosen = new Signal<[tab: Tab]>();
  size: Size = [200, 60];
  private tabs: readonly Tab[] = [];
  /** For each tab's red dot: the key of the counter that it shows, and a function that stops the updates. */
  private readonly bindings = new Map<Node, { key: string; stop: Stop }>();

  private get group(): ToggleContainer {
    return this.node.component(ScrollView)!.content!.component(ToggleContainer)!;
  }

  /** Shows these tabs. None of them is selected. */
  show(tabs: readonly Tab[]): void {
    this.updateTabs(tabs);
    this.deselect();
  }

  /** Selects none of the tabs, so that the player can tap any of them. */
  deselect(): void {
    this.group.chooseSilently(-1);
  }

  /** Shows a changed list of tabs, for example with other red dots. The selected tab stays selected. */
  updateTabs(tabs: readonly Tab[]): void {
    const { group } = this;
    this.tabs = tabs;
    while (group.node.children.length < tabs.length) this.addTab();
    group.refresh();

    // Nodes that aren't needed any more are hidden.
    for (const [index, node] of group.node.children.entries()) {
      const tab = tabs[index];
      node.active = !!tab;
      this.showDot(node.child('redPoint')!, tab);
      if (tab) fillTab(node, tab, this.size);
    }

    group.node.component(Layout)!.arrange();
  }

  /** Selects the tab with this id, if there is one. */
  choose(id: number): void {
    const toggle = this.toggleOf(id);
    if (!toggle) return;

    toggle.isChecked = true;
    this.reveal(id);
  }

  /** Scrolls to the tab with this id. */
  reveal(id: number): void {
    const toggle = this.toggleOf(id);
    if (!toggle) return;

    // The tab moves to the middle of the visible part, if the list is long enough.
    const distanceFromTop = -toggle.node.y;
    const visibleHeight = transformOf(this.node).height;
    this.node.component(ScrollView)!.scrollTo({ y: distanceFromTop - visibleHeight / 2 });
  }

  override onLoad(): void {
    this.group.chosen.on((_, index) => this.chosen.emit(this.tabs[index]!));
  }

  override onDestroy(): void {
    for (const { stop } of this.bindings.values()) stop();
  }

  private toggleOf(id: number): Toggle | undefined {
    const index = this.tabs.findIndex((tab) => tab.id === id);
    return this.group.toggles[index];
  }

  /** Adds a node for another tab, with a hidden red dot. */
  private addTab(): void {
    const { group, size } = this;
    const node = buildNode(tab('', { size, fontSize: 24 }), 'tab', group.node);
    buildNode(dot({ hidden: true, edge: { right: 2, top: 2 } }), 'redPoint', node);
  }

  /** Makes a tab's red dot follow the counter that the tab names. Without a counter, `isNew` decides. */
  private showDot(redDot: Node, { dot, news, isNew = false }: Partial<Tab> = {}): void {
    const key = dot ?? news;
    const previousBinding = this.bindings.get(redDot);
    const isBound = !!key && previousBinding?.key === key;
    if (isBound) return;

    previousBinding?.stop();
    this.bindings.delete(redDot);
    if (!key) {
      redDot.active = isNew;
      return;
    }

    redDot.active = false;
    const stop = dot ? bindServerCount(key, redDot) : bindNewsCounter(key, redDot);
    this.bindings.set(redDot, { key, stop });
  }
}

/** Shows the name, the icon and the ribbon of a tab. */
function fillTab(node: Node, tab: Tab, size: Size): void {
  // `corner` is the number of a ribbon, starting with 1.
  const ribbon = tab.flag ? flag(...tab.flag) : RIBBONS[(tab.corner ?? 0) - 1];
  showName(node, tab, size, ribbon ? NAME_OFFSET : 0);

  // The node may have shown another tab before.
  for (const name of ['icon', 'corner']) node.child(name)?.destroy();
  const picture = tab.icon && pictureAt(tab.icon);
  if (picture) addIcon(node, picture, size);
  if (ribbon) addRibbon(node, ribbon, size);
}

/** Shows a tab's name in both of its labels. */
function showName(node: Node, { name, icon }: Tab, [width, height]: Size, y: number): void {
  const text = withBreak(name);
  const hasTwoLines = text.includes('\n');
  // An icon takes up the left end of the tab, so the name is narrower and further to the right.
  const x = icon ? height / 3 : 0;
  const labelWidth = icon ? width - 1.2 * height : width - 14;

  for (const label of tabLabels(node)) {
    label.assign({ text, fontSize: hasTwoLines ? 21 : 24, lineHeight: 1.1 });
    label.node.setPosition(x, y);
    transformOf(label.node).width = labelWidth;
  }
}

function addIcon(node: Node, picture: Picture, [width, height]: Size): void {
  const scale = (height * 0.72) / Math.max(picture.width, picture.height);
  const size = [picture.width * scale, picture.height * scale] as const;
  buildNode(image(picture, { at: [height * 0.6 - width / 2, 1], size }), 'icon', node);
}

function addRibbon(node: Node, ribbon: Element<any, any>, [width, height]: Size): void {
  const corner = buildNode(ribbon, 'corner', node);
  corner.setScale(RIBBON_SCALE);

  // The ribbon extends a little beyond the left edge of the tab.
  const ribbonWidth = RIBBON_SCALE * transformOf(corner).width;
  corner.setPosition((ribbonWidth - width) / 2 - 3, height / 2 + 1);
}

/** An empty list of tabs. `tab` is the size of each tab. Set the tabs with `show` of its component `TabList`. */
export function tabList(
  options: NodeProps & { size: Size; tab: Size; gap?: number },
): Element<'TabList' | 'UITransform'> {
  const { gap = 8, tab: size } = options;
  return element<'TabList'>(options, (node) => {
    scroll({ ...options, flow: gap, bar: false }, {}).build(node);
    const content = node.component(ScrollView)!.content!;
    content.addComponent(ToggleContainer);
    // Leaves room for the ribbon of the first tab, which extends beyond it.
    content.component(Layout)!.padding = [0, 18, 0, 4];
    node.addComponent(TabList, { size });
  });
}
