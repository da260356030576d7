import { EditBox } from '../../../engine/widgets/EditBox.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { buildNode, type Element } from '../layout.ts';
import { inputField } from '../skins/parts.ts';
import { clipped, element, image, text } from './basic.ts';
import type { InputOptions } from './inputs.ts';

/** A text field for several lines. Text that doesn't fit is cut off until the player edits it again. */
export function textArea(options: Omit<InputOptions, 'kind'> = {}): Element<'EditBox' | 'UITransform'> {
  const [width, height] = options.size ?? [320, 120];
  const { placeholder = '', maxLength = Number.POSITIVE_INFINITY } = options;
  const [textWidth, textHeight] = [width - 36, height - 20];
  return element<'EditBox'>({ ...options, size: [width, height] }, (node) => {
    image(inputField(false), { size: [width, height] }).build(node);

    const words = text('', {
      at: [0, textHeight / 2],
      anchor: [0.5, 1],
      size: [textWidth, 30],
      fit: 'wrap',
      align: 'left',
    });

    const label = buildNode(clipped({ size: [textWidth, textHeight] }, { words }), 'view', node).componentBelow(Label);
    const box = node.addComponent(EditBox, { label, placeholder, maxLength, kind: 'lines' });
    box.focused.on((isFocused) => {
      node.component(Sprite)!.picture = inputField(isFocused);
    });
  });
}
