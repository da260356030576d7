import { pictureAt } from '../../../engine/assets/pictures.ts';
import type { ComponentClass } from '../../../engine/Component.ts';
import type { Node } from '../../../engine/Node.ts';
import type { Picture } from '../../../engine/Picture.ts';
import { BlockInput } from '../../../engine/widgets/BlockInput.ts';
import { Curtain } from '../../../engine/widgets/Curtain.ts';
import { Label, type LabelLook } from '../../../engine/widgets/Label.ts';
import { Mask } from '../../../engine/widgets/Mask.ts';
import { RichText } from '../../../engine/widgets/RichText.ts';
import { Sprite, type SpriteLook } from '../../../engine/widgets/Sprite.ts';
import { sizeOf } from '../../../engine/widgets/UITransform.ts';
import { fitPicture } from '../../util/fitPicture.ts';
import {
  addKids,
  type Checked,
  type Element,
  type Fields,
  type Kids,
  type Kinds,
  type Nothing,
  type Place,
} from '../layout.ts';
import { INK } from '../palette.ts';
import { plain } from '../skins/parts.ts';

/**
 * An element from what it does to its node; all others are made of it. They take what they show first, then their
 * place with further options, then their kids.
 */
export function element<Has extends keyof Kinds = never, Binds = Nothing>(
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

/** Cuts off what its kids show beyond its edges. */
export function cutOff<K extends Kids>(place: Place, kids: K & Checked<K>): Element<'UITransform', Fields<K>> {
  return element(place, (node) => {
    node.addComponent(Mask);
    addKids(node, kids);
  });
}

/** Of what is as large as the screen. */
export const fullScreen = { size: [1280, 720], edge: { left: 0, right: 0, top: 0, bottom: 0 } } as const;

/** The root of a window: as large as the screen. */
export function screen<K extends Kids>(kids: K & Checked<K>, place: Place = {}): Element<'UITransform', Fields<K>> {
  return element({ ...fullScreen, ...place }, (node) => void addKids(node, kids));
}

/** The element with a component of the system's own: `withPart(image(...), 'RedPointComponent', RedPointComponent, {...})`. */
export function withPart<Has extends keyof Kinds, Binds, Kind extends keyof Kinds>(
  base: Element<Has, Binds>,
  _kind: Kind,
  type: ComponentClass,
  fields: (node: Node) => Partial<Kinds[Kind]> = () => ({}),
): Element<Has | Kind, Binds> {
  return element<Has | Kind, Binds>(base.place, (node) => {
    base.build(node);
    node.addComponent(type, fields(node));
  }) as Element<Has | Kind, Binds>;
}

/** Place and look of an element in one record; what belongs to the place is taken out. */
export type With<Look> = Place & Partial<Look>;

const PLACE = new Set(['name', 'at', 'size', 'anchor', 'edge', 'angle', 'scale', 'hidden', 'opacity']);

export function lookOf<Look extends object>(options: With<Look>): Partial<Look> {
  return Object.fromEntries(Object.entries(options).filter(([key]) => !PLACE.has(key))) as Partial<Look>;
}

type TextElement<Kind extends 'Label' | 'RichText'> = Element<Kind | 'UITransform'>;

/** A text; dark, as it stands on paper. */
export function text(content = '', options: With<LabelLook> = {}): TextElement<'Label'> {
  return element<'Label'>(options, (node) => {
    node.addComponent(Label, { color: INK.main, text: content, ...lookOf(options) });
  });
}

/** The place of words that begin there, and get smaller where they would be longer. */
export const fromLeft = (width: number, height: number) =>
  ({ anchor: [0, 0.5], size: [width, height], align: 'left', fit: 'shrink' }) as const;

/** Changes the words of what has them in its child "text": a button, a badge, a stamp. */
export function setText(holder: Node, words: string): void {
  holder.child('text')!.need(Label).text = words;
}

/** A text whose tags change colour and size. */
export function rich(content = '', options: With<LabelLook> = {}): TextElement<'RichText'> {
  return element<'RichText'>(options, (node) => {
    node.addComponent(RichText, { color: INK.main, text: content, ...lookOf(options) });
  });
}

export const GOLD_FILL = ['#FFFDE8', '#FFE27A', '#FFB92E', '#F08A1A'] as const;

/** Golden lettering with a dark outline, for titles. */
export function title(content = '', options: With<LabelLook> = {}): TextElement<'Label'> {
  const { fontSize = 42, outline = '#5E0B18' } = options;
  return text(content, {
    font: 'title',
    fontSize,
    colors: GOLD_FILL,
    outline,
    outlineWidth: Math.round(fontSize * 0.19),
    shadow: outline,
    ...options,
  });
}

/** A heading on paper. */
export function heading(content = '', options: With<LabelLook> = {}): TextElement<'Label'> {
  return text(content, { font: 'title', fontSize: 28, color: '#7C0F18', align: 'left', ...options });
}

/** A picture by address, in its own size unless one is given. */
export function image(
  picture: string | Picture | null = null,
  options: With<SpriteLook> = {},
): Element<'Sprite' | 'UITransform'> {
  return element<'Sprite'>(options, (node) => {
    const found = typeof picture === 'string' ? pictureAt(picture) : picture;
    const sprite = node.addComponent(Sprite, { kind: found?.border ? 'nine' : 'simple', ...lookOf(options) });
    if (options.size) sprite.picture = found;
    else sprite.showFull(found);
  });
}

/** A picture in its own proportions, as large as the size allows. */
export function fitted(
  picture: string,
  options: With<SpriteLook> & { size: Required<Place>['size'] },
): Element<'Sprite' | 'UITransform'> {
  const whole = image(picture, options);
  return element<'Sprite'>(options, (node) => {
    whole.build(node);
    fitPicture(node.need(Sprite), options.size);
  });
}

/** One colour, larger than any screen. */
export const veil = (color: string, alpha = 1, place: Place = {}): Element<'Sprite' | 'UITransform'> =>
  image(plain(color, alpha), { size: [2600, 1500], ...place });

/** A picture without gaps, as large as the screen or larger: what lies below is not drawn. */
export function curtain<Has extends keyof Kinds>(base: Element<Has>): Element<Has> {
  return element<Has>(base.place, (node) => {
    base.build(node);
    node.addComponent(Curtain);
  }) as Element<Has>;
}

/** A painted surface that carries other things; for the elements of the kit, which check the kids themselves. */
export function surface(
  picture: Picture,
  options: With<SpriteLook>,
  kids: Kids,
): Element<'Sprite' | 'UITransform', any> {
  const back = image(picture, options);
  return element<'Sprite', any>(options, (node) => {
    back.build(node);
    addKids(node, kids);
  });
}

/** Darkens what lies below a window and keeps touches from it. */
export function dim(part = 0.65): Element<'Sprite' | 'UITransform'> {
  const layer = image(plain('#12071F', part), fullScreen);
  return element<'Sprite'>(layer.place, (node) => {
    layer.build(node);
    node.addComponent(BlockInput);
  });
}
