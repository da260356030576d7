import { textWidth } from '../../../engine/text/measure.ts';
import { BlockInput } from '../../../engine/widgets/BlockInput.ts';
import { addKids, type Checked, type Element, type Fields, type Kids, make, type Place } from '../layout.ts';
import { INK } from '../palette.ts';
import {
  bubble as bubbleSkin,
  card as cardSkin,
  listRow,
  plainFrame,
  type RowState,
  TITLE,
  titleBar,
  tray as traySkin,
  windowFrame,
} from '../skins/panels.ts';
import { nightPanel } from '../skins/parts.ts';
import { element, image, surface, text, title as titleText } from './basic.ts';

type Surface<K> = Element<'Sprite' | 'UITransform', Fields<K>>;

export interface PanelOptions extends Place {
  size: readonly [width: number, height: number];
  title?: string;
}

/**
 * A window's frame: lacquer, title bar, paper. The kids' origin is its middle; the paper reaches from 12 to the
 * edges at the sides and below, and to 74 above. With a title, its label is the child "title" of "titleBar".
 */
export function panel<K extends Kids>(options: PanelOptions, kids: K & Checked<K>): Surface<K> {
  const { size, title } = options;
  const [width, height] = size;
  return element<'Sprite', Fields<K>>(options, (node) => {
    image(title === undefined ? plainFrame() : windowFrame(), { size }).build(node);
    // Nothing behind a window may be pressed through it.
    node.addComponent(BlockInput);
    if (title !== undefined) {
      const room = Math.round(textWidth(title, { font: 'title', weight: 500, size: 42, spacing: 4 }));
      const bar = make(image(titleBar(width, room), { at: [0, (height - TITLE) / 2] }), 'titleBar', node);
      make(titleText(title, { spacing: 4, at: [0, -1] }), 'title', bar);
    }
    addKids(node, kids);
  });
}

/** A card of white paper for a group of things. */
export function card<K extends Kids>(place: Place, kids: K & Checked<K>): Surface<K> {
  return surface(cardSkin(), place, kids);
}

/** The sunken tray under rewards. */
export function tray<K extends Kids>(place: Place, kids: K & Checked<K>): Surface<K> {
  return surface(traySkin(), place, kids);
}

/** A row of a list, 60 to 80 high. */
export function rowCard<K extends Kids>(options: Place & { state?: RowState }, kids: K & Checked<K>): Surface<K> {
  return surface(listRow(options.state ?? 'plain'), options, kids);
}

/** A dark surface with a gold line, for what stands on the night sky or a table. */
export function night<K extends Kids>(
  options: Place & { radius?: number; alpha?: number },
  kids: K & Checked<K>,
): Surface<K> {
  return surface(nightPanel(options.radius, options.alpha), options, kids);
}

/** What a figure says; the tail points down. The text is the child "text". */
export function bubble(
  content: string,
  options: Place & { tail?: 'left' | 'right' } = {},
): Element<'Sprite' | 'UITransform'> {
  const { size = [280, 62], tail = 'left' } = options;
  return element<'Sprite'>({ ...options, size }, (node) => {
    image(bubbleSkin(tail), { size }).build(node);
    make(text(content, { weight: 700, color: INK.main }), 'text', node);
  });
}
