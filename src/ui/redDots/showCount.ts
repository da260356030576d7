import type { Node } from '../../engine/Node.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';

const PADDING = 14;

/** Shows a count on a red dot, whose width grows with the text. */
export function showCount(dot: Node, label: Label, text: string): void {
  label.text = text;
  const size = transformOf(dot);
  size.width = Math.max(size.height, transformOf(label.node).width + PADDING);
}
