import type { Node } from '../../../engine/Node.ts';
import type { LabelLook } from '../../../engine/widgets/Label.ts';
import type { Checked, Element, Fields, Kids } from '../layout.ts';
import { dim, screen, title, type With } from './basic.ts';
import { beside } from './closing.ts';
import { type PanelOptions, panel } from './surfaces.ts';

interface DialogOptions extends PanelOptions {
  /** Only its own buttons close it: where something is written, or closing means more. */
  stays?: boolean;
}

/**
 * The layout of a window in the middle of a darkened screen; binds `root`, its panel, and `background`. A tap beside
 * the panel closes it as its close button does.
 */
export function dialog<K extends Kids>(
  options: DialogOptions,
  kids: K & Checked<K>,
): Element<'UITransform', Fields<K> & { root: Node; background: Node }> {
  const ground = options.stays ? dim() : beside(dim());
  return screen({ 'background@': ground, 'root@': panel<K>(options, kids) } as Kids) as Element<'UITransform', any>;
}

/** A title that the window's class writes, in the bar of a panel of that height whose own title is empty. */
export function changingTitle(height: number, options: With<LabelLook> = {}): Element<'Label' | 'UITransform'> {
  return title('', { at: [0, height / 2 - 38], spacing: 4, ...options });
}
