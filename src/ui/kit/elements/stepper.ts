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
  private now = 1;

  get value(): number {
    return this.now;
  }

  /** A value outside the limits is set to the nearest limit. */
  set value(value: number) {
    const next = clamp(Math.floor(value) || 0, this.least, this.most);
    const isNew = next !== this.now;
    this.now = next;
    this.field.text = `${next}`;
    if (isNew) this.changed.emit(next);
  }

  override onLoad(): void {
    this.field.ended.on((text) => {
      const written = Math.floor(Number(text));
      const fits = written >= this.least && written <= this.most;
      this.value = fits ? written : this.now;
      if (written > this.most) this.refused.emit();
    });
    this.value = this.now;
  }

  step(by: number): void {
    if (by > 0 && this.now === this.most) this.refused.emit();
    this.value += by;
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
  const wide = big ? height * 1.3 : 0;
  const button = (node: Node, step: number, words: string, at: number, side: number) => {
    const fontSize = Math.abs(step) > 1 ? 22 : 34;
    const made = buildNode(
      btn(words, { color: 'jade', font: 'text', at: [at, 0], size: [side, height], fontSize }),
      words,
      node,
    );
    UIEventListener.Get(made, false).Click(() => node.component(Stepper)!.step(step));
  };
  return element<'Stepper'>({ ...options, size }, (node) => {
    for (const way of [-1, 1]) {
      const sign = way < 0 ? '-' : '+';
      if (big) button(node, way * big, `${sign}${big}`, (way * (width - wide)) / 2, wide);
      button(node, way, sign, way * ((width - height) / 2 - (big ? wide + 6 : 0)), height);
    }
    const room = width - 2 * (height + 8) - (big ? 2 * (wide + 6) : 0);
    // Allows one digit more than `most` has, so that a number that is too large is refused instead of being cut to
    // another one.
    const maxLength = `${most}`.length + 1;
    buildNode(input({ size: [room, height], kind: 'number', maxLength, align: 'center' }), 'number', node);
    node.addComponent(Stepper, { least, most });
  });
}
