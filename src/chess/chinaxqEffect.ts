/*
 * Shows one picture at a time over the board. The pictures start hidden in one group, and showing
 * one first hides the whole group, then animates the chosen node. The keys of that group also make
 * up the type `Effect`, so callers can only pass names that have a picture.
 */
import type { Node } from '../engine/Node.ts';
import { stopTweens, tween } from '../engine/tween.ts';
import { window } from '../ui/forms/UI_CONFIG.ts';
import { formOf } from '../ui/forms/UiFrmBase.ts';
import { group, image, screen } from '../ui/kit/elements/basic.ts';
import type { FieldsOf } from '../ui/kit/layout.ts';

declare module '../ui/forms/Forms.ts' {
  interface Forms {
    chinaxqEffect: chinaxqEffect;
  }
}

const word = (name: string) => image(`art://${name}`, { hidden: true });

const effects = group(
  {},
  {
    'juesha@': word('tiles/call-juesha'),
    'jiangjun@': word('tiles/call-jiangjun'),
    'chi@': word('tiles/call-chi'),
    'heqi@': word('word-draw'),
    'win@': word('word-win'),
    'lose@': word('word-lose'),
  },
);
export type Effect = keyof FieldsOf<typeof effects>;

const layout = screen({ 'effectParent@': effects });

/** Announcements over the board. */
@window('ui_chinaxq://chinaxqEffect', layout)
export class chinaxqEffect extends formOf(layout) {
  hideAllEffect(): void {
    for (const effect of this.effectParent.children) effect.active = false;
  }

  /** Shows an effect. Without `seconds` it stays. */
  showEffect(name: Effect, seconds = -1): void {
    this.hideAllEffect();
    this.animateEffect(this[name], seconds);
  }

  private animateEffect(effect: Node, seconds: number): void {
    // An earlier run may still be fading out, and its last step would hide the picture that is
    // being shown anew.
    stopTweens(effect);
    effect.active = true;
    effect.setScale(1.7);
    effect.opacity = 0;

    const animation = tween(effect).to(0.18, { scale: 1, opacity: 255 }, { ease: 'cubicOut' });
    if (seconds >= 0) {
      // The two fades take 0.18 + 0.2 = 0.38 seconds, so 1 second leaves a pause of 0.62. Anything
      // shorter than 0.38 still takes 0.38.
      animation
        .delay(Math.max(0, seconds - 0.38))
        .to(0.2, { opacity: 0 })
        .call(() => {
          effect.active = false;
        });
    }

    animation.start();
  }
}
