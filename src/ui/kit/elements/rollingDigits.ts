import { Component } from '../../../engine/Component.ts';
import { named } from '../../../engine/registry.ts';
import { tween } from '../../../engine/tween.ts';
import { type Element, make, type Place } from '../layout.ts';
import { INK } from '../palette.ts';
import { capsulePlate } from '../skins/parts.ts';
import { cutOff, element, image, text } from './basic.ts';

declare module '../layout.ts' {
  interface Kinds {
    RollingDigits: RollingDigits;
  }
}

/** All digits below each other, and the first again, so that a wheel can go round. */
const STRIP = '0\n1\n2\n3\n4\n5\n6\n7\n8\n9\n0';

/** A counter of wheels that roll to a number, the last one longest. */
@named('RollingDigits')
export class RollingDigits extends Component {
  /** From one digit to the next. */
  pitch = 0;
  /** Where each wheel stands, in digits. */
  private places: number[] = [];
  private readonly roll = { part: 0 };

  override onLoad(): void {
    this.places = this.node.children.slice(1).map(() => 0);
    this.put();
  }

  /** A number that is too long shows its last digits. */
  rollTo(value: number, seconds = 1.2): void {
    const count = this.places.length;
    const digits = `${Math.floor(value)}`.padStart(count, '0').slice(-count);
    const from = this.places.map((place) => place % 10);
    // To the digit, and the further right the more often round.
    const ways = from.map((place, i) => ((Number(digits[i]) - place + 10) % 10) + (seconds ? 10 * (i + 1) : 0));
    const step = () => {
      this.places = from.map((place, i) => place + ways[i]! * this.roll.part);
      this.put();
    };
    this.roll.part = 0;
    tween(this.roll).to(seconds, { part: 1 }, { ease: 'cubicOut', step }).start();
  }

  private put(): void {
    this.places.forEach((place, i) => {
      this.node.children[i + 1]!.child('strip')!.y = ((place % 10) - 5) * this.pitch;
    });
  }
}

export function rollingDigits(
  options: Place & { digits?: number; fontSize?: number } = {},
): Element<'RollingDigits' | 'UITransform'> {
  const { digits = 6, fontSize = 40 } = options;
  const [width, height] = [fontSize * 0.9, fontSize * 1.5];
  const pitch = fontSize * 1.3;
  const size = [digits * width + 24, height + 8] as const;
  return element<'RollingDigits'>({ ...options, size }, (node) => {
    make(image(capsulePlate(size[1]), { size }), 'back', node);
    const strip = text(STRIP, { fontSize, weight: 900, color: INK.sum, lineHeight: 1.3 });
    for (let i = 0; i < digits; i++)
      make(cutOff({ at: [(i - (digits - 1) / 2) * width, 0], size: [width, height] }, { strip }), `${i}`, node);
    node.addComponent(RollingDigits, { pitch });
  });
}
