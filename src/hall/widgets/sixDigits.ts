import type { OneAtATime } from '../../core/tools/OneAtATime.ts';
import { Component } from '../../engine/Component.ts';
import type { Node } from '../../engine/Node.ts';
import { registerClass } from '../../engine/registry.ts';
import { Signal } from '../../engine/Signal.ts';
import { element, group, image, text } from '../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { afterKey, NumberPad, numberPad } from '../../ui/kit/elements/numberPad.ts';
import { numberedKids } from '../../ui/kit/elements/rows.ts';
import { buildNode, type Element, fieldsOf, type NodeProps } from '../../ui/kit/layout.ts';
import { inputField } from '../../ui/kit/skins/parts.ts';

declare module '../../ui/kit/layout.ts' {
  interface Kinds {
    SixDigits: SixDigits;
  }
}

const DIGIT_COUNT = 6;
const BOX_SPACING = 80;
const BOX_SIZE = [70, 76] as const;

/** Input for the six digits of a room number or a code. Emits `entered` once the last digit is there. */
@registerClass('SixDigits')
export class SixDigits extends Component {
  readonly entered = new Signal<[digits: string]>();
  /** The request that uses the digits. While it is running, they can't be changed. */
  requests: OneAtATime | null = null;
  boxes!: Node;
  pad!: NumberPad;
  private digits = '';

  override onLoad(): void {
    this.pad.pressed.on((key) => this.press(key));
  }

  get isEmpty(): boolean {
    return !this.digits;
  }

  clear(): void {
    this.setDigits('');
  }

  private press(key: number): void {
    if (this.requests?.isBusy) return;
    const wasComplete = this.digits.length === DIGIT_COUNT;
    this.setDigits(afterKey(this.digits, key, DIGIT_COUNT));
    const isComplete = this.digits.length === DIGIT_COUNT;
    if (isComplete && !wasComplete) this.entered.emit(this.digits);
  }

  private setDigits(digits: string): void {
    this.digits = digits;
    for (const [index, node] of this.boxes.children.entries()) fieldsOf(node, box).digit.text = digits[index] ?? '';
  }
}

/** Six boxes for the digits, with number keys below them. The whole element is 480 wide and 420 high. */
export const sixDigits = (place: NodeProps = {}): Element<'SixDigits' | 'UITransform'> =>
  element<'SixDigits'>({ size: [480, 420], ...place }, (node) => {
    const boxPlace = { at: [-2.5 * BOX_SPACING, 164], step: [BOX_SPACING, 0] } as const;
    const boxes = buildNode(
      numberedKids(DIGIT_COUNT, () => box, boxPlace),
      'boxes',
      node,
    );
    const pad = buildNode(numberPad({ at: [0, -52], size: [478, 312] }), 'pad', node).component(NumberPad)!;
    node.addComponent(SixDigits, { boxes, pad });
  });

/** Dialog that asks for the number of a friend room. */
export const roomNumberDialog = () =>
  dialog(
    { size: [620, 600], title: '加入房间' },
    { 'pad@SixDigits': sixDigits({ at: [0, -30] }), 'btnClose@': closeBtn() },
  );

const box = group(
  { size: BOX_SIZE },
  {
    field: image(inputField(false), { size: BOX_SIZE }),
    'digit@Label': text('', { font: 'title', fontSize: 44 }),
  },
);
