import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { image, text } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import type { Point } from './places.ts';

const URGENT_SECONDS = 5;
const CLOCK_SIZE = 64;

/** Clock with the time left in a turn. It shakes in the last seconds. */
export class pokerClock {
  readonly node: Node;
  private readonly label: Label;
  private endsAt = 0;
  private isRinging = false;

  /** The clock is only visible when `visibleSeconds` seconds or fewer are left. */
  constructor(
    parent: Node,
    at: Point,
    private readonly visibleSeconds = Number.POSITIVE_INFINITY,
  ) {
    this.node = buildNode(
      image('art://cards/clock', { at, size: [CLOCK_SIZE, CLOCK_SIZE], hidden: true }),
      'clock',
      parent,
    );

    const labelLayout = text('', { at: [0, -3], fontSize: 22, weight: 900 });
    this.label = buildNode(labelLayout, 'num', this.node).component(Label)!;
  }

  /** Starts the clock. `endsAt` is server time in milliseconds; 0 hides the clock. */
  show(endsAt: number): void {
    if (endsAt === this.endsAt) return;
    this.endsAt = endsAt;
    this.node.active = false;
    this.setRinging(false);
    this.tick();
  }

  tick(): void {
    if (!this.endsAt) return;

    const millisecondsLeft = this.endsAt - globalData.getServerTime();
    const secondsLeft = Math.max(0, Math.ceil(millisecondsLeft / 1000));
    this.node.active = secondsLeft <= this.visibleSeconds;
    this.label.text = String(secondsLeft);
    this.setRinging(secondsLeft <= URGENT_SECONDS);
  }

  private setRinging(on: boolean): void {
    if (on === this.isRinging) return;
    this.isRinging = on;
    stopTweens(this.node);
    this.node.angle = 0;
    if (on) tween(this.node).to(0.08, { angle: 7 }).to(0.16, { angle: -7 }).to(0.08, { angle: 0 }).forever().start();
  }
}
