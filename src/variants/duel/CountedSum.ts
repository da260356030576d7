import { stopTweens, tween } from '../../engine/tween.ts';
import type { Label } from '../../engine/widgets/Label.ts';

/** Smallest increase that is animated, and the duration of the animation in seconds. */
const MIN_ANIMATED = 20;
const DURATION = 1;

/** Label for a sum that counts up when the sum grows. */
export class CountedSum {
  private sum = 0;

  constructor(private readonly label: Label) {}

  show(sum: number): void {
    stopTweens(this.label);
    this.sum = sum;
    this.label.text = sum.toLocaleString('en');
  }

  /** Counts up to the new sum, or shows it at once if it has hardly grown. Resolves when it is shown in full. */
  async countTo(sum: number): Promise<void> {
    const previousSum = this.sum;
    this.show(sum);
    if (sum - previousSum < MIN_ANIMATED) return;

    this.label.text = previousSum.toLocaleString('en');
    await tween(this.label)
      .delay(0.2)
      .count(DURATION, previousSum, sum, (value) => {
        this.label.text = Math.floor(value).toLocaleString('en');
      })
      .ended();
  }
}
