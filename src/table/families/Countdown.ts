import { clock, type Stop } from '../../engine/clock.ts';
import type { Label } from '../../engine/widgets/Label.ts';

/** Seconds for a choice, shown on a label; at their end somebody else chooses. */
export class Countdown {
  private stopTicking: Stop = () => {};

  constructor(private readonly label: Label) {}

  start(seconds: number, onEnd: () => void): void {
    this.stop();
    let left = seconds;
    const show = () => {
      this.label.text = String(left);
    };
    show();
    this.stopTicking = clock.every(1000, () => {
      left--;
      show();
      if (left > 0) return;
      this.stop();
      onEnd();
    });
  }

  /** However a choice ends, its time must end with it. */
  stop(): void {
    this.stopTicking();
    this.stopTicking = () => {};
    if (this.label.isValid) this.label.text = '';
  }
}
