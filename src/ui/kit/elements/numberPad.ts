import { Component } from '../../../engine/Component.ts';
import type { Node } from '../../../engine/Node.ts';
import { registerClass } from '../../../engine/registry.ts';
import { Signal } from '../../../engine/Signal.ts';
import { UIEventListener } from '../../click/UIEventListener.ts';
import { buildNode, type Element, type NodeProps } from '../layout.ts';
import { element } from './basic.ts';
import { btn } from './buttons.ts';

declare module '../layout.ts' {
  interface Kinds {
    NumberPad: NumberPad;
  }
}

/** The keys that aren't digits. */
export const PadKey = { CLEAR: 10, DELETE: 11 } as const;

const KEYS = [1, 2, 3, 4, 5, 6, 7, 8, 9, PadKey.CLEAR, 0, PadKey.DELETE];
const KEY_TEXTS: Record<number, string> = { [PadKey.CLEAR]: '清空', [PadKey.DELETE]: '删除' };
const COLUMNS = 3;

/** Keys for entering numbers, such as the number of a room. All taps count, however quick they are. */
@registerClass('NumberPad')
export class NumberPad extends Component {
  readonly pressed = new Signal<[key: number]>();
}

/** Returns the text after a key was pressed. Digits are ignored if the text already has `maxLength` characters. */
export function afterKey(text: string, key: number, maxLength: number): string {
  if (key === PadKey.CLEAR) return '';
  if (key === PadKey.DELETE) return text.slice(0, -1);
  return text.length < maxLength ? `${text}${key}` : text;
}

/** Returns the button for a key of the keyboard, if there is a number pad below the node. */
export function padButton(node: Node, key: string): UIEventListener | null {
  const [pad] = node.componentsBelow(NumberPad);
  // Each button is named after the number of its key.
  const buttonName = key === 'Backspace' ? `${PadKey.DELETE}` : key;
  return pad?.node.child(buttonName)?.component(UIEventListener) ?? null;
}

/**
 * A pad with the digits, a key that clears the text, and one that deletes its last digit. Each key is a child named
 * after its number.
 */
export function numberPad(options: NodeProps & { gap?: number } = {}): Element<'NumberPad' | 'UITransform'> {
  const { size = [360, 300], gap = 10 } = options;
  const rowCount = KEYS.length / COLUMNS;
  const width = (size[0] - gap * (COLUMNS - 1)) / COLUMNS;
  const height = (size[1] - gap * (rowCount - 1)) / rowCount;

  return element<'NumberPad'>({ ...options, size }, (node) => {
    const pad = node.addComponent(NumberPad);
    for (const [index, key] of KEYS.entries()) {
      const columnsFromMiddle = (index % COLUMNS) - (COLUMNS - 1) / 2;
      const rowsFromMiddle = Math.floor(index / COLUMNS) - (rowCount - 1) / 2;
      const at = [columnsFromMiddle * (width + gap), -rowsFromMiddle * (height + gap)] as const;

      const button = buildNode(keyButton(key, { at, size: [width, height] }), `${key}`, node);
      UIEventListener.forQuickTaps(button).Click(() => pad.pressed.emit(key));
    }
  });
}

function keyButton(key: number, place: NodeProps): Element<'Button' | 'Sprite' | 'UITransform'> {
  const actionText = KEY_TEXTS[key];
  if (actionText) return btn(actionText, { ...place, color: 'jade' });
  return btn(`${key}`, { ...place, color: 'paper', font: 'text' });
}
