import { settingHelper } from '../../../core/records/SettingHelper.ts';
import type { Node } from '../../../engine/Node.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { Toggle } from '../../../engine/widgets/Toggle.ts';
import { ToggleContainer } from '../../../engine/widgets/ToggleContainer.ts';
import { hub } from '../../../hub.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { element, image } from '../../../ui/kit/elements/basic.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { styleFrame } from './styleFrame.ts';

/** A style that can be selected, as the shop lists it. */
export interface Style {
  goods_id: number;
  isOwn: number;
  goods_icon?: string;
}

/** Sorts by id, with owned styles first. */
function sortedStyles<S extends Style>(styles: readonly S[]): S[] {
  return [...styles].sort((a, b) => Number(!a.isOwn) - Number(!b.isOwn) || a.goods_id - b.goods_id);
}

const STYLE_SIZE = [140, 92] as const;

const styleToggle = element<'Toggle'>({ size: STYLE_SIZE }, (node) => {
  buildNode(image(null, { size: [132, 84] }), 'icon', node);
  const mark = buildNode(image(styleFrame(), { size: STYLE_SIZE }), 'on', node);
  node.addComponent(Toggle, { mark });
});

/** Picture with a lock for a style that the player doesn't own. A tap offers it for sale. */
const styleOffer = element<'Sprite'>({ size: STYLE_SIZE }, (node) => {
  buildNode(image(null, { size: [132, 84], opacity: 110 }), 'icon', node);
  buildNode(image('art://game-lock', { size: [44, 44] }), 'lock', node);
});

/**
 * The styles of one kind: the default, then those owned, then those for sale. The selection is saved as the style's
 * number among all of them, so that buying others doesn't change it.
 */
export class StyleRow {
  private readonly toggles: Toggle[] = [];
  private readonly offers: Node[] = [];
  /** The number of the style that each toggle stands for. */
  private styleNumbers = [0];
  private readonly group: ToggleContainer;

  constructor(
    private readonly node: Node,
    private readonly setting: 'desk_select' | 'pai_select',
    private readonly defaultIcon: string,
    private readonly offer: (style: Style) => void,
    onChoice: () => void = () => {},
  ) {
    this.group = node.ensureComponent(ToggleContainer);
    this.group.chosen.on((_toggle, index) => {
      settingHelper[setting] = this.styleNumbers[index]!;
      onChoice();
    });
    this.fill([]);
  }

  fill(styles: readonly Style[]): void {
    for (const node of this.node.children) node.active = false;
    const sorted = sortedStyles(styles);
    const owned = sorted.filter((style) => style.isOwn);
    const sortedIds = styles.map(({ goods_id }) => goods_id).sort((a, b) => a - b);
    this.styleNumbers = [0, ...owned.map(({ goods_id }) => sortedIds.indexOf(goods_id) + 1)];
    const icons = [this.defaultIcon, ...owned.map((style) => style.goods_icon)];
    for (const [i, icon] of icons.entries()) this.showToggle(i, icon);
    for (const [i, style] of sorted.slice(owned.length).entries()) this.showOffer(i, style);
    this.group.chooseSilently(this.styleNumbers.indexOf(settingHelper[this.setting]));
  }

  private showToggle(i: number, icon?: string): void {
    this.toggles[i] ??= this.addToggle(i);
    showIcon(this.toggles[i].node, icon);
  }

  private addToggle(i: number): Toggle {
    const node = buildNode(styleToggle, `${i}`);
    this.node.add(node, i);
    this.group.refresh();
    return node.component(Toggle)!;
  }

  private showOffer(i: number, style: Style): void {
    this.offers[i] ??= buildNode(styleOffer, 'offer', this.node);
    const node = this.offers[i];
    showIcon(node, style.goods_icon);
    UIEventListener.Get(node).Click(() => this.offer(style), AudioName.btnclose);
  }
}

function showIcon(node: Node, url?: string): void {
  node.active = true;
  void hub.util_ui.setStatic(node.child('icon')!.component(Sprite)!, { url });
}
