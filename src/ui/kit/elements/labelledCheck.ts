import { listenTouch } from '../../../engine/touch/listenTouch.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { Toggle } from '../../../engine/widgets/Toggle.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { buildNode, type Element, type NodeProps } from '../layout.ts';
import { INK } from '../palette.ts';
import { element, text } from './basic.ts';
import { check } from './inputs.ts';

/** A checkbox with its label on the right. A tap on either changes it. */
export function labelledCheck(
  caption: string,
  options: NodeProps & { on?: boolean; round?: boolean; color?: string } = {},
): Element<'Toggle' | 'UITransform'> {
  const { color = INK.second } = options;
  const checkbox = check(options);
  return element<'Toggle'>(checkbox.place, (node) => {
    checkbox.build(node);
    const label = buildNode(text(caption, { at: [30, 0], anchor: [0, 0.5], fontSize: 22, color }), 'label', node);
    // Extends the label's touch area, so that a tap between the checkbox and its label also counts.
    transformOf(label).reach = 6;
    listenTouch(label, { end: () => node.component(Toggle)?.tap() });
  });
}

/** Changes the label of a checkbox. */
export function setCheckLabel(checkbox: Toggle, caption: string): void {
  checkbox.node.child('label')!.component(Label)!.text = caption;
}
