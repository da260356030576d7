import type { Node } from '../../engine/Node.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { element, iconOf, image, text } from '../../ui/kit/elements/basic.ts';
import { badge, dot } from '../../ui/kit/elements/marks.ts';
import { buildNode, type Element, type Kinds, type NodeProps } from '../../ui/kit/layout.ts';
import { solidColor } from '../../ui/kit/skins/parts.ts';
import { RedPointComponent } from '../../ui/redDots/RedPointComponent.ts';
import type { RedPointKey } from '../../ui/redDots/RedPointKey.ts';
import { FEATURES, type FeatureName } from './features.ts';
import { DIVIDER, ENTRY } from './MenuBar.ts';

/** Entry of the hall's menu bar, with an icon above the label. */
export function menuEntry(name: FeatureName): Element<'Button' | 'UITransform'> {
  const { label, icon } = FEATURES[name];
  return barEntry(label, image(`art://${icon}`, { at: [0, 16], size: [62, 62] }));
}

/** Entry of the hall's menu bar that opens the panel with the entries that don't fit. */
export function moreEntry(): Element<'Button' | 'UITransform'> {
  return barEntry('更多', image('art://glyph-more', { at: [0, 16], size: [52, 52], color: '#FFE27A' }));
}

export function barEntry(label: string, picture: Element<any>): Element<'Button' | 'UITransform'> {
  return element<'Button'>({ size: [ENTRY.width, ENTRY.height] }, (node) => {
    buildNode(picture, 'icon', node);
    buildNode(
      text(label, { font: 'title', fontSize: 26, color: '#FFEFC6', outline: '#3A0610', outlineWidth: 5, at: [0, -30] }),
      'text',
      node,
    );

    buildNode(image(solidColor('#FFD98A', 0.16), { at: [59, -4], size: [2, 60] }), DIVIDER, node);
    node.addComponent(Button);
  });
}

/** Feature button for the hall's left edge, smaller than a menu entry, with its label on a red plate. */
export const sideEntry = (name: FeatureName): Element<'Button' | 'UITransform'> =>
  plateEntry(FEATURES[name].label, `art://${FEATURES[name].icon}`);

export function plateEntry(label: string, icon: string, place: NodeProps = {}): Element<'Button' | 'UITransform'> {
  return element<'Button'>({ ...place, size: [92, 84] }, (node) => {
    buildNode(image(icon, { at: [0, 8], size: [60, 60] }), 'icon', node);
    buildNode(badge(label, 'red', { at: [0, -28], round: true, size: [92, 28] }), 'text', node);
    node.addComponent(Button);
  });
}

/**
 * Button for the newest skins. At first, they can be won in draws, and then they are only sold; each phase has its own
 * icon.
 */
export function summonEntry(): Element<'Button' | 'UITransform', { btn_dressicon: Node; btn_dressshop: Node }> {
  const entry = sideEntry('btn_dress_call');
  return element<'Button', { btn_dressicon: Node; btn_dressshop: Node }>(entry.place, (node) => {
    entry.build(node);

    // The hall shows one of these icons. It finds them by their names, so the entry's own icon has to be renamed.
    iconOf(node).node.name = 'btn_dressicon@';
    const shopIcon = image('art://menu-wardrobe', { at: [0, 8], size: [60, 60] });
    buildNode(shopIcon, 'btn_dressshop@', node);
  });
}

/** Adds a red dot to an element. The window can access the dot by the name `field`. */
export function withRedDot<Has extends keyof Kinds, Binds, Field extends string>(
  base: Element<Has, Binds>,
  field: Field,
  place: NodeProps & { number?: string },
): Element<Has | 'UITransform', Binds & Record<Field, Node>> {
  return element<Has, Binds & Record<Field, Node>>(base.place, (node) => {
    base.build(node);
    buildNode(dot({ ...place, hidden: true }), `${field}@`, node);
  });
}

/** Adds a red dot to an element. The dot shows the counter `redname` of the red dot tree. */
export function withCountDot<Has extends keyof Kinds, Binds>(
  base: Element<Has, Binds>,
  redname: RedPointKey,
  place: NodeProps,
): Element<Has, Binds> {
  return element<Has, Binds>(base.place, (node) => {
    base.build(node);
    const point = buildNode(dot(place), 'news', node).component(Sprite);
    node.addComponent(RedPointComponent, { redname, point, playOnLoad: true });
  }) as Element<Has, Binds>;
}
