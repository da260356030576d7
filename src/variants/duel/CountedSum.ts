import { stopTweens, tween } from '../../engine/tween.ts';
import type { Label } from '../../engine/widgets/Label.ts';

/** From here on a sum grows before the eyes. */
const MUCH = 20;
const SECONDS = 1;

/** A sum that counts up when it gets larger. */
export class CountedSum {
  private sum = 0;

  constructor(private readonly label: Label) {}

  show(sum: number): void {
    stopTweens(this.label);
    this.sum = sum;
    this.label.text = sum.toLocaleString('en');
  }

  /** Ends when the whole sum stands there. */
  async countTo(sum: number): Promise<void> {
    const from = this.sum;
    this.show(sum);
    if (sum - from < MUCH) return;
    this.label.text = from.toLocaleString('en');
    await tween(this.label)
      .delay(0.2)
      .count(SECONDS, from, sum, (now) => {
        this.label.text = Math.floor(now).toLocaleString('en');
      })
      .ended();
  }
}
