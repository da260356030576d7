import { Component } from '../../../engine/Component.ts';
import { clamp } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import { registerClass } from '../../../engine/registry.ts';
import { Signal } from '../../../engine/Signal.ts';
import { EditBox } from '../../../engine/widgets/EditBox.ts';
import { UIEventListener } from '../../click/UIEventListener.ts';
import { buildNode, type Element, type NodeProps } from '../layout.ts';
import { element } from './basic.ts';
import { btn } from './buttons.ts';
import { input } from './inputs.ts';

declare module '../layout.ts' {
  interface Kinds {
    Stepper: Stepper;
  }
}

/** A number that the player changes in steps or types in. */
@registerClass('Stepper')
export class Stepper extends Component {
  readonly changed = new Signal<[value: number]>();
  /** Emitted when the player types a number above `most`, or taps plus when the number is `most`. */
  readonly refused = new Signal();
  least = 1;
  most = 9999;
  private current = 1;

  get value(): number {
    return this.current;
  }

  /** A value outside the limits is set to the nearest limit. */
  set value(value: number) {
    const newValue = clamp(Math.floor(value) || 0, this.least, this.most);
    const hasChanged = newValue !== this.current;
    this.current = newValue;
    this.field.text = `${newValue}`;
    if (hasChanged) this.changed.emit(newValue);
  }

  override onLoad(): void {
    // If the typed number isn't allowed, the previous one is shown again.
    this.field.ended.on((text) => {
      const typedValue = Math.floor(Number(text));
      const isAllowed = typedValue >= this.least && typedValue <= this.most;
      this.value = isAllowed ? typedValue : this.current;
      if (typedValue > this.most) this.refused.emit();
    });

    // Shows the number in the field.
    this.value = this.current;
  }

  /** Changes the number, but not beyond its limits. */
  step(change: number): void {
    if (change > 0 && this.current === this.most) this.refused.emit();
    this.value += change;
  }

  private get field(): EditBox {
    return this.node.componentBelow(EditBox)!;
  }
}

/** Minus, the number, and plus. With `big`, there are also outer buttons for steps of that size. */
export function stepper(
  options: NodeProps & { least?: number; most?: number; big?: number } = {},
): Element<'Stepper' | 'UITransform'> {
  const { size = [260, 54], least = 1, most = 9999, big } = options;
  const [width, height] = size;
  const bigButtonWidth = height * 1.3;
  /** The space that a button for big steps takes up at each end. */
  const bigButtonSpace = big ? bigButtonWidth + 6 : 0;

  return element<'Stepper'>({ ...options, size }, (node) => {
    // The buttons on the left subtract, and those on the right add.
    for (const direction of [-1, 1]) {
      const sign = direction < 0 ? '-' : '+';
      if (big) {
        const x = direction * ((width - bigButtonWidth) / 2);
        addStepButton(node, { step: direction * big, caption: `${sign}${big}`, x, size: [bigButtonWidth, height] });
      }

      const x = direction * ((width - height) / 2 - bigButtonSpace);
      addStepButton(node, { step: direction, caption: sign, x, size: [height, height] });
    }

    // The field fills the space between the buttons, with a gap of 8 on each side.
    const fieldWidth = width - 2 * (height + 8) - 2 * bigButtonSpace;
    // Allows one digit more than `most` has, so that a number that is too large is refused instead of being cut off.
    const maxLength = `${most}`.length + 1;
    const field = input({
      size: [fieldWidth, height],
      kind: 'number',
      purpose: 'quantity',
      maxLength,
      align: 'center',
    });
    buildNode(field, 'number', node);
    node.addComponent(Stepper, { least, most });
  });
}

interface StepButton {
  /** How much a tap changes the number. */
  step: number;
  caption: string;
  x: number;
  size: readonly [width: number, height: number];
}

/** Adds a button that changes the number by `step`. */
function addStepButton(node: Node, { step, caption, x, size }: StepButton): void {
  const fontSize = Math.abs(step) > 1 ? 22 : 34;
  const button = buildNode(btn(caption, { color: 'jade', font: 'text', at: [x, 0], size, fontSize }), caption, node);
  UIEventListener.forQuickTaps(button).Click(() => node.component(Stepper)!.step(step));
}
