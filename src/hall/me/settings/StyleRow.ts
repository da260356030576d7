import { settingHelper } from '../../../core/records/SettingHelper.ts';
import type { Node } from '../../../engine/Node.ts';
import type { Sprite } from '../../../engine/widgets/Sprite.ts';
import { Toggle } from '../../../engine/widgets/Toggle.ts';
import { ToggleContainer } from '../../../engine/widgets/ToggleContainer.ts';
import { hub } from '../../../hub.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { group, image, withComponent } from '../../../ui/kit/elements/basic.ts';
import { buildNode, fieldsOf } from '../../../ui/kit/layout.ts';
import { equipPlainSkin, type PlainSkinType, skinOverColor } from '../bag/wardrobe/takeOff.ts';
import { styleFrame } from './styleFrame.ts';

/** A table cloth or tile back, as the shop lists it. */
export interface Style {
  goods_id: number;
  isOwn: number;
  goods_icon?: string;
  /** Id of the skin that the goods contain. */
  skin?: number;
}

const STYLE_SIZE = [140, 92] as const;

const toggleParts = group(
  { size: STYLE_SIZE },
  { 'icon@Sprite': image(null, { size: [132, 84] }), 'mark@': image(styleFrame(), { size: STYLE_SIZE }) },
);
const styleToggle = withComponent(toggleParts, 'Toggle', Toggle, (node) => ({
  mark: fieldsOf(node, toggleParts).mark,
  sound: AudioName.switched,
}));

/** Picture with a lock for a style that the player doesn't own. A tap offers it for sale. */
const styleOffer = group(
  { size: STYLE_SIZE },
  {
    'icon@Sprite': image(null, { size: [132, 84], opacity: 110 }),
    lock: image('art://game-lock', { size: [44, 44] }),
  },
);

interface StyleRowOptions {
  /** The setting that stores the selected style. */
  setting: 'desk_select' | 'pai_select';
  /** The type of the skins that the table can show instead of the selected style. */
  skinType: PlainSkinType;
  defaultIcon: string;
  /** Called when the player taps a style that they don't own. */
  buy(style: Style): void;
}

/**
 * Shows table cloths or tile backs: the default, then those owned, then those for sale. The selection is saved as the
 * style's number among all of them, so that buying others doesn't change it.
 */
export class StyleRow {
  private readonly toggles: Toggle[] = [];
  private readonly offers: Node[] = [];
  /** The number of the style that each toggle stands for. */
  private styleNumbers = [0];
  private ownedStyles: readonly Style[] = [];
  private readonly group: ToggleContainer;

  constructor(
    private readonly node: Node,
    private readonly options: StyleRowOptions,
  ) {
    this.group = node.ensureComponent(ToggleContainer);
    this.group.chosen.on((_toggle, index) => {
      settingHelper[options.setting] = this.styleNumbers[index]!;
      void equipPlainSkin(options.skinType);
    });
    this.fill([]);
  }

  /** Shows the styles, and marks the one that the table shows. */
  fill(styles: readonly Style[]): void {
    const sortedStyles = styles.toSorted((a, b) => a.goods_id - b.goods_id);
    const ownedStyles = sortedStyles.filter(({ isOwn }) => isOwn);
    const stylesForSale = sortedStyles.filter(({ isOwn }) => !isOwn);

    this.ownedStyles = ownedStyles;

    // The default style has the number 0. All others are numbered in the order of their ids, whether owned or not.
    const ownedNumbers = ownedStyles.map((style) => sortedStyles.indexOf(style) + 1);
    this.styleNumbers = [0, ...ownedNumbers];

    for (const node of this.node.children) node.active = false;
    this.showToggle(0, this.options.defaultIcon);
    for (const [index, style] of ownedStyles.entries()) this.showToggle(index + 1, style.goods_icon);
    for (const [index, style] of stylesForSale.entries()) this.showOffer(index, style);

    this.markSelected();
  }

  /** Marks the style that the table shows. There is none if the player has equipped a skin that isn't listed here. */
  markSelected(): void {
    const equippedSkin = skinOverColor(this.options.skinType);
    if (equippedSkin === null) {
      const selectedNumber = settingHelper[this.options.setting];
      this.group.chooseSilently(this.styleNumbers.indexOf(selectedNumber));
      return;
    }

    const ownedIndex = this.ownedStyles.findIndex(({ skin }) => skin === equippedSkin);
    // The first toggle is the default style.
    this.group.chooseSilently(ownedIndex === -1 ? -1 : ownedIndex + 1);
  }

  private showToggle(index: number, icon?: string): void {
    this.toggles[index] ??= this.addToggle(index);
    const { node } = this.toggles[index];
    showIcon(node, fieldsOf(node, styleToggle).icon, icon);
  }

  private addToggle(index: number): Toggle {
    const node = buildNode(styleToggle, `${index}`);
    this.node.add(node, index);
    this.group.refresh();
    return node.component(Toggle)!;
  }

  private showOffer(index: number, style: Style): void {
    this.offers[index] ??= buildNode(styleOffer, 'offer', this.node);
    const node = this.offers[index];
    showIcon(node, fieldsOf(node, styleOffer).icon, style.goods_icon);
    UIEventListener.Get(node).Click(() => this.options.buy(style), AudioName.btnclose);
  }
}

function showIcon(node: Node, icon: Sprite, url?: string): void {
  node.active = true;
  void hub.util_ui.setStatic(icon, { url });
}
