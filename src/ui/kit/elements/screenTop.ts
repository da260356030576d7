import type { LabelLook } from '../../../engine/widgets/Label.ts';
import type { Checked, Element, Fields, Kids } from '../layout.ts';
import { group, title, type With } from './basic.ts';

/** Elements along the upper edge of the screen, whatever its size. The children's origin is the middle of the edge. */
export function screenTop<K extends Kids>(kids: K & Checked<K>): Element<'UITransform', Fields<K>> {
  return group<K>({ size: [1280, 0], edge: { left: 0, right: 0, top: 0 } }, kids);
}

/** The name of the current screen, next to the back button. */
export function screenName(name = '', options: With<LabelLook> = {}): ReturnType<typeof title> {
  return title(name, { at: [-490, -48], anchor: [0, 0.5], edge: { left: 100 }, fontSize: 40, ...options });
}
