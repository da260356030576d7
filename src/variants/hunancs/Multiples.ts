import { tween } from '../../engine/tween.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { closesAfterHand } from '../../table/families/closesAfterHand.ts';
import { mjTools } from '../../table/mjTools.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { screen, text } from '../../ui/kit/elements/basic.ts';
import { GILDED } from '../../ui/kit/palette.ts';
import { SOUND } from './sounds.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uihunancsfirstzhuoniao: Multiples;
  }
}

const countLabel = (x: number, y: number) =>
  text('', {
    at: [x, y],
    fontSize: 72,
    weight: 900,
    ...GILDED,
    outlineWidth: 10,
  });
/** A label for each player, between the middle of the table and that player's hand. Amounts of coins fit next to it. */
const layout = screen({
  '0@': countLabel(0, -54),
  '1@': countLabel(330, 50),
  '2@': countLabel(0, 190),
  '3@': countLabel(-330, 50),
});

/** Counts up next to each player how much their birds (bonus tiles) multiply the win, with a sound at each step. */
@window('ui_hunancs://uihunancsfirstzhuoniao', layout)
export class Multiples extends closesAfterHand(formOf(layout)) {
  /**
   * `hitCounts` contains for each seat the number of birds (bonus tiles) that hit it, each of which doubles its
   * payments. The multipliers stay visible afterwards, because they explain the payments that follow.
   */
  async count(hitCounts: readonly number[]): Promise<void> {
    (this as Multiples).show();

    const labels = this.node.children.map((node) => node.component(Label)!);
    for (const label of labels) label.text = '';

    const maxHits = Math.max(...hitCounts);
    hub.AudioHelper.Self?.playClip(SOUND.count);

    // In each step, the multiplier doubles for all players who have been hit at least that many times.
    for (let step = 1; step <= maxHits; step++) {
      await this.wait(0.16 + 0.04 * step);
      hub.AudioHelper.Self?.playClip(step < maxHits ? SOUND.step : SOUND.last);
      for (const [site, hits] of hitCounts.entries()) {
        const label = labels[mjTools.site_2_index(site)];
        if (label && hits >= step) showStep(label, step);
      }
    }

    await this.wait(0.8);
  }
}

/** Shows the multiplier for this number of birds (bonus tiles) that count. The label appears larger with each step. */
function showStep(label: Label, hits: number): void {
  label.text = `×${2 ** hits}`;
  label.node.setScale(1.3 + 0.2 * hits);
  tween(label.node).to(0.2, { scale: 1 }, { ease: 'backInOut' }).start();
}
