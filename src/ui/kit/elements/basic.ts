import type { Component, ComponentClass } from '../../../engine/Component.ts';
import { pictureAt } from '../../../engine/assets/pictures.ts';
import type { Node } from '../../../engine/Node.ts';
import type { Picture } from '../../../engine/Picture.ts';
import { BlockInput } from '../../../engine/widgets/BlockInput.ts';
import { Label, type LabelLook } from '../../../engine/widgets/Label.ts';
import { RichText } from '../../../engine/widgets/RichText.ts';
import { Sprite, type SpriteLook } from '../../../engine/widgets/Sprite.ts';
import { sizeOf } from '../../../engine/widgets/UITransform.ts';
import { addKids, type Checked, type Element, type Fields, type Kids, type Kinds, type Place } from '../layout.ts';
import { INK } from '../palette.ts';
import { plain } from '../skins/parts.ts';

/** An element from what it does to its node; most others are made of it. */
export function element<Has extends keyof Kinds = 'UITransform', Binds = unknown>(
  place: Place,
  build: (node: Node) => void,
): Element<Has | 'UITransform', Binds> {
  return { place, build };
}

/** A node that only holds others. */
export function group<K extends Kids>(place: Place, kids: K & Checked<K>): Element<'UITransform', Fields<K>> {
  return element(place, (node) => {
    sizeOf(node);
    addKids(node, kids);
  });
}

/** The root of a window: as large as the screen. */
export function screen<K extends Kids>(kids: K & Checked<K>, place: Place = {}): Element<'UITransform' | 'Widget', Fields<K>> {
  return group({ ...place, size: [1280, 720], edge: { left: 0, right: 0, top: 0, bottom: 0 } }, kids) as Element<
    'UITransform' | 'Widget',
    Fields<K>
  >;
}

/** The element with a component of the system's own: `withPart(image(...), RedPointComponent, { redname: 'mail' })`. */
export function withPart<Has extends keyof Kinds, Binds, Kind extends keyof Kinds>(
  base: Element<Has, Binds>,
  kind: Kind,
  type: ComponentClass<Kinds[Kind] & Component>,
  fields?: Partial<Kinds[Kind]> | ((node: Node) => Partial<Kinds[Kind]>),
): Element<Has | Kind, Binds> {
  return {
    place: base.place,
    build: (node) => {
      base.build(node);
      node.addComponent(type, (typeof fields === 'function' ? (fields as (node: Node) => object)(node) : fields) as never);
    },
  };
}

/** A text; dark, as it stands on paper. */
export function text(content = '', { ...options }: Place & Partial<LabelLook & { size: never }> & { z?: number } = {}): Element<'Label' | 'UITransform'> {
  return element<'Label'>(options, (node) => {
    node.addComponent(Label, textLook(content, options));
  });
}

/** A text with tags for colour and size. */
export function rich(content = '', options: TextOptions = {}): Element<'RichText' | 'Label' | 'UITransform'> {
  return element<'RichText' | 'Label'>(options, (node) => {
    node.addComponent(RichText, textLook(content, options));
  });
}
