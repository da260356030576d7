import { pictureAt } from '../../../engine/assets/pictures.ts';
import type { ComponentClass } from '../../../engine/Component.ts';
import type { Node } from '../../../engine/Node.ts';
import type { Picture } from '../../../engine/Picture.ts';
import { BlockInput } from '../../../engine/widgets/BlockInput.ts';
import { Label, type LabelLook } from '../../../engine/widgets/Label.ts';
import { Mask } from '../../../engine/widgets/Mask.ts';
import { Occluder } from '../../../engine/widgets/Occluder.ts';
import { RichText } from '../../../engine/widgets/RichText.ts';
import { Sprite, type SpriteLook } from '../../../engine/widgets/Sprite.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { fitPicture } from '../../util/fitPicture.ts';
import {
  addKids,
  type Checked,
  type Element,
  type Fields,
  type Kids,
  type Kinds,
  type NodeProps,
  type Nothing,
} from '../layout.ts';
import { INK } from '../palette.ts';
import { solidColor } from '../skins/parts.ts';

/**
 * Creates an element from a function that builds its node. All functions that create elements are based on this one.
 * Most of them take the content first, then the place with further options, then the children.
 */
export function element<Has extends keyof Kinds = never, Binds = Nothing>(
  place: NodeProps,
  build: (node: Node) => void,
): Element<Has | 'UITransform', Binds> {
  return { place, build };
}

/** A node that only contains others. */
export function group<K extends Kids>(place: NodeProps, kids: K & Checked<K>): Element<'UITransform', Fields<K>> {
  return element(place, (node) => {
    transformOf(node);
    addKids(node, kids);
  });
}

/** Clips its children at its edges. */
export function clipped<K extends Kids>(place: NodeProps, kids: K & Checked<K>): Element<'UITransform', Fields<K>> {
  return element(place, (node) => {
    node.addComponent(Mask);
    addKids(node, kids);
  });
}

/** The place of elements that are as large as the screen. */
export const fullScreen = { size: [1280, 720], edge: { left: 0, right: 0, top: 0, bottom: 0 } } as const;

/** The root of a window: as large as the screen. */
export function screen<K extends Kids>(kids: K & Checked<K>, place: NodeProps = {}): Element<'UITransform', Fields<K>> {
  return element({ ...fullScreen, ...place }, (node) => void addKids(node, kids));
}

/**
 * Adds another component to an element's node:
 * `withComponent(image(...), 'RedPointComponent', RedPointComponent, {...})`. The name only tells the compiler which
 * fields the component has.
 */
export function withComponent<Has extends keyof Kinds, Binds, Kind extends keyof Kinds>(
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

/** The place and the look of an element in one object. `lookOf` returns only the look. */
export type With<Look> = NodeProps & Partial<Look>;

const PLACE_KEYS = new Set(['name', 'at', 'size', 'anchor', 'edge', 'angle', 'scale', 'hidden', 'opacity']);

/** Returns the options without those that describe the element's place, such as its position and size. */
export function lookOf<Look extends object>(options: With<Look>): Partial<Look> {
  const lookEntries = Object.entries(options).filter(([key]) => !PLACE_KEYS.has(key));
  return Object.fromEntries(lookEntries) as Partial<Look>;
}

type TextElement<Kind extends 'Label' | 'RichText'> = Element<Kind | 'UITransform'>;

/** A text. It is dark by default, because most panels are light. */
export function text(content = '', options: With<LabelLook> = {}): TextElement<'Label'> {
  return element<'Label'>(options, (node) => {
    node.addComponent(Label, { color: INK.main, text: content, ...lookOf(options) });
  });
}

/** The place of a left-aligned text, which shrinks if it is too long. */
export const leftAligned = (width: number, height: number) =>
  ({ anchor: [0, 0.5], size: [width, height], align: 'left', fit: 'shrink' }) as const;

/** Returns the label of an element that has it in its child "text", such as a button, a badge or a stamp. */
export const labelOf = (holder: Node): Label => holder.child('text')!.ensureComponent(Label);

export function setText(holder: Node, caption: string): void {
  labelOf(holder).text = caption;
}

/** Returns the picture of an element that has it in its child "icon", such as a button or a reward cell. */
export const iconOf = (holder: Node): Sprite => holder.child('icon')!.ensureComponent(Sprite);

/** A text whose tags can change color and size. */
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

/** A heading for light panels. */
export function heading(content = '', options: With<LabelLook> = {}): TextElement<'Label'> {
  return text(content, { font: 'title', fontSize: 28, color: '#7C0F18', align: 'left', ...options });
}

/** A picture by address, at its own size unless another is given. */
export function image(
  picture: string | Picture | null = null,
  options: With<SpriteLook> = {},
): Element<'Sprite' | 'UITransform'> {
  return element<'Sprite'>(options, (node) => {
    const resolvedPicture = typeof picture === 'string' ? pictureAt(picture) : picture;
    // With `nine`, the border of a picture keeps its width when the picture is stretched.
    const kind = resolvedPicture?.border ? 'nine' : 'simple';
    const sprite = node.addComponent(Sprite, { kind, ...lookOf(options) });

    // `showFull` also gives the node the size of the picture.
    if (options.size) sprite.picture = resolvedPicture;
    else sprite.showFull(resolvedPicture);
  });
}

/** A picture that keeps its proportions and is as large as the size allows. */
export function fittedImage(
  picture: string,
  options: With<SpriteLook> & { size: Required<NodeProps>['size'] },
): Element<'Sprite' | 'UITransform'> {
  const fullImage = image(picture, options);
  return element<'Sprite'>(options, (node) => {
    fullImage.build(node);
    fitPicture(node.ensureComponent(Sprite), options.size);
  });
}

/** A single color, larger than any screen. */
export const colorBackdrop = (color: string, alpha = 1, place: NodeProps = {}): Element<'Sprite' | 'UITransform'> =>
  image(solidColor(color, alpha), { size: [2600, 1500], ...place });

/** A picture without gaps that covers the whole screen, so that nothing below it has to be drawn. */
export function occluder<Has extends keyof Kinds>(base: Element<Has>): Element<Has> {
  return element<Has>(base.place, (node) => {
    base.build(node);
    node.addComponent(Occluder);
  }) as Element<Has>;
}

/**
 * A painted surface with other elements on it. Unlike in `card`, the compiler doesn't check the names of the children.
 */
export function surface<K extends Kids>(
  picture: Picture,
  options: With<SpriteLook>,
  kids: K,
): Element<'Sprite' | 'UITransform', Fields<K>> {
  const background = image(picture, options);
  return element<'Sprite', Fields<K>>(options, (node) => {
    background.build(node);
    addKids(node, kids);
  });
}

/** Darkens what is below a window and blocks touches there. */
export function dim(darkness = 0.65): Element<'Sprite' | 'UITransform'> {
  const layer = image(solidColor('#12071F', darkness), fullScreen);
  return element<'Sprite'>(layer.place, (node) => {
    layer.build(node);
    node.addComponent(BlockInput);
  });
}
