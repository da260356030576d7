import type { Node } from '../../../engine/Node.ts';
import { textWidth } from '../../../engine/text/measure.ts';
import { BlockInput } from '../../../engine/widgets/BlockInput.ts';
import { addKids, buildNode, type Checked, type Element, type Fields, type Kids, type NodeProps } from '../layout.ts';
import { INK } from '../palette.ts';
import {
  bubble as bubbleSkin,
  card as cardSkin,
  listRow,
  plainFrame,
  type RowState,
  TITLE_HEIGHT,
  titleBar,
  tray as traySkin,
  windowFrame,
} from '../skins/panels.ts';
import { nightPanel } from '../skins/parts.ts';
import { element, image, surface, text, title as titleText } from './basic.ts';

type Surface<K> = Element<'Sprite' | 'UITransform', Fields<K>>;

export interface PanelOptions extends NodeProps {
  size: readonly [width: number, height: number];
  title?: string;
}

/**
 * The frame of a window: a red border, a title bar, and a light surface for the content. The surface ends 12 from the
 * edges, or 74 from the top if there is a title. The children's origin is the center of the frame. The title's label is
 * the child "title" of "titleBar".
 */
export function panel<K extends Kids>(options: PanelOptions, kids: K & Checked<K>): Surface<K> {
  const { size, title } = options;
  const [width, height] = size;
  // An empty title also has a title bar.
  const hasTitleBar = title !== undefined;

  return element<'Sprite', Fields<K>>(options, (node) => {
    image(hasTitleBar ? windowFrame() : plainFrame(), { size }).build(node);
    // Nothing behind a window may be tapped through it.
    node.addComponent(BlockInput);

    if (hasTitleBar) {
      const titleWidth = Math.round(textWidth(title, { font: 'title', weight: 500, size: 42, spacing: 4 }));
      const barElement = image(titleBar(width, titleWidth), { at: [0, (height - TITLE_HEIGHT) / 2] });
      const bar = buildNode(barElement, 'titleBar', node);
      buildNode(titleText(title, { spacing: 4, at: [0, -1] }), 'title', bar);
    }

    addKids(node, kids);
  });
}

/** Returns the title of a panel that has a title bar. Its parent is the bar. */
export const titleOf = (node: Node): Node => node.child('titleBar')!.child('title')!;

/** A white card that groups elements. */
export function card<K extends Kids>(place: NodeProps, kids: K & Checked<K>): Surface<K> {
  return surface<K>(cardSkin(), place, kids);
}

/** The sunken tray below rewards. */
export function tray<K extends Kids>(place: NodeProps, kids: K & Checked<K>): Surface<K> {
  return surface<K>(traySkin(), place, kids);
}

/** A row or cell of a list. */
export function rowCard<K extends Kids>(options: NodeProps & { state?: RowState }, kids: K & Checked<K>): Surface<K> {
  return surface<K>(listRow(options.state ?? 'plain'), options, kids);
}

/** A dark surface with a golden outline, for elements on the night sky or at a table. */
export function darkPanel<K extends Kids>(
  options: NodeProps & { radius?: number; alpha?: number },
  kids: K & Checked<K>,
): Surface<K> {
  return surface<K>(nightPanel(options.radius, options.alpha), options, kids);
}

/** A figure's speech bubble, with the tail pointing down. The text is the child "text". */
export function bubble(
  content: string,
  options: NodeProps & { tail?: 'left' | 'right' } = {},
): Element<'Sprite' | 'UITransform'> {
  const { size = [280, 62], tail = 'left' } = options;
  return element<'Sprite'>({ ...options, size }, (node) => {
    image(bubbleSkin(tail), { size }).build(node);
    buildNode(text(content, { weight: 700, color: INK.main }), 'text', node);
  });
}
