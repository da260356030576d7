import { autoBind, FieldOwner } from '../../core/tools/nodes.ts';
import type { Component } from '../../engine/Component.ts';
import { Node } from '../../engine/Node.ts';
import type { AudioSource } from '../../engine/sound/AudioSource.ts';
import type { Button } from '../../engine/widgets/Button.ts';
import type { EditBox } from '../../engine/widgets/EditBox.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import type { Layout } from '../../engine/widgets/Layout.ts';
import type { ProgressBar } from '../../engine/widgets/ProgressBar.ts';
import type { RichText } from '../../engine/widgets/RichText.ts';
import type { ScrollView } from '../../engine/widgets/ScrollView.ts';
import type { Slider } from '../../engine/widgets/Slider.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import type { Toggle } from '../../engine/widgets/Toggle.ts';
import type { ToggleContainer } from '../../engine/widgets/ToggleContainer.ts';
import { transformOf, type UITransform } from '../../engine/widgets/UITransform.ts';
import type { WebView } from '../../engine/widgets/WebView.ts';
import { Widget } from '../../engine/widgets/Widget.ts';

/**
 * Layouts are plain objects: the keys are node names, the values elements. A name like "txt_cost@Label" makes
 * `this.txt_cost` of the window a Label, and "root@" makes `this.root` the node. The compiler rejects a kind of
 * component that the element doesn't have. `fieldsOf` returns the same fields of an element that is created several
 * times, such as a row of a list.
 */

/** The kinds of components, by the name after the "@". Features add theirs by declaration merging. */
export interface Kinds {
  UITransform: UITransform;
  Sprite: Sprite;
  Label: Label;
  RichText: RichText;
  Button: Button;
  Toggle: Toggle;
  ToggleContainer: ToggleContainer;
  ProgressBar: ProgressBar;
  Slider: Slider;
  ScrollView: ScrollView;
  EditBox: EditBox;
  Layout: Layout;
  Widget: Widget;
  WebView: WebView;
  AudioSource: AudioSource;
}

export interface NodeProps {
  /**
   * Name of the root node of a layout, if it differs from the name of the form. Other nodes are named by their keys.
   */
  name?: string;
  /** Position of the node's anchor in its parent, relative to the parent's anchor. */
  at?: readonly [x: number, y: number];
  size?: readonly [width: number, height: number];
  anchor?: readonly [x: number, y: number];
  /** Distances to the parent's edges, which stay the same when the parent is resized. */
  edge?: { left?: number; right?: number; top?: number; bottom?: number };
  angle?: number;
  scale?: number;
  hidden?: boolean;
  opacity?: number;
}

/** For elements that bind no fields. */
export type Nothing = Record<never, never>;

/**
 * The blueprint of a node. `Has` are the kinds of components that the node has. `Binds` are the fields that a window
 * gets for the named nodes inside it.
 */
export interface Element<Has extends keyof Kinds = never, Binds = Nothing> {
  readonly place: NodeProps;
  /** Adds components and children to its node, which already has its place and size. */
  build(node: Node): void;
  /** `has` and `binds` exist only for the compiler. */
  readonly has?: Has;
  readonly binds?: Binds;
}

type AnyElement = Element<any, any>;
export type Kids = Record<string, AnyElement>;

/**
 * The children of an element, by name. The compiler reports a name like "title@Label" if the child has no component of
 * that kind.
 */
export type Checked<K> = {
  [N in keyof K]: N extends `${string}@${infer Kind}`
    ? Kind extends ''
      ? K[N]
      : K[N] extends Element<infer Has, any>
        ? Kind extends Has
          ? K[N]
          : Element<Kind & keyof Kinds>
        : never
    : K[N];
};

type OwnFields<K> = {
  [N in keyof K as N extends `${infer Field}@${string}` ? Field : never]: N extends `${string}@${infer Kind}`
    ? Kind extends keyof Kinds
      ? Kinds[Kind]
      : Node
    : never;
};
type Merged<U> = (U extends unknown ? (u: U) => void : never) extends (all: infer I) => void ? I : never;
type FieldsBelow<K> = Merged<{ [N in keyof K]: K[N] extends Element<any, infer B> ? B : never }[keyof K]>;
export type Fields<K> = OwnFields<K> & FieldsBelow<K>;

/** An element that keeps its fields to itself. `own` exists only for the compiler. */
type Closed<Has extends keyof Kinds, Own> = Element<Has> & { readonly own: Own };

/** The fields in a layout, or in what a function creates: `FieldsOf<typeof layout>`. */
export type FieldsOf<E> = E extends (...args: any[]) => infer Created
  ? FieldsOf<Created>
  : E extends { own: infer Own }
    ? Own
    : E extends Element<any, infer B>
      ? B
      : never;

/** Creates the node of an element, with everything below it. */
export function buildNode(element: AnyElement, name = '', parent?: Node): Node {
  // If the parent was looked up by a name that no longer exists, the node would silently be missing on the screen.
  if (parent === null) throw new Error(`"${name}" has no parent`);

  const { place } = element;
  const node = new Node(name);
  parent?.add(node);
  setPlace(node, place);
  element.build(node);

  // Now the node has its final size, which its distances to the edges of the parent depend on.
  if (place.edge) node.addComponent(Widget, place.edge).align();
  if (place.hidden) node.active = false;

  return node;
}

/** Creates the nodes of several elements below `parent`. The keys are their names. */
export function addKids(parent: Node, kids: Kids): Node[] {
  return Object.entries(kids).map(([name, element]) => buildNode(element, name, parent));
}

/** Applies the place of an element, except for `edge` and `hidden`, which only take effect once the node is complete. */
function setPlace(node: Node, { at, size, anchor, angle, scale, opacity }: NodeProps): void {
  if (at) node.setPosition(at[0], at[1]);
  if (size) transformOf(node).setSize(size[0], size[1]);
  if (anchor) {
    const transform = transformOf(node);
    transform.anchorX = anchor[0];
    transform.anchorY = anchor[1];
  }
  if (angle) node.angle = angle;
  if (scale !== undefined) node.setScale(scale);
  if (opacity !== undefined) node.opacity = opacity;
}

/**
 * Returns the typed fields of a part of a layout. The layout, or the function that has created it, only tells the
 * compiler their types.
 */
export function fieldsOf<E extends AnyElement | ((...args: any[]) => AnyElement)>(node: Node, _layout: E): FieldsOf<E> {
  return autoBind(node, Object.create(null)) as FieldsOf<E>;
}

/**
 * Makes a class the base of windows or panels with different layouts. Returns a function that takes a layout and returns
 * the same class, but with the type of a field for each named node. `formOf` is the one for ordinary windows.
 */
export const baseWithFields =
  <Base>(base: abstract new () => Base) =>
  <Binds>(_layout: Element<any, Binds>) =>
    base as new () => Base & Omit<Binds, keyof Component>;

/**
 * Lets an element, or all elements that a function creates, keep their fields to themselves: the window around them
 * doesn't get the fields, so it can contain several such elements, and their names can't collide with its own fields.
 * `fieldsOf` returns them.
 */
export function withOwnFields<Args extends any[], Has extends keyof Kinds, Own>(
  create: (...args: Args) => Element<Has, Own>,
): (...args: Args) => Closed<Has, Own>;
export function withOwnFields<Has extends keyof Kinds, Own>(base: Element<Has, Own>): Closed<Has, Own>;
export function withOwnFields(base: AnyElement | ((...args: any[]) => AnyElement)) {
  if (typeof base === 'function') return (...args: any[]) => withOwnFields(base(...args));
  const build = (node: Node) => {
    node.addComponent(FieldOwner);
    base.build(node);
  };
  return { place: base.place, build };
}
