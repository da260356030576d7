import type { Node } from '../../engine/Node.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';

/** How much wider a red dot is than its text. */
const PADDING = 14;

/** Shows a count on a red dot, whose width grows with the text. */
export function showCount(dot: Node, label: Label, text: string): void {
  label.text = text;

  // The dot is at least as wide as it is high, so that it stays round if the text is short.
  const dotSize = transformOf(dot);
  const textWidth = transformOf(label.node).width;
  dotSize.width = Math.max(dotSize.height, textWidth + PADDING);
}
