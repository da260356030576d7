import { tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { formatAmount } from '../../table/coins/amounts.ts';
import { closesAfterHand } from '../../table/families/closesAfterHand.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { colorBackdrop, image, screen, text } from '../../ui/kit/elements/basic.ts';
import { GILDED, GOLD } from '../../ui/kit/palette.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameshiykwxbaofen: ScoreBox;
  }
}

/** A win, and the doublings of the stake that led to it. */
interface Chest {
  stake: number;
  doublings: number;
  won: number;
}

const sumStyle = { ...GILDED, weight: 900, outlineWidth: 10 } as const;

export const boxLayout = screen({
  dim: colorBackdrop('#12071F', 0.56),
  'rays@': image('art://light-rays', { at: [0, 30], size: [900, 900], glow: true, hidden: true }),
  'closed@': image('art://item-box-closed', { at: [0, 10], size: [260, 260] }),
  'opened@': image('art://item-box-open', { at: [0, 10], size: [260, 260], hidden: true }),
  'times@Label': text('', { at: [210, 110], fontSize: 64, ...sumStyle }),
  'won@Label': text('', { at: [0, -170], fontSize: 64, ...sumStyle, color: GOLD[1] }),
});

/** Time between two doublings, in seconds: at first, at least, and for the last two, to build up suspense. */
const [FIRST_DELAY, MIN_DELAY, LAST_DELAY] = [0.4, 0.24, 0.5];
const SUM_TIME = 1.8;

/** A chest that shakes while the stake doubles, and opens to show the sum of a great win. */
export class ScoreBox extends closesAfterHand(formOf(boxLayout)) {
  async open({ stake, doublings, won }: Chest): Promise<void> {
    const { closed, opened, rays, times } = this;
    closed.active = true;
    opened.active = rays.active = false;
    for (let doubling = 1; doubling <= doublings; doubling++) {
      times.text = `×${2 ** doubling}`;
      // Never shows more than the amount won, which also depends on how many players pay.
      this.won.text = formatAmount(Math.min(won, stake * 2 ** doubling));
      times.node.setScale(1.4);
      tween(times.node).to(0.2, { scale: 1 }, { ease: 'backOut' }).start();
      tween(closed).to(0.06, { angle: 5 }).to(0.1, { angle: -5 }).to(0.06, { angle: 0 }).start();
      hub.AudioHelper.Self?.playClip(AudioName.pai_select);
      await this.wait(doubling > doublings - 2 ? LAST_DELAY : Math.max(MIN_DELAY, FIRST_DELAY - 0.04 * doubling));
    }
    closed.active = false;
    opened.active = rays.active = true;
    this.won.text = `+${formatAmount(won)}`;
    opened.setScale(0.7);
    tween(opened).to(0.25, { scale: 1 }, { ease: 'backOut' }).start();
    hub.AudioHelper.Self?.playClip(AudioName.reward);
    await this.wait(SUM_TIME);
    this.hide();
  }
}
