import type { Node } from '../../../engine/Node.ts';
import type { Font } from '../../../engine/text/measure.ts';
import { Button } from '../../../engine/widgets/Button.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import {
  addKids,
  buildNode,
  type Checked,
  type Element,
  type Fields,
  type Kids,
  type NodeProps,
  type Nothing,
} from '../layout.ts';
import { INK, PLATES, type PlateColor } from '../palette.ts';
import { buttonPlate, closeDisc, lowerEdgeHeight, roundPlate } from '../skins/buttons.ts';
import { element, image, text } from './basic.ts';
import { closeOnTap } from './closeOnTap.ts';

type ButtonElement<Binds = Nothing> = Element<'Button' | 'Sprite' | 'UITransform', Binds>;

export interface ButtonOptions extends NodeProps {
  color?: PlateColor;
  fontSize?: number;
  /**
   * Font of the text; the title font by default. Use another one for numbers, because a 0 in the title font looks like
   * a Chinese character.
   */
  font?: Font;
  /** Address of a picture to the left of the text. */
  icon?: string;
  /** A smaller second line. */
  sub?: string;
}

/** A button with a text, which `setText` changes. Gold is for the one main action of a view. */
export function btn<K extends Kids = Nothing>(
  caption: string,
  options: ButtonOptions = {},
  kids: K & Checked<K> = {} as never,
): ButtonElement<Fields<K>> {
  const { color = 'gold', size = [180, 66], icon, sub: subtitle } = options;
  const [width, height] = size;
  const fontSize = options.fontSize ?? defaultFontSize(height, !!subtitle);
  const style = { ...plateTextStyle(color, fontSize), font: options.font ?? 'title', weight: 700 } as const;
  // The middle of the button's face, which is above its raised lower edge. The caption is there, or a little higher if
  // there is a subtitle below it.
  const centerY = lowerEdgeHeight(height) / 2 - 1;
  const captionY = subtitle ? centerY + height * 0.13 : centerY;

  return element<'Button' | 'Sprite', Fields<K>>({ ...options, size }, (node) => {
    image(buttonPlate(color, height), { size }).build(node);
    const label = buildNode(text(caption, { ...style, at: [0, captionY] }), 'text', node);

    if (subtitle) {
      const place = { at: [0, centerY - height * 0.24], size: [width - 20, 28] } as const;
      buildNode(text(subtitle, { ...place, ...subtitleStyle, outline: style.outline }), 'sub', node);
    }

    if (icon) {
      const iconSize = fontSize * 1.25;
      addIcon(node, label, icon, { size: [iconSize, iconSize], color: iconColor(icon, style.color) });
    }

    addKids(node, kids);
    node.addComponent(Button);
  });
}

const subtitleStyle = { fit: 'shrink', fontSize: 22, color: '#FFF6D8', outlineWidth: 4 } as const;

/** Returns a font size that suits the height of a button. With a subtitle, there is less room for the caption. */
function defaultFontSize(height: number, hasSubtitle: boolean): number {
  const suitableSize = Math.round(height * (hasSubtitle ? 0.39 : 0.44));
  return Math.min(42, Math.max(20, suitableSize));
}

/** How far round buttons can be touched beyond their edge, because on a phone they are smaller than a fingertip. */
const TOUCH_MARGIN = 8;

/**
 * Returns the color for an icon. Glyphs are white pictures that are tinted with `color`; other pictures keep their own
 * colors.
 */
const iconColor = (icon: string, color: string) => (icon.includes('glyph-') ? color : '#ffffff');

/** Distance between a button's icon and its text. */
const ICON_GAP = 8;

/** Adds an icon to the left of the label, and centers both together. */
function addIcon(node: Node, label: Node, address: string, look: { size: [number, number]; color: string }): void {
  const icon = buildNode(image(address, look), 'icon', node);
  const [iconWidth] = look.size;
  const labelWidth = transformOf(label).width;

  // The positions are those of the centers, so each part moves by half of what the other part needs.
  icon.setPosition(-(labelWidth + ICON_GAP) / 2, label.y);
  label.x = (iconWidth + ICON_GAP) / 2;
}

/** The style of text on a button of this color. */
export function plateTextStyle(color: PlateColor, fontSize: number) {
  const { text: textColor, outline } = PLATES[color];
  return { font: 'title', fontSize, color: textColor, outline, outlineWidth: fontSize * 0.2, shadow: outline } as const;
}

/** The round red button in a window's upper right corner, which closes the window. */
export function closeBtn(place: NodeProps = {}): ButtonElement {
  return closeOnTap(
    pictureBtn(closeDisc(), { size: [60, 60], edge: { right: -10, top: -10 }, ...place }, TOUCH_MARGIN),
  );
}

/** Returns the second line of a button that has one. */
export const subtitleOf = (button: Node): Label => button.child('sub')!.ensureComponent(Label);

export function setSubtitle(button: Node, caption: string): void {
  subtitleOf(button).text = caption;
}

/** Button that leaves a screen. It is on the left of the screen's header unless placed elsewhere. */
export function backBtn(place: NodeProps = { at: [-590, -48], edge: { left: 20 } }): ButtonElement {
  return closeOnTap(roundBtn('art://glyph-back', { size: [60, 60], ...place }));
}

/** A button that consists of a picture. It can also be touched up to `reach` beyond its edges. */
export function pictureBtn(picture: Parameters<typeof image>[0], place: NodeProps = {}, reach = 0): ButtonElement {
  return element<'Button' | 'Sprite'>(place, (node) => {
    image(picture, place).build(node);
    transformOf(node).reach = reach;
    node.addComponent(Button);
  });
}

/** A dark red round button in a gold ring, with a glyph or a small picture. */
export function roundBtn(icon: string, options: NodeProps & { iconSize?: number } = {}): ButtonElement {
  const { size = [56, 56] } = options;
  const glyphSize = options.iconSize ?? size[0] * 0.56;
  return element<'Button' | 'Sprite'>({ ...options, size }, (node) => {
    image(roundPlate(size[0]), { size }).build(node);
    transformOf(node).reach = TOUCH_MARGIN;
    buildNode(image(icon, { size: [glyphSize, glyphSize], color: iconColor(icon, INK.cream) }), 'icon', node);
    node.addComponent(Button);
  });
}
