import { stopTweens, tween } from '../../../engine/tween.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { group, screen, title } from '../../../ui/kit/elements/basic.ts';
import { progress } from '../../../ui/kit/elements/inputs.ts';
import type { Combo } from '../rules/Combo.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlDoubleHit: c10ttlDoubleHit;
  }
}

const layout = screen({
  'default_root@': group(
    // Placed to the right of the buttons in the top left corner.
    { size: [190, 70], edge: { left: 246, top: 8 } },
    {
      'hit_num@Label': title('', { at: [0, 12], fontSize: 32 }),
      'count_down@ProgressBar': progress({ at: [0, -22], size: [170, 16] }),
    },
  ),
});

/** Shows the progress of a chain of pairs removed in quick succession, and the time left to remove the next one. */
@window('ui_c10ttl://c10ttlDoubleHit', layout)
export class c10ttlDoubleHit extends formOf(layout) {
  private combo: Combo | null = null;

  override reload(combo: Combo, gain: number): void {
    this.combo = combo;
    this.hit_num.text = combo.index ? `连x${combo.index} +${gain}` : `+${gain}`;

    const { node } = this.hit_num;
    stopTweens(node);
    node.setScale(1);
    tween(node).to(0.2, { scale: 1.3 }).to(0.2, { scale: 1 }).start();
    this.update();
  }

  override update(): void {
    const timeFraction = this.combo?.timeFraction ?? 0;
    this.count_down.progress = timeFraction;
    if (!timeFraction) this.hide();
  }
}
