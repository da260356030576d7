import { tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { ofOneHand } from '../../table/families/ofOneHand.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { image, screen, text } from '../../ui/kit/elements/basic.ts';
import { GOLD } from '../../ui/kit/palette.ts';
import { plain } from '../../ui/kit/skins/parts.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameshiykwxbaofen: ScoreBox;
  }
}

const sum = { weight: 900, colors: ['#FFF6C8', '#FFC63A', '#F08A1A'], outline: '#7A2A08', outlineWidth: 10 } as const;

export const boxLayout = screen({
  dim: image(plain('#12071F', 0.56), { size: [2600, 1500] }),
  'rays@': image('art://light-rays', { at: [0, 30], size: [900, 900], glow: true, hidden: true }),
  'closed@': image('art://item-box-closed', { at: [0, 10], size: [260, 260] }),
  'opened@': image('art://item-box-open', { at: [0, 10], size: [260, 260], hidden: true }),
  'times@Label': text('', { at: [210, 110], fontSize: 64, ...sum }),
  'won@Label': text('', { at: [0, -170], fontSize: 64, ...sum, color: GOLD[1] }),
});

/** Seconds from one doubling to the next, and for which the sum is seen. */
const DOUBLING = 0.3;
const SEEN = 1.6;

/** A chest that shakes with every doubling, and opens for the sum of a great win. */
export class ScoreBox extends ofOneHand(formOf(boxLayout)) {
  async open(won: number, doublings: number): Promise<void> {
    const { closed, opened, rays, times } = this;
    closed.active = true;
    opened.active = rays.active = false;
    this.won.text = '';
    for (let k = 1; k <= doublings; k++) {
      times.text = `×${2 ** k}`;
      times.node.setScale(1.4);
      tween(times.node).to(0.2, { scale: 1 }, { ease: 'backOut' }).start();
      tween(closed).to(0.06, { angle: 5 }).to(0.1, { angle: -5 }).to(0.06, { angle: 0 }).start();
      hub.AudioHelper.Self?.playClip('audio_bg://paiselect');
      await this.wait(DOUBLING);
    }
    closed.active = false;
    opened.active = rays.active = true;
    this.won.text = `+${won.toLocaleString('en')}`;
    opened.setScale(0.7);
    tween(opened).to(0.25, { scale: 1 }, { ease: 'backOut' }).start();
    await this.wait(SEEN);
    this.hide();
  }
}
