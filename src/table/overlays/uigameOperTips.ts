import type { Node } from '../../engine/Node.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { screen, text } from '../../ui/kit/elements/basic.ts';
import { numbered } from '../../ui/kit/elements/rows.ts';
import { night } from '../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import type { View } from '../protocol/seats.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameOperTips: uigameOperTips;
  }
}

const SECONDS = 4;
const PLACES = [
  [0, -130],
  [320, 90],
  [0, 230],
  [-320, 90],
] as const;

const tip = (view: number) =>
  night(
    { at: PLACES[view], size: [420, 74], hidden: true },
    {
      'tips@Label': text('', { at: [-20, 0], size: [350, 64], fontSize: 22, color: INK.cream, fit: 'shrink' }),
      'lb_time@Label': text('', { at: [184, 0], fontSize: 22, weight: 700, color: INK.sum }),
    },
  );

const layout = screen({ 'root@': numbered(PLACES.length, tip) });

/** A word of explanation over a player, which goes by itself or with a tap. */
@window('ui_game_base://uigameOperTips', layout)
export class uigameOperTips extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    for (const place of this.root.children) {
      place.addComponent(Button);
      const close = () => {
        place.active = false;
      };
      UIEventListener.Get(place).Click(close, AudioName.btnclose);
    }
  }

  override reload(view: View, words: string): void {
    const place = this.root.children[view];
    if (!place || !words) return;
    for (const other of this.root.children) other.active = other === place;
    const { tips, lb_time } = fieldsOf(place, tip(view));
    tips.text = words;
    this.unscheduleAll();
    for (let passed = 0; passed <= SECONDS; passed++) {
      this.scheduleOnce(() => {
        lb_time.text = passed ? `${SECONDS - passed}S` : '';
        if (passed === SECONDS) place.active = false;
      }, passed);
    }
  }
}
