import type { Vec3 } from '../../../engine/math.ts';
import { UiFrmBase } from '../../../ui/forms/UiFrmBase.ts';
import { baseWithFields } from '../../../ui/kit/layout.ts';

const SLIDE_TIME = 0.2;

/**
 * A window whose `root` slides in from outside the screen, and out again with `closeDlg`. While it moves, `show` and
 * `closeDlg` do nothing.
 */
class SlidingForm extends UiFrmBase {
  aniIng = false;
  /** The position from which the panel slides in, relative to its final position. */
  protected hiddenOffset: Vec3 = { x: 0, y: -400, z: 0 };

  override show(...args: Parameters<this['reload']>): void {
    if (!this.aniIng) super.show(...args);
  }

  closeDlg(): void {
    if (this.aniIng) return;
    this.onSlideOut();
    this.slide('out', () => this.hide());
  }

  /** Called when the panel starts to slide out. */
  protected onSlideOut(): void {}

  override play_show(onDone: () => void): void {
    this.slide('in', onDone);
  }

  /** Also called if other code hides the window while it is sliding. */
  override onPlayHideEnd(): void {
    this.aniIng = false;
  }

  private slide(direction: 'in' | 'out', onDone: () => void): void {
    const isOpening = direction === 'in';
    this.aniIng = true;

    const finish = () => {
      this.aniIng = false;
      onDone();
    };
    this.play_move(this.root, this.hiddenOffset, isOpening ? 'quadOut' : 'quadIn', SLIDE_TIME, isOpening, finish);
  }
}

/** Returns the base class for a window that slides in and out, typed with the fields of its layout. */
export const slidingOf = baseWithFields(SlidingForm);
