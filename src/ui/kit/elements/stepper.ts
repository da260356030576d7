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
  /** Emitted when the player tries to go above `most`, by a step or by typing. */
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
    this.field.ended.on((text) => {
      const typedValue = Math.floor(Number(text));
      const isAllowed = typedValue >= this.least && typedValue <= this.most;
      this.value = isAllowed ? typedValue : this.current;
      if (typedValue > this.most) this.refused.emit();
    });
    this.value = this.current;
  }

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
  const outerWidth = big ? height * 1.3 : 0;
  const addStepButton = (node: Node, step: number, caption: string, at: number, side: number) => {
    const fontSize = Math.abs(step) > 1 ? 22 : 34;
    const buttonNode = buildNode(
      btn(caption, { color: 'jade', font: 'text', at: [at, 0], size: [side, height], fontSize }),
      caption,
      node,
    );
    UIEventListener.Get(buttonNode, false).Click(() => node.component(Stepper)!.step(step));
  };
  return element<'Stepper'>({ ...options, size }, (node) => {
    for (const direction of [-1, 1]) {
      const sign = direction < 0 ? '-' : '+';
      if (big)
        addStepButton(node, direction * big, `${sign}${big}`, (direction * (width - outerWidth)) / 2, outerWidth);
      addStepButton(node, direction, sign, direction * ((width - height) / 2 - (big ? outerWidth + 6 : 0)), height);
    }
    const fieldWidth = width - 2 * (height + 8) - (big ? 2 * (outerWidth + 6) : 0);
    // Allows one digit more than `most` has, so that a number that is too large is refused instead of being cut to
    // another one.
    const maxLength = `${most}`.length + 1;
    buildNode(input({ size: [fieldWidth, height], kind: 'number', maxLength, align: 'center' }), 'number', node);
    node.addComponent(Stepper, { least, most });
  });
}
