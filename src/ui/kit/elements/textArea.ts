import { EditBox } from '../../../engine/widgets/EditBox.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { buildNode, type Element } from '../layout.ts';
import { inputField } from '../skins/parts.ts';
import { clipped, element, image, text } from './basic.ts';
import type { InputOptions } from './inputs.ts';

/** A text field for several lines. Text that doesn't fit is cut off until the player edits it again. */
export function textArea(options: Omit<InputOptions, 'kind' | 'purpose'> = {}): Element<'EditBox' | 'UITransform'> {
  const [width, height] = options.size ?? [320, 120];
  const { placeholder = '', maxLength = Number.POSITIVE_INFINITY } = options;
  const textWidth = width - 36;
  const textHeight = height - 20;

  return element<'EditBox'>({ ...options, size: [width, height] }, (node) => {
    image(inputField(false), { size: [width, height] }).build(node);
    const sprite = node.component(Sprite)!;

    // The text is attached to the upper edge and grows downwards. Lines that don't fit are cut off.
    const textPlace = { at: [0, textHeight / 2], anchor: [0.5, 1], size: [textWidth, 30] } as const;
    const words = text('', { ...textPlace, fit: 'wrap', align: 'left' });
    const view = buildNode(clipped({ size: [textWidth, textHeight] }, { words }), 'view', node);
    const label = view.componentBelow(Label);

    const box = node.addComponent(EditBox, { label, placeholder, maxLength, kind: 'lines' });
    box.focused.on((isFocused) => {
      sprite.picture = inputField(isFocused);
    });
  });
}
