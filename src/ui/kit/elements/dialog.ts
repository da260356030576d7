import type { Node } from '../../../engine/Node.ts';
import type { LabelLook } from '../../../engine/widgets/Label.ts';
import type { Checked, Element, Fields, Kids } from '../layout.ts';
import { dim, screen, title, type With } from './basic.ts';
import { closeOnTapOutside } from './closeOnTap.ts';
import { type PanelOptions, panel } from './surfaces.ts';

interface DialogOptions extends PanelOptions {
  /**
   * If true, a tap outside the window doesn't close it. For windows in which the player enters something, or in which
   * closing has consequences.
   */
  staysOpen?: boolean;
}

/**
 * The layout of a window in the middle of a darkened screen. Binds `root`, which is the window's panel, and
 * `background`. Unless `staysOpen` is set, a tap outside the panel does the same as the close button.
 */
export function dialog<K extends Kids>(
  options: DialogOptions,
  kids: K & Checked<K>,
): Element<'UITransform', Fields<K> & { root: Node; background: Node }> {
  const backdrop = options.staysOpen ? dim() : closeOnTapOutside(dim());
  return screen({ 'background@': backdrop, 'root@': panel<K>(options, kids) } as Kids) as Element<'UITransform', any>;
}

/**
 * A label for the title that the window's class sets later. Place it in a panel of this height whose own `title` is
 * empty.
 */
export function changingTitle(height: number, options: With<LabelLook> = {}): Element<'Label' | 'UITransform'> {
  return title('', { at: [0, height / 2 - 38], spacing: 4, ...options });
}
